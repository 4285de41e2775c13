/*
 * Passes the game's requests to the channel's SDK and keeps the state that its replies depend on.
 * The Request methods check their preconditions with Require, then invoke a delegate of the
 * channel, which may be absent; the replies arrive later at the OnPlatform handlers. _userInfo is
 * filled by those replies and needed for RequestPlatformZeus. RequestPlatformLogout sets
 * _needLogoutResponse, and AnswerLogout uses it and puts it back to true.
 */
using System.Text.Json;
using Engine.Platform;

namespace Client.Platform;

/// <summary>The bridge between the scripts and the SDK of the channel that this build is published through.</summary>
public sealed partial class SDKManager : Manager
{
    /// <summary>
    /// False only from a logout request that wants no response until the next call of AnswerLogout.
    /// </summary>
    private bool _needLogoutResponse = true;
    /// <summary>
    /// Null until a reply has delivered a readable record, and again after a logout outside the
    /// login scene.
    /// </summary>
    private PlatformUserInfo? _userInfo;

    private static bool HasPlatform => !string.IsNullOrEmpty(AppConst.Platform);

    public static void PlatformLogin()
    {
        if (Device.Current.Platform == PlatformKind.Android)
        {
            Android.CallActivity(SdkMethodNameCode.SDK_LOGIN_METHOD_NAME);
        }
    }

    public static void PlatformLogout() => Android.CallActivity(SdkMethodNameCode.SDK_LOGOUT_METHOD_NAME);

    public static void PlatformExit() => Android.CallActivity(SdkMethodNameCode.SDK_EXIT_METHOD_NAME);

    public void Init()
    {
        LogManager.LogDebug("<color=#00FFFF>SDKManager.Init</color>. platform:" + AppConst.Platform);
        if (AppConst.Platform == Channel.IOSQuickGame)
        {
            IOSQuickGameSDKManager.Init();
        }
    }

    public void SetPlatformUserId(string platformUserId)
    {
        LogManager.LogDebug("<color=#00FFFF>SDKManager.SetPlatformUserId</color>. platformUserId:***");
        if (Require(HasPlatform, "SetUserInfo failed. _curPlatform is empty.") && AppConst.Platform == Channel.UC)
        {
            // Without a record the id is dropped, as there is nothing to hold it.
            _userInfo?.pUserId = platformUserId;
        }
    }

    public void SetUserInfo(string userInfo) => DropIfMalformed(nameof(SetUserInfo), () =>
    {
        var role = new RoleData(userInfo);
        LogManager.LogDebug($"SDKManager.SetUserInfo. userInfo:{role.Event}#***");
        if (role.Event == UploadUserInfoState.LOGIN)
        {
            // Comes before the platform check, so the crash reporter learns the role even in a
            // build without a platform.
            CrashReporter.SetUserInfo($"{role[1]}#{role.RoleID}");
        }

        if (Require(HasPlatform, "SetUserInfo failed. _curPlatform is empty."))
        {
            // The channel receives the raw text, not the parsed role; one without SubmitRoleData
            // is passed over silently.
            Channel.Current.SubmitRoleData?.Invoke(userInfo);
        }
    });

    public void RequestPlatformLogin(string platform, int platformLoginType)
    {
        LogManager.LogDebug("<color=#00FFFF>SDKManager.RequestPlatformLogin</color>. platform:" + platform);
        // Looks up the platform that the caller names, whereas the other requests use the current
        // channel.
        var login = Channel.Of(platform).Login;
        Require(login is not null, "PlatformLogin failed. invalid platform:" + platform);
        login?.Invoke(platformLoginType);
    }

    public void RequestPlatformLogout(bool needResponse)
    {
        if (Require(HasPlatform, "RequestPlatformLogout failed. _curPlatform is empty."))
        {
            LogManager.LogDebug($"<color=#00FFFF>SDKManager.RequestPlatformLogout</color>. platform:{AppConst.Platform} needResponse:{needResponse}");
            // Set before the logout starts, because a channel without one answers at once on the
            // next line. With needResponse false, that answer sends nothing and restores the flag
            // to true.
            _needLogoutResponse = needResponse;
            (Channel.Current.Logout ?? (() => AnswerLogout(null)))();
        }
    }

    public void RequestPlatformZeus(string zeusInfoString)
    {
        // The single & evaluates both checks, so when both fail both alerts are logged.
        if (Require(HasPlatform, "RequestPlatformZeus failed. _curPlatform is empty.")
            & Require(_userInfo is not null, "RequestPlatformZeus failed. _userInfo is null.."))
        {
            LogManager.LogDebug("<color=#00FFFF>SDKManager.RequestPlatformZeus</color>. zeusInfoString:" + SdkJson.Masked(zeusInfoString));
            DropIfMalformed(nameof(RequestPlatformZeus), () => Channel.Current.Zeus?.Invoke(_userInfo!, zeusInfoString));
        }
    }

    public void RequestPlatformExit()
    {
        if (Require(HasPlatform, "RequestPlatformExit failed. _curPlatform is null."))
        {
            LogManager.LogDebug("<color=#00FFFF>SDKManager.RequestPlatformExit</color>. ");
            // A channel without an exit of its own logs an alert and then has the scripts ask the
            // player.
            var exit = Channel.Current.Exit;
            Require(exit is not null, "RequestPlatformExit failed. invalid platform:" + AppConst.Platform);
            (exit ?? (() => Escape(ask: true)))();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        CrashReporter.Init();
        // An implementation registered earlier is kept; the desktop one only fills a gap.
        if (Services.Find<IAndroidSystem>() is null)
        {
            Services.Set<IAndroidSystem>(new DesktopActivity());
        }
    }

    private static bool Require(bool holds, string alert)
    {
        if (!holds)
        {
            LogManager.LogAlertDebug(alert);
        }

        return holds;
    }

    /// <summary>
    /// Catches only the exceptions that unreadable input raises; others pass to the caller. What
    /// the work did before the exception stays done.
    /// </summary>
    private static void DropIfMalformed(string operation, Action work)
    {
        try
        {
            work();
        }
        catch (Exception exception) when (exception is JsonException or FormatException or OverflowException)
        {
            LogManager.LogError($"SDKManager.{operation} failed. e:{exception.Message}");
        }
    }

    private static void Escape(bool ask) => AppFacade.Instance.SendNotificationToLua(NotiConst.GAME_MAIN, ask, "EscapeGame");

    // Only the answer to a request can be unwanted; a logout that the SDK reports by itself always reaches the scripts.
    private void AnswerLogout(string? body)
    {
        if (_needLogoutResponse)
        {
            AppFacade.Instance.SendNotificationToLua("Login", body, "PlatformLogoutResponse");
        }

        // Reset after each answer, sent or not, so a request without response silences one answer
        // at most.
        _needLogoutResponse = true;
    }
}
