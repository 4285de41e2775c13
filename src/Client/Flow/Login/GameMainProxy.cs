/*
 * Follows the server through the entry into the game and keeps the clock in step with it.
 * CharacterInfoEnd starts a polling timer and asks for the change of scene; WaitToLoadWaveData
 * then checks at each tick whether the map has its wave, and if so lets the map enter the scene
 * and gives it StopWaitingForWave to end the polling. Apart from that, each time answer sets the
 * clock and schedules the next request. OnClear ends the polling and drops the client data.
 */
using message;
using Message;
using Net.Message;

namespace Client.Flow;

/// <summary>The client's side of entering the game: the server's clock, the end of the character's data, and reconnects.</summary>
public sealed partial class GameMainProxy() : BaseProxy(NAME)
{
    public new const string NAME = "GameMainProxy";
    /// <summary>
    /// Counted from the server's answer and not from the request, so the time between two requests
    /// is longer by the time the answer takes.
    /// </summary>
    public const float UPDATE_SERVER_TIME_INTERVAL = 300;

    private const float WavePollInterval = 0.1f;

    private readonly Dictionary<int, int> _serverAliasMap = [];
    /// <summary>
    /// NoTimer means that no wait is under way. CharacterInfoEnd relies on this, so whatever stops
    /// the timer must also reset the field, which is why it goes to TimerUtil.Remove by reference.
    /// </summary>
    private int _waitToLoadWaveTimer = TimerManager.NoTimer;

    public string? UserID { get; set; } = "";

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>
    /// A code without a case is passed over without a log.
    /// </summary>
    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_SyncTime:
                Handle<S2C_SyncTime>(msgData, SyncTime);
                break;
            case MessageCode.S2C_CharacterInfoBegin:
                Handle<S2C_CharacterInfoBegin>(msgData, CharacterInfoBegin);
                LogManager.LogDebug("start load information from Server.", "GameMainProxy.HandleMessage");
                break;
            case MessageCode.S2C_CharacterInfoEnd:
                Handle<S2C_CharacterInfoEnd>(msgData, CharacterInfoEnd);
                break;
            case MessageCode.S2C_CharacterClientInfo:
                Handle<S2C_CharacterClientInfo>(msgData, OnCharacterClientInfo);
                break;
            case MessageCode.S2C_ReconnectOver:
                Handle<S2C_ReconnectOver>(msgData, OnReconnectOver);
                break;
        }
    }

    public void SendEnterSceneMessage(bool needReconnecting)
    {
        SendPocket(new NetMessage(MessageCode.C2S_EnterScene, new C2S_EnterScene { reconnectFlag = needReconnecting }));
        Trace($"客户端发送消息：C2S_EnterScene : {needReconnecting}.", "GameMainProxy:SendEnterSceneMessage");
    }

    /// <summary>
    /// Has to be called once from outside to start the chain; from then on the timer in SyncTime
    /// calls it.
    /// </summary>
    public void SendSyncTimeMessage()
    {
        SendPocket(new NetMessage(MessageCode.C2S_SyncTime, new C2S_SyncTime()));
        Trace("<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_SyncTime</color>.");
    }

    /// <summary>Pairs such as "1-101|2-102". What is no pair of numbers, or repeats a server, is skipped.</summary>
    public void SetServerAliasIds(string? text)
    {
        // A new text replaces the old pairs entirely; null leaves the map empty.
        _serverAliasMap.Clear();
        foreach (string pair in text?.Split('|') ?? [])
        {
            // Exactly two parts are needed: "1-101" gives 1 and 101, while "1" and "1-2-3" are
            // skipped. Negative ids cannot be written, as "-1-5" splits into three parts.
            if (pair.Split('-') is [var server, var alias]
                && int.TryParse(server, out int serverId) && int.TryParse(alias, out int aliasId))
            {
                // The first pair of a server wins: "1-101|1-102" maps 1 to 101.
                _serverAliasMap.TryAdd(serverId, aliasId);
            }
        }
    }

    /// <summary>
    /// A server without an alias stands for itself: after "1-101", 1 gives 101 and 3 gives 3.
    /// </summary>
    public int GetServerAliasId(int serverId) => _serverAliasMap.GetValueOrDefault(serverId, serverId);

    public override void OnClear()
    {
        // If the timer were left running, it would go on polling after the clear, and the next
        // CharacterInfoEnd would be refused.
        TimerUtil.Remove(ref _waitToLoadWaveTimer);
        ClientData = null;
    }

    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_SyncTime, typeof(S2C_SyncTime));
        RegisterProto(MessageCode.S2C_CharacterInfoBegin, typeof(S2C_CharacterInfoBegin));
        RegisterProto(MessageCode.S2C_CharacterInfoEnd, typeof(S2C_CharacterInfoEnd));
        RegisterProto(MessageCode.S2C_CharacterClientInfo, typeof(S2C_CharacterClientInfo));
        RegisterProto(MessageCode.S2C_ReconnectOver, typeof(S2C_ReconnectOver));
        RegisterProto(MessageCode.S2C_BroadcastChat, typeof(S2C_BroadcastChat));
    }

    private static void CharacterInfoBegin(S2C_CharacterInfoBegin record) =>
        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_CharacterInfoBegin</color>.", "CharacterInfoBegin");

    private static void OnReconnectOver(S2C_ReconnectOver record)
    {
        LogManager.Log("Reconnect over");
        Trace("<color=#99FFFF>Receive a msg</color>:  <color=#7FFF00>S2C_ReconnectOver</color>.");
        ManagerUtil.GameStateManager?.HasReconnectOver = true;
        // With the map on wave 3, a waveID of 0 or 3 changes nothing, while 4 calls NextWave(4).
        if (ProxyUtil.MapProxy is { } map && record.waveID != 0 && record.waveID != map.WaveID)
        {
            map.NextWave(record.waveID);
        }
    }

    // Each answer arms the next request, so the server must answer each request exactly once.
    private void SyncTime(S2C_SyncTime record)
    {
        // Comes before the debug log, which reads the date back from ServerDateTime and so shows
        // the new time.
        ServerDateTime.InitDateTime((long)record.serverTime, record.timeZone, (long)record.serverOpenTime, (long)record.serverMergeTime);
        TimerUtil.Once(UPDATE_SERVER_TIME_INTERVAL, (_, _) => SendSyncTimeMessage());
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogDebug(
                $"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_SyncTime</color>. serverTime:{record.serverTime}; serverDateTime:{ServerDateTime.GetDateTimeString()}; timeZone:{record.timeZone}; _serverOpenTime:{record.serverOpenTime}.",
                "SyncTime");
        }
    }

    private void CharacterInfoEnd(S2C_CharacterInfoEnd record)
    {
        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_CharacterInfoEnd</color>.", "CharacterInfoEnd");
        // A second end during the wait is refused: overwriting the field would lose the index of
        // the running timer, and nothing here could stop it any more.
        if (_waitToLoadWaveTimer != TimerManager.NoTimer)
        {
            LogManager.LogError("CharacterInfoEnd failed. _waitToLoadWaveTimer != -1");
            return;
        }

        // While this timer runs, the first scene has not begun to load.
        _waitToLoadWaveTimer = TimerUtil.Every(WavePollInterval, WaitToLoadWaveData);
        // Sent after the timer is started, so that a change of state that begins at once already
        // finds the wait under way.
        Facade.SendNotification(NotiConst.GAME_MAIN, GameStateSection.SceneChangeSection, "ChangeGameState");
    }

    private void WaitToLoadWaveData(object? param, float passTime)
    {
        // The order of the cases matters: being out of the game comes before everything else, a
        // map without its wave only waits, and only a map with one goes on. A missing map proxy
        // matches no case, so the next tick tries again.
        switch (ProxyUtil.MapProxy)
        {
            // The way back to the login stops this timer.
            case not null when ManagerUtil.GameStateManager is { IsOutOfGame: true }:
                break;
            case { Wave: null } map:
                LogManager.LogAlertDebug($"Waiting to load the wave. copyMetaID:{map.CopyMetaID}; waveID:{map.WaveID}.");
                break;
            case { } map:
                Facade.SendNotificationToLua("CloseSelectChactracterPanel");
                // The wait does not end on this line but when the map calls the callback; a tick
                // that comes before then passes through here again.
                map.EnterScene(leaving: StopWaitingForWave);
                break;
        }
    }

    private void StopWaitingForWave()
    {
        // A call without a wait under way is reported but not cut short; Remove runs either way,
        // as it does in OnClear.
        if (_waitToLoadWaveTimer == TimerManager.NoTimer)
        {
            LogManager.LogError("_waitToLoadWaveTimer == -1");
        }

        TimerUtil.Remove(ref _waitToLoadWaveTimer);
    }
}
