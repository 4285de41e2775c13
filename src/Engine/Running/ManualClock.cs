namespace Engine;

/// <summary>A clock that moves only when it is told to. It starts on a machine that has been up for an hour.</summary>
public sealed class ManualClock : TimeProvider
{
    private static readonly DateTimeOffset Boot = new(2026, 1, 1, 11, 0, 0, TimeSpan.Zero);

    private long _ticks = TimeSpan.TicksPerHour;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public void Advance(TimeSpan time) => Interlocked.Add(ref _ticks, time.Ticks);

    public override long GetTimestamp() => Interlocked.Read(ref _ticks);

    public override DateTimeOffset GetUtcNow() => Boot.AddTicks(GetTimestamp());
}
