namespace LuaLayer;

/// <summary>A map id is the copy table's id × 65536 + the line.</summary>
[Exported]
public static class MapUtil
{
    public static int GetCopyMetaID(int mapID) => mapID >>> 16;

    public static int GetLine(int mapID) => mapID & 0xFFFF;
}
