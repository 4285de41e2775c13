/*
 * Takes the scripts' platform messages and turns each into a call on the SDKManager. Execute
 * chooses by the notification's type, and WithText, Login and Logout check the body before they
 * pass it on. A wrong body is logged and goes no further. Without a manager, requests are dropped
 * silently, except a logout that wants a response.
 */
namespace Client.Platform;

public sealed class SDKCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "PlatformInited":
                ManagerUtil.SDKManager?.Init();
                break;
            case "SetUserInfo":
                WithText(body, "SetUserInfo failed. userInfoStr is null.", static (sdk, text) => sdk.SetUserInfo(text));
                break;
            case "RequestPlatformExit":
                LogManager.LogDebug("SDKManager.PlatformExit");
                ManagerUtil.SDKManager?.RequestPlatformExit();
                break;

            // Nothing here sends these yet.
            case "SetPlatformUserId":
                WithText(body, "platformUserId is null.", static (sdk, text) => sdk.SetPlatformUserId(text));
                break;
            case "RequestPlatformLogin":
                Login(body);
                break;
            case "RequestPlatformLogout":
                Logout(body);
                break;
            case "RequestPlatformZeus":
                WithText(body, "zeusInfoString is null.", static (sdk, text) => sdk.RequestPlatformZeus(text));
                break;
            default:
                LogManager.LogError("SDKCommand. invalid notification type:" + notification.Type);
                break;
        }
    }

    /// <summary>
    /// The body is checked before the manager, so a wrong one is logged even when no manager
    /// exists. An empty string counts as text and is passed on.
    /// </summary>
    private static void WithText(object? body, string complaint, Action<SDKManager, string> request)
    {
        if (body is not string text)
        {
            LogManager.LogError(complaint);
        }
        else if (ManagerUtil.SDKManager is { } sdk)
        {
            request(sdk, text);
        }
    }

    private static void Login(object? body)
    {
        // The body is a platform id and a number: "uc|1" gives "uc" and 1. A null body, or one
        // with more or fewer parts, fails the pattern.
        if ((body as string)?.Split('|') is not [var platform, var type])
        {
            LogManager.LogError("PlatformLogin param.Length != 2");
        }
        else if (int.TryParse(type, out int loginType))
        {
            ManagerUtil.SDKManager?.RequestPlatformLogin(platform, loginType);
        }
        else
        {
            LogManager.LogError("PlatformLogin failed. invalid login type:" + type);
        }
    }

    private static void Logout(object? body)
    {
        // The body must be a boxed bool, so the text "true" is refused.
        if (body is not bool needResponse)
        {
            LogManager.LogError("param is not bool.");
        }
        else if (ManagerUtil.SDKManager is { } sdk)
        {
            sdk.RequestPlatformLogout(needResponse);
        }
        else if (needResponse)
        {
            // With no manager to answer, the response is sent from here, so that scripts waiting
            // for it can go on.
            AppFacade.Instance.SendNotificationToLua("Login", null, "PlatformLogoutResponse");
        }
    }
}
