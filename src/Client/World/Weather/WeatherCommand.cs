/*
 * Starts or stops rain on the local player when a notification names the copy that this player is
 * in.
 */
namespace Client.World;

/// <summary>The scripts say in which copy it rains; only that of the local player matters.</summary>
public sealed class WeatherCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "StartRain":
                LogManager.LogDebug($"StartRain {notification.Body}");
                PlayerIn(notification.Body)?.StartRain();
                break;
            case "StopRain":
                LogManager.LogDebug($"StopRain {notification.Body}");
                PlayerIn(notification.Body)?.StopRain();
                break;
            default:
                LogManager.LogError("WeatherCommand. invalid notification type:" + notification.Type);
                break;
        }
    }

    /// <summary>
    /// The body is compared by way of its text. When it gives no number, names another copy or
    /// finds no map proxy, the result is null and the caller's ?. does nothing.
    /// </summary>
    private static Player? PlayerIn(object? copy) =>
        Fields.Int(copy?.ToString()) is { } copyMetaID && copyMetaID == ProxyUtil.MapProxy?.CopyMetaID ? ProxyUtil.MasterProxy?.Player.Alive() : null;
}
