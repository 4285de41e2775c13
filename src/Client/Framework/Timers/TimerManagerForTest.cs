namespace LuaLayer;

/// <summary>The twin of <see cref="TimerManager"/> for scenes that run without the managers. Its indices are its own.</summary>
public sealed class TimerManagerForTest : SingletonMono<TimerManagerForTest>
{
    private readonly TimerTable _timers = new();

    public int AddEvent(TimerParam timerParam) => _timers.Add(timerParam);

    public int AddEvent(
        float duration, TimerEvent.TimerEventDelegete? callback, int times, bool needDelay, bool followTimeScale, object? param = null) =>
        AddEvent(new TimerParam(duration, callback, times, needDelay, followTimeScale, param));

    public void RemoveEvent(int index) => _timers.Remove(index);

    public bool CheckEventExist(int index) => _timers.Contains(index);

    public float GetTimeEventPassTime(int index) => _timers.Running(index)?.PassedTime ?? -1;

    public void SetEventStatus(int index, TimerEventStatus status) => _timers.Running(index)?.Status = status;

    protected override void OnFrame() => _timers.Tick(Time.Delta);
}
