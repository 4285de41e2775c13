/*
 * Checks the server clock against a host whose time moves when the test advances it. The cases
 * cover the tick counter's overflow, arguments left out and dates that start at eight in the
 * morning of 1 January 1970.
 */
using SimpleNetwork;

namespace Client.Tests.Net;

public sealed class ServerDateTimeTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void It_reads_the_uptime_until_it_is_set_and_then_runs_on_across_the_wrap_of_the_tick_counter()
    {
        Assert.Equal(3_600_000, ServerDateTime.GetTimeMillis());

        // Leaves the counter 500 below int.MaxValue, so the next 1500 milliseconds carry it into
        // the negative. The time must still be 499 + 1500 = 1999, or one whole second.
        _host.Clock.Advance(TimeSpan.FromMilliseconds(int.MaxValue - 3_600_000 - 500));
        ServerDateTime.InitDateTime(499, null, 0, 0);
        _host.Clock.Advance(TimeSpan.FromMilliseconds(1500));

        Assert.True(Time.TickCount < 0);
        Assert.Equal((1999, 1), (ServerDateTime.GetTimeMillis(), ServerDateTime.GetTime()));
    }

    [Fact]
    public void Absent_times_fall_back_on_the_device_and_on_what_was_set_before()
    {
        ServerDateTime.InitDateTime(5, "", 86_400_000, 7);
        // A call without arguments keeps the opening and merge times set before.
        ServerDateTime.InitDateTime();

        Assert.Equal("2026-01-01 12:00:00", ServerDateTime.GetDateTimeString());
        Assert.Equal(7, ServerDateTime.GetServerMergeTimeMillis());
        // The opening is one day after the epoch. A negative number of days counts as none, and
        // two days lead to 4 January.
        Assert.Equal(new DateTime(1970, 1, 2, 8, 0, 0), ServerDateTime.GetServerOpenTimeAfterDays(-3));
        Assert.Equal(new DateTime(1970, 1, 4, 8, 0, 0), ServerDateTime.GetServerOpenTimeAfterDays(2));
    }

    [Fact]
    public void Dates_count_from_eight_in_the_morning_and_days_by_the_calendar()
    {
        Assert.Equal("1970-01-01 08:01", ServerDateTime.GetFormatTime(60, "yyyy-MM-dd HH:mm"));
        Assert.Equal(60, ServerDateTime.TranslateDateToTime(1970, 1, 1, 8, 1, 0));

        // Two minutes apart, but midnight lies between them.
        var (evening, night) = (new DateTime(2026, 3, 1, 23, 59, 0), new DateTime(2026, 3, 2, 0, 1, 0));
        Assert.Equal((1, -1), (ServerDateTime.GetPeriodDays(evening, night), ServerDateTime.GetPeriodDays(night, evening)));
    }
}
