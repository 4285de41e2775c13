using Engine.Platform;

namespace Client.Platform;

/// <summary>Asks the scripts for reminders when the player leaves a map's window, and drops them when the player is back.</summary>
public sealed class NotificationManager : Manager
{
    public static void ReadyToCheckNotifition()
    {
        // These aggregator channels allow no reminders.
        if (ManagerUtil.MySceneManager?.CurScene is BattleScene or HubScene && AppConst.Platform is not ("quickzo" or "quick" or "quick1" or "quick7r"))
        {
            StartToCheckNotifition();
        }
    }

    public static void StartToCheckNotifition()
    {
        LogManager.LogDebug("CheckNotifition");
        AppFacade.Instance.SendNotificationToLua(NotiConst.NOTIFICATION, null, NotiConst.CHECK_NOTIFICATION);
    }

    /// <summary>For trying a device out: five samples, five seconds apart.</summary>
    public void Test()
    {
        NotificationAction[] actions = [new("background", "In Background", Name, Foreground: false), new("foreground", "In Foreground", Name)];
        for (int id = 1; id <= 5; id++)
        {
            int delay = id * 5000;
            LocalNotifications.Current.Schedule(
                new(id, delay, "Test", "test " + delay) { Background = NotificationCommand.Background, SoundName = "boing", Actions = actions });
        }
    }

    protected override void OnStart() => LocalNotifications.Current.ClearAll();

    protected override void OnPause(bool paused)
    {
        LogManager.LogDebug($"NotificationManager.OnPause: {paused}");
        if (paused)
        {
            ReadyToCheckNotifition();
        }
        else
        {
            LocalNotifications.Current.ClearAll();
        }
    }

    protected override void OnQuit() => ReadyToCheckNotifition();
}
