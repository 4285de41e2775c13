/*
 * Holds the state of the current wave and the cache of parsed wave files. InitWaveData resets the
 * previous wave, takes over the times, counts the monsters, hands out points and areas, and starts
 * the timer. From then on the tick and MonsterDead move the wave along, and either may ask for the
 * next one. ClearWaveData undoes the setup when the scene is left, and OnClear also drops the
 * cache and the times.
 */
using System.Diagnostics.CodeAnalysis;

namespace Client.World;

/// <summary>Runs the current wave: counts its monsters and its time down, and ticks its transfer points and areas.</summary>
[Exported]
public sealed partial class WaveProxy : BaseProxy
{
    public new const string NAME = "WaveProxy";
    public const float WAVE_UPDATE_INTERVAL = 0.1f;

    private readonly Dictionary<string, Wave> _waves = [];
    private readonly TransferPointModule _transferPoints;
    /// <summary>
    /// Seconds left. InitWaveData refreshes both times only on a copy, and ForgetWave leaves them
    /// alone.
    /// </summary>
    private float _waveTimeLeft;
    private float _copyTimeLeft;
    private int _waveTimer = TimerManager.NoTimer;

    /// <summary>
    /// The modules only store the reference here, so it does no harm that the proxy is still being
    /// built.
    /// </summary>
    public WaveProxy() : base(NAME) => (_transferPoints, TriggerAreaModule) = (new(this), new(this));

    /// <summary>
    /// Looked up at each read until it is found, then kept.
    /// </summary>
    public MapProxy? MapProxy => field ??= ProxyUtil.MapProxy;

    /// <summary>
    /// Stays 0 on maps that are neither single nor team copies.
    /// </summary>
    public int MonsterMaxCount { get; private set; }

    /// <summary>Deaths that the wave file does not foresee take it below 0.</summary>
    public int MonsterRemainCount { get; set; }

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>Parsed files are kept for the session, under "copy_wave".</summary>
    public bool GetWave(string key, [NotNullWhen(true)] out Wave? wave) => _waves.TryGetValue(key, out wave);

    public void AddWave(string key, Wave wave)
    {
        if (!_waves.TryAdd(key, wave))
        {
            LogManager.LogError("The wave is already existed. waveKey:" + key);
        }
    }

    public void RemoveWave(string key)
    {
        if (!_waves.Remove(key))
        {
            LogManager.LogError("The wave is not existed. waveKey:" + key);
        }
    }

    public void ClearWave() => _waves.Clear();

    public void InitWaveData(Wave wave)
    {
        if (MapProxy is not { } map)
        {
            return;
        }

        _transferPoints.Init();
        // Has to come before anything is filled in: it empties the areas and removes the old
        // timer, without which AddWaveTimer below would refuse.
        ForgetWave();
        if (map.IsCopy)
        {
            SetCopyChallengeTime();
            SetWaveChallengeTime();
        }

        if (map.IsSingleCopy || map.IsTeamCopy)
        {
            // AddTriggerAreas also registers the areas, so other maps have none to pass. Two areas
            // with 3 and 2 points and one free point of 4 monsters give 3 + 2 + 4 = 9.
            MonsterRemainCount = MonsterMaxCount = AddTriggerAreas(wave) + (wave.monsterPoints ?? []).Sum(CountMonsters);
        }

        // From here on postponed teleports can be shown. A wave without points gives an empty
        // list, not null, so that the points count as known.
        _transferPoints.Init(wave.transferpoints ?? []);
        foreach (var area in wave.safeAreas ?? [])
        {
            _safeAreas.AddSafeArea(area);
        }

        AddWaveTimer();
        if (map.IsCopy)
        {
            // Comes after the counting, since the message carries MonsterMaxCount.
            SetUIWaveData();
        }
    }

    /// <summary>The scene is being left. Parsed files and the countdowns' values stay.</summary>
    public void ClearWaveData()
    {
        // Goes before the module is cleared, because despawning looks the nodes up in the module's
        // entries.
        ClearTeleportation();
        _transferPoints.Clear();
        ForgetWave();
    }

    public void MonsterDead()
    {
        if (MapProxy is not { } map)
        {
            return;
        }

        MonsterRemainCount--;
        LogManager.LogDebug($"Remaining monster count:{MonsterRemainCount}", "Wave.MonsterDead");
        Facade.SendNotificationToLua("UpdateBattleMonsterNum", MonsterRemainCount);
        // The count is reported even when the copy or wave is over; only what follows is skipped.
        // A count of 0 or less goes on.
        if (map.IsCopyEnd || map.IsWaveEnd || MonsterRemainCount > 0)
        {
            return;
        }

        switch (map.CopyKind)
        {
            case CopyType.STORY or CopyType.ATTRIBUTE_MATERIAL or CopyType.MOUNT_MATERIAL:
            case CopyType.VIP_EQUIP or CopyType.WING_MATERIAL or CopyType.FESTIVAL_SINGLE:
                // GotoNextWave filters by kind again, and of the kinds listed here it lets only
                // ATTRIBUTE_MATERIAL through.
                GotoNextWave();
                break;
            case CopyType.CLIMB_TOWER:
                // Stops the tick, so the wave's countdown stays at the value it has reached.
                RemoveWaveTimer();
                break;
        }
    }

    /// <summary>Only three kinds of copy ask for their next wave; in the others the server decides.</summary>
    public void GotoNextWave()
    {
        // A missing map or missing wave data fails the pattern as well, and a nextID below 1 means
        // there is no next wave.
        if (MapProxy is { CurWaveMetaData.nextID: >= 1, CopyKind: CopyType.PERSONAL_MONEY or CopyType.ATTRIBUTE_MATERIAL or CopyType.TEAM_EXP })
        {
            Facade.SendNotification(NotiConst.MAP, null, "NextWave");
        }
    }

    /// <summary>Does nothing: the client never ends a copy by itself.</summary>
    public void GotoCopyEnd(bool success)
    {
    }

    public void SetUIWaveData()
    {
        if (MapProxy is { } map)
        {
            // The text is the wave's id and the monster count joined by #, such as "3#12"; without
            // wave data the id is 1.
            Facade.SendNotificationToLua("InitBattleWaveData", $"{map.CurWaveMetaData?.ID ?? 1}#{MonsterMaxCount}");
        }
    }

    /// <summary>
    /// bornDelay is multiplied before the cast, so fractions survive: 1.5 adds 1500 to the current
    /// time.
    /// </summary>
    public MonsterGeneratorData GetMonsterGeneratorData(MonsterPoint monsterPoint) => new()
    {
        numCounter = monsterPoint.monsterNum,
        timeCounter = ServerDateTime.GetCurrentSystemTime() + (long)(monsterPoint.bornDelay * 1000),
        monsterPoint = monsterPoint,
    };

    public override void OnClear()
    {
        ClearWaveData();
        ClearWave();
        _waveTimeLeft = _copyTimeLeft = 0;
    }

    private static int CountMonsters(MonsterPoint point)
    {
        const int MonsterRace = 1;
        var row = MetaDataManager.Instance.GetMonsterMetaData(point.monsterDataId);
        // An unknown monster has no row, does not match here and counts as 0 without this message;
        // one of another race is logged and also counts as 0.
        if (row is { race: not MonsterRace })
        {
            LogManager.LogError("monsterMetaData.race is not monster. monsterID:" + point.monsterDataId);
        }

        return row?.race == MonsterRace ? point.monsterNum : 0;
    }

    private void ForgetWave()
    {
        ClearAreas();
        MonsterRemainCount = MonsterMaxCount = 0;
        RemoveWaveTimer();
    }
}
