namespace Play.Tests.AtRandom;

/// <summary>
/// Games in which anything may happen at any moment, and after which the player must be able to go on. LANTERN_SEEDS says which are played:
/// "1000" for the first thousand, "137-137" for one of them.
/// </summary>
public sealed class RandomPlayTests
{
    private const string Few = "6";

    // Each of the processes among which ./test deals out the games plays its share.
    private static readonly string[] Share = (Environment.GetEnvironmentVariable("LANTERN_SHARE") ?? "0/1").Split('/');

    [Fact]
    public void Nobody_is_left_stuck()
    {
        Faults.Expect(RandomGame.RefusedLink);
        string[] range = (Environment.GetEnvironmentVariable("LANTERN_SEEDS") ?? Few).Split('-');
        int first = range.Length > 1 ? int.Parse(range[0]) : 1;
        var folder = Directory.CreateDirectory(Path.Combine(ContentBuilder.Repository.Root, "artifacts", "random"));
        List<string> failures = [];
        for (int seed = first; seed <= int.Parse(range[^1]); seed++)
        {
            if (seed % int.Parse(Share[1]) == int.Parse(Share[0]) && RandomGame.Play(seed) is { } failure)
            {
                failures.Add(failure);
                File.WriteAllText(Path.Combine(folder.FullName, $"{seed}.txt"), failure);
            }
        }

        Assert.True(failures.Count == 0, string.Join("\n\n", failures));
    }
}
