/*
 * Holds the difficulty of chosen fights within bounds. Each test has a hero of some class play a
 * fight or an adventure in a certain manner, from standing still to nimble, and judges the record
 * that comes back: won or not, the lowest health, the potions drunk and the red blows taken. Most
 * bounds have two sides, so a change that makes a fight too easy fails as well as one that makes
 * it too hard.
 */
namespace Play.Tests;

/// <summary>How dangerous the story and the adventures are meant to be. The benchmark "fights" measures all fights, and shows how much room is left.</summary>
public sealed class DangerTests
{
    private static readonly int[] Classes = [1, 2, 3, 4];

    [Fact]
    public void The_first_frogs_teach_and_hardly_hurt()
    {
        // Below 98 the frogs must have struck at all; above 70 it did little harm, even to a lazy
        // player.
        Assert.InRange(StoryFight.Frogs.Play(heroClass: 4, Manner.Lazy).Lowest, 70, 98);
    }

    [Theory]
    [InlineData(9, 1)]
    [InlineData(9, 4)]
    [InlineData(10, 2)]
    [InlineData(10, 3)]
    public void At_a_boss_the_nimble_need_no_potion_and_who_stands_still_falls_to_a_few_red_blows(int quest, int heroClass)
    {
        var fight = StoryFight.All.Single(fight => fight.Quest == quest);

        var nimble = fight.Play(heroClass, Manner.Nimble);
        Assert.True(nimble.IsWon, $"{nimble}");

        var still = fight.Play(heroClass, Manner.Still);
        // Losing is not enough: the blows must be neither so few that the fall comes at once nor
        // so many that standing still pays.
        Assert.True(still is { IsWon: false, RedBlows: > 2.5f and < 6.5f }, $"{still}");
    }

    [Theory]
    [InlineData(9, 1, 7)]
    [InlineData(10, 4, 12)]
    public void The_careful_drink_now_and_then_at_a_boss(int quest, int fewest, int most)
    {
        var fight = StoryFight.All.Single(fight => fight.Quest == quest);
        FightRecord[] records = [.. Classes.Select(heroClass => fight.Play(heroClass, Manner.Careful))];
        Assert.All(records, record => Assert.True(record.IsWon));
        // The sum runs over the four classes. For quest 9 that is 1 to 7 potions together, so some
        // class may do without.
        Assert.InRange(records.Sum(record => record.Drinks), fewest, most);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void Auto_play_beats_the_chief_with_a_few_potions(int heroClass)
    {
        var record = StoryFight.Chief.Play(heroClass, Manner.AutoPlay);
        // None at all would mean that the chief is no threat to auto-play.
        Assert.True(record is { IsWon: true, Drinks: > 0 and < 7 }, $"{record}");
    }

    [Theory]
    [InlineData(1201, 50, 4, 45)]
    [InlineData(1301, 10, 2, 15)]
    [InlineData(1401, 10, 4, 15)]
    [InlineData(1401, 50, 1, 15)]
    [InlineData(1501, 50, 4, 15)]
    public void An_adventure_threatens_also_those_who_have_outgrown_it(int copy, int level, int heroClass, int leftToTheLazy)
    {
        var adventure = new Adventure(copy, level);

        var nimble = adventure.Play(heroClass, Manner.Nimble);
        // The nimble win, but must have been below 75 at some time.
        Assert.True(nimble is { IsWon: true, Lowest: < 75 }, $"{nimble}");

        var lazy = adventure.Play(heroClass, Manner.Lazy);
        // Whether the lazy win is left open; it counts how low they sank.
        Assert.True(lazy.Lowest < leftToTheLazy, $"{lazy}");
    }
}
