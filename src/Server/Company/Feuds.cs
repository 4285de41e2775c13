/*
 * Keeps two relations between factions: enmity, which one side enters for itself, and war, which
 * is entered on both sides. Either request goes through AsChief, which finds the two factions and
 * checks the chief before SetEnemy or DeclareWar runs. The relations live on the Faction objects,
 * so End has to take an ended faction out of the others.
 */
namespace Server;

/// <summary>Enemies and wars between factions, which their chiefs declare. They count in the wild, where players may fight.</summary>
internal sealed class Feuds
{
    private readonly World _world;
    private readonly Factions _factions;

    public Feuds(World world, Factions factions)
    {
        (_world, _factions) = (world, factions);
        world.Requests.On<C2S_FactionEnemyOperate>((player, request) => player.Send(new S2C_FactionEnemyOperate
        {
            error = AsChief(player, request.factionGuid, (own, other) => SetEnemy(player, own, other, request.add)).ToRecord(),
            factionGuid = request.factionGuid,
            add = request.add,
        }));
        world.Requests.On<C2S_FactionEnemyWar>((player, request) =>
            player.Send(new S2C_FactionEnemyWar { error = AsChief(player, request.factionGuid, DeclareWar).ToRecord(), factionGuid = request.factionGuid }));
    }

    private FactionNews News => _factions.News;

    /// <summary>
    /// A war that runs out stays in Wars and just stops counting. With a xuanZhanTime of 3600, one
    /// begun at 100 holds until just before 3700. A null on either side means no war.
    /// </summary>
    public bool AreAtWar(Faction? one, Faction? other) =>
        other is not null && one?.Wars.TryGetValue(other, out double began) == true && _world.Now - began < _world.Content.Global.xuanZhanTime;

    /// <summary>A faction has ended: the others forget it.</summary>
    public void End(Faction ended, IEnumerable<Faction> others)
    {
        foreach (var other in others)
        {
            other.Wars.Remove(ended);
            if (other.Enemies.Remove(ended))
            {
                News.Tell(other, new S2C_NotifyFactionEnemy { enemyInfo = News.DescribeFeud(ended) });
            }
        }
    }

    private ErrorId AsChief(Player player, ulong otherId, Func<Faction, Faction, ErrorId> act) =>
        _factions.Of(player) is not { } own ? ErrorId.NoFaction
        : own.Chief != player.Hero.Guid ? ErrorId.NotLeader
        : _factions.Find(otherId) is not { } other || other == own ? ErrorId.NotThere
        : act(own, other);

    private ErrorId SetEnemy(Player chief, Faction own, Faction other, bool isEnemy)
    {
        // Add and Remove return false when nothing changes, so a repeated request succeeds without
        // a save or news.
        if (isEnemy ? own.Enemies.Add(other) : own.Enemies.Remove(other))
        {
            chief.Save(own);
            News.Tell(own, new S2C_NotifyFactionEnemy { enemyInfo = News.DescribeFeud(other), add = isEnemy });
        }

        return ErrorId.None;
    }

    private ErrorId DeclareWar(Faction own, Faction other)
    {
        if (AreAtWar(own, other))
        {
            return ErrorId.NotNow;
        }

        // Both sides get the entry, so AreAtWar answers the same whichever faction is named first.
        // The time of a lapsed war is overwritten.
        foreach (var (side, foe) in new[] { (own, other), (other, own) })
        {
            side.Wars[foe] = _world.Now;
            News.Tell(side, new S2C_NotifyFactionEnemyWar { enemyFaction = News.DescribeFeud(foe, _world.Now) });
        }

        return ErrorId.None;
    }
}
