/*
 * Routes shadow notifications to the shadow manager: the type string picks the call, and the
 * untyped body becomes its argument. While there is no manager, the calls are skipped without a
 * log.
 */
namespace Client.Presentation;

public sealed class ShadowCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "SetMasterShadow":
                // A body that is no Transform arrives as null, which SetMasterShadow logs and
                // refuses.
                ManagerUtil.ShadowManager?.SetMasterShadow(notification.Body as Transform);
                break;
            case "ClearMasterShadow":
                ManagerUtil.ShadowManager?.ClearMasterShadow();
                break;
            case "MasterMountStateChanged" when notification.Body is bool riding:
                ManagerUtil.ShadowManager?.MasterMountStateChanged(riding);
                break;
            // Takes what the guard above let through, such as a null body.
            case "MasterMountStateChanged":
                LogManager.LogError("param is not bool.");
                break;
            case "RefreshMasterShadow":
                ManagerUtil.ShadowManager?.RefreshMasterShadow();
                break;
            case "ResetMasterShadow":
                ManagerUtil.ShadowManager?.MasterShadowIsInited = false;
                break;
            default:
                LogInvalidType(notification);
                break;
        }
    }
}
