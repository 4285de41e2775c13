/*
 * Builds the records that describe factions, members and feuds, and sends them to one player, to a
 * faction's members or to those around a player. It reads the factions and the world but changes
 * neither, so a caller must alter the faction first and tell of it afterwards.
 */
namespace Server;

/// <summary>The ways in which a faction appears on the wire, and who is told.</summary>
internal sealed class FactionNews(World world)
{
    /// <summary>
    /// A null faction goes out as zeros and empty text, which is how others see that a hero has
    /// left.
    /// </summary>
    public static void ShowToOthers(Player player, Faction? faction) => player.BroadcastToOthers(new S2C_SyncVisibleFaction
    {
        objectId = player.Id,
        factionGuid = faction?.Id ?? 0,
        factionName = faction?.Name ?? "",
        factionOfficer = faction?.OfficeOf(player.Hero.Guid) ?? 0,
    });

    /// <summary>
    /// An empty faction is described too, with 0 as its chief's GUID; Faction.Chief would throw
    /// there.
    /// </summary>
    public XFactionInfo Describe(Faction faction) => new()
    {
        factionGuid = faction.Id,
        factionName = faction.Name,
        memberCount = faction.Members.Count,
        bangZhuGuid = faction.Members.FirstOrDefault(),
        bangZhuName = world.FindHero(faction.Members.FirstOrDefault())?.Name ?? "",
    };

    public XFactionMember Describe(Hero hero, int office) =>
        new() { guid = hero.Guid, name = hero.Name, characterType = hero.Class, level = hero.Level, position = office, online = world.FindPlayer(hero.Guid) is not null };

    /// <summary>
    /// A mere enemy has no beginning of war, and its time is sent as 0.
    /// </summary>
    public XEnemyFaction DescribeFeud(Faction other, double? warBegan = null) =>
        new() { factionInfo = Describe(other), time = warBegan is { } time ? (ulong)world.ToClientTime(time) : 0 };

    /// <summary>All that a member's client keeps.</summary>
    public void TellAll(Player player, Faction? faction)
    {
        if (faction is not null)
        {
            var feuds = new XFactionEnemyInfo()
                .With(info => info.enemys, faction.Enemies.Select(enemy => DescribeFeud(enemy)))
                .With(info => info.wars, faction.Wars.Select(war => DescribeFeud(war.Key, war.Value)));
            player.Send(new S2C_SyncFactionInfo { factionInfo = Describe(faction), enemyInfo = feuds }.With(news => news.members, MembersOf(faction)));
        }
    }

    public void TellMembers(Faction faction)
    {
        // The whole member list is sent, not the change, so this one call serves after joining,
        // leaving or a change of who is online.
        Tell(faction, new S2C_FactionInfoUpdate { factionInfo = Describe(faction) });
        Tell(faction, new S2C_FactionMemberUpdate().With(news => news.members, MembersOf(faction)));
    }

    public void Tell(Faction faction, object record)
    {
        foreach (ulong guid in faction.Members)
        {
            // Members who are not in the game are passed over.
            world.FindPlayer(guid)?.Send(record);
        }
    }

    /// <summary>
    /// Heroes that cannot be found are dropped, so this list may be shorter than memberCount, which
    /// counts GUIDs.
    /// </summary>
    private IEnumerable<XFactionMember> MembersOf(Faction faction) =>
        faction.Members.Select(world.FindHero).OfType<Hero>().Select(hero => Describe(hero, faction.OfficeOf(hero.Guid)));
}
