namespace LuaLayer;

/// <summary>A map id is the copy table's id × 65536 + the line.</summary>
[Exported]
public static class MapUtil
{
    public static int GetCopyMetaID(int mapID) => mapID >>> 16;

    public static int GetLine(int mapID) => mapID & 0xFFFF;

    public static bool IsGuideCopy() => ProxyUtil.MapProxy is { IsGuideCopy: true } map && ManagerUtil.MySceneManager?.CurCopyMetaID == map.CopyMetaID;

    public static bool IsArenaCopy() => ProxyUtil.MapProxy?.CopyKind == CopyType.ARENA;

    public static bool IsSingleCopy() => ProxyUtil.MapProxy?.IsSingleCopy ?? false;

    public static bool IsWild() => ProxyUtil.MapProxy?.IsWild ?? false;

    /// <summary>Points of gatherables and carts do not count. Zero for none.</summary>
    internal static Vector3 GetNearestMonsterPointPosition(IEnumerable<MonsterPoint> monsterPoints, Vector3 curPosition) => monsterPoints
        .Where(point => MetaDataManager.Instance.GetMonsterMetaData(point.monsterDataId) is { Type: < 4 or > 6 })
        .Select(point => point.position.ToVector3())
        .DefaultIfEmpty()
        .MinBy(position => (position - curPosition).Flat.LengthSquared());
}
