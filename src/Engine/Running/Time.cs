namespace Engine;

/// <summary>The clocks of the frame. All times are seconds.</summary>
public static class Time
{
    /// <summary>Scaled length of this frame; inside a fixed step, the step.</summary>
    public static float Delta => Clocks.Delta;

    public static float UnscaledDelta => Clocks.UnscaledDelta;

    /// <summary>Scaled frame time, evened out over the last frames.</summary>
    public static float SmoothDelta => Clocks.SmoothDelta;

    /// <summary>Scaled time since the start.</summary>
    public static float Now => (float)Clocks.Scaled;

    /// <summary>The sum of all unscaled frame times: it stands still within a frame.</summary>
    public static float UnscaledNow => (float)Clocks.Unscaled;

    public static float SinceSceneLoad => (float)(Clocks.Scaled - Clocks.SceneLoadedAt);

    /// <summary>Real time since the start, by <see cref="Clock"/>.</summary>
    public static float RealSinceStart => (float)Clock.GetElapsedTime(Clocks.StartedAt).TotalSeconds;

    public static int FrameCount => Clocks.FrameCount;

    /// <summary>0 freezes the game. Only game code ever changes it.</summary>
    public static float Scale
    {
        get => Clocks.Scale;
        set => Clocks.Scale = value > 0 ? value : 0;
    }

    /// <summary>Scaled seconds between two fixed steps.</summary>
    public static float FixedStep
    {
        get => Clocks.FixedStep;
        set => Clocks.FixedStep = value > Clocks.ShortestFixedStep ? value : Clocks.ShortestFixedStep;
    }

    /// <summary>The window draws no more frames a second than this; 0 or less sets no limit.</summary>
    public static int TargetFrameRate
    {
        get => Clocks.TargetFrameRate;
        set => Clocks.TargetFrameRate = value;
    }

    /// <summary>The date and the real time; readable from any thread. A headless host moves it with its frames.</summary>
    public static TimeProvider Clock => Clocks.Source;

    /// <summary>Milliseconds of <see cref="Clock"/> since the machine started; wraps round at 32 bits.</summary>
    public static int TickCount => unchecked((int)(long)Clock.GetElapsedTime(0).TotalMilliseconds);

    private static Clocks Clocks => Services.Get<Clocks>();

    /// <summary>A running stopwatch on <see cref="Clock"/>, unless a test has supplied its own as a service.</summary>
    public static IStopwatch StartStopwatch()
    {
        var stopwatch = Services.Find<IStopwatch>() ?? new ClockStopwatch(Clock);
        stopwatch.Restart();
        return stopwatch;
    }

    internal static void MarkSceneLoad() => Clocks.SceneLoadedAt = Clocks.Scaled;

    private sealed class ClockStopwatch(TimeProvider clock) : IStopwatch
    {
        private long _start;

        public long ElapsedMilliseconds => (long)clock.GetElapsedTime(_start).TotalMilliseconds;

        public void Restart() => _start = clock.GetTimestamp();
    }
}

public interface IStopwatch
{
    long ElapsedMilliseconds { get; }

    void Restart();
}
