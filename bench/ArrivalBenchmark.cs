using Engine.Desktop;

namespace Bench;

/// <summary>Fifty players are announced in one frame. Every class, outfit and companion is seen for the first time among the frames.</summary>
internal sealed class ArrivalBenchmark : IBenchmark
{
    private const int Players = 50;

    // They get their bodies five a second.
    private const int Frames = 400;

    // Whatever else the machine does can hold up one frame. Each is in a new game, or nothing would be seen for the first time.
    private const int Arrivals = 5;

    public string Name => "arrival";

    public IEnumerable<Figure> Run()
    {
        using var display = VirtualDisplay.IfNeeded();
        double[] worst = [.. Enumerable.Range(0, Arrivals).Select(_ => WorstFrame()).Order()];
        return [Figure.AtMost($"{Players} players arrive: worst frame to median, median of {Arrivals} games", worst[Arrivals / 2], 3, "times")];
    }

    /// <summary>Against the median one.</summary>
    private static double WorstFrame()
    {
        using var scene = PlayScene.Town(PlayBenchmark.OpenWindow, strollers: 0);
        scene.HeroRests = true;
        scene.Play(Frames / 2);
        scene.AddStrollers(Players);
        double[] times = [.. scene.Play(Frames).Select(frame => frame.Milliseconds).Order()];
        return times[^1] / times[Frames / 2];
    }
}
