namespace Client.World;

public sealed class GuideCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
