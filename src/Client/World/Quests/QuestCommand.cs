namespace Client.World;

public sealed class QuestCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
