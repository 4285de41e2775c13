using Fixtures;

namespace Bench;

/// <summary>
/// How dangerous each fight of the story is, and each adventure as it opens and for heroes who have outgrown it, by the least health in percent:
/// the median and the worst of the four classes, each with FIGHTS_SEEDS (2) seeds. FIGHTS names the quests and copies, if not all
/// are wanted. Who only strikes may fall.
/// </summary>
internal sealed class FightsBenchmark : IBenchmark
{
    private static readonly int[] Levels = [0, 10, 50];

    private static readonly (int Id, string Name, Func<int, Manner, int, FightRecord> Play)[] All =
    [
        .. StoryFight.All.Select(fight => (fight.Quest, $"Quest {fight.Quest}", (Func<int, Manner, int, FightRecord>)fight.Play)),
        .. from copy in Adventure.Copies
           from level in Levels
           select (copy, level == 0 ? $"Copy {copy} as it opens" : $"Copy {copy} at level {level}", (Func<int, Manner, int, FightRecord>)new Adventure(copy, level).Play),
    ];

    public string Name => "fights";

    public bool OnlyByName => true;

    public IEnumerable<Figure> Run()
    {
        int[]? wanted = Environment.GetEnvironmentVariable("FIGHTS")?.Split(',').Select(int.Parse).ToArray();
        int seeds = int.Parse(Environment.GetEnvironmentVariable("FIGHTS_SEEDS") ?? "2");
        foreach (var (_, name, play) in All.Where(fight => wanted?.Contains(fight.Id) != false))
        {
            foreach (var manner in Enum.GetValues<Manner>())
            {
                FightRecord[] records = [..
                    from heroClass in Enumerable.Range(1, 4)
                    from seed in Enumerable.Range(1, seeds)
                    select play(heroClass, manner, seed)];
                int[] lowest = [.. records.Select(record => record.Lowest).Order()];
                string what = $"{name}, {manner}: {records.Average(record => record.Seconds):0} s, "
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
