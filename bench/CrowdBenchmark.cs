/*
 * Measures tick times, step delays, memory, processor use and hits of a server process under a
 * crowd of walkers. For each crowd size, PrepareAsync creates accounts and heroes through a server
 * inside this process, then MeasureAsync starts the real one on the same folder. WatchAsync logs
 * the walkers in, lets them play through the warm-up, switches counting on and samples the server
 * once a second. Run turns the two outcomes into figures; the smaller crowd serves only as the
 * base for processor time.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using ContentBuilder;
using Fixtures;
using Server;

namespace Bench;

/// <summary>
/// The server as a process of its own, first with 500 and then with 1,000 scripted clients over the lines of town and valley.
/// All walk; those in the valley fight the monsters that they pass.
/// </summary>
internal sealed class CrowdBenchmark : IBenchmark
{
    private const int Clients = 1000;
    private const int Seconds = 300;
    private const int SecondsOfHalf = 90;
    private const double TickLength = 50;

    // The compiler's and the collector's.
    private const int WarmUp = 45;

    public string Name => "crowd";

    public bool OnlyByName => true;

    public IEnumerable<Figure> Run()
    {
        // Each run is waited for before the next, so the two servers never compete for the
        // machine.
        var half = MeasureAsync(Clients / 2, SecondsOfHalf).Result;
        var full = MeasureAsync(Clients, Seconds).Result;
        // With one sample a second, these are the averages of the first and last minute after the
        // warm-up.
        var (early, late) = (full.Megabytes[..60].Average(), full.Megabytes[^60..].Average());
        return
        [
            Figure.AtMost($"a tick's work, 99 of 100 (the median is {full.Ticks[full.Ticks.Length / 2]:0.0})", Percentile99(full.Ticks), TickLength / 3, "ms"),
            Figure.AtMost($"a step reaches a neighbour, 99 of 100, of {full.Steps.Length}", Percentile99(full.Steps), 2 * TickLength, "ms"),
            Figure.AtMost($"memory in the last minute, against {early:0} MB early on", late / early, 1.1, "x"),
            Figure.AtMost($"processor time for {Clients} ({full.Cores:0.00} cores) against half as many", full.Cores / half.Cores, 2.3, "x"),
            Figure.AtLeast("hits that took health", full.Hits / (double)Seconds, 100, "/s"),
            Figure.AtMost("steps that were refused", full.PutBack, 0, ""),
        ];
    }

    /// <summary>
    /// Needs an ascending, non-empty array. Of 6,000 samples it takes the one at index 5,940.
    /// </summary>
    private static double Percentile99(double[] sorted) => sorted[sorted.Length * 99 / 100];

    private static async Task<Outcome> MeasureAsync(int count, int seconds)
    {
        var folder = Directory.CreateTempSubdirectory("crowd-");
        // The preparing server is disposed when this returns, so the process started below has the
        // folder to itself.
        var walkers = await PrepareAsync(folder.FullName, count);
        // Port 0 lets the system pick a free port; WatchAsync reads the login port from the
        // server's output.
        string[] arguments =
        [
            typeof(LocalServer).Assembly.Location, "--data", folder.FullName, "--content", Repository.Package,
            "--login-port", "0", "--gateway-port", "0", "--print-ticks", "true",
        ];
        using var server = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        try
        {
            return await WatchAsync(server, walkers, seconds);
        }
        finally
        {
            server.Kill();
            // The process must be gone before its folder is deleted, since it may still hold files
            // open there.
            await server.WaitForExitAsync();
            folder.Delete(recursive: true);
        }
    }

    // Accounts with a quick password hash, and heroes at the places where people gather.
    private static async Task<CrowdWalker[]> PrepareAsync(string folder, int count)
    {
        using var server = new LocalServer(ServerOptions.ForTests(folder) with { ContentFolder = Repository.Package });
        // The fixed seed gives the same sequence of random numbers in every run, so the beats can
        // be compared from run to run.
        var (world, chance, walkers) = (server.World, new Random(1), new CrowdWalker[count]);
        await server.Lobby.RunAsync(async () =>
        {
            for (int i = 0; i < count; i++)
            {
                // Even walkers go to copy 1, odd ones to copy 2.
                int copy = 1 + (i % 2);
                var (from, to) = ChooseBeat(world.Content, copy, chance);
                var setup = new HeroSetup { Name = $"Walker{i}", Copy = copy, At = (from.X, from.Z) };
                await world.Accounts.CreateAsync(setup.Name, PasswordHash.Of(LockstepServer.Password, iterations: 1));
                var hero = await world.Accounts.AddHeroAsync(world.Accounts.Find(setup.Name)!, setup.Name, 1, made => setup.Apply(world, made));
                // One in 25 times steps, 40 of 1,000. As 25 is odd, these alternate between both
                // copies as well.
                walkers[i] = new(setup.Name, hero!.Guid, from, to, isTimingSteps: i % 25 == 0);
            }
        });
        return walkers;
    }

    // Six metres of open ground, by a townsperson or through a pack of monsters.
    private static (Vector3 From, Vector3 To) ChooseBeat(GameContent content, int copy, Random chance)
    {
        // With the spot at 0 and the way along an axis, the walk starts near +4 and ends near -2,
        // so it passes the spot. Directions are drawn until one is open, so the content must have
        // at least one such place.
        var (wave, ground) = (content.Wave(copy)!, content.Ground(copy)!);
        CommonPoint[] spots = copy == CopyIds.Town
            ? [.. wave.npcPoints!.Select(point => point.position)]
            : [.. wave.monsterPoints!.Where(point => point.monsterNum > 1).Select(point => point.position)];
        while (true)
        {
            var (spot, way) = (chance.OneOf(spots).ToVector3(), new Server.Pose(default, chance.Between(0, 360)).Forward);
            if (ground.Nearest(spot + (way * 4), radius: 1) is { } from && !ground.Raycast(from, from - (way * 6), out var to))
            {
                return (from, to);
            }
        }
    }

    private static async Task<Outcome> WatchAsync(Process server, CrowdWalker[] walkers, int seconds)
    {
        // The first ticks can come before the line that names the ports.
        Match ports;
        while (!(ports = Regex.Match((await server.StandardOutput.ReadLineAsync())!, @"login (\d+)")).Success)
        {
        }

        int loginPort = int.Parse(ports.Groups[1].Value, CultureInfo.InvariantCulture);
        var (ticks, isCounting) = (new List<double>(), false);
        // Output is read during the warm-up too, though not kept, because a full pipe would stall
        // the server. The loop ends when the killed server's output closes.
        var reading = Task.Run(async () =>
        {
            while (await server.StandardOutput.ReadLineAsync() is { } line)
            {
                ticks.AddRange(Volatile.Read(ref isCounting) ? [double.Parse(line, CultureInfo.InvariantCulture)] : []);
            }
        });

        await Parallel.ForEachAsync(walkers, new ParallelOptions { MaxDegreeOfParallelism = 8 }, async (walker, _) => await walker.EnterAsync(loginPort));
        // Ids are known only after EnterAsync, so everybody must have entered before this table is
        // built.
        var byId = walkers.ToDictionary(walker => walker.Id);
        using var end = new CancellationTokenSource();
        var playing = Task.WhenAll(walkers.Select((walker, i) => walker.PlayAsync(byId, phase: (double)i / walkers.Length, end.Token)));

        await Task.Delay(TimeSpan.FromSeconds(WarmUp));
        Array.ForEach(walkers, walker => walker.IsCounting = true);
        Volatile.Write(ref isCounting, true);
        // Process caches its figures; without Refresh, old processor time and memory would be read
        // again.
        server.Refresh();
        var (began, busyBefore, megabytes) = (Stopwatch.GetTimestamp(), server.TotalProcessorTime, new double[seconds]);
        for (int second = 0; second < seconds; second++)
        {
            await Task.Delay(1000);
            server.Refresh();
            megabytes[second] = server.WorkingSet64 / 1048576.0;
        }

        // Processor time over wall time: 150 s used in 300 s makes 0.5 cores. It is taken before
        // the walkers stop, so that winding down doesn't count.
        double cores = (server.TotalProcessorTime - busyBefore) / Stopwatch.GetElapsedTime(began);
        await end.CancelAsync();
        // Cancelling stops the walkers' steps; killing the server ends its connections and output,
        // on which the listeners and the reader wait. Only after both are awaited are the lists
        // final and free to be read.
        server.Kill();
        await Task.WhenAll(playing, reading);
        return new(
            [.. ticks.Order()], [.. walkers.SelectMany(walker => walker.StepTimes).Order()], megabytes, cores,
            walkers.Sum(walker => walker.Hits), walkers.Sum(walker => walker.PutBack));
    }

    /// <summary>
    /// Ticks and Steps are in milliseconds and ascending, as Percentile99 needs; Megabytes stays in
    /// order of time, because Run compares its start with its end.
    /// </summary>
    private sealed record Outcome(double[] Ticks, double[] Steps, double[] Megabytes, double Cores, int Hits, int PutBack);
}
