/*
 * Hands logins and orders to the Android activity, reads the login text, and passes a successful
 * payment on to the scripts.
 */
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

public static class YYBSDKManager
{
    public static void PlatformLogin(int platformLoginType)
    {
        // On other devices the request ends here without an answer.
        if (Device.Current.Platform == PlatformKind.Android)
        {
            Android.CallActivity(SDK_LOGIN_METHOD_NAME, platformLoginType);
        }
    }

    /// <summary>
    /// The cast comes before the multiplication, so a price of 6 goes as "60".
    /// </summary>
    public static void PlayerZeus(PlatformZeusInfo info, string extra) =>
        Android.CallActivity(SDK_ZEUS_METHOD_NAME, $"{info.serverID}", $"{(int)info.zeusAmount * 10}", extra);

    public static void OnPlatformZeusFinished(int code, string data)
    {
        // Only success reaches the scripts, and other codes are just logged.
        if (code == PlatformPromptCode.ZEUS_SUCCESS)
        {
            AppFacade.Instance.SendNotificationToLua("Mall", data, "ServerZeusVerify");
        }
        else
        {
            LogManager.LogDebug($"platform zeus failed.errorCode is {code}, errorData is {data}");
        }
    }

    public static PlatformUserInfo GetPlatformUserInfo(string param)
    {
        var login = new SdkJson(param);
        int platform = login.Number("platform");
        // The switch reads just the chosen token, so "payToken" may be missing unless platform is
        // 1.
        return new()
        {
            pUserId = login["openid"],
            pwd = platform switch { 1 => login["payToken"], 2 => login["accessToken"], _ => "" },
            pAccount = $"{platform}",
            pSession = login["accessToken"],
            extra = login["pfKey"],
        };
    }
}
