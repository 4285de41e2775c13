namespace LuaLayer;

/// <summary>The commonest requests to the timer service, as the notifications that they are.</summary>
public static class TimerUtil
{
    /// <summary>Fires once, after that much scaled frame time. Gives the index, or none without a timer service.</summary>
    public static int Once(float seconds, TimerEvent.TimerEventDelegete callback, object? param = null) => Add(seconds, callback, 1, param);

    /// <summary>Like <see cref="Once"/>, but again and again until it is removed.</summary>
    public static int Every(float seconds, TimerEvent.TimerEventDelegete callback) => Add(seconds, callback, -1, null);

    /// <summary>Removes the timer, if there is one, and forgets its index.</summary>
    public static void Remove(ref int timer)
    {
        if (timer != TimerManager.NoTimer)
        {
            AppFacade.Instance.SendNotification(NotiConst.TIMER, timer, NotiConst.REMOVE_TIMER);
            timer = TimerManager.NoTimer;
        }
    }

    private static int Add(float seconds, TimerEvent.TimerEventDelegete callback, int times, object? param)
    {
        int timer = TimerManager.NoTimer;
        var request = new TimerParam(seconds, callback, times, needDelay: true, followTimeScale: false, param)
        {
            AddTimerCB = (index, _) => timer = index,
        };
        AppFacade.Instance.SendNotification(NotiConst.TIMER, request, NotiConst.ADD_TIMER);
        return timer;
    }
}
