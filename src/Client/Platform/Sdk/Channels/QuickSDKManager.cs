/*
 * Connects the aggregator's platform ids to the Android activity. Login and Logout go through
 * SDKManager, while role reports and orders are rearranged into the long argument lists of the
 * activity's methods. GetPlatformUserInfo turns the login answer into an account, or returns null
 * when the text cannot be read.
 */
using System.Text.Json;
using Engine.Platform;
using static Client.Platform.SdkMethodNameCode;

namespace Client.Platform;

/// <summary>The aggregator SDK, which serves several platform ids.</summary>
public static class QuickSDKManager
{
    public static void Login()
    {
        SDKManager.PlatformLogin();
        LogManager.LogDebug("<color=#00FFFF>QuickSDKManager.Login</color> ");
    }

    public static void Logout()
    {
        SDKManager.PlatformLogout();
        LogManager.LogDebug("<color=#00FFFF>QuickSDKManager.Logout</color> ");
    }

    public static void SubmitRoleData(string userInfo)
    {
        var role = new RoleData(userInfo);
        // A job that is no whole number throws here, before anything is sent.
        int job = int.Parse(role.Job);
        // The Chinese words are keys for LanguageFormat below, so they must match its table.
        string gender = job switch { 1 or 3 => "男", 2 or 4 => "女", _ => "未知" };
        // Creation gives "0", login and level-up give "1", and other events are still sent, with
        // an empty flag.
        string flag = role.Event switch
        {
            UploadUserInfoState.CREATE => "0",
            UploadUserInfoState.LOGIN or UploadUserInfoState.LEVEL_UP => "1",
            _ => "",
        };
        var texts = MetaDataManager.Instance;
        // Arguments are matched by position. Field 14 is the highest one read, so the report needs
        // at least fifteen fields.
        Android.CallActivity(
            SUBMIT_ROLEDATA_METHOD_NAME, role[4], role.ServerName, role.RoleName, role.RoleID, role[11], role.VipLevel, role.RoleLevel,
            role[10], role[8], role[13], texts.LanguageFormat(gender), role[9], "0", role[14], role.Job,
            CommonFunc.GetStringValue((PlayerJob)job) ?? "", texts.LanguageFormat("无"), flag);
    }

    /// <summary>
    /// Numbers are turned into text, since this call passes strings throughout.
    /// </summary>
    public static void PlayerZeus(PlatformZeusInfo info, string extra) => Android.CallActivity(
        SDK_ZEUS_METHOD_NAME, $"{info.serverID}", info.serverName, info.playerName, info.playerGUID, $"{info.playerLevel}",
        $"{info.playerVipLevel}", $"{info.yuanbao}", info.factionName, info.serial, info.zeusName, $"{info.zeusCount}",
        info.zeusAmount.ToText(), info.zeusID, extra);

    /// <summary>What is missing is logged and left empty.</summary>
    public static PlatformUserInfo? GetPlatformUserInfo(string param)
    {
        // The masked text is made once, for use in each of the logs below.
        string shown = SdkJson.Masked(param);
        try
        {
            // The nested aggregator wraps the login object in "userData", while for the other ids
            // the whole text is the login object.
            if ((AppConst.Platform == Channel.NestedAggregator ? new SdkJson(param).Find("userData") : param) is not { } text)
            {
                LogManager.LogError($"QuickSDKManager.GetPlatformUserInfo exception. userDataStr is null. param:{shown} platform:{AppConst.Platform}");
                return null;
            }

            var login = new SdkJson(text);
            // A member that is missing is logged by Take and left empty, so an account can come
            // back incomplete.
            return new() { pUserId = Take("userID"), pName = Take("userName"), pSession = Take("token"), pAccount = Take("channelType") };

            string Take(string name) => login.Take(name, $"QuickSDKManager.GetPlatformUserInfo exception. {name} is null. param:{shown}");
        }
        catch (JsonException exception)
        {
            LogManager.LogError($"QuickSDKManager.GetPlatformUserInfo failed. e:{exception.Message} param:{shown}");
            return null;
        }
    }
}
