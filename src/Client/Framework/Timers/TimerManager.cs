namespace LuaLayer;

/// <summary>The client's one scheduler of later and repeated work. Indices start at 1 and are never used again.</summary>
public sealed class TimerManager : Manager
{
    public const int NoTimer = -1;

    private readonly TimerTable _timers = new();

    public int AddEvent(TimerParam timerParam) => _timers.Add(timerParam);

    public int AddEvent(
        float duration, TimerEvent.TimerEventDelegete? callback, int times, bool needDelay, bool followTimeScale, object? param = null) =>
        AddEvent(new TimerParam(duration, callback, times, needDelay, followTimeScale, param));

    /// <summary>Its callback is not called again. An unknown index is ignored.</summary>
    public void RemoveEvent(int index) => _timers.Remove(index);

    public bool CheckEventExist(int index) => _timers.Contains(index);

    /// <summary>-1 for a timer that has not had its first tick, or is gone.</summary>
    public float GetTimeEventPassTime(int index) => _timers.Running(index)?.PassedTime ?? -1;

    /// <summary>Ignored before the timer's first tick.</summary>
    public void SetEventStatus(int index, TimerEventStatus status) => _timers.Running(index)?.Status = status;

    protected override void OnFrame() => _timers.Tick(Time.Delta);
}
