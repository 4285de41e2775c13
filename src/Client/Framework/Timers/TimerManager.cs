namespace LuaLayer;

/// <summary>The client's one scheduler of later and repeated work. Its operations are those of <see cref="TimerService"/>.</summary>
public sealed class TimerManager : Manager, ITimerService
{
    public const int NoTimer = -1;

    public TimerTable Timers { get; } = new();

    protected override void OnFrame() => Timers.Tick(Time.Delta);
}
