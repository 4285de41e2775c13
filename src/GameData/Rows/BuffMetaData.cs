/*
 * Holds one row of the buff table as plain fields, which DataJson fills by name; a key missing
 * from the file leaves its field at 0, false or null.
 */
namespace StaticData;

/// <summary>A lasting effect on a character.</summary>
public sealed class BuffMetaData
{
    public int ID;
    public string? buffName;
    public string? buffDescription;
    public int buffLevel;
    public string? buffIcon;
    public int isShow;
    public bool isIncrease;
    public int buffEffectMode;
    public int buffTime;
    public float interval;
    public int buffEffectType;
    public int quZhiYuan;
    public int quZhiAttribute;
    public int actionObject;
    public int tlittleType;
    public int actionRate;
    public float buffEffectParam1;
    /// <summary>
    /// Keys are matched by case, so the capital B must stand in the file too.
    /// </summary>
    public float BuffEffectParam2;
    public int buffGroup;
    public int solveType;
    public List<int>? littleBuffID;
    public int buffDis;
    public int buffNum;
    public string? buffEffects;
    public int HangingType;
}
