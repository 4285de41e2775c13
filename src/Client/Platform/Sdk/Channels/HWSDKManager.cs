/*
 * Hands role reports and orders to the Android activity and reads its login text into a
 * PlatformUserInfo.
 */
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

public static class HWSDKManager
{
    public static void SubmitRoleData(string userInfo)
    {
        var role = new RoleData(userInfo);
        // Field 10 is the highest one read, so a report with fewer than eleven fields throws a
        // FormatException and nothing is sent.
        Android.CallActivity(SUBMIT_ROLEDATA_METHOD_NAME, role.ServerName, role.RoleName, role.RoleLevel, role[10]);
    }

    public static void PlayerZeus(PlatformZeusInfo info, string extra) =>
        Android.CallActivity(SDK_ZEUS_METHOD_NAME, info.serial, info.zeusName, info.zeusDes, $"{info.zeusAmount:0.00}", extra, info.platformSign);

    public static PlatformUserInfo GetPlatformUserInfo(string param)
    {
        // A missing member throws a JsonException.
        var login = new SdkJson(param);
        return new() { pUserId = login["playerId"], pwd = login["ts"], pName = login["playerLevel"], pSession = login["authSign"] };
    }
}
