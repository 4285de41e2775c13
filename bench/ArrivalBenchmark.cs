using Engine.Desktop;

namespace Bench;

/// <summary>Fifty players are announced in one frame. Every class, outfit and companion is seen for the first time among the frames.</summary>
internal sealed class ArrivalBenchmark : IBenchmark
{
    private const int Players = 50;

    // They get their bodies five a second.
    private const int Frames = 400;

    public string Name => "arrival";

    public IEnumerable<Figure> Run()
    {
        using var display = VirtualDisplay.IfNeeded();
        using var scene = PlayScene.Town(PlayBenchmark.OpenWindow, strollers: 0);
        scene.HeroRests = true;
        scene.Play(Frames / 2);
        scene.AddStrollers(Players);
        double[] times = [.. scene.Play(Frames).Select(frame => frame.Milliseconds).Order()];
        return [Figure.AtMost($"{Players} players arrive: worst frame ({times[^1]:0.0} ms) against the median", times[^1] / times[Frames / 2], 3, "times")];
    }
}
