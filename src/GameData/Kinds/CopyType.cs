/*
 * Names the copy types that CopyKinds sorts: a member that its IsSingle does not list counts as
 * not single.
 */
namespace GameData;

/// <summary>The copy table's <c>copyType</c>.</summary>
public enum CopyType
{
    NONE = 0,
    BATTLE_GUIDE = 500,
    STORY = 501,
    ATTRIBUTE_MATERIAL = 502,
    MOUNT_MATERIAL = 503,
    PERSONAL_MONEY = 504,
    TEAM_EXP = 505,
    TEAM_EQUIP = 506,
    KILL_BRIGAND = 507,
    MARTIAL_RASCAL = 508,
    CLIMB_TOWER = 509,
    VIP_EQUIP = 510,
    ARENA = 511,
    COLLECTION_GARDEN = 512,
    PVP = 513,
    COUNTRY_WAR = 514,
    FACTION_BATTLE = 515,
    WING_MATERIAL = 516,
    /// <summary>
    /// 517 has no name here; casting it still succeeds, and IsSingle answers false.
    /// </summary>
    FAIRYLAND = 518,
    FESTIVAL_SINGLE = 520,
    ICE_FIRE_WAR = 550,
}
