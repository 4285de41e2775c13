using Engine.Desktop;

namespace Bench;

/// <summary>
/// The real client with its scripts and the server, at medium quality. Only the client's frames are timed: the server is
/// another process in play. The window's figures are ratios to the same town drawn without a game, in the same run.
/// </summary>
internal sealed class PlayBenchmark : IBenchmark
{
    private const int Frames = 600;

    public string Name => "play";

    public IEnumerable<Figure> Run()
    {
        using var display = VirtualDisplay.IfNeeded();
        double bare = DrawingBenchmark.MediumTownMilliseconds();
        return [.. Town(bare), .. Fight(bare), .. TownHeadless(), .. FightHeadless()];
    }

    private static Figure[] Town(double bare)
    {
        using var scene = PlayScene.Town(OpenWindow);
        scene.Game.Run(5);
        var running = Pace("Running in town among 20 players", scene.Play(Frames), bare, limit: 2);

        // A frame of the changer waits for its tick; only what overruns a frame's length keeps the player waiting longer.
        scene.Go(PlayScene.Valley);
        scene.Go(PlayScene.RiverTown);
        var change = scene.Go(PlayScene.Valley);
        double overrun = change.Sum(frame => Math.Max(0, frame.Milliseconds / 1000 - FrameTimes.FrameLength));
        return [.. running, Figure.AtMost($"Second visit of a map, beyond its {change.Count * FrameTimes.FrameLength:0.0} s of ticks", overrun, 1, "s")];
    }

    // Without a warm-up, so that the first use of every skill is among the frames.
    private static Figure[] Fight(double bare)
    {
        using var scene = PlayScene.Fight(monsters: 20, OpenWindow);
        var frames = scene.Play(Frames);
        return Pace($"4 heroes, 20 monsters, up to {frames.Max(frame => frame.ParticleSystems)} emitters", frames, bare, limit: 1.7);
    }

    private static Figure[] TownHeadless()
    {
        using var scene = PlayScene.Town(window: null);
        scene.HeroRests = true;
        scene.Play(Frames);
        return [Figure.AtMost("Headless, standing among 20 who walk: allocated in a frame", scene.Play(Frames).Average(frame => frame.Bytes), 1024, "bytes")];
    }

    private static Figure[] FightHeadless()
    {
        var (few, many) = (Settled(20), Settled(100));
        double usual = few.Average(frame => frame.Milliseconds);
        return
        [
            Figure.AtMost("Headless, the fight: allocated in a frame", few.Average(frame => frame.Bytes), 16 * 1024, "bytes"),
            Figure.AtMost($"  work with 100 monsters against 20 ({usual:0.00} ms)", many.Average(frame => frame.Milliseconds) / usual, 5.5, "times"),
        ];

        static List<FrameCost> Settled(int monsters)
        {
            using var scene = PlayScene.Fight(monsters, window: null);
            scene.Play(Frames);
            return scene.Play(Frames);
        }
    }

    private static Figure[] Pace(string what, List<FrameCost> frames, double bare, double limit)
    {
        double[] times = [.. frames.Select(frame => frame.Milliseconds).Order()];
        var (median, rare) = (times[times.Length / 2], times[times.Length * 99 / 100]);
        return
        [
            Figure.AtMost($"{what}: {median:0.0} to {bare:0.0} ms", median / bare, limit, "times"),
            Figure.AtMost($"  99th percentile ({rare:0.0} ms) against the median", rare / median, 2, "times"),
        ];
    }

    internal static (Host, Action<float>) OpenWindow(TimeProvider clock)
    {
        var host = FrameTimes.OpenWindow(clock);
        return (host, host.Step);
    }
}
