/*
 * Handles the replies that a channel's SDK sends as JSON text. The OnPlatform handlers pass their
 * text to Read, which takes out the code and the user data, logs them masked and runs the
 * handler's lambda inside DropIfMalformed, so that a malformed reply ends in an error log. Login
 * and account switches renew _userInfo through TakeUser, and the outcome goes on to the scripts as
 * a notification.
 */
using System.Runtime.CompilerServices;
using Engine.Content;
using static Client.Platform.PlatformPromptCode;

namespace Client.Platform;

// The SDK answers by calling these methods by name.
public sealed partial class SDKManager
{
    /// <summary>
    /// Serialised anew at each read, so it shows _userInfo as it is at that moment; null when no
    /// account is on record.
    /// </summary>
    private string? UserInfoJson => _userInfo is null ? null : Json.Write(_userInfo);

    [CallableFromOutside]
    public void OnPlatformInit(string jsonStr) => Read(jsonStr, showsUserData: true, answer =>
    {
        if (answer.Code == INIT_SUCCESS)
        {
            LogManager.LogDebug($"{answer.Tag} platform init success. platform:{AppConst.Platform}");
        }
        else
        {
            LogManager.LogError($"{answer.Tag} platform init failed.errorCode is {answer.Code}");
        }
    });

    [CallableFromOutside]
    public void OnPlatformLogin(string jsonStr) => Read(jsonStr, showsUserData: true, answer =>
    {
        if (answer.Code != LOGIN_SUCCESS)
        {
            LogManager.LogAlertDebug($"{answer.Tag} platform login failed.errorCode is {answer.Code}");
            Tip("啊哦，登陆失败了，请再试一次吧~");
            return;
        }

        // Must come before UserInfoJson is read. If the record is malformed, the scripts still get
        // the login response, with an empty body.
        TakeUser(answer.UserData);
        AppFacade.Instance.SendNotificationToLua("Login", UserInfoJson ?? "", "PlatformLoginResponse");
    });

    [CallableFromOutside]
    public void OnPlatformLogout(string jsonStr) => Read(jsonStr, showsUserData: false, answer =>
    {
        if (answer.Code != ON_LOGOUT_SUCC)
        {
            LogManager.LogAlertDebug($"{answer.Tag} platform logout failed.errorCode is {answer.Code}, errorData is {answer.UserData}");
        }
        else if (ManagerUtil.MySceneManager?.CurScene is LoginScene)
        {
            AppFacade.Instance.SendNotificationToLua("Login", null, "ClearPlatformLoginData");
        }
        else
        {
            // From here until another record is read, RequestPlatformZeus refuses to run, because
            // it requires _userInfo.
            _userInfo = null;
            AnswerLogout(null);
        }
    });

    [CallableFromOutside]
    public void OnPlatformSwitchAccount(string jsonStr) => Read(jsonStr, showsUserData: true, answer =>
    {
        if (answer.Code == ON_SWITCH_ACCOUNT_FAILED)
        {
            LogManager.LogAlertDebug($"{answer.Tag} platform switch account failed.errorCode is {answer.Code}");
            Tip("啊哦，切换账号失败了，请再试一次吧~");
            return;
        }

        // Codes other than the failure all reach AnswerLogout, but only a success on an aggregator
        // channel replaces the record. Otherwise the body is the account already held, or null if
        // there is none.
        if (answer.Code == ON_SWITCH_ACCOUNT_SUCC && Channel.Current.IsAggregator)
        {
            TakeUser(answer.UserData);
        }

        AnswerLogout(UserInfoJson);
    });

    [CallableFromOutside]
    public void OnPlatformZeus(string jsonStr) => Read(jsonStr, showsUserData: false, answer =>
    {
        if (answer.Code != ZEUS_SUCCESS)
        {
            LogManager.LogDebug($"{answer.Tag} platform zeus failed.errorCode is {answer.Code}, errorData is {answer.UserData}");
        }
        else if (AppConst.Platform == Channel.YYB)
        {
            YYBSDKManager.OnPlatformZeusFinished(answer.Code, answer.UserData);
        }
        else if (AppConst.Platform != Channel.UC)
        {
            Tip("充值成功,可能会有几分钟的到账延迟，请耐心等待~");
        }
    });

    [CallableFromOutside]
    public void OnPlatformExit(string jsonStr) => Read(jsonStr, showsUserData: false, answer =>
    {
        if (answer.Code is ON_EXIT_CHECK or ON_EXIT_SUCC)
        {
            // The check code sends true, so the scripts are told to ask first; the success code
            // sends false.
            Escape(ask: answer.Code == ON_EXIT_CHECK);
        }
        else
        {
            LogManager.LogDebug($"{answer.Tag} exit had been canceled.");
        }
    });

    [CallableFromOutside]
    public void Log(string msg) => LogManager.Log("<color=#00FFFF>[SDKManager.Log] (from sdk) </color> " + msg);

    [CallableFromOutside]
    public void LogDebug(string msg) => LogManager.LogDebug("<color=#00FFFF>[SDKManager.LogDebug]  (from sdk) </color> " + msg);

    [CallableFromOutside]
    public void LogError(string msg) => LogManager.LogError("[SDKManager.LogError]  (from sdk) " + msg);

    /// <summary>
    /// The compiler fills in the calling handler's name as method, so a reply to OnPlatformLogin is
    /// logged under that name without the handler passing it.
    /// </summary>
    private static void Read(string jsonStr, bool showsUserData, Action<Answer> handle, [CallerMemberName] string method = "") =>
        DropIfMalformed(method, () =>
        {
            var json = new SdkJson(jsonStr);
            var answer = new Answer($"<color=#00FFFF>SDKManager.{method}</color>.", json.Number("promptCode"), json["userData"]);
            LogManager.LogDebug($"{answer.Tag} jsonStr:{SdkJson.Masked(jsonStr)}");
            if (showsUserData)
            {
                LogManager.LogDebug($"{answer.Tag} userData:{SdkJson.Masked(answer.UserData)}");
            }

            // Runs inside the guard as well: a JSON, format or overflow exception from the handler
            // is logged under the same method name.
            handle(answer);
        });

    private static void Tip(string key) => AppFacade.Instance.SendNotificationToLua(NotiConst.PROMPT, MetaDataManager.Instance.LanguageFormat(key), "Tip");

    // A record that cannot be read leaves none: the earlier account is no longer the one logged in.
    private void TakeUser(string userData)
    {
        // A channel without a reader leaves _userInfo untouched.
        if (Channel.Current.ReadUser is { } read)
        {
            _userInfo = null;
            // The assignment happens only if read returns, so a failure leaves the null set above.
            // This inner guard ends the failure here, and the calling handler carries on.
            DropIfMalformed("GetPlatformUserInfo", () => _userInfo = read(userData));
        }
    }

    /// <param name="Tag">How log lines about it begin.</param>
    private sealed record Answer(string Tag, int Code, string UserData);
}
