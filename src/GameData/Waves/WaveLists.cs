/*
 * Holds the objects placed in a wave as nullable arrays, shared by both forms of wave file. To
 * build a list in code, call its Set...Num method first: that replaces the array with default
 * objects, whose slots the indexed setters then overwrite. The counts turn null into 0, but apart
 * from GetBornPoint the indexed accessors go straight to the array and throw when it is null or
 * the index lies outside. Their indices are array positions from 0, not the index fields of the
 * objects.
 */
namespace GameData;

/// <summary>The seven lists of a wave file. One that the file lacks is null and counts as empty.</summary>
public abstract class WaveLists
{
    public BornPoint[]? bornpoints;
    public TransferPoint[]? transferpoints;
    public AutoBattlePoint[]? autobattlepoints;
    public TriggerArea[]? triggerAreas;
    public MonsterPoint[]? monsterPoints;
    public NPCPoint[]? npcPoints;
    public SafeArea[]? safeAreas;

    public void SetBornPointNum(int count) => bornpoints = Fresh(count, () => new BornPoint());

    public int GetBornPointNum() => bornpoints?.Length ?? 0;

    public void SetBornPoint(int index, BornPoint value) => bornpoints![index] = value;

    /// <summary>An empty point for an index outside the list.</summary>
    public BornPoint GetBornPoint(int index) => index >= 0 && index < GetBornPointNum() ? bornpoints![index] : new();

    /// <summary>
    /// A fresh transfer point starts with radius 2, since its constructor demands one.
    /// </summary>
    public void SetTransferPointNum(int count) => transferpoints = Fresh(count, () => new TransferPoint(2));

    public int GetTransferPointNum() => transferpoints?.Length ?? 0;

    public void SetTransferPoint(int index, TransferPoint value) => transferpoints![index] = value;

    public TransferPoint GetTransferPoint(int index) => transferpoints![index];

    public void SetAutoBattlePointNum(int count) => autobattlepoints = Fresh(count, () => new AutoBattlePoint());

    public int GetAutoBattlePointNum() => autobattlepoints?.Length ?? 0;

    public void SetAutoBattlePoint(int index, AutoBattlePoint value) => autobattlepoints![index] = value;

    public AutoBattlePoint GetAutoBattlePoint(int index) => autobattlepoints![index];

    public void SetTriggerAreaNum(int count) => triggerAreas = Fresh(count, () => new TriggerArea());

    public int GetTriggerAreaCount() => triggerAreas?.Length ?? 0;

    public void SetTriggerArea(int index, TriggerArea value) => triggerAreas![index] = value;

    public TriggerArea GetTriggerArea(int index) => triggerAreas![index];

    public void SetMonsterPointNum(int count) => monsterPoints = Fresh(count, () => new MonsterPoint());

    public int GetMonsterPointNum() => monsterPoints?.Length ?? 0;

    public void SetMonsterPoint(int index, MonsterPoint value) => monsterPoints![index] = value;

    public MonsterPoint GetMonsterPoint(int index) => monsterPoints![index];

    public void SetNPCPointNum(int count) => npcPoints = Fresh(count, () => new NPCPoint());

    public int GetNPCPointCount() => npcPoints?.Length ?? 0;

    public void SetNpcPoint(int index, NPCPoint value) => npcPoints![index] = value;

    public NPCPoint GetNpcPoint(int index) => npcPoints![index];

    public void SetSafeAreaNum(int count) => safeAreas = Fresh(count, () => new SafeArea());

    public int GetSafeAreaCount() => safeAreas?.Length ?? 0;

    public SafeArea GetSafeArea(int index) => safeAreas![index];

    /// <summary>The first point of that NPC, or an empty one.</summary>
    public NPCPoint GetNpcPointByNpcID(int npcID) => npcPoints?.FirstOrDefault(point => point.npcDataId == npcID) ?? new();

    /// <summary>Sorts the auto-battle points by their index. Unless the indices are exactly 1 to N, it complains and keeps the file's order.</summary>
    public void ResetBattlePointsOrder(Action<string> logError)
    {
        // Sorts into a new array, so a failed check below leaves the field untouched; null is
        // treated as empty.
        AutoBattlePoint[] sorted = [.. (autobattlepoints ?? []).OrderBy(point => point.index)];
        // Indices 3, 1, 2 sort to 1, 2, 3 and pass; 1, 1, 2 and 1, 3 and 0, 1 fail. An empty list
        // matches the empty range and raises no error.
        if (!sorted.Select(point => point.index).SequenceEqual(Enumerable.Range(1, sorted.Length)))
        {
            logError("There is something wrong with the wave data");
        }
        else if (sorted.Length > 0)
        {
            // Skipped for an empty list, so a null field stays null.
            autobattlepoints = sorted;
        }
    }

    /// <summary>
    /// Calls the factory once per slot, so no two slots share an object and changing one leaves the
    /// rest alone. A negative count gives an empty array.
    /// </summary>
    private static T[] Fresh<T>(int count, Func<T> make) => [.. Enumerable.Range(0, Math.Max(0, count)).Select(_ => make())];
}
