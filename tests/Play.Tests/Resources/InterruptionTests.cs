/*
 * Kills twenty starts at spread moments, each in its own copy of one outdated home, and lets a
 * further start repair each. The repaired home must equal one that was updated without
 * disturbance.
 */
namespace Play.Tests.Resources;

public sealed class InterruptionTests
{
    private const int Kills = 20;
    /// <summary>
    /// The last kill follows report 1 + 19 * 34 / 20 = 33 and comes by report 39 at the latest,
    /// still within the 40 spare scripts.
    /// </summary>
    private const int SpareScripts = 40;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_start_that_is_killed_at_any_moment_is_repaired_by_the_next(bool duringDownload)
    {
        using var game = new Installation(updates: duringDownload, SpareScripts);
        game.StartAndQuit();
        game.WriteScripts("new");
        (duringDownload ? game.Publish : (Action)game.Ship)();
        string[] homes = [.. Enumerable.Range(0, Kills).Select(i => Installation.Copy(game.Home, $"{game.Home}{i}"))];
        string[] before = Installation.Contents(game.Home);
        game.StartAndQuit();
        string[] undisturbed = Installation.Contents(game.Home);

        // The first report comes before anything is touched, so the earliest kills meet the wiping or the first requests.
        Parallel.For(0, Kills, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
            DoomedClient.Run(game.Data, homes[i], report: 1 + (i * (SpareScripts - DoomedClient.Grace) / Kills), Random.Shared.Next(3000)));

        // Proves that each kill came before the work was done.
        Assert.All(homes, home => Assert.NotEqual(undisturbed, Installation.Contents(home)));
        // The first home is exempt, as its kill may come before anything has changed.
        Assert.All(homes[1..], home => Assert.NotEqual(before, Installation.Contents(home)));
        Assert.All(homes, home =>
        {
            using var run = new PipelineRun(game.Data, home).Finish();
            Assert.Equal("new", run.Reached);
            Assert.Equal(undisturbed, Installation.Contents(home));
        });
    }
}
