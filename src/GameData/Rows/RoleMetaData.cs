/*
 * Holds one row of the class table, found by number through the row's key in the file; its lists
 * and dictionaries stay null when their keys are left out.
 */
namespace StaticData;

/// <summary>One of the playable classes, by its number.</summary>
public sealed class RoleMetaData
{
    public int ID;
    public string? schoolName;
    public string? jobName;
    public string? description;
    public int copyMap;
    public int map;
    /// <summary>
    /// The three coordinates are separate keys, so they do not pass through DataJson's vector
    /// converter, and one that is left out is simply 0.
    /// </summary>
    public float x;
    public float y;
    public float z;
    public int chaoxiang;
    public Dictionary<int, int>? initItem;
    public Dictionary<int, int>? initResource;
    public List<int>? ChuShiBuff;
    public string? attackType;
    public string? chara_orientation;
    public List<string>? MoRenWq;
    public string? MoRenSz;
    public List<string>? XuanRenWq;
    public string? XuanRenSz;
    public List<string>? YDWq;
    public string? YDSz;
    public string? Action;
    public float shadowSize;
    public string? UIDemo;
    public string? icon;
    public List<int>? att;

    /// <summary>Skill ids by slot; the first is slot 1.</summary>
    public List<int>? skill;
    /// <summary>
    /// Values may have fractions here, unlike the whole numbers of initItem and initResource.
    /// </summary>
    public Dictionary<int, float>? csAttribute;
    public Dictionary<int, float>? czAttribute;
    public Dictionary<int, float>? ydAttribute;
    public List<int>? ydTreasure;
    public List<float>? UIShow_param;
}
