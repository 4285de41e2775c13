namespace Client.Platform;

public sealed class GameToolCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
