/*
 * Decides whether the local player may attack another player. CanPK first needs a map whose copy
 * allows at least one PK model. In the wild, a faction enemy may then be attacked whatever the
 * player's own mode; otherwise ModeAllows judges by that mode. Missing data means no.
 */
namespace Client.Combat;

public static partial class SkillUtil
{
    /// <summary>Whether the local player may attack that player here and now. Safe areas are the caller's matter.</summary>
    public static bool CanPK(PlayerBasicInfo victimBasicInfo)
    {
        if (ProxyUtil.MasterProxy is not { } master)
        {
            return false;
        }

        if (master.BasicInfo is not { } own)
        {
            LogManager.LogError("masterBasicInfo is null.");
            return false;
        }

        return ProxyUtil.MapProxy is { } map && map.CurCopyMetaData is { PkModel.Count: > 0 } copy
            && ((map.IsWild && IsFactionEnemy(victimBasicInfo)) || ModeAllows(own, victimBasicInfo, (CopyType)copy.copyType));
    }

    /// <summary>A member of a faction on which war was declared not long ago, or of a hostile one who escorts a cart.</summary>
    private static bool IsFactionEnemy(PlayerBasicInfo victim)
    {
        if (ProxyUtil.FactionProxy?.FactionEnemyInfo is not { } enemies)
        {
            return false;
        }

        // The setting is in seconds and is compared with milliseconds: 3600 gives 3,600,000. The
        // long factor keeps the product from overflowing an int.
        long warMillis = (MetaDataManager.Instance.GetGlobalParamMetaData()?.xuanZhanTime ?? 0) * 1000L;
        foreach (var war in enemies.wars)
        {
            // Players without a faction have guid 0 and must not match a war. A war without
            // faction info compares as null and is passed over.
            if (victim.FactionGuid != 0 && (long?)war.factionInfo?.factionGuid == victim.FactionGuid
                && ServerDateTime.GetTimeMillis() - (long)war.time < warMillis)
            {
                return true;
            }
        }

        foreach (var enemy in enemies.enemys)
        {
            if ((victim.PkFlag & (int)PKFlag.ESCORT) != 0 && (long?)enemy.factionInfo?.factionGuid == victim.FactionGuid)
            {
                return true;
            }
        }

        return false;
    }

    private static bool ModeAllows(PlayerBasicInfo own, PlayerBasicInfo victim, CopyType copyType)
    {
        switch ((PKState)own.PkState)
        {
            case PKState.PEACE:
                return false;
            case PKState.GOODEVIL:
                return victim.PkValue > 0;
            case PKState.TEAM:
                // Compared with false because the answer is null without a team proxy, and then no
                // attack is allowed.
                return ProxyUtil.TeamProxy?.IsTeammate(victim.GUID) == false;
            case PKState.FACTION:
                // A player without a faction has no fellow members to spare, so everybody may be
                // attacked.
                return own.FactionGuid == 0 || victim.FactionGuid != own.FactionGuid;
            case PKState.CAMP:
                // The "or" belongs to the pattern, so the race test applies to both kinds of war.
                return copyType is CopyType.COUNTRY_WAR or CopyType.ICE_FIRE_WAR && own.RaceType != victim.RaceType;
            case PKState.ALL:
                return true;
            default:
                LogManager.LogError("Invalid PKState: " + own.PkState);
                return false;
        }
    }
}
