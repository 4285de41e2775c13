namespace Client.Flow;

/// <summary>Dials again 1, 3, 6 and 10 s after the loss, and after 15 s asks the player whether to go on.</summary>
public sealed class ReconnectStateHandler(GameStateManager states) : BaseStateHandler
{
    public const int INTERVAL_TIME_RECONNECT = 1000;
    public const int TRY_RECONNECT_TIME = 15000;

    private int _intervalTime = INTERVAL_TIME_RECONNECT;
    private long _startTime;
    private long _lastReconnectTime;

    public override void OnEnter()
    {
        LogManager.LogDebug("角色进入了重连状态");
        OnReTryConnect();
    }

    public override void OnLeave()
    {
        LogManager.LogDebug("角色离开了重连状态");
        StopWait();
    }

    /// <summary>Begins a cycle of tries.</summary>
    public void OnReTryConnect()
    {
        Facade.SendNotificationToLua("Wait", false, "StartWait");
        hasPopupConfirmMenu = false;
        _intervalTime = INTERVAL_TIME_RECONNECT;
        _startTime = _lastReconnectTime = Now;
    }

    public override void OnUpdate()
    {
        if (hasPopupConfirmMenu)
        {
            return;
        }

        long now = Now;
        if (IsConnected && (states.getOldState() != GameState.PlayGameState || states.HasReconnectOver))
        {
            states.ChangeState(states.getOldStateSection(), null);
        }
        else if (now - _startTime > TRY_RECONNECT_TIME)
        {
            // One that stands may have died before the gateway could confirm, and pings begin only after that.
            Link?.Close();
            AskPlayer();
        }
        else if (!IsConnected && now - _lastReconnectTime >= _intervalTime)
        {
            // A confirmation belongs to the link on which it came.
            states.HasReconnectOver = false;
            Link?.TryReconnect();
            _lastReconnectTime = now;
            _intervalTime += INTERVAL_TIME_RECONNECT;
        }
    }

    private static void StopWait() => Facade.SendNotificationToLua("Wait", true, "StopWait");

    private void AskPlayer()
    {
        hasPopupConfirmMenu = true;
        StopWait();
        Log.Information("reconnect state pop up");
        Facade.SendNotificationToLua(NotiConst.PROMPT, Localised("网络似乎不给力呢，再试一次吧。"), "ReconnectConfirm");
    }
}
