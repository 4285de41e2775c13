using System.Diagnostics;
using Client.Flow;
using ContentBuilder;
using Framwork.Patterns;
using LuaLayer;

namespace Bench;

/// <summary>
/// A second start of the real content, up to the moment when the scripts are asked for the tables. It runs in a fresh process,
/// at the game's frame rate on the real clock, but without a window: opening one and compiling shaders are not in the figure.
/// </summary>
internal sealed class StartBenchmark : IBenchmark
{
    private const string HomeVariable = "LANTERN_RIVER_BENCH_HOME";

    // As in the window, a stalled frame counts for no more than this, so it does not shorten the fixed wait.
    private const float LongestFrame = 0.1f;

    public string Name => "start";

    public IEnumerable<Figure> Run()
    {
        if (Environment.GetEnvironmentVariable(HomeVariable) is { } home)
        {
            Launch.CompileAhead(home);
            Console.WriteLine(StartHere(home));
            yield break;
        }

        _ = Repository.Package;
        var folder = Directory.CreateTempSubdirectory("lantern-river-start-");
        double[] seconds = [.. Enumerable.Range(0, 4).Select(_ => StartElsewhere(folder.FullName)).ToList().Skip(1).Order()];
        folder.Delete(recursive: true);
        yield return Figure.AtMost("a second start up to the tables, beyond its fixed wait", seconds[1] - GameManager.StartDelay, 1, "s");
    }

    private static double StartHere(string home)
    {
        using var process = Process.GetCurrentProcess();
        using var host = new HeadlessHost();
        var watcher = new ProgressWatcher();
        Base.RegisterNotification(watcher, ["UpdateLoadingProgress"]);
        Launch.Start(Repository.Output, home);
        for (var frame = Stopwatch.StartNew(); watcher.ReachedAt is null;)
        {
            if (Time.RealSinceStart > 15)
            {
                throw new TimeoutException("The start got stuck: " + string.Join('\n', host.Problems));
            }

            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, HeadlessHost.DefaultFrame - frame.Elapsed.TotalSeconds)));
            float passed = (float)frame.Elapsed.TotalSeconds;
            frame.Restart();
            host.Step(MathF.Min(passed, LongestFrame));
        }

        return (watcher.ReachedAt.Value - process.StartTime).TotalSeconds;
    }

    private double StartElsewhere(string home)
    {
        string program = Environment.ProcessPath!;
        string[] arguments = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [GetType().Assembly.Location, Name] : [Name];
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, Environment = { [HomeVariable] = home } };
        using var process = Process.Start(start)!;
        return double.Parse(process.StandardOutput.ReadToEnd());
    }

    // The report of 0.9 is the last thing before the call into the scripts.
    private sealed class ProgressWatcher : IView
    {
        public DateTime? ReachedAt { get; private set; }

        public void OnNotification(INotification notification) => ReachedAt ??= notification.Body is 0.9f ? DateTime.Now : null;
    }
}
