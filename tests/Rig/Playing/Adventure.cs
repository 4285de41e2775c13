using Server;

namespace Fixtures;

/// <summary>One of the Ferryman's copies, fought by a hero who has finished the story.</summary>
/// <param name="Level">The hero's, but at least the one at which the copy opens.</param>
internal sealed record Adventure(int Copy, int Level = 0)
{
    private const int Potion = 6001;

    // The Practice Yard's foes wait until they are approached, and its ten minutes are over.
    private const float LongestStay = 620;

    /// <summary>Those against monsters or a mirror.</summary>
    public static readonly int[] Copies = [1101, 1201, 1301, 1401, 1501, 1601];

    public FightRecord Play(int heroClass, Manner manner, int seed = 1)
    {
        using var game = new Game(seed);
        int level = Math.Max(Level, game.Server.World.Content.Row<CopyMetaData>(Copy).minLevel);
        var hero = new HeroSetup { Quest = 0, Level = level, Class = heroClass, Items = new() { [Potion] = 20 } };
        game.Server.Prepare(hero);
        game.Enter(hero.Name);
        game.Go(Copy);
        game.Settle();
        var record = new Fighter(game, manner, seed).Fight(() => Verdict() is not null, LongestStay);
        return record with { IsWon = Verdict()?.result == CopyRun.Won };

        S2C_CopyEnd? Verdict() => game.Heard.OfType<S2C_CopyEnd>().FirstOrDefault();
    }
}
