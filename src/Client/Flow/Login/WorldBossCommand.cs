/*
 * Hands the notification's body to GameMainProxy to be saved as the world boss attention keys;
 * without that proxy nothing is saved, and other types are only logged.
 */
namespace Client.Flow;

public sealed class WorldBossCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        if (notification.Type == "SaveWorldBossAttention")
        {
            ProxyUtil.GameMainProxy?.SaveKeys(
                notification.Body, "attentionKeys is null.", (data, keys) => data.worldBossAttentionKeys = keys);
        }
        else
        {
            LogManager.LogAlertDebug("Invalid command type " + notification.Type, "WorldBossCommand.Execute");
        }
    }
}
