/*
 * Numbers the client's states and their sections for GameStateManager, which stores only the
 * section and shifts it right by 16 bits to get the state. A state's number is also the index of
 * its handler in that class.
 */
namespace Client.Flow;

/// <summary>The top-level phases of the client.</summary>
[Exported]
public static class GameState
{
    public const int None = 0;
    public const int LoginState = 1;
    public const int LoadDataState = 2;
    public const int PlayGameState = 3;
    public const int LogoutState = 4;
    public const int ReconnectState = 5;
    /// <summary>
    /// An exclusive bound: getStateHandler accepts 0 to 5. A new state needs a handler at its index
    /// and a higher bound.
    /// </summary>
    public const int MaxState = 6;
}

/// <summary>The finer phases: the state in the upper 16 bits, the number within it below.</summary>
[Exported]
public static class GameStateSection
{
    public const int NoneSection = 0x00001;
    public const int LoginMenuSection = 0x10001;
    public const int LoginSection = 0x10002;
    public const int GatewaySection = 0x10003;
    public const int SelChaMenuSection = 0x10004;
    public const int EnterGameSection = 0x10005;
    public const int QueueSection = 0x10006;
    public const int LoadDataSection = 0x20001;
    public const int GameSceneSection = 0x30001;
    public const int CopySection = 0x30002;
    public const int CopyRewardSection = 0x30003;
    /// <summary>
    /// For example, 0x30004 &gt;&gt; 16 is 3, PlayGameState, and the lower bits give section 4.
    /// </summary>
    public const int SceneChangeSection = 0x30004;
    public const int LogoutSection = 0x40001;
    public const int NormalLogoutSection = 0x40002;
    public const int ReplacedLogoutSection = 0x40003;
    public const int KickedOutLogoutSection = 0x40004;
    public const int connectFailedSection = 0x40005;
    public const int ReconnectSection = 0x50001;
}
