namespace Server;

/// <summary>The statues on a town's square show the two heroes who have come furthest.</summary>
internal sealed class Statues
{
    private const int Count = 2;
    private const double SecondsBetweenRankings = 60;

    private readonly World _world;
    private (S2C_BroadcastSquareDancer News, double Time)? _ranking;

    public Statues(World world)
    {
        _world = world;

        // Before the statues themselves are announced.
        world.Events.Arriving += player =>
        {
            if (player.Room.Copy.MapKind == MapType.MAIN_CITY && !player.IsServersOwn)
            {
                player.Send(Ranking());
            }
        };
    }

    private S2C_BroadcastSquareDancer Ranking()
    {
        if (_ranking is not { } ranking || _world.Now - ranking.Time > SecondsBetweenRankings)
        {
            var best = _world.Accounts.Heroes.Concat(_world.Travellers.Residents.Select(traveller => traveller.Hero))
                .OrderByDescending(hero => (hero.Level, hero.Experience)).Take(Count).Select(hero => HeroRecords.Visible(hero)).ToList();
            _ranking = ranking = (new S2C_BroadcastSquareDancer().With(news => news.idxs, Enumerable.Range(0, best.Count)).With(news => news.godInfos, best), _world.Now);
        }

        return ranking.News;
    }
}
