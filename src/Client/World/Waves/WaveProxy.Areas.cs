/*
 * Holds the current wave's trigger areas and safe areas. InitWaveData empties everything through
 * ClearAreas and then fills it, the trigger areas only on single and team copies.
 * TriggerAreaModule compares the player with the areas still to pass and raises
 * CurTriggerAreaIndex, while the positions and monster counts stay here by area index, also for
 * areas already passed.
 */
namespace Client.World;

// The wave's trigger areas and safe areas.
public sealed partial class WaveProxy
{
    private readonly Dictionary<int, Vector3> _areaPositions = [];
    private readonly Dictionary<int, int> _areaMonsterCounts = [];
    private readonly SafeAreaModule _safeAreas = new();
    /// <summary>
    /// 0 means not worked out yet.
    /// </summary>
    private int _maxTriggerAreaIndex;

    public TriggerAreaModule TriggerAreaModule { get; }

    /// <summary>The last area that the local player has passed; 0 before the first.</summary>
    public int CurTriggerAreaIndex { get; set; }

    public int MaxTriggerAreaIndex
    {
        get
        {
            // Worked out at the first read and then kept, because passed areas leave the list:
            // with areas 1 to 3, a list that had lost the third would give 2.
            if (_maxTriggerAreaIndex == 0)
            {
                // The appended 0 keeps Max from throwing on an empty list.
                _maxTriggerAreaIndex = TriggerAreaModule.TriggerAreaList.Select(area => area.index).Append(0).Max();
            }

            if (_maxTriggerAreaIndex == 0)
            {
                LogManager.LogError("_maxTriggerAreaID == 0");
            }

            return _maxTriggerAreaIndex;
        }
    }

    /// <summary>The server has put the local player back, and may never have seen them in the last area: its monsters then still wait.</summary>
    public void ReopenLastArea()
    {
        // Searched in the wave itself, as the module's list has already dropped the area. Before
        // the first area the index is 0, and valid areas begin at 1.
        if (MapProxy?.Wave?.triggerAreas?.FirstOrDefault(area => area.index == CurTriggerAreaIndex) is { } last)
        {
            // Makes the area due again: from 2 the index falls to 1, so the module waits for area
            // 2, which is put back below.
            CurTriggerAreaIndex--;
            TriggerAreaModule.AddTriggerArea(last);
        }
    }

    public Vector3 GetTriggerAreaPosition(int areaIndex) => AreaPosition(areaIndex, "'position' is 'Vector3.zero'. triggerAreaID:");

    /// <summary>
    /// Both sides are squared: a distance of 5 accepts up to 25.
    /// </summary>
    public bool IsNearTriggerAreaPosition(Transform transform, int areaIndex, float distance) =>
        (AreaPosition(areaIndex, "'triggerAreaPosition' is 'Vector3.zero'. triggerAreaID:") - transform.Position).Flat.LengthSquared()
        <= distance * distance;

    /// <summary>The area's monster points that have not been removed yet.</summary>
    public int GetTriggerAreaMonsterCount(int areaIndex) => _areaMonsterCounts.GetValueOrDefault(areaIndex);

    public void RemoveTriggerAreaMonster(int areaIndex)
    {
        // Takes the entry out and puts it back only if something remains: 3 becomes 2, while 1
        // leaves no entry and reads as 0. An unknown area is ignored.
        if (_areaMonsterCounts.Remove(areaIndex, out int count) && count > 1)
        {
            _areaMonsterCounts[areaIndex] = count - 1;
        }
    }

    /// <inheritdoc cref="SafeAreaModule.CanMove"/>
    public bool CheckSafeAreaCanMove(int camp, Vector3 position) => _safeAreas.CanMove(camp, position);

    /// <inheritdoc cref="SafeAreaModule.CanReleaseSkill"/>
    public bool CheckCanReleaseSkill(Vector3 position) => _safeAreas.CanReleaseSkill(position);

    private Vector3 AreaPosition(int areaIndex, string error)
    {
        var position = _areaPositions.GetValueOrDefault(areaIndex);
        // An unknown index yields the zero vector, which is therefore what the log treats as
        // missing. The caller still receives it.
        if (position == Vector3.Zero)
        {
            LogManager.LogError(error + areaIndex);
        }

        return position;
    }

    /// <summary>Gives the number of their monsters: one for each point, whatever the point says.</summary>
    private int AddTriggerAreas(Wave wave)
    {
        int total = 0;
        foreach (var area in wave.triggerAreas ?? [])
        {
            // An area without points is still added, with a count of 0.
            int monsters = area.monsterPoints?.Length ?? 0;
            total += monsters;
            TriggerAreaModule.AddTriggerArea(area);
            AddTriggerAreaData(area, monsters);
        }

        return total;
    }

    /// <summary>
    /// With a repeated index the first area's position and count stay.
    /// </summary>
    private void AddTriggerAreaData(TriggerArea area, int monsters)
    {
        if (area.index < 1)
        {
            LogManager.LogError("Invalid triggerAreaID " + area.index);
        }
        else if (!_areaPositions.TryAdd(area.index, area.position.ToVector3()))
        {
            LogManager.LogError("'TriggerAreaPosition' is already existed. triggerAreaID" + area.index);
        }
        else if (!_areaMonsterCounts.TryAdd(area.index, monsters))
        {
            LogManager.LogError("'TriggerAreaMonsterCount' is already existed. triggerAreaID" + area.index);
        }
    }

    private void ClearAreas()
    {
        TriggerAreaModule.Clear();
        _safeAreas.Clear();
        _areaPositions.Clear();
        _areaMonsterCounts.Clear();
        // Index 0 makes area 1 the next one due, and maximum 0 has it worked out anew from the
        // next wave's list.
        CurTriggerAreaIndex = _maxTriggerAreaIndex = 0;
    }
}
