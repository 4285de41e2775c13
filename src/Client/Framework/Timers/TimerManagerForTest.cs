namespace LuaLayer;

/// <summary>The twin of <see cref="TimerManager"/> for scenes that run without the managers. Its indices are its own.</summary>
public sealed class TimerManagerForTest : SingletonMono<TimerManagerForTest>, ITimerService
{
    public TimerTable Timers { get; } = new();

    protected override void OnFrame() => Timers.Tick(Time.Delta);
}
