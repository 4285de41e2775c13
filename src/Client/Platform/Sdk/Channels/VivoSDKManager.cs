/*
 * Hands login reports and orders to the Android activity and reads the login text. An order
 * arrives with the server's reply, and the SDK is called only if that reply says the order was
 * created.
 */
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

public static class VivoSDKManager
{
    private const int OrderCreated = 200;

    public static void SubmitRoleData(string userInfo)
    {
        // Reports of other events are dropped.
        if (new RoleData(userInfo) is { Event: UploadUserInfoState.LOGIN } role)
        {
            Android.CallActivity(SUBMIT_ROLEDATA_METHOD_NAME, role[4], role.ServerName, role.RoleID, role.RoleName, role.RoleLevel);
        }
    }

    /// <param name="zeusParamStr">The order and the reply of the server that created it, joined by "|".</param>
    public static void PlayerZeus(PlatformUserInfo userInfo, string zeusParamStr)
    {
        // Exactly one "|" is allowed: a further one inside either JSON text makes three parts, and
        // the order is refused.
        if (zeusParamStr.Split('|') is not [var orderText, var replyText])
        {
            LogManager.LogError("zeusParams.Length != 2");
            return;
        }

        var (order, reply) = (new SdkJson(orderText), new SdkJson(replyText));
        // Number accepts 200 and "200" alike, but throws if the code is missing.
        if (reply.Number("respCode") != OrderCreated)
        {
            LogManager.Log("Vivo PlayerZeus ----->服务端创建订单失败---->" + reply.Find("message"));
            // Find lets a reply without a message be logged, where the indexer would throw.
            return;
        }

        LogManager.Log("Vivo ServerZeusResponse ----->服务端创建订单成功---->" + reply["orderNumber"]);
        Android.CallActivity(
            SDK_ZEUS_METHOD_NAME, reply["orderNumber"], order["orderTitle"], order["orderDesc"], reply.Number("orderAmount"),
            order["extInfo"], userInfo.pUserId, reply["accessKey"]);
    }

    public static PlatformUserInfo GetPlatformUserInfo(string param)
    {
        var login = new SdkJson(param);
        return new() { pUserId = login["openId"], pName = login["userName"], pSession = login["authToken"] };
    }
}
