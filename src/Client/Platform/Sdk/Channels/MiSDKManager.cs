/*
 * Hands orders to the Android activity and reads the login text, in which both members must be
 * present.
 */
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

public static class MiSDKManager
{
    /// <summary>
    /// The price goes as an int, so a fraction is cut off, while the other numbers go as text.
    /// </summary>
    public static void PlayerZeus(PlatformZeusInfo info, string extra) => Android.CallActivity(
        SDK_ZEUS_METHOD_NAME, info.serial, (int)info.zeusAmount, extra, $"{info.yuanbao}", $"{info.playerVipLevel}",
        info.playerGUID, info.playerName, $"{info.playerLevel}", info.factionName, $"{info.serverID}");

    public static PlatformUserInfo GetPlatformUserInfo(string param)
    {
        var login = new SdkJson(param);
        return new() { pUserId = login["uid"], pSession = login["session"] };
    }
}
