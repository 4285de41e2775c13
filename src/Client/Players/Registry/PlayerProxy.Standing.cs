/*
 * Writes the server's news of a player's standing into that player's PlayerBasicInfo and tells the
 * rest of the client where a display depends on it. HandleMessage picks the method by message
 * code. The SyncVisible methods look the player up by objectId, while marriage news is matched by
 * character GUID and may concern the master, who is checked first. Several methods compare the
 * news with the record before writing, so that repeated news causes no further notification.
 */
using message;

namespace Client.Players;

// The server's news of a player's standing: level, title, faction, team, spouse and PK state.
public sealed partial class PlayerProxy
{
    /// <summary>
    /// Fills in one side of the couple; the GUID is cast because the record holds it as a long.
    /// </summary>
    private static void Marry(PlayerBasicInfo basicInfo, XPlayerVisibleInfo spouse) =>
        (basicInfo.SpouseGUID, basicInfo.SpouseName) = ((long)spouse.characterGUID, spouse.characterName);

    private void SyncVisibleBasic(S2C_SyncVisibleBasic news)
    {
        if (GetPlayerInfo(news.objectId)?.BasicInfo is { } player)
        {
            (player.Level, player.VipLevel) = (news.level, news.vipLevel);
        }
    }

    private void SyncVisibleTitle(S2C_SyncVisibleTitle news)
    {
        // News of the title already held ends here, so neither the text is rebuilt nor the
        // notification sent.
        if (GetPlayerInfo(news.objectId)?.BasicInfo is not { } player || player.TitleID == news.curTitleId)
        {
            return;
        }

        // Must come before TitleText, which is given the record and not the new id.
        player.TitleID = news.curTitleId;
        string text = NamePlates.TitleText(player);
        // An empty text does not overwrite the one in the record, but the notification below still
        // carries it.
        if (text.Length > 0)
        {
            player.TitleText = text;
        }

        // The body is a single text with objectId, title id and title text in that order, split by
        // '|'.
        Send(NotiConst.PLAYER, $"{news.objectId}|{news.curTitleId}|{text}", "player_update_title");
    }

    private void SyncVisibleFaction(S2C_SyncVisibleFaction news)
    {
        if (GetPlayerInfo(news.objectId)?.BasicInfo is { } player && player.FactionGuid != (long)news.factionGuid)
        {
            (player.FactionGuid, player.FactionName, player.FactionPermission) = ((long)news.factionGuid, news.factionName, news.factionOfficer);
            // Name plate and notification are both given the record itself, so its faction fields
            // have to be set before.
            NamePlates.ShowFaction(player);
            Send(NotiConst.PLAYER, new object[] { news.objectId, player }, "player_update_name");
        }
    }

    private void SyncVisibleTeam(S2C_SyncVisibleTeam news)
    {
        if (GetPlayerInfo(news.objectId)?.BasicInfo is { } player && player.TeamGuid != (long)news.teamGuid)
        {
            (player.TeamGuid, player.TeamLeaderGuid) = ((long)news.teamGuid, (long)news.leaderGuid);
        }
    }

    private void SyncVisibleSpouse(S2C_SyncVisibleSpouse news)
    {
        if (GetPlayerInfo(news.objectId)?.BasicInfo is { } player && player.SpouseGUID != (long)news.spouseGUID)
        {
            (player.SpouseGUID, player.SpouseName) = ((long)news.spouseGUID, news.spouseName);
        }
    }

    private void SyncVisiblePk(S2C_SyncVisiblePk news)
    {
        if (GetPlayerInfo(news.objectId) is not { } record)
        {
            return;
        }

        if (record.BasicInfo is not { } player)
        {
            LogManager.LogError("playerBasicInfo is null. playerObjID:" + news.objectId);
            return;
        }

        // The value is announced just when it changes, whereas PkState below is taken over each
        // time without a comparison.
        if (player.PkValue != news.pkValue)
        {
            player.PkValue = news.pkValue;
            Send(NotiConst.PLAYER, new object[] { news.objectId, news.pkValue }, "player_update_pkValue");
        }

        player.PkState = news.pkState;
        // The comparison has to stand before TakePkInfo, which takes over the new flags;
        // afterwards there would be no old flag to compare with.
        if (news.pkInfo is { } flags && flags.factionFlag != player.PkFactionFlag)
        {
            Send(NotiConst.PLAYER, new object[] { player.ObjID, flags.factionFlag }, "player_update_factionFlag");
        }

        PlayerUtil.TakePkInfo(player, news.pkInfo);
        // News without pkInfo counts as having no flags: 0 masked with ESCORT_PROTECT stays 0, and
        // the escort step is skipped.
        if (((news.pkInfo?.pkFlag ?? 0) & (int)PKFlag.ESCORT_PROTECT) != 0)
        {
            if (ProxyUtil.MonsterProxy is not { } monsters)
            {
                return;
            }

            if (monsters.GetEscortBasicInfo(player.GUID, false) is { } cart)
            {
                // The notification goes out under the cart's ObjID, not the player's; the player's
                // plain name is put in place of {0}.
                Send("UpdateEscortName", new object[] { cart.ObjID, NamePlates.Format("破旧的{0}的镖车", NamePlates.Plain(player.Name)) });
            }
        }

        // Does not depend on a change above, so receivers must cope with repeats.
        Send(NotiConst.PLAYER, new object[] { news.objectId, player }, "player_update_name");
    }

    /// <summary>Changes one record only; the other half of the couple comes as a spouse update.</summary>
    private void UpdatePlayerMarriageInfo(S2C_BroadcastMarriage news)
    {
        // The master must be known before anything is written, as the next step decides whether
        // the news is about the master.
        if (ProxyUtil.MasterProxy?.BasicInfo is not { } master || news is not { husband: { } husband, wife: { } wife })
        {
            return;
        }

        var (his, hers) = ((long)husband.characterGUID, (long)wife.characterGUID);
        if (master.GUID == his || master.GUID == hers)
        {
            // The master gets the other half as spouse: the wife if the master's GUID is the
            // husband's, else the husband.
            Marry(master, master.GUID == his ? wife : husband);
        }
        else if (GetPlayerBasicInfo(his) is { } groom)
        {
            Marry(groom, wife);
        }
        else if (GetPlayerBasicInfo(hers) is { } bride)
        {
            Marry(bride, husband);
        }
    }
}
