namespace Client.Flow;

/// <summary>
/// Follows the client through login, loading, play, logout and reconnect. While the link is being restored it remembers
/// the section that was left (the "old" one), to return to it.
/// </summary>
[Exported]
public sealed class GameStateManager : Manager
{
    private readonly BaseStateHandler[] _stateHandlers;
    private int _oldStateSection;
    private object? _oldUserData;
    private int _curStateSection;
    private object? _curUserData;

    public GameStateManager() => _stateHandlers =
    [
        new BaseStateHandler(),
        new LoginStateHandler(this),
        new LoadStateHandler(),
        new GamePlayStateHandler(this),
        new LogoutStateHandler(this),
        new ReconnectStateHandler(this),
    ];

    /// <summary>From the gateway's confirmation of a reconnect until play has resumed.</summary>
    [Transient]
    public bool HasReconnectOver { get; set; }

    /// <summary>The session has ended, or has not begun. Whatever still runs in the scene must not bring play back.</summary>
    public bool IsOutOfGame => getCurState() is GameState.LoginState or GameState.LogoutState;

    /// <summary>Leave and enter run between two sections of one state too; the return from a reconnect runs no enter.</summary>
    public void ChangeState(int newSection, object? userData)
    {
        if (newSection == _curStateSection)
        {
            return;
        }

        getStateHandler(getCurState())?.OnLeave();

        // An old section is kept only while the link is being restored. Without one this asks for the state None, whose handler does nothing either way.
        if (StateOf(newSection) == getOldState())
        {
            Return(newSection, userData);
        }
        else
        {
            Enter(newSection, userData);
        }
    }

    /// <summary>Starts a new cycle of tries, if the client is reconnecting.</summary>
    public void TryReconnect() => (getStateHandler(getCurState()) as ReconnectStateHandler)?.OnReTryConnect();

    public BaseStateHandler? getStateHandler(int state) => state is >= 0 and < GameState.MaxState ? _stateHandlers[state] : null;

    public int getCurState() => StateOf(_curStateSection);

    public int getCurStateSection() => _curStateSection;

    public object? getCurUserData() => _curUserData;

    public int getOldState() => StateOf(_oldStateSection);

    public int getOldStateSection() => _oldStateSection;

    public object? getOldUserData() => _oldUserData;

    public void setOldUserData(object? data) => _oldUserData = data;

    protected override void OnFrame()
    {
        base.OnFrame();
        getStateHandler(getCurState())?.OnUpdate();
    }

    private static int StateOf(int section) => section >> 16;

    private void Return(int newSection, object? userData)
    {
        LogManager.LogDebug("重连状态返回");
        (_curStateSection, _curUserData) = (newSection, userData);
        getStateHandler(getCurState())?.OnReconnected(_oldStateSection, _oldUserData);
        ForgetOldSection();
    }

    private void Enter(int newSection, object? userData)
    {
        TrackReconnect(newSection);
        (_curStateSection, _curUserData) = (newSection, userData);
        var handler = getStateHandler(getCurState());
        handler?.OnEnter();
        handler?.OnChangeSection(_curStateSection, _curUserData);
    }

    private void TrackReconnect(int newSection)
    {
        if (newSection == GameStateSection.ReconnectSection)
        {
            LogManager.LogDebug("即将进入重连状态：" + Environment.StackTrace);
            (_oldStateSection, _oldUserData) = (_curStateSection, _curUserData);

            // A confirmation left over from an earlier link would resume play before the gateway knows the client.
            HasReconnectOver = false;
        }
        else if (_curStateSection == GameStateSection.ReconnectSection)
        {
            LogManager.LogDebug("离开重连状态");
            ForgetOldSection();
        }
    }

    private void ForgetOldSection() => (_oldStateSection, _oldUserData) = (GameStateSection.NoneSection, null);
}
