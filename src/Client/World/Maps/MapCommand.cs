namespace Client.World;

public sealed class MapCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
