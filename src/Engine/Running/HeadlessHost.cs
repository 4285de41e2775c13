using System.Collections.Concurrent;
using System.Diagnostics;

namespace Engine;

/// <summary>Runs frames without a window, on a clock that the caller holds, as fast as the machine can.</summary>
public sealed class HeadlessHost : Host
{
    public const float DefaultFrame = 1f / 30;

    /// <summary>How long another thread or process may take on a busy machine before it counts as stuck.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    private readonly ConcurrentQueue<LogEntry> _logged = new();

    public HeadlessHost() : this(new ManualClock())
    {
    }

    /// <summary>On a clock that has run before.</summary>
    public HeadlessHost(ManualClock clock) : base(clock)
    {
        Clock = clock;
        Rng.Seed(1);
        Log.Written += _logged.Enqueue;
    }

    public ManualClock Clock { get; }

    /// <summary>Everything logged during this run.</summary>
    public IReadOnlyCollection<LogEntry> Logged => _logged;

    /// <summary>The texts of the errors and exceptions among it.</summary>
    public IEnumerable<string> Problems => _logged.Where(entry => entry.Channel >= LogChannel.Error).Select(entry => entry.Text);

    public void ClearLog() => _logged.Clear();

    /// <summary>One frame of that length.</summary>
    public void Step(float seconds = DefaultFrame)
    {
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        RunFrame(seconds);
    }

    /// <summary>As many frames as make up that time.</summary>
    public void Run(float seconds, float frame = DefaultFrame)
    {
        for (int frames = (int)MathF.Round(seconds / frame); frames > 0; frames--)
        {
            Step(frame);
        }
    }

    /// <summary>Steps until the condition holds; false when the simulated time has run out first.</summary>
    public bool RunUntil(Func<bool> condition, float atMostSeconds = 30, float frame = DefaultFrame)
    {
        for (int frames = (int)MathF.Ceiling(atMostSeconds / frame); !condition(); frames--)
        {
            if (frames == 0)
            {
                return false;
            }

            Step(frame);
        }

        return true;
    }

    /// <summary>
    /// Steps frames of no length until another thread (a socket, a download) has made the condition true,
    /// so that no simulated time limit can overtake it. False after <see cref="Patience"/> of real time.
    /// </summary>
    public bool Await(Func<bool> condition)
    {
        long start = Stopwatch.GetTimestamp();
        for (var spin = default(SpinWait); !condition(); spin.SpinOnce())
        {
            if (Stopwatch.GetElapsedTime(start) > Patience)
            {
                return false;
            }

            Step(0);
        }

        return true;
    }

    protected override void OnEnded() => Log.Written -= _logged.Enqueue;
}
