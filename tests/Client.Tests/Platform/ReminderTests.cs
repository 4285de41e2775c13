/*
 * Checks how a StartNotification request becomes scheduled local notifications: the texts come
 * from parsed meta data, and the delays and the log are compared with what the case expects.
 */
using Client.Platform;
using Client.Resources;
using Engine.Platform;

namespace Client.Tests.Platform;

public sealed class ReminderTests
{
    /// <summary>
    /// A # separates entries, and an entry is an ID followed by its times in seconds. A time is
    /// brought forward by 60, so 120 gives 60, 60 gives 0 and 90 gives 30, while 30 would turn
    /// negative and gives 10.
    /// </summary>
    [Theory]
    [InlineData("##", "", null)]
    [InlineData("1_30_60_120", "10 0 60", null)]
    [InlineData("1#1_70", "10", "contents.Length < 0. i:0 notificationContent:1#1_70")]
    [InlineData("1_soon_90", "30", "Invalid notification. id:1; time:soon.")]
    [InlineData("2_90#1_90", "30", "Invalid ID: 2")]
    public void A_reminder_comes_a_minute_early_and_a_faulty_one_does_not_cost_the_others(string request, string delays, string? error)
    {
        using var client = new TestClient().With(typeof(NotificationCommand));
        MetaDataManager.Instance.ParseMetaData(MetaDataConst.TUI_SONG, """{"1":{"content":"The lamps are out."}}""");
        client.Send("Notification", "StartNotification", request);

        var scheduled = LocalNotifications.Current.Scheduled.Select(entry => entry.Notification).ToList();
        Assert.Equal(delays, string.Join(' ', scheduled.Select(reminder => reminder.DelayMilliseconds / 1000)));
        Assert.All(scheduled, reminder => Assert.Equal((1, "The lamps are out."), (reminder.Id, reminder.Message)));
        if (error is not null)
        {
            client.AssertLogged(error);
        }
    }
}
