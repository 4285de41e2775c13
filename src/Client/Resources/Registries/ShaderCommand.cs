namespace Client.Resources;

/// <summary>Holds the name "Shader", which has no types.</summary>
public sealed class ShaderCommand : SimpleCommand
{
    public override void Execute(INotification notification) =>
        LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "ShaderCommand.Execute");
}
