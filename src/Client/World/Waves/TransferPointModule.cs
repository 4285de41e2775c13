/*
 * Shows an effect at each open transfer point and tests whether the local player stands in one.
 * WaveProxy hands over the wave's points, passes on the server's announcements and calls Update
 * from its tick. An effect loads asynchronously and enters _effects once it is spawned, and only
 * points with an entry there are tested. Announcements that come before the points wait in _early,
 * from which a timer shows one at a time. A hit goes through StepInto back to WaveProxy, which
 * sends the trigger, and the test then rests for a while.
 */
using Engine.Content;

namespace Client.World;

/// <summary>Shows the open transfer points, and asks the server for the teleport when the local player stands in one.</summary>
public sealed class TransferPointModule(WaveProxy waves)
{
    /// <summary>
    /// Seconds between two postponed teleports being shown.
    /// </summary>
    public const float SPAWN_INTERVAL = 0.5f;
    /// <summary>
    /// Seconds between two tests. WaveProxy ticks every 0.1 seconds, so about every second tick
    /// tests.
    /// </summary>
    public const float UPDATE_INTERVAL = 0.2f;
    public const float WAIT_TRANSFER_INTERVAL = 3;

    private const string EffectGroup = "FX_Entity";
    private const string Pool = "Fx";

    /// <summary>
    /// Keyed by mapOrWaveID, which is matched with the metaID that the server sends.
    /// </summary>
    private readonly Dictionary<int, Node> _effects = [];

    /// <summary>Teleports that were announced before the wave's points were known.</summary>
    private Queue<TeleportationInfo>? _early;
    private IReadOnlyList<TransferPoint>? _points;
    /// <summary>
    /// Runs exactly as long as _early is not null; Postpone sets both and DropEarly ends both.
    /// </summary>
    private int _spawnTimer = TimerManager.NoTimer;
    /// <summary>
    /// False after a trigger has been sent, until the wait is over or new points are set.
    /// </summary>
    private bool _ready;
    private float _sinceCheck;
    private float _sinceTrigger;

    /// <summary>Forgets the effects that stand, without taking them away.</summary>
    public void Init() => _effects.Clear();

    /// <summary>
    /// An empty list also counts as known: a teleport announced after it is no longer postponed,
    /// but logged as having no effect.
    /// </summary>
    public void Init(IReadOnlyList<TransferPoint> transferPoints) => (_points, _ready) = (transferPoints, true);

    /// <summary>
    /// The nodes themselves are not despawned here, so WaveProxy has to run ClearTeleportation
    /// first, while the entries can still be found.
    /// </summary>
    public void Clear()
    {
        _effects.Clear();
        _points = null;
        DropEarly();
    }

    public void Update(float passTime)
    {
        if ((_sinceCheck += passTime) < UPDATE_INTERVAL)
        {
            return;
        }

        // Adds the whole time since the last test, not passTime, because the ticks between tests
        // return above and would otherwise be lost to the wait.
        if (!_ready && (_sinceTrigger += _sinceCheck) > WAIT_TRANSFER_INTERVAL)
        {
            (_ready, _sinceTrigger) = (true, 0);
        }

        // Must follow the wait above, which still needs the value. What exceeds the interval is
        // dropped, not carried over.
        _sinceCheck = 0;
        if (_ready && _effects.Count > 0)
        {
            CheckPoints();
        }
    }

    /// <summary>The effect stands where the server says; the test for stepping in goes by the wave file.</summary>
    public void SpawnTransferPoint(TeleportationInfo? info)
    {
        if (info is null)
        {
            LogManager.LogError("teleportationInfo is null.");
        }
        else if (_points is null)
        {
            Postpone(info);
        }
        else if (GetTransferPointResName(info.metaID) is { } effect)
        {
            // The condition is asked again when the prefab arrives, since the server may have
            // removed the teleport while it loaded.
            Show(info.metaID, effect, info.pos, "The transfer point is not spawned on NavMesh", () => waves.GetTeleportationInfo(info.metaID) is not null);
        }
        else
        {
            LogManager.LogError("teleportationResName is null. metaID:" + info.metaID);
        }
    }

    /// <summary>Shows a point of the wave file that the server has not announced.</summary>
    public void SpawnTransferPoint(TransferPoint point)
    {
        if (point.transferResName is { } effect)
        {
            // There is no announcement to ask about, so the effect is wanted as long as a wave's
            // points are known. Stepping in sends a trigger only if the server has announced this
            // id as well.
            Show(point.mapOrWaveID, effect, point.position.ToVector3(), "The transfer point is not spawned on NavMesh.", () => _points is not null);
        }
        else
        {
            LogManager.LogError("'transferResName' is null.");
        }
    }

    /// <summary>
    /// Null when the points are unknown, when none has this id, or when the point names no effect.
    /// With duplicate ids the first point counts.
    /// </summary>
    public string? GetTransferPointResName(int metaID) => _points?.FirstOrDefault(point => point.mapOrWaveID == metaID)?.transferResName;

    public void AddTransferPointGODict(int id, Node effect)
    {
        if (!_effects.TryAdd(id, effect))
        {
            LogManager.LogAlertDebug("The transferPointGO is already existed. mapOrWaveID:" + id);
        }
    }

    public void RemoveTransferPointGODict(int id)
    {
        if (!_effects.Remove(id))
        {
            LogManager.LogAlert("The transferPointGO is not existed. mapOrWaveID:" + id);
        }
    }

    public void DespawnTransferPoint(int id)
    {
        // A node that has been destroyed elsewhere is not given back to the pool.
        if (_effects.GetValueOrDefault(id).Alive() is { } effect)
        {
            ObjectPoolUtil.Despawn(effect, Pool);
        }
        else
        {
            LogManager.LogAlert("DespawnTransferPoint failed transferPointGO is null. mapOrWaveID:" + id);
        }

        // Runs in both cases, so that an entry whose node is gone does not keep its point open to
        // the test.
        RemoveTransferPointGODict(id);
    }

    /// <summary>
    /// The callback may run long after the call, so it checks the need first, then the ground, and
    /// registers the node only when the pool has given one.
    /// </summary>
    private void Show(int id, string effectName, Vector3 position, string offGroundError, Func<bool> isStillWanted) =>
        ResUtil.LoadPrefab(ResConst.EFFECT_CATEGORY, EffectGroup, effectName, asset =>
        {
            if (!isStillWanted())
            {
                return;
            }

            // The position goes in by reference, so the effect is spawned at whatever position the
            // sampling leaves.
            if (!NavMeshUtil.SamplePosition(ref position, entityName: ""))
            {
                LogManager.LogError(offGroundError);
            }
            else if (ObjectPoolUtil.Spawn(asset as Template, position, Quaternion.Identity, Pool) is { } effect)
            {
                AddTransferPointGODict(id, effect);
            }
        });

    private void Postpone(TeleportationInfo info)
    {
        LogManager.LogDebug("_transferPoints is null. add the teleportationInfo into the _teleportationInfoQueue.");
        // Only the first postponed teleport starts the timer; later ones join the same queue.
        if (_early is null)
        {
            LogManager.LogDebug("_teleportationInfoQueue is null. create a new one.");
            _early = [];
            _spawnTimer = TimerUtil.Every(SPAWN_INTERVAL, (_, _) => ShowNextEarly());
        }

        _early.Enqueue(info);
    }

    /// <summary>
    /// Shows at most one teleport per tick, in the order of arrival.
    /// </summary>
    private void ShowNextEarly()
    {
        // While the points are unknown the queue is kept, and the timer tries again at its next
        // tick.
        if (_points is null || _early is null)
        {
            return;
        }

        // The server may have taken some back in the meantime.
        while (_early.TryPeek(out var stale) && waves.GetTeleportationInfo(stale.metaID)?.objID != stale.objID)
        {
            _early.Dequeue();
        }

        // Empty here means that the remaining ones were all stale.
        if (!_early.TryDequeue(out var info))
        {
            LogManager.LogAlert("_teleportationInfoQueue.Count == 0. Clear the _teleportationInfoQueue.");
            DropEarly();
            return;
        }

        // The points are known at this stage, so this call cannot put the teleport back into the
        // queue.
        SpawnTransferPoint(info);
        if (_early.Count == 0)
        {
            LogManager.LogDebug("_teleportationInfoQueue.Count == 0. Clear the _teleportationInfoQueue and the _teleportationSpawnTimer.");
            DropEarly();
        }
    }

    private void DropEarly()
    {
        TimerUtil.Remove(ref _spawnTimer);
        _early = null;
    }

    private void CheckPoints()
    {
        // Who follows the team's leader comes to another map without a gate, and may cross one on the way to where the leader stands.
        if (_points is null || ProxyUtil.AIProxy is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.TEAM }
            || waves.MapProxy is not { Wave: { } wave, CopyKind: not CopyType.CLIMB_TOWER } map
            || wave.common.transferType != WaveTransferType.TRANSFERPOINT_TYPE
            || ProxyUtil.MasterProxy is not { BasicInfo: { } player } master
            || master.MasterTF.Alive() is not { } body)
        {
            return;
        }

        for (int i = 0; i < _points.Count; i++)
        {
            var point = _points[i];
            // Squares are compared, which spares the root: with a squared radius of 4, a flat
            // distance of 2 still counts as inside. A point that leads to the current copy is
            // passed over.
            if (_effects.ContainsKey(point.mapOrWaveID) && point.mapOrWaveID != map.CopyMetaID
                && (point.position.ToVector3() - body.Position).Flat.LengthSquared() <= point.GetRadiusSQR())
            {
                StepInto(point.mapOrWaveID, player.Level);
            }
        }
    }

    private void StepInto(int copyMetaID, int level)
    {
        var tables = MetaDataManager.Instance;
        if (tables.GetCopyMetaData(copyMetaID) is not { } destination)
        {
            return;
        }

        // The least level itself is enough: with minLevel 30, level 29 gets the prompt and 30 goes
        // on.
        if (level < destination.minLevel)
        {
            AppFacade.Instance.SendNotificationToLua(NotiConst.PROMPT, tables.LanguageFormat("等级不足,不能进入该地图"), "Tip");
        }
        else if (waves.GetTeleportationInfo(copyMetaID) is { } teleport)
        {
            // The server knows the teleport by its object id, not by the copy. Only a sent trigger
            // starts the wait; a refusal for the level leaves the test running.
            waves.SendTeleportTrigger(teleport.objID);
            (_ready, _sinceTrigger) = (false, 0);
        }
    }
}
