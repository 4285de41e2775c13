namespace Client.World;

public sealed class WeatherCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
    }
}
