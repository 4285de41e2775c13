/*
 * Turns the body of a START_NOTIFICATION message into local notifications on the device. Execute
 * checks the type, StartNotification splits the text into entries and times, and Schedule handles
 * one id and time pair. A bad entry or pair is logged and skipped, and the others are still
 * scheduled.
 */
using System.Globalization;
using Engine.Platform;

namespace Client.Platform;

/// <summary>Schedules the scripts' reminders on the device: "3_600_1200#4_90" is row 3 in 600 and in 1200 seconds, and row 4 in 90.</summary>
public sealed class NotificationCommand : SimpleCommand
{
    // A reminder comes a minute before its event, or soon if that is too late.
    private const int LeadSeconds = 60;
    private const int SoonSeconds = 10;

    internal static Color Background => new(1, 68 / 255f, 68 / 255f, 1);

    public override void Execute(INotification notification)
    {
        if (notification.Type == NotiConst.START_NOTIFICATION)
        {
            StartNotification(notification.Body);
        }
        else
        {
            LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type);
        }
    }

    private static void StartNotification(object? param)
    {
        if (param is not string request)
        {
            LogManager.LogError("notificationContent is null.");
            return;
        }

        // Index runs before the filter, so the logged i counts empty entries too. Those, as after
        // a trailing "#", are dropped without a log.
        foreach (var (i, entry) in request.Split('#').Index().Where(entry => entry.Item != ""))
        {
            // At least one time must follow the id: "3" is refused, "3_600" passes.
            if (entry.Split('_') is not [var id, .. { Length: > 0 } times])
            {
                LogManager.LogError($"contents.Length < 0. i:{i} notificationContent:{request}");
                continue;
            }

            Array.ForEach(times, time => Schedule(id, time));
        }
    }

    /// <summary>
    /// An id without a row in the table is passed over silently.
    /// </summary>
    private static void Schedule(string idText, string timeText)
    {
        if (!int.TryParse(idText, CultureInfo.InvariantCulture, out int id) || !int.TryParse(timeText, CultureInfo.InvariantCulture, out int time))
        {
            LogManager.LogError($"Invalid notification. id:{idText}; time:{timeText}.");
        }
        else if (MetaDataManager.Instance.GetTuiSongData(id) is { } row)
        {
            // 600 gives 540 and 30 gives 10. The long keeps the later conversion to milliseconds
            // from overflowing.
            long delay = time < LeadSeconds ? SoonSeconds : time - LeadSeconds;
            string title = Device.Current.ProductName;
            LocalNotifications.Current.Schedule(new(id, delay * 1000, title, row.content ?? "") { Background = Background });
            LogManager.LogDebug($"notification: id:{id}; time:{delay}; title:{title}; content:{row.content}.");
        }
    }
}
