namespace LuaLayer;

/// <summary>A component that ticks a table of timers once a frame.</summary>
public interface ITimerService
{
    TimerTable Timers { get; }
}

/// <summary>What every timer service offers. Indices start at 1 and are never used again.</summary>
public static class TimerService
{
    extension(ITimerService service)
    {
        public int AddEvent(TimerParam timerParam) => service.Timers.Add(timerParam);

        public int AddEvent(
            float duration, TimerEvent.TimerEventDelegete? callback, int times, bool needDelay, bool followTimeScale, object? param = null)
            => service.Timers.Add(new TimerParam(duration, callback, times, needDelay, followTimeScale, param));

        /// <summary>Its callback is not called again. An unknown index is ignored.</summary>
        public void RemoveEvent(int index) => service.Timers.Remove(index);

        public bool CheckEventExist(int index) => service.Timers.Contains(index);

        /// <summary>-1 for a timer that has not had its first tick, or is gone.</summary>
        public float GetTimeEventPassTime(int index) => service.Timers.Running(index)?.PassedTime ?? -1;

        /// <summary>Ignored before the timer's first tick.</summary>
        public void SetEventStatus(int index, TimerEventStatus status) => service.Timers.Running(index)?.Status = status;
    }
}
