/*
 * Carries out timer notifications on the TimerManager. A notification has no return value, so the
 * index of a new timer goes back through the request's own callback, still within Execute;
 * TimerUtil relies on that to return it. Without a TimerManager, well-formed requests have no
 * effect and the callback is not called.
 */
namespace LuaLayer;

public sealed class TimerCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case NotiConst.ADD_TIMER:
                Add(notification.Body);
                break;
            case NotiConst.REMOVE_TIMER:
                Remove(notification.Body);
                break;
            default:
                LogManager.LogError("Invalid command type: " + notification.Type);
                break;
        }
    }

    private static void Add(object? body)
    {
        if (body is not TimerParam request)
        {
            LogManager.LogError("timerParam is null.");
        }
        else if (ManagerUtil.TimerManager?.AddEvent(request) is { } index)
        {
            request.AddTimerCB?.Invoke(index, request.Param);
        }
    }

    private static void Remove(object? body)
    {
        switch (body)
        {
            // Must stand before the int case, which would match -1 as well.
            case TimerManager.NoTimer:
                LogManager.LogError("timer is -1");
                break;
            case int index:
                ManagerUtil.TimerManager?.RemoveEvent(index);
                break;
            default:
                LogManager.LogError("param is not int.");
                break;
        }
    }
}
