namespace Client.World;

public sealed class CutsceneCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
