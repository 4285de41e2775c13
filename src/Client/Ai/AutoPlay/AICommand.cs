namespace Client.Ai;

public sealed class AICommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
