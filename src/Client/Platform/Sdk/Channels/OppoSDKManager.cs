/*
 * Hands orders to the Android activity, with the price in hundredths as a whole number, and reads
 * the login text, which must contain both "ssoid" and "token".
 */
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

public static class OppoSDKManager
{
    // Rounded, because 0.53 × 100 is a little under 53 in single precision.
    public static void PlayerZeus(PlatformZeusInfo info, string extra) => Android.CallActivity(
        SDK_ZEUS_METHOD_NAME, info.serial, info.zeusName, info.zeusDes, Maths.RoundToInt(info.zeusAmount * 100), extra, info.callbackUrl);

    public static PlatformUserInfo GetPlatformUserInfo(string param)
    {
        var login = new SdkJson(param);
        return new() { pUserId = login["ssoid"], pSession = login["token"] };
    }
}
