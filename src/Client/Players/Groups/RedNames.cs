/*
 * Works out from current proxy data whether a player's name is red, and keeps no state. IsRed
 * first needs a map that allows fights, then lets ByFeud decide in the wild, and otherwise follows
 * the master's PkState. Since nothing is cached, whoever changes a faction, team or feud has to
 * call RefreshAll.
 */
using message;

namespace Client.Players;

/// <summary>Decides whose name is red: by the map's rules, then by the faction's feuds, then by the local player's own mode.</summary>
internal static class RedNames
{
    /// <summary>
    /// False for a missing map as well as for a null or empty PkModel.
    /// </summary>
    public static bool MapAllowsFights => ProxyUtil.MapProxy?.CurCopyMetaData?.PkModel is [_, ..];

    public static void RefreshAll() => AppFacade.Instance.SendNotification(NotiConst.PLAYER, null, "UpdateAllPlayerRedName");

    public static bool IsRed(int pkValue, int pkFlag, long guid, long faction, int country)
    {
        if (ProxyUtil.MapProxy is not { } map)
        {
            return false;
        }

        if (map.CurCopyMetaData is not { } copy)
        {
            LogManager.LogError("curCopyMetaData is null.");
            return false;
        }

        if (copy.PkModel is not [_, ..] || ProxyUtil.MasterProxy?.BasicInfo is not { } master || ProxyUtil.FactionProxy is not { } factions)
        {
            return false;
        }

        // A false from ByFeud is a decision too; only null goes on to the mode.
        if (map.IsWild && factions.FactionEnemyInfo is { } feuds && ByFeud(feuds, faction, pkFlag) is { } decided)
        {
            return decided;
        }

        switch ((PKState)master.PkState)
        {
            case PKState.PEACE:
                return false;
            case PKState.GOODEVIL:
                return pkValue >= 1;
            case PKState.TEAM:
                // Without a TeamProxy the comparison is null == false, so the name is not red.
                return ProxyUtil.TeamProxy?.IsTeammate(guid) == false;
            case PKState.FACTION:
                // Players without a faction are red even to a master who has none.
                return faction == 0 || faction != master.FactionGuid;
            case PKState.CAMP:
                // The country test applies to both copy types, as "or" belongs to the pattern.
                return (CopyType)copy.copyType is CopyType.COUNTRY_WAR or CopyType.ICE_FIRE_WAR && country != master.RaceType;
            case PKState.ALL:
                return true;
            default:
                LogManager.LogError("Invalid PKState: " + master.PkState);
                return false;
        }
    }

    /// <summary>Null leaves the decision to the mode.</summary>
    private static bool? ByFeud(XFactionEnemyInfo feuds, long faction, int pkFlag)
    {
        foreach (var war in feuds.wars.Where(war => faction != 0 && IsTheirs(war)))
        {
            if (MetaDataManager.Instance.GetGlobalParamMetaData() is not { } global)
            {
                return false;
            }

            // With a start at 100,000 ms and a length of 60, the name is red up to 159,999 ms and
            // no longer at 160,000.
            if (ServerDateTime.GetTimeMillis() - (long)war.time < (long)global.xuanZhanTime * ServerDateTime.MILLIS_PER_SEC)
            {
                return true;
            }
        }

        return (pkFlag & (int)PKFlag.ESCORT) != 0 && feuds.enemys.Exists(IsTheirs) ? true : null;

        bool IsTheirs(XEnemyFaction feud) => (long?)feud.factionInfo?.factionGuid == faction;
    }
}
