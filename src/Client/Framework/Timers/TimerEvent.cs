namespace LuaLayer;

public enum TimerEventStatus
{
    ACTIVE,
    PAUSE,
}

/// <summary>One running timer.</summary>
public sealed class TimerEvent(TimerParam request)
{
    private bool _firstCallDone = request.NeedDelay;
    private int _firings;

    public delegate void TimerEventDelegete(object? param, float passedTime);

    public float PassedTime { get; private set; }

    public TimerEventStatus Status { get; set; }

    public bool ForceRemove { get; set; }

    /// <summary>Fires at most once and drops the excess. True when the timer is over.</summary>
    public bool Advance(float seconds)
    {
        if (ForceRemove || Status == TimerEventStatus.PAUSE)
        {
            return ForceRemove;
        }

        if (!_firstCallDone)
        {
            _firstCallDone = true;
            Call(0);
        }

        PassedTime += request.FollowTimeScale ? seconds * Time.Scale : seconds;

        // The first call may have removed its own timer.
        if (PassedTime <= request.Duration || ForceRemove)
        {
            return false;
        }

        Call(PassedTime);
        PassedTime = 0;
        return request.Times > 0 && ++_firings >= request.Times;
    }

    // A failing callback must neither starve the other timers nor come again every frame.
    private void Call(float passedTime)
    {
        try
        {
            request.UpdateCB?.Invoke(request.Param, passedTime);
        }
        catch (Exception exception)
        {
            LogManager.LogExcept(exception);
        }
    }
}
