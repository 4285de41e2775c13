/*
 * Tells players who enter a main city which heroes its statues show. Sitters finds the statues
 * among the room's NPCs and picks a hero for each from Ranking, which sorts the heroes of accounts
 * and resident travellers and keeps the list for a minute.
 */
namespace Server;

/// <summary>The statue of number 0 shows the hero who has come furthest; one of another number the foremost other hero of that class.</summary>
internal sealed class Statues
{
    private const int StatueType = 5;
    private const double SecondsBetweenRankings = 60;

    private readonly World _world;
    /// <summary>
    /// Null until the first player asks; after that the list and the time it was made.
    /// </summary>
    private (List<Hero> Heroes, double Time)? _ranking;

    public Statues(World world)
    {
        _world = world;

        // Before the statues themselves are announced.
        world.Events.Arriving += player =>
        {
            if (player.Room.Copy.MapKind == MapType.MAIN_CITY && !player.IsServersOwn)
            {
                player.Send(Sitters(player.Room));
            }
        };
    }

    private S2C_BroadcastSquareDancer Sitters(Room room)
    {
        var (news, ranking) = (new S2C_BroadcastSquareDancer(), Ranking());
        var rows = room.Objects.OfType<Npc>().Select(npc => _world.Content.Row<NpcMetaData>(npc.RowId));
        foreach (int number in rows.Where(row => row.npcType == StatueType).Select(row => row.functionID))
        {
            // Number 0 takes the top of the list and the others skip it. If the ranking runs class
            // 2, 1, 2, statue 2 shows the third hero. A statue without a match is left out.
            if ((number == 0 ? ranking.FirstOrDefault() : ranking.Skip(1).FirstOrDefault(hero => hero.Class == number)) is { } sitter)
            {
                news.idxs.Add(number);
                news.godInfos.Add(HeroRecords.Visible(sitter));
            }
        }

        return news;
    }

    private List<Hero> Ranking()
    {
        if (_ranking is not { } ranking || _world.Now - ranking.Time > SecondsBetweenRankings)
        {
            var all = _world.Accounts.Heroes.Union(_world.Travellers.Residents.Select(traveller => traveller.Hero));
            // Level counts before experience: level 40 with 10 ranks above level 39 with 900.
            _ranking = ranking = ([.. all.OrderByDescending(hero => (hero.Level, hero.Experience))], _world.Now);
        }

        return ranking.Heroes;
    }
}
