using System.Diagnostics;
using Engine.Desktop;

namespace Bench;

/// <summary>Times the frames of a real window, run as fast as they can.</summary>
internal static class FrameTimes
{
    public const float FrameLength = 1f / 30;

    // The first frames compile shaders, and the runtime optimises the code in several steps.
    private const double WarmUpSeconds = 1.5;
    private const int WarmUpFrames = 80;

    public static DesktopHost OpenWindow(TimeProvider? clock = null) => new(new WindowOptions { Title = "Benchmark", WaitsForMonitor = false, HasSound = false }, clock);

    public static double PerSecond(DesktopHost host, int frames = 91) => 1000 / Median(host, frames, driverApart: false);

    /// <summary>Milliseconds of a frame that the main thread spends outside OpenGL's drawing.</summary>
    public static double OwnWork(DesktopHost host) => Median(host, frames: 61, driverApart: true);

    private static double Median(DesktopHost host, int frames, bool driverApart)
    {
        host.Step(FrameLength);
        var warmUp = Stopwatch.StartNew();
        for (int frame = 0; frame < WarmUpFrames || warmUp.Elapsed.TotalSeconds < WarmUpSeconds; frame++)
        {
            host.Step(FrameLength);
        }

        double[] times = new double[frames];
        foreach (ref double time in times.AsSpan())
        {
            var (start, driver) = (Stopwatch.GetTimestamp(), host.DriverTime);
            host.Step(FrameLength);
            time = (Stopwatch.GetElapsedTime(start) - (driverApart ? host.DriverTime - driver : TimeSpan.Zero)).TotalMilliseconds;
        }

        Array.Sort(times);
        return times[frames / 2];
    }
}
