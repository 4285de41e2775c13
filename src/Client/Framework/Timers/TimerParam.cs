namespace LuaLayer;

/// <summary>The body of "Timer"/"AddTimer".</summary>
[Exported]
public sealed class TimerParam(
    float duration, TimerEvent.TimerEventDelegete? updateCB, int times, bool needDelay, bool followTimeScale, object? param = null)
{
    /// <summary>Seconds of scaled frame time that must be exceeded.</summary>
    public float Duration { get; } = duration;

    public TimerEvent.TimerEventDelegete? UpdateCB { get; } = updateCB;

    /// <summary>Firings until the timer ends; with 0 or less it runs until it is removed.</summary>
    public int Times { get; } = times;

    /// <summary>False adds one call at the first tick, which does not count as a firing.</summary>
    public bool NeedDelay { get; } = needDelay;

    /// <summary>Frame time is scaled already; this applies the time scale a second time.</summary>
    public bool FollowTimeScale { get; } = followTimeScale;

    /// <summary>Handed back to both callbacks.</summary>
    public object? Param { get; } = param;

    /// <summary>Gets the new timer's index, inside the send.</summary>
    public Action<int, object?>? AddTimerCB { get; set; }
}
