/*
 * Holds the numbers and words shared with the SDK's activity and the scripts. The prompt codes
 * come back in answers, the method names go out in calls, and the event words stand in the first
 * field of a role report. They must equal what the other side uses, so changing a value here alone
 * breaks the exchange.
 */
namespace Client.Platform;

/// <summary>The "promptCode" of an SDK's answer.</summary>
public static class PlatformPromptCode
{
    /// <summary>
    /// The successes all share 0, so a code has meaning only together with the callback that
    /// received it.
    /// </summary>
    public const int INIT_SUCCESS = 0;
    public const int LOGIN_SUCCESS = 0;
    public const int SESSION_INVALID = 0;
    public const int ON_LOGOUT_SUCC = 0;
    public const int ZEUS_SUCCESS = 0;
    public const int ON_EXIT_SUCC = 0;
    public const int ON_SWITCH_ACCOUNT_SUCC = 0;
    /// <summary>
    /// Codes other than success are negative and distinct, with one group of ten for each
    /// operation.
    /// </summary>
    public const int INIT_FAIL = -10;
    public const int LOGIN_CANCEL = -20;
    public const int LOGIN_FAIL = -21;
    public const int ZEUS_CANCEL = -30;
    public const int ZEUS_FAIL = -31;
    public const int ZEUS_SUBMIT_ORDER = -32;
    public const int ON_LOGOUT_FAILED = -40;
    public const int ON_EXIT_CANCELED = -50;
    public const int ON_EXIT_FAILED = -51;
    /// <summary>
    /// DesktopActivity gives this answer to an exit request.
    /// </summary>
    public const int ON_EXIT_CHECK = -52;
    public const int ON_SWITCH_ACCOUNT_CANCELED = -60;
    public const int ON_SWITCH_ACCOUNT_FAILED = -61;
}

/// <summary>The methods of the activity that carries the SDK.</summary>
public static class SdkMethodNameCode
{
    /// <summary>
    /// Calls find the method by this text, and DesktopActivity uses some of these names as keys for
    /// its answers.
    /// </summary>
    public const string SDK_INIT_METHOD_NAME = "initSDK";
    public const string SDK_LOGIN_METHOD_NAME = "onPlayerLogin";
    public const string SDK_LOGOUT_METHOD_NAME = "onPlayerLogout";
    public const string SDK_SWITCH_ACCOUNT_METHOD_NAME = "OnPlatformSwitchAccount";
    public const string SDK_ZEUS_METHOD_NAME = "onPlayerZeus";
    public const string SDK_EXIT_METHOD_NAME = "onPlayerExit";
    public const string SDK_EXIT_METHOD_NAME_1 = "onPlayerExitImmediately";
    public const string SUBMIT_ROLEDATA_METHOD_NAME = "submitRoleData";
}

/// <summary>The event words of a role-data string.</summary>
public static class UploadUserInfoState
{
    /// <summary>
    /// Compared with case, so "Login" would not count as a login.
    /// </summary>
    public const string CREATE = "create";
    public const string LOGIN = "login";
    public const string LEVEL_UP = "levelUp";
}
