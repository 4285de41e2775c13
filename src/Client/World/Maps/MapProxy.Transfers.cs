/*
 * Moves the player between maps and between waves. A server order reaches OnTransferMap, waits on
 * a timer while a scene change is under way, and then goes to Obey, which repositions the player
 * on the same map or calls TransferMap for another. TransferMap and NextWave set the ids first and
 * load the wave file through LoadWave, whose callback stores Wave before it enters the scene or
 * begins the wave. Until that callback runs, WaveID can be ahead of Wave.
 */
using Engine.Navigation;
using message;

namespace Client.World;

// From one map to another, and from one wave to the next.
public sealed partial class MapProxy
{
    /// <summary>
    /// Holds a timer while an order waits for a scene change to finish; a newer order or OnClear
    /// removes it.
    /// </summary>
    private int _deferredTransferTimer = TimerManager.NoTimer;
    /// <summary>
    /// True from the request for the loading panel until its callback runs. It covers the time
    /// before the scene manager reports a change, and keeps EnterScene from pushing the panel
    /// twice.
    /// </summary>
    private bool _awaitsLoadingPanel;

    /// <summary>The scene of this map is shown, and no other is on its way.</summary>
    internal bool IsStanding => CopyMetaID != 0 && !IsEntering && ManagerUtil.MySceneManager?.CurCopyMetaID == CopyMetaID;

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>
    /// In seconds. A missing wave row counts as 0, which the countdowns treat as no limit.
    /// </summary>
    private int WaveLimit => CurWaveMetaData?.challageTime ?? 0;

    private bool IsEntering => _awaitsLoadingPanel || ManagerUtil.MySceneManager is { IsChangingState: true };

    /// <summary>The map of the character's record. Its scene is entered by whoever waits for <see cref="Wave"/>.</summary>
    public void InitMapID(int mapID)
    {
        (MapID, MapLine) = (mapID, MapUtil.GetLine(mapID));
        if (ChooseCopy(MapUtil.GetCopyMetaID(mapID)))
        {
            // A wave id that is already held is kept, and 0 becomes wave 1.
            FirstWaveID = WaveID = WaveID == 0 ? 1 : WaveID;
            LoadWave(() => CurWaveMetaData = MetaDataManager.Instance.GetWaveMetaData(CopyMetaID, WaveID));
        }
    }

    /// <summary>For the level test, which has no server and so no map id.</summary>
    public void InitMapID(int copyMetaID, int waveID)
    {
        if (ChooseCopy(copyMetaID))
        {
            FirstWaveID = WaveID = waveID;
            LoadWave(loaded: null);
        }
    }

    /// <summary>A zero position or heading stands for the first born point of the wave that is held now. False when refused.</summary>
    public bool TransferMap(int copyMetaID, int waveID, Vector3 position, float heading)
    {
        // The flags, ids and rows are replaced before the checks below, so they hold the new
        // values even when the method returns false.
        IsCopyEnd = IsWaveEnd = false;
        (CopyMetaID, WaveID, FirstWaveID) = (copyMetaID, waveID, waveID);
        _copyMetaData = MetaDataManager.Instance.GetCopyMetaData(copyMetaID);
        CurWaveMetaData = MetaDataManager.Instance.GetWaveMetaData(copyMetaID, waveID);
        // The pattern fails on a missing wave, a null array and an empty one; the message tells
        // the three apart.
        if (Wave?.bornpoints is not [var born, ..])
        {
            LogManager.LogError(
                Wave is null ? $"wave is null. copyMetaID:{copyMetaID}; waveID:{waveID}"
                : Wave.bornpoints is null ? $"bornPoints is null. copyMetaID:{copyMetaID}; waveID:{waveID}"
                : $"bornPoints.Length == 0. copyMetaID:{copyMetaID}; waveID:{waveID}");
            return false;
        }

        // The tables have logged which row is missing.
        if (_copyMetaData is null || CurWaveMetaData is null)
        {
            return false;
        }

        // Position and heading fall back separately: a position of (5, 0, 5) with heading 0 keeps
        // the position and takes the born point's heading.
        ProxyUtil.MasterProxy?.SetMasterPosition(
            position.IsNear(Vector3.Zero) ? born.position.ToVector3() : position, heading == 0 ? born.heading : heading);
        // Must follow the assignment of both rows, since the limits are read from them.
        StartCountdowns(_copyMetaData.passTime);
        Announce(GameStateSection.SceneChangeSection);
        IsCopyStart = false;
        // The scene is entered when the wave file arrives, so a result of true means that the
        // transfer has begun, not that it is complete.
        LoadWave(() => EnterScene(leaving: Dismount));
        return true;
    }

    /// <summary>
    /// Without a row or a next wave the id is 0, which NextWave logs and refuses.
    /// </summary>
    public void GoToNextWave() => NextWave(CurWaveMetaData?.nextID ?? 0);

    public void NextWave(int nextWaveID)
    {
        if (nextWaveID < 1)
        {
            LogManager.LogError("Invalid nextWaveID: " + nextWaveID);
            return;
        }

        (IsWaveEnd, WaveID) = (false, nextWaveID);
        // If the file cannot be loaded, BeginWave does not run and the former Wave stays, although
        // WaveID has moved on.
        LoadWave(BeginWave);
    }

    /// <summary>Raises the loading panel, unless it stands, and changes to the held wave's scene behind it.</summary>
    internal void EnterScene(Action leaving)
    {
        // If the panel stands, the change starts at once. If it has been asked for but has not
        // come, nothing is added: the waiting Change reads CopyMetaID and Wave when it runs, and
        // so enters the latest map held.
        if (ManagerUtil.PanelManager?.ContainsPanel(nameof(LoadingPanel)) == true)
        {
            Change();
        }
        else if (!_awaitsLoadingPanel)
        {
            _awaitsLoadingPanel = true;
            Facade.SendNotification(NotiConst.LOADING, new Action<Node>(_ => Change()), "PushLoadingPanel");
        }

        void Change()
        {
            // Lowered before the early return below; otherwise IsEntering would stay true and hold
            // back later orders.
            _awaitsLoadingPanel = false;
            if (ManagerUtil.MySceneManager is not { } scenes || Wave is null)
            {
                return;
            }

            leaving();
            var data = new SceneData(CopyMetaID, Wave.common.mapResName ?? "");
            if (IsCopy)
            {
                scenes.ChangeScene<BattleScene>(needToLoadRes: true, data, needToUnloadUnuseAsset: true);
            }
            else
            {
                scenes.ChangeScene<HubScene>(needToLoadRes: true, data, needToUnloadUnuseAsset: true);
            }
        }
    }

    /// <summary>
    /// Serves an order within the same map, so no scene is loaded. The proxy's position is reset in
    /// any case, but the agent is warped only if walkable ground is found, and the enter-scene
    /// message needs a live camera follow.
    /// </summary>
    private static void Reposition(Vector3 position, float heading)
    {
        if (ProxyUtil.MasterProxy is not { } master)
        {
            return;
        }

        master.ResetPosition(position.X, position.Y, position.Z, heading);
        ProxyUtil.WaveProxy?.ReopenLastArea();
        var ground = position.Flat;
        if (NavMeshUtil.SamplePosition(ref ground, entityName: ""))
        {
            master.MasterGO.Alive()?.GetComponent<WalkAgent>()?.Warp(ground);
        }

        if (ManagerUtil.CameraManager?.CameraFollow.Alive() is { } follow)
        {
            follow.SetTarget(master.MasterTF!);
            ProxyUtil.GameMainProxy?.SendEnterSceneMessage(false);
        }
    }

    private void OnTransferMap(S2C_TransferMap order)
    {
        // An error returns before the timer is touched, so an earlier order that is still waiting
        // keeps its place.
        if (order.erroMsg is { id: not 0 } error)
        {
            LogManager.LogAlert($"S2C_TransferMap. error id:{error.id}.");
            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");
            return;
        }

        Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_TransferMap</color>. mapID:{order.mapID}; posX:{order.posX.ToText()}; posY:{order.posY.ToText()}; posZ:{order.posZ.ToText()}; heading:{order.heading.ToText()}; waveID:{order.waveID}; time:{order.time}.");

        // A running change cannot be turned round, so the latest order waits for its end.
        TimerUtil.Remove(ref _deferredTransferTimer);
        if (IsEntering)
        {
            _deferredTransferTimer = TimerUtil.Every(MySceneManager.UPDATE_INTERVAL, (_, _) => ObeyOnceEntered(order));
        }
        else
        {
            Obey(order);
        }
    }

    private void ObeyOnceEntered(S2C_TransferMap order)
    {
        if (!IsEntering)
        {
            // The timer repeats, so it is removed before Obey; otherwise a later tick could obey
            // the same order again.
            TimerUtil.Remove(ref _deferredTransferTimer);
            Obey(order);
        }
    }

    private void Obey(S2C_TransferMap order)
    {
        int mapID = (int)order.mapID;
        var position = new Vector3(order.posX, order.posY, order.posZ);
        if (mapID == MapID)
        {
            LogManager.LogDebug($"transferMap.mapID == _mapID, mapID: {mapID}", "SceneProxy.OnTransferMap");
            Reposition(position, order.heading);
            return;
        }

        var before = (MapID, MapLine);
        (MapID, MapLine) = (mapID, MapUtil.GetLine(mapID));
        if (!TransferMap(MapUtil.GetCopyMetaID(mapID), (int)order.waveID, position, order.heading))
        {
            // Or a repeated order would pass for one within the same map.
            (MapID, MapLine) = before;
        }
    }

    private void Dismount()
    {
        // Runs after TransferMap has set the new copy row, so it is the destination that decides:
        // the mount is given up on the way into a copy, not into a city.
        if (IsCopy)
        {
            Facade.SendNotificationToLua(NotiConst.MOUNT, false, "ChangeMountState");
        }
    }

    private bool ChooseCopy(int copyMetaID)
    {
        CopyMetaID = copyMetaID;
        _copyMetaData = MetaDataManager.Instance.GetCopyMetaData(copyMetaID);
        return CopyRow("地图数据为空，请检查地图ID。_copyMetaID: " + copyMetaID) is not null;
    }

    private void LoadWave(Action? loaded)
    {
        // Copied so that the error names the wave that was asked for, even if the fields change
        // before the file arrives.
        var (copyMetaID, waveID) = (CopyMetaID, WaveID);
        Facade.SendNotification(NotiConst.WAVE, new object[] { copyMetaID, waveID, new Action<Wave?>(Arrived) }, "LoadWaveFile");

        void Arrived(Wave? wave)
        {
            if (wave is null)
            {
                LogManager.LogError($"'wave' is null. copyMetaID: {copyMetaID}, waveID: {waveID}.");
                return;
            }

            // Stored before the callback, because EnterScene and BeginWave read it.
            Wave = wave;
            loaded?.Invoke();
        }
    }

    private void StartCountdowns(int passTime)
    {
        // With a passTime of 600 and a wave limit of 60, the tower gets 60 and 60, the money copy
        // 600 and 60, and others 600 and 600. A copy limit below 1 sets both clocks to 0.
        var (copyLimit, waveLimit) = CopyKind switch
        {
            CopyType.CLIMB_TOWER => (WaveLimit, WaveLimit),
            CopyType.PERSONAL_MONEY => (passTime, WaveLimit),
            _ => (passTime, passTime),
        };
        IsLimitTimeMode = copyLimit >= 1;
        (CopyChallengeTime, WaveChallengeTime) = IsLimitTimeMode ? (copyLimit, waveLimit) : (0, 0);
    }

    private void BeginWave()
    {
        // Fetched first, because WaveLimit reads this row. Without one there is no wave to play,
        // so the client asks to leave the copy.
        CurWaveMetaData = MetaDataManager.Instance.GetWaveMetaData(CopyMetaID, WaveID);
        if (CurWaveMetaData is null)
        {
            SendLeaveCopyMessage();
            return;
        }

        // These two kinds time their waves separately; in others the clocks set on entry run on
        // across waves.
        if (CopyKind is CopyType.PERSONAL_MONEY or CopyType.CLIMB_TOWER)
        {
            StartWaveCountdown();
        }

        Facade.SendNotification(NotiConst.WAVE, Wave, "InitWaveData");
    }

    private void StartWaveCountdown()
    {
        IsLimitTimeMode = WaveLimit >= 1;
        if (!IsLimitTimeMode)
        {
            WaveChallengeTime = 0;
            return;
        }

        // Any other value is the server's, which knows better.
        WaveChallengeTime = WaveChallengeTime == 0 ? WaveLimit : WaveChallengeTime;
        // In the tower the copy's clock follows the wave's, and the player returns to the first
        // born point for the new wave. Wave is not null here, since BeginWave runs from LoadWave's
        // callback after it is stored.
        if (CopyKind == CopyType.CLIMB_TOWER)
        {
            CopyChallengeTime = WaveChallengeTime;
            var born = Wave!.GetBornPoint(0);
            ProxyUtil.MasterProxy?.ResetPosition(born.position.x, born.position.y, born.position.z, born.heading);
        }

        Facade.SendNotification(NotiConst.SOUND, null, "PlayBGM");
    }
}
