/*
 * Hands role reports and orders to the Android activity. The login text becomes the session
 * unparsed, and orders need the account because the activity also wants its user id.
 */
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

public static class UCSDKManager
{
    public static void SubmitRoleData(string userInfo)
    {
        var role = new RoleData(userInfo);
        LogManager.LogDebug("UCSDKManager. SubmitRoleData. subType:" + role.Event);
        // Level and field 8 must be whole numbers, or long.Parse throws. The division drops the
        // remainder, so 1999 becomes 1.
        Android.CallActivity(
            SUBMIT_ROLEDATA_METHOD_NAME, role[4], role.ServerName, role.RoleID, role.RoleName, long.Parse(role.RoleLevel), long.Parse(role[8]) / 1000);
    }

    public static void PlayerZeus(PlatformUserInfo userInfo, PlatformZeusInfo info, string extra)
    {
        LogManager.LogDebug("UCSDKManager. PlayerZeus. pUserId:***. extraInfo:" + SdkJson.Masked(extra));
        Android.CallActivity(SDK_ZEUS_METHOD_NAME, userInfo.pUserId, info.serial, $"{info.zeusAmount:0.00}", extra, "", info.platformSign);
    }

    /// <summary>The user's id follows later, from the scripts.</summary>
    public static PlatformUserInfo GetPlatformUserInfo(string userData) => new() { pSession = userData };
}
