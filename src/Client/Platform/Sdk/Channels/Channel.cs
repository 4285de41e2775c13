/*
 * Maps the platform id to a record of delegates, so that callers need not branch on the publisher.
 * Current looks up AppConst.Platform through Of, and the caller then invokes whichever members are
 * not null. Most records are copies of Plain or Aggregator with some members replaced. Order
 * adapts the channels' purchase methods, which want a parsed order, to the Zeus signature, which
 * carries the scripts' text.
 */
using Engine.Content;

namespace Client.Platform;

/// <summary>What one publisher's SDK can do. What it lacks is null, and the bridge then answers by itself.</summary>
internal sealed record Channel
{
    public const string UC = "uc";
    public const string YYB = "yyb";
    public const string NestedAggregator = "iquickzo";
    public const string IOSQuickGame = "iosquickgame";

    /// <summary>
    /// Every member is null here. The static fields below build on one another, and initializers
    /// run in textual order, so Plain must stay above Aggregator, and both above ByPlatform.
    /// </summary>
    private static readonly Channel None = new();

    private static readonly Channel Plain = new() { Login = _ => SDKManager.PlatformLogin(), Exit = SDKManager.PlatformExit };

    private static readonly Channel Aggregator = Plain with
    {
        IsAggregator = true,
        Login = _ => QuickSDKManager.Login(),
        ReadUser = QuickSDKManager.GetPlatformUserInfo,
        SubmitRoleData = QuickSDKManager.SubmitRoleData,
        Logout = QuickSDKManager.Logout,
        Zeus = Order(QuickSDKManager.PlayerZeus),
    };

    /// <summary>
    /// Keys match exactly, including case. Copies of Plain inherit its Login and Exit, which is why
    /// huawei has to set Exit to null, while yyb and iosquickgame start from an empty record and
    /// have no Exit at all.
    /// </summary>
    private static readonly Dictionary<string, Channel> ByPlatform = new()
    {
        ["xiaomi"] = Plain with { ReadUser = MiSDKManager.GetPlatformUserInfo, Zeus = Order(MiSDKManager.PlayerZeus) },
        [UC] = Plain with
        {
            ReadUser = UCSDKManager.GetPlatformUserInfo,
            SubmitRoleData = UCSDKManager.SubmitRoleData,
            Logout = SDKManager.PlatformLogout,
            Zeus = (user, text) => Order((info, extra) => UCSDKManager.PlayerZeus(user, info, extra))(user, text),
        },
        ["vivo"] = Plain with
        {
            ReadUser = VivoSDKManager.GetPlatformUserInfo,
            SubmitRoleData = VivoSDKManager.SubmitRoleData,
            Zeus = VivoSDKManager.PlayerZeus,
        },
        ["huawei"] = Plain with
        {
            ReadUser = HWSDKManager.GetPlatformUserInfo,
            SubmitRoleData = HWSDKManager.SubmitRoleData,
            Zeus = Order(HWSDKManager.PlayerZeus),
            Exit = null,
        },
        ["oppo"] = Plain with { ReadUser = OppoSDKManager.GetPlatformUserInfo, Zeus = Order(OppoSDKManager.PlayerZeus) },
        [YYB] = new()
        {
            Login = YYBSDKManager.PlatformLogin,
            ReadUser = YYBSDKManager.GetPlatformUserInfo,
            Logout = SDKManager.PlatformLogout,
            Zeus = Order(YYBSDKManager.PlayerZeus),
        },
        ["quick"] = Aggregator,
        ["quick1"] = Aggregator,
        ["quickzo"] = Aggregator,
        ["quick7r"] = Aggregator,
        [NestedAggregator] = Aggregator with { Exit = null },
        [IOSQuickGame] = new()
        {
            Login = _ => IOSQuickGameSDKManager.Login(),
            ReadUser = IOSQuickGameSDKManager.GetPlatformUserInfo,
            SubmitRoleData = IOSQuickGameSDKManager.SubmitRoleData,
            Logout = IOSQuickGameSDKManager.Logout,
            Zeus = Order(IOSQuickGameSDKManager.PlayerZeus),
        },
    };

    /// <summary>
    /// Looked up again at each read, so it follows the present value of AppConst.Platform.
    /// </summary>
    public static Channel Current => Of(AppConst.Platform);

    public bool IsAggregator { get; private init; }

    /// <summary>Takes the login type.</summary>
    public Action<int>? Login { get; private init; }

    /// <summary>
    /// A null result means that the login text could not be used. Some readers throw on a missing
    /// member instead.
    /// </summary>
    public Func<string, PlatformUserInfo?>? ReadUser { get; private init; }

    public Action<string>? SubmitRoleData { get; private init; }

    public Action? Logout { get; private init; }

    /// <summary>Takes the account and the scripts' order text.</summary>
    public Action<PlatformUserInfo, string>? Zeus { get; private init; }

    public Action? Exit { get; private init; }

    /// <summary>
    /// A null or unknown id gives None, so callers never get null.
    /// </summary>
    public static Channel Of(string? platform) => ByPlatform.GetValueOrDefault(platform ?? "", None);

    /// <summary>
    /// The account is dropped here, so uc, which needs it, wraps this in a lambda that captures the
    /// user. The vivo entry bypasses it because its text is not a single order.
    /// </summary>
    private static Action<PlatformUserInfo, string> Order(Action<PlatformZeusInfo, string> playerZeus) => (_, text) =>
    {
        // Building the extra info parses playerGUID as a long, so an order with a GUID that is no
        // number throws before the SDK is called.
        var info = Json.Read<PlatformZeusInfo>(text) ?? throw new FormatException("The order is empty.");
        playerZeus(info, Json.Write(ZeusExtraInfo.Of(info)));
    };
}
