namespace LuaLayer.Buff;

/// <summary>A buff that a character carries. The server times it: the client never ends one by itself.</summary>
public sealed class BuffInfo
{
    public int BuffID { get; set; }

    /// <summary>As the server sends it.</summary>
    public long EndTime { get; set; }

    public int TargetObjID { get; set; }

    public List<Attribute.Attribute> Attributes { get; set; } = [];
}

/// <summary>Where on a character a buff's effect hangs: the column "HangingType" of the buff table.</summary>
public enum BuffEffectPosition
{
    NONE,
    TOP,
    MIDDLE,
    BOTTOM,
}
