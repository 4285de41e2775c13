/*
 * Unloads the bundle named in the body of an "UnloadAssetBundle" notification, by way of the
 * resource manager if there is one.
 */
namespace Client.Resources;

public sealed class ResourceCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            // Must stand before the case without a condition, which catches a null, empty or
            // non-string body.
            case "UnloadAssetBundle" when notification.Body is string { Length: > 0 } abName:
                ManagerUtil.ResourceManager?.UnloadAssetBundle(abName);
                break;
            case "UnloadAssetBundle":
                LogManager.LogError("abName is null or empty.");
                break;
            case "LoadAtlas" when notification.Body is not object[]:
                LogManager.LogError("args is null.");
                break;
        }
    }
}
