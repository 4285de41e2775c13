/*
 * Carries the map's traffic with the server in both directions. InitMsgCodeToProtoMap ties message
 * codes to their types, and HandleMessage leads an incoming message to its handler, which updates
 * the proxy's wave, clocks and end flags. The Send methods build requests, and several also
 * announce the game state that should follow. The two countdowns link both sides: handlers set
 * them from the server's times, and the end messages turn them into time spent.
 */
using message;
using Message;
using Net.Message;

namespace Client.World;

// What the server says about the map, and what the client asks of it.
public sealed partial class MapProxy
{
    /// <summary>
    /// The numbers that SendCopyEndMsg puts in the request's result; a loss is 2, not 0.
    /// </summary>
    private const int Won = 1;
    private const int Lost = 2;

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_TransferMap:
                Handle<S2C_TransferMap>(msgData, OnTransferMap);
                break;
            case MessageCode.S2C_WaveEnd:
                // With the clock at 0, StartWaveCountdown gives the next wave its full limit
                // instead of the seconds left over from this one.
                WaveChallengeTime = 0;
                break;
            case MessageCode.S2C_NextWave:
                Handle<S2C_NextWave>(msgData, OnNextWave);
                break;
            case MessageCode.S2C_CopyEnd:
                OnCopyEnd();
                break;
            case MessageCode.S2C_CopyEndTime:
                Handle<S2C_CopyEndTime>(msgData, OnCopyEndTime);
                break;
            default:
                LogManager.LogError("Invalid msgCode: " + msgCode);
                break;
        }
    }

    /// <summary>Asks for a transfer; it happens when the server answers.</summary>
    public void SendMapTransferMsg(int copyMetaID, int line, int copyInstanceID, Vector3 position, Vector3 forward, int waveId)
    {
        LogManager.LogDebug($"发送地图传送消息copyMetaID {copyMetaID} line {line} copyInstanceID {copyInstanceID}", "SendMapTransferMsg");
        // The angle in degrees between a unit forward and the Z axis: Z of 1 gives 0, 0 gives 90
        // and -1 gives 180. The clamp keeps a rounding excess such as 1.0000001 from making Acos
        // return NaN. A NaN in the input passes through the clamp, so it is turned into 0 below.
        float heading = float.RadiansToDegrees(MathF.Acos(Math.Clamp(forward.Z, -1, 1)));
        SendPocket(new NetMessage(MessageCode.C2S_TransferMap, new C2S_TransferMap
        {
            metaMapID = (uint)copyMetaID,
            line = line,
            mapInstanceId = copyInstanceID,
            posX = position.X,
            posY = position.Y,
            posZ = position.Z,
            heading = float.IsNaN(heading) ? 0 : heading,
            waveID = (uint)waveId,
        }));
    }

    public void SendChangeMapLineMsg(int line)
    {
        SendPocket(new NetMessage(MessageCode.C2S_ChangeMapLine, new C2S_ChangeMapLine { line = line }));
        Trace($"<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_ChangeMapLine</color>. line:{line}.");
    }

    /// <summary>
    /// The held wave does not change here; OnNextWave moves on when the server answers without an
    /// error code.
    /// </summary>
    public void SendNextWaveMsg(bool jump)
    {
        SendPocket(new NetMessage(MessageCode.C2S_NextWave, new C2S_NextWave { jump = jump }));
        Announce(GameStateSection.CopySection);
    }

    /// <summary>In the climb tower the milliseconds spent on the wave are sent in place of <paramref name="param"/>.</summary>
    public void SendWaveEndMsg(bool success, int param)
    {
        // Stays raised until NextWave or TransferMap begins something new, or OnClear resets the
        // proxy.
        IsWaveEnd = true;
        int result = CopyKind == CopyType.CLIMB_TOWER ? (int)MillisecondsSpent(WaveLimit, WaveChallengeTime) : param;
        SendPocket(new NetMessage(MessageCode.C2S_WaveEnd, new C2S_WaveEnd { succ = success, result = result }));
        Announce(GameStateSection.CopyRewardSection);
    }

    public void SendCopyEndMsg(bool success)
    {
        // The flag comes from the server's S2C_CopyEnd, not from this method. After that answer a
        // further end is refused until a transfer or OnClear lowers it.
        if (IsCopyEnd)
        {
            LogManager.LogError("_isCopyEnd is true.");
            return;
        }

        var request = new C2S_CopyEnd { result = success ? Won : Lost };
        if (IsSingleCopy)
        {
            // The row cannot be null here, because IsSingleCopy is true only with one. The server
            // may set more seconds than passTime, and the floor at 0 keeps that negative
            // difference out of the unsigned cast.
            request.time = (uint)MathF.Max(0, MillisecondsSpent(_copyMetaData!.passTime, CopyChallengeTime));
        }

        SendPocket(new NetMessage(MessageCode.C2S_CopyEnd, request));
        Announce(GameStateSection.CopyRewardSection);
        Trace($"<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_CopyEnd</color>. success:{success}.", "MapProxy.SendCopyEndMsg");
    }

    public void SendLeaveCopyMessage()
    {
        SendPocket(new NetMessage(MessageCode.C2S_LeaveCopy, new C2S_LeaveCopy()));
        Announce(GameStateSection.SceneChangeSection);
        Trace("<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_LeaveCopy</color>", "MapProxy.SendLeaveCopyMessage");
    }

    /// <summary>Adds up the awards of one kind and value in the first of them, and drops the rest.</summary>
    public void MergeAwardItem(List<XAwardElem> awards)
    {
        var firsts = new Dictionary<(uint Type, uint Value), XAwardElem>();
        // The predicate does the adding as RemoveAll walks the list in order. The first award of a
        // kind enters the dictionary and stays; a later one is added to it and removed, as is a
        // null. Two awards of the same type and value, with amounts 2 and 3, leave the first with
        // 5.
        awards.RemoveAll(award => award is null || !firsts.TryAdd((award.awardTypeID, award.awardValue), award) && AddToFirst(award));

        bool AddToFirst(XAwardElem award)
        {
            firsts[(award.awardTypeID, award.awardValue)].awardNum += award.awardNum;
            return true;
        }
    }

    /// <summary>
    /// HandleMessage has a case for each code registered here, so a new incoming message needs an
    /// entry in both.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_TransferMap, typeof(S2C_TransferMap));
        RegisterProto(MessageCode.S2C_WaveEnd, typeof(S2C_WaveEnd));
        RegisterProto(MessageCode.S2C_NextWave, typeof(S2C_NextWave));
        RegisterProto(MessageCode.S2C_CopyEnd, typeof(S2C_CopyEnd));
        RegisterProto(MessageCode.S2C_CopyEndTime, typeof(S2C_CopyEndTime));
    }

    /// <summary>
    /// Both arguments are in seconds: a limit of 60 with 45.5 left gives 60000 - 45500 = 14500.
    /// </summary>
    private static float MillisecondsSpent(int limit, float secondsLeft) => limit * 1000f - secondsLeft * 1000f;

    // A copy goes on by its own clocks after the session has ended, and must not bring play back.
    private static void Announce(int section)
    {
        // The pattern also holds when there is no state manager, so the section is announced then
        // too.
        if (ManagerUtil.GameStateManager is not { IsOutOfGame: true })
        {
            Facade.SendNotification(NotiConst.GAME_MAIN, section, "ChangeGameState");
        }
    }

    private void OnNextWave(S2C_NextWave nextWave)
    {
        if (nextWave.errCode == 0)
        {
            NextWave(nextWave.nextWaveID);
        }
        else
        {
            LogManager.LogError("nextWave.errCode: " + nextWave.errCode);
        }
    }

    private void OnCopyEnd()
    {
        IsCopyEnd = true;
        Facade.SendNotification(NotiConst.MONSTER, null, "StopAllMonsterAI");
        Trace("<color=#99FFFF>Receive a msg</color>: S2C_CopyEnd.");
    }

    private void OnCopyEndTime(S2C_CopyEndTime clocks)
    {
        // Times for another map, such as one just left, must not overwrite this map's clocks.
        if (clocks.mapId != MapID)
        {
            return;
        }

        long now = ServerDateTime.GetTimeMillis();
        // The end times are points on the server's clock in milliseconds, so 30000 ahead becomes
        // 30 seconds. An end already past gives a negative value, which the setter raises to 0.
        CopyChallengeTime = (clocks.endTime - now) / ServerDateTime.MILLIS_PER_SEC;
        WaveChallengeTime = (clocks.waveEndTime - now) / ServerDateTime.MILLIS_PER_SEC;
        if (ProxyUtil.WaveProxy is not { } waves)
        {
            return;
        }

        waves.SetCopyChallengeTime();
        waves.SetWaveChallengeTime();
        // A different wave id means that the client is behind, and NextWave catches up. The clocks
        // are set before this, so StartWaveCountdown finds the server's value and keeps it if it
        // is not 0.
        if (clocks.waveID == WaveID)
        {
            waves.SetUIWaveData();
        }
        else
        {
            NextWave(clocks.waveID);
        }

        // The server counts the monsters that have fallen.
        waves.MonsterRemainCount = waves.MonsterMaxCount - clocks.monsterCount;
        Facade.SendNotificationToLua("UpdateBattleMonsterNum", waves.MonsterRemainCount);
    }
}
