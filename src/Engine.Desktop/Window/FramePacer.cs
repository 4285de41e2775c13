using System.Diagnostics;

namespace Engine.Desktop;

/// <summary>Holds the frame rate, and listens to the devices while it waits.</summary>
internal sealed class FramePacer
{
    // After a stall (a load, a debugger) the game goes on from where it was and does not leap. On a slow machine it must still keep
    // the server's time, or monsters would skip blows that the server has announced.
    private const float LongestFrame = 0.25f;

    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private double _lastFrame;
    private double _lastDue;

    public bool HasTimeToSpare(int framesPerSecond) => Due(framesPerSecond) > Now;

    /// <summary>Returns the new frame's length in seconds.</summary>
    public float WaitForFrame(int framesPerSecond, InputPump input)
    {
        double due = Due(framesPerSecond);
        while (due - Now is > 0.0005 and var left)
        {
            input.Poll();
            Thread.Sleep(Math.Clamp((int)(left * 1000), 1, 4));
        }

        // Oversleeping a little is made up for; a late frame is not, or the next would come too soon.
        double now = Now;
        _lastDue = now - due < 0.002 ? due : now;
        float seconds = (float)(now - _lastFrame);
        _lastFrame = now;
        return MathF.Min(seconds, LongestFrame);
    }

    private double Now => _clock.Elapsed.TotalSeconds;

    private double Due(int framesPerSecond) => _lastDue + (framesPerSecond > 0 ? 1.0 / framesPerSecond : 0);
}
