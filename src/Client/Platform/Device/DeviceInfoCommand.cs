/*
 * Passes a non-empty string body of an "InitPing" notification on to the device manager; another
 * type or an unusable body is only logged.
 */
namespace Client.Platform;

public sealed class DeviceInfoCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        if (notification.Type != "InitPing")
        {
            LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type);
        }
        else if (notification.Body is string { Length: > 0 } ip)
        {
            ManagerUtil.DeviceInfoManager?.InitPing(ip);
        }
        else
        {
            LogManager.LogError("ip is null or empty.");
        }
    }
}
