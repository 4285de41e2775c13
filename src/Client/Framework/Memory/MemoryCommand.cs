/*
 * Runs one of three memory jobs, chosen by the notification's type. Starting the timer stores its
 * index in MemoryProxy, and stopping reads it back from there, so the two need not reach the same
 * command object. The repeating timer runs the same clean-up as a direct request.
 */
using Engine.Content;

namespace Client.Framework;

/// <summary>Frees memory now, or every five minutes while a map is shown.</summary>
public sealed class MemoryCommand : SimpleCommand
{
    /// <summary>
    /// In seconds, as the timer takes it.
    /// </summary>
    public const float CLEAR_MEMORY_INTERVAL = 300;

    private static DateTime Now => Time.Clock.GetLocalNow().DateTime;

    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "ClearMemory":
                ClearMemory();
                break;
            case "StartMemoryTimer":
                StartMemoryTimer();
                break;
            case "StopMemoryTimer":
                RemoveMemoryTimer();
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "MemoryCommand.Execute");
                break;
        }
    }

    // The scripts first: what they let go of frees objects here, and those free assets.
    private static void ClearMemory()
    {
        LogManager.LogDebug($"<color=#7FFF00>ClearMemory</color> {Now}", "MemmoryCommand.ClearMemory");
        // Without a script manager this step is skipped and the rest still runs.
        ManagerUtil.LuaManager?.LuaGC();
        GC.Collect(0);
        // Covers generations 0 and 1; objects that have reached generation 2 are not collected by
        // these two calls.
        GC.Collect(1);
        Loading.UnloadUnused();
    }

    private void StartMemoryTimer()
    {
        LogManager.LogDebug($"<color=#7FFF00>StartMemoryTimer</color> {Now}", "MemmoryCommand.StartMemoryTimer");
        if (ProxyUtil.MemoryProxy is not { } memory)
        {
            return;
        }

        // A second start would overwrite the stored index, and the first timer could then no
        // longer be stopped through it.
        if (memory.MemoryTimer != TimerManager.NoTimer)
        {
            LogManager.LogError("[MemoryCommand.StartMemoryTimer] 'memoryTimer' is not -1");
            return;
        }

        memory.MemoryTimer = TimerUtil.Every(CLEAR_MEMORY_INTERVAL, (_, _) => ClearMemory());
    }

    private void RemoveMemoryTimer()
    {
        LogManager.LogDebug("<color=#7FFF00>RemoveMemoryTimer</color>", "MemmoryCommand.RemoveMemoryTimer");
        if (ProxyUtil.MemoryProxy is not { } memory)
        {
            return;
        }

        if (memory.MemoryTimer == TimerManager.NoTimer)
        {
            LogManager.LogError("[MemoryCommand.RemoveMemoryTimer] 'memoryTimer' is -1.");
            return;
        }

        // The index travels as the notification's body, so it must be sent before the next line
        // clears it. Clearing it lets a later start pass its check.
        SendNotification(NotiConst.TIMER, memory.MemoryTimer, NotiConst.REMOVE_TIMER);
        memory.MemoryTimer = TimerManager.NoTimer;
    }
}
