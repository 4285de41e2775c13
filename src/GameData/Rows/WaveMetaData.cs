/*
 * One row of bare fields without logic. Neither id is enough alone: CopyID 12 with ID 3 gives the
 * key "12#3". Texts, lists and award maps may be null.
 */
namespace StaticData;

/// <summary>One wave of a copy, keyed "CopyID#ID".</summary>
public sealed class WaveMetaData
{
    public int CopyID;
    public int ID;

    /// <summary>The background music.</summary>
    public string? BgID;
    public string? mapProperty;
    public int needLv;
    public int recommendPower;
    public string? headIcon;
    public Dictionary<int, string>? firstAwardID;
    public Dictionary<int, string>? awardID;
    public bool showAwardPanel;
    public List<string>? rewardShowID;
    public int challageTime;
    public bool isManXue;
    public int nextID;
}
