/*
 * Turns a notification into one call: Execute looks at its type and passes the work to LoginFlow,
 * a manager, a proxy or the application. Only a few types read the body. Managers and proxies are
 * called through null checks, so a request that comes before its receiver exists is dropped
 * without a log. The command keeps no state of its own.
 */
namespace Client.Flow;

/// <summary>The milestones of logging in and out, as the scripts and the start-up report them.</summary>
public sealed class GameMainCommand : SimpleCommand
{
    /// <summary>
    /// Pushing opens the panel and popping closes it by this one name; if the two differed, the
    /// mask would stay.
    /// </summary>
    private const string MaskPanel = "Mask";

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "LoadMetaDataDone":
                LoginFlow.LoadMetaDataDone();
                break;
            case "LoginSuccess":
                LoginFlow.LoginSuccess();
                break;
            case "ReturnToLogin":
                LoginFlow.ReturnToLogin();
                break;
            case "ReturnToSelectCharacter":
                LoginFlow.ReturnToSelectCharacter();
                break;
            case "PushMaskPanel":
                ManagerUtil.PanelManager?.CreatePanel(MaskPanel, _ => { }, hasRaycaster: false);
                break;
            case "PopMaskPanel":
                AppFacade.Instance.SendNotification(NotiConst.PANEL, MaskPanel, "ClosePanel");
                break;
            case "InitResolution":
                ManagerUtil.QualityManager?.InitResolution();
                break;
            case "ClearQualityControllers":
                ManagerUtil.QualityManager?.ClearQualityControllers();
                break;
            case "QuitGame":
                Application.Quit();
                break;
            case "TryReconnect":
                ManagerUtil.GameStateManager?.TryReconnect();
                break;
            case "ChangeGameState":
                // GameMainProxy sends this type with a GameStateSection value as the body.
                ManagerUtil.GameStateManager?.ChangeState(Util.Int(body), null);
                break;
            case "CharacterEnterGame":
                // A body that is no string sets the id to null and does not leave the old one.
                ProxyUtil.GameMainProxy?.UserID = body as string;
                break;

            // Nothing here sends these yet.
            case "RequestBatteryCapacity":
                ManagerUtil.DeviceInfoManager?.UpdateBatteryCapacity();
                break;
            case "SaveShieldGuids":
                // SaveKeys checks the body and the client data; the lambda only picks the field to
                // fill before the whole object is sent.
                ProxyUtil.GameMainProxy?.SaveKeys(body, "shieldKeys is null.", (data, keys) => data.shieldGuidKeys = keys);
                break;
            case "SetServerAliasIds":
                // A body that is no string arrives as null, which empties the map of aliases.
                ProxyUtil.GameMainProxy?.SetServerAliasIds(body as string);
                break;
            default:
                LogManager.LogAlertDebug("Invalid commandType: " + notification.Type, "GameMainCommand");
                break;
        }
    }
}
