/*
 * Holds one row of the copy table; CopyKinds derives the kind of map from its mapType, copyType
 * and teamNum.
 */
namespace StaticData;

/// <summary>The rules of a map: the hub, a field or an instanced copy.</summary>
public sealed class CopyMetaData
{
    public int ID;
    public string? name;
    public string? mapIcon;
    public string? copyActivityDescription;
    /// <summary>
    /// MapKind casts this to MapType, so 5 is COPY and an omitted key gives NONE.
    /// </summary>
    public int mapType;
    /// <summary>
    /// CopyKind casts this to CopyType: 501 is STORY, a single copy, while 505 is TEAM_EXP and is
    /// not.
    /// </summary>
    public int copyType;
    public bool isItTangent;
    public List<int>? preMapID;
    public string? littleMap;
    public int playerNumLimit;
    /// <summary>
    /// Above 0 it makes a team copy, but only when mapType is 5 as well.
    /// </summary>
    public int teamNum;
    public int isTeamPlayerOk;
    public List<int>? FuHuoDian;
    public List<int>? PkModel;
    public bool isByMonster;
    public bool isByPlayer;
    public bool isAddPk;
    public bool isGuaJi;
    public bool isUseItem;
    public List<int>? fbKaiQiZQ;
    public int gongGongZQ;
    public List<int>? holidayFlopCycles;
    public List<int>? fbDiaoluoZQ;
    public int minLevel;
    public int maxLevel;
    public int minZhanLi;
    public bool automaticNextWave;
    public int needVIP;
    public int needRebirth;
    public Dictionary<int, int>? needRes;
    public Dictionary<int, int>? needItem;
    public Dictionary<int, string>? firstAwardID;
    public Dictionary<int, string>? reward;
    public List<string>? rewardShowID;
    public int passTime;
    public Dictionary<int, int>? pingXingCondition;
    public string? levelGameplay;
    public List<int>? mapDisablingBUFF;
}
