/*
 * Gives the iosquickgame channel the same set of operations as the others, with each request
 * ending in a log line. SubmitRoleData goes on to SetRoleInfo and PlayerZeus to Congzi, which
 * write out their arguments with the sensitive ones masked. Only GetPlatformUserInfo yields a
 * result, read from a JSON object nested in the login answer.
 */
using System.Text.Json;

namespace Client.Platform;

/// <summary>No iOS SDK is wired in: requests only reach the debug log.</summary>
public static class IOSQuickGameSDKManager
{
    public static void Init() => LogManager.LogDebug("<color=#00FFFF>IOSQuickGameSDKManager.Init</color> ");

    public static void Login() => LogManager.LogDebug("<color=#00FFFF>IOSQuickGameSDKManager.Login</color> ");

    public static void Logout() => LogManager.LogDebug("<color=#00FFFF>IOSQuickGameSDKManager.Logout</color> ");

    public static void SubmitRoleData(string userInfo)
    {
        // Reports of other events are dropped. The remaining fields are read only after this test,
        // so a short report throws only if it is a login.
        if (new RoleData(userInfo) is { Event: UploadUserInfoState.LOGIN } role)
        {
            SetRoleInfo(role.RoleID, role.ServerName, role.RoleName, role.RoleLevel, role.VipLevel);
        }
    }

    /// <summary>
    /// A plain id is no JSON object, so Masked shows it as "***".
    /// </summary>
    public static void SetRoleInfo(string roleID, string serverName, string roleName, string roleLevel, string vipLevel) => LogManager.LogDebug(
        $"<color=#00FFFF>IOSQuickGameSDKManager.SetRoleInfo</color> roleID:{SdkJson.Masked(roleID)}; serverName:{serverName}; roleName:{roleName}; roleLevel:{roleLevel}; vipLevel:{vipLevel}.");

    public static void PlayerZeus(PlatformZeusInfo info, string extra) => Congzi(info.zeusID, info.zeusName, info.zeusAmount, info.serial, "", extra);

    public static void Congzi(string productId, string productName, float amount, string orderNo, string callBackUrl, string extrasParams) =>
        LogManager.LogDebug(
            $"<color=#00FFFF>IOSQuickGameSDKManager.Congzi</color>. productId:{productId}; productName:{productName}; amount:{amount.ToText()}; orderNo:{orderNo}; callBackUrl:{callBackUrl}; extrasParams:{SdkJson.Masked(extrasParams)}.");

    /// <summary>What is missing is logged and left empty.</summary>
    public static PlatformUserInfo? GetPlatformUserInfo(string param)
    {
        try
        {
            // Find returns text whether userData is a JSON string or an object, so both forms can
            // be parsed again below.
            if (new SdkJson(param).Find("userData") is not { } text)
            {
                LogManager.LogError("IOSQuickGameSDKManager.GetPlatformUserInfo exception. userDataStr is null. param:" + SdkJson.Masked(param));
                return null;
            }

            var login = new SdkJson(text);
            // A missing member gives an empty string here, not a null account.
            return new() { pUserId = Take("userID"), pSession = Take("session") };

            string Take(string name) =>
                login.Take(name, $"IOSQuickGameSDKManager.GetPlatformUserInfo exception. {name} is null. userDataStr:{SdkJson.Masked(text)}");
        }
        catch (JsonException exception)
        {
            // Both the outer and the nested parse can end here.
            LogManager.LogError($"IOSQuickGameSDKManager.GetPlatformUserInfo failed. e:{exception.Message} param:{SdkJson.Masked(param)}");
            return null;
        }
    }
}
