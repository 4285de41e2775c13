using System.Diagnostics;

namespace Engine.Desktop;

/// <summary>Adds up the time that is spent in handing draws to OpenGL and waiting for it, to tell it from the engine's own work.</summary>
internal sealed class DriverClock
{
    public TimeSpan Total { get; private set; }

    public Stretch Measure() => new(this, Stopwatch.GetTimestamp(), 1);

    /// <summary>For the engine's own work inside a measured stretch.</summary>
    public Stretch Exempt() => new(this, Stopwatch.GetTimestamp(), -1);

    public readonly struct Stretch(DriverClock clock, long start, int sign) : IDisposable
    {
        public void Dispose() => clock.Total += Stopwatch.GetElapsedTime(start) * sign;
    }
}
