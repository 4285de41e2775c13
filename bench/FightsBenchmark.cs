using Fixtures;

namespace Bench;

/// <summary>
/// How dangerous each fight of the story is, by the least health in percent: the median and the worst of the four classes,
/// each with FIGHTS_SEEDS (2) seeds. FIGHTS names the quests, if not all are wanted. Who only strikes may fall.
/// </summary>
internal sealed class FightsBenchmark : IBenchmark
{
    public string Name => "fights";

    public bool OnlyByName => true;

    public IEnumerable<Figure> Run()
    {
        int[]? quests = Environment.GetEnvironmentVariable("FIGHTS")?.Split(',').Select(int.Parse).ToArray();
        int seeds = int.Parse(Environment.GetEnvironmentVariable("FIGHTS_SEEDS") ?? "2");
        foreach (var fight in StoryFight.All.Where(fight => quests?.Contains(fight.Quest) != false))
        {
            foreach (var manner in Enum.GetValues<Manner>())
            {
                FightRecord[] records = [..
                    from heroClass in Enumerable.Range(1, 4)
                    from seed in Enumerable.Range(1, seeds)
                    select fight.Play(heroClass, manner, seed)];
                int[] lowest = [.. records.Select(record => record.Lowest).Order()];
                string what = $"Quest {fight.Quest}, {manner}: {records.Average(record => record.Seconds):0} s, "
                    + $"{records.Average(record => record.RedBlows):0.0} red blows, {records.Average(record => record.Drinks):0.0} drinks, worst {lowest[0]}";
                yield return Figure.AtLeast(what, lowest[lowest.Length / 2], LeastOf(manner), "%");
            }
        }
    }

    private static float LeastOf(Manner manner) => manner switch
    {
        Manner.Nimble => 30,
        Manner.Careful => 15,
        Manner.AutoPlay => 5,
        _ => 0,
    };
}
