namespace LuaLayer;

/// <summary>The commonest requests to the timer service, as the notifications that they are.</summary>
public static class TimerUtil
{
    /// <summary>Fires once, after that much scaled frame time. Gives the index, or none without a timer service.</summary>
    public static int Once(float seconds, TimerEvent.TimerEventDelegete callback, object? param = null) =>
        Add(new(seconds, callback, times: 1, needDelay: true, followTimeScale: false, param));

    /// <summary>Like <see cref="Once"/>, but scaled a second time, so that it waits all the longer in slow motion.</summary>
    public static int OnceFollowingScale(float seconds, TimerEvent.TimerEventDelegete callback, object? param = null) =>
        Add(new(seconds, callback, times: 1, needDelay: true, followTimeScale: true, param));

    /// <summary>Like <see cref="Once"/>, but again and again until it is removed.</summary>
    public static int Every(float seconds, TimerEvent.TimerEventDelegete callback) =>
        Add(new(seconds, callback, times: -1, needDelay: true, followTimeScale: false));

    /// <summary>Removes the timer, if there is one, and forgets its index.</summary>
    public static void Remove(ref int timer)
    {
        if (timer != TimerManager.NoTimer)
        {
            AppFacade.Instance.SendNotification(NotiConst.TIMER, timer, NotiConst.REMOVE_TIMER);
            timer = TimerManager.NoTimer;
        }
    }

    private static int Add(TimerParam request)
    {
        int timer = TimerManager.NoTimer;
        request.AddTimerCB = (index, _) => timer = index;
        AppFacade.Instance.SendNotification(NotiConst.TIMER, request, NotiConst.ADD_TIMER);
        return timer;
    }
}
