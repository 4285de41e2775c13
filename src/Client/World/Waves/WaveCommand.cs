namespace Client.World;

public sealed class WaveCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
