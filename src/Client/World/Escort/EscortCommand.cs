namespace Client.World;

public sealed class EscortCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
