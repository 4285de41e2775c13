using Server;

namespace Fixtures;

/// <summary>A hero as a test wants to find it. It has all that the story gives before its quest.</summary>
internal sealed record HeroSetup
{
    /// <summary>Also the name of its account.</summary>
    public string Name { get; init; } = "Mei";

    public int Class { get; init; } = 1;

    /// <summary>1 is the tutorial, 2 the first in the town, and 0 lies behind the story's end.</summary>
    public int Quest { get; init; } = 2;

    /// <summary>Null for the level that the story has brought it to.</summary>
    public int? Level { get; init; }

    /// <summary>Null for the town, or for the tutorial at its quest.</summary>
    public int? Copy { get; init; }

    /// <summary>Null for a born point.</summary>
    public (float X, float Z)? At { get; init; }

    public float Heading { get; init; } = 180;

    /// <summary>Further items and their counts; what can be worn is put on.</summary>
    public Dictionary<int, int>? Items { get; init; }

    public void Apply(Server.World world, Hero hero)
    {
        world.Nursery.Outfit(hero);
        world.Nursery.Raise(hero, Quest);
        world.Nursery.Give(hero, Items);
        (hero.Level, hero.Experience) = Level is { } level ? (level, 0) : (hero.Level, hero.Experience);
        hero.Home = new(Copy ?? hero.Home.CopyId, At is var (x, z) ? new(x, 0, z, Heading) : default);
    }
}
