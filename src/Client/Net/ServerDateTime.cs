/*
 * Keeps a server timestamp in milliseconds and moves it on by the ticks elapsed whenever
 * GetTimeMillis is called; the other getters of the current time go through that method.
 * InitDateTime sets the starting point, normally from the server's message. The rest converts
 * between timestamps, in milliseconds or whole seconds, and dates of unspecified Kind, where
 * timestamp 0 is 08:00 on 1 January 1970. The state is a service looked up on each call, and its
 * gate keeps the timestamp and its tick base in step.
 */
using System.Globalization;

namespace SimpleNetwork;

/// <summary>
/// The server's time: set by its time message and advanced by the device's tick counter, never by its wall clock.
/// Until it is first set it reads the device's uptime. Any thread may read it.
/// </summary>
[Exported]
public static class ServerDateTime
{
    public const string FORMAT_YYYY_MM_dd_HH_mm_ss = "yyyy-MM-dd HH:mm:ss";
    public const string FORMAT_YYYY_MM_DD = "yyyy-MM-dd";
    public const string HH_MM = "HH:mm";
    public const int MILLIS_PER_SEC = 1000;

    // A local date-time, so every device shows the server's dates in UTC+8.
    private static readonly DateTime Epoch = new(1970, 1, 1, 8, 0, 0, DateTimeKind.Unspecified);

    private static State Current => Services.Get<State>();

    /// <summary>
    /// Starts again from the device's clock and keeps the opening and merge times, since zeros
    /// count as absent.
    /// </summary>
    public static void InitDateTime() => InitDateTime(0, null, 0, 0);

    /// <summary>Milliseconds. Without a server time the device's is taken; an absent opening or merge time keeps the old one.</summary>
    public static void InitDateTime(long serverTime, string? timezone, long serverOpenTime, long serverMergeTime)
    {
        var clock = Current;
        lock (clock.Gate)
        {
            // Set together with ServerTime, so that the next read adds only the ticks that pass
            // after this call.
            clock.BaseTime = Time.TickCount;
            clock.ServerTime = serverTime > 0 ? serverTime : GetCurrentSystemTime();
            clock.OpenTime = serverOpenTime > 0 ? serverOpenTime : clock.OpenTime;
            clock.MergeTime = serverMergeTime > 0 ? serverMergeTime : clock.MergeTime;
        }
    }

    public static long GetTimeMillis()
    {
        var clock = Current;
        lock (clock.Gate)
        {
            int now = Time.TickCount;
            // The unchecked subtraction survives the wrap of the 32-bit counter: from int.MaxValue
            // to int.MinValue it gives 1. Widening to long lets Math.Abs take int.MinValue, for
            // which the int overload throws.
            clock.ServerTime += Math.Abs((long)unchecked(now - clock.BaseTime));
            // Without moving the base, the next call would add the same ticks again.
            clock.BaseTime = now;
            return clock.ServerTime;
        }
    }

    public static long GetTime() => GetTimeMillis() / MILLIS_PER_SEC;

    public static DateTime GetDateTime() => TranslateTimeMillisToDate(GetTimeMillis());

    public static string GetDateTimeString() => GetFormatDateTime(FORMAT_YYYY_MM_dd_HH_mm_ss);

    public static string GetServerDataTimeHHMM() => GetFormatDateTime(HH_MM);

    public static int GetServerDataTimeMinute() => GetDateTime().Minute;

    public static string GetFormatDateTime(string format) => GetDateTime().ToString(format, CultureInfo.InvariantCulture);

    public static DateTime TranslateTimeMillisToDate(long milliseconds) => Epoch + TimeSpan.FromMilliseconds(milliseconds);

    public static DateTime TranslateTimeToDate(long seconds) => TranslateTimeMillisToDate(seconds * MILLIS_PER_SEC);

    /// <summary>
    /// Between two unspecified dates the device's offset cancels out if it is the same on both:
    /// 08:00:01 on 1 January 1970 gives 1000.
    /// </summary>
    public static long TranslateDateToTimeMillis(DateTime dateTime) =>
        (UniversalTicks(dateTime) - UniversalTicks(Epoch)) / TimeSpan.TicksPerMillisecond;

    public static long TranslateDateToTime(DateTime dateTime) => TranslateDateToTimeMillis(dateTime) / MILLIS_PER_SEC;

    public static long TranslateDateToTime(int year, int month, int day, int hour, int minute, int second) =>
        TranslateDateToTime(new DateTime(year, month, day, hour, minute, second));

    public static string GetFormatTime(long seconds, string format) =>
        TranslateTimeToDate(seconds).ToString(format, CultureInfo.InvariantCulture);

    public static long GetCurrentSystemTime() => TranslateDateToTimeMillis(Time.Clock.GetUtcNow().UtcDateTime);

    /// <summary>Calendar days; negative when the end lies before the start.</summary>
    public static int GetPeriodDays(DateTime startTime, DateTime endTime) => (endTime.Date - startTime.Date).Days;

    public static long GetServerOpenTimeMillis() => Current.OpenTime;

    public static long GetServerOpenTime() => GetServerOpenTimeMillis() / MILLIS_PER_SEC;

    public static DateTime GetServerOpenDateTime() => TranslateTimeMillisToDate(GetServerOpenTimeMillis());

    /// <summary>
    /// Keeps the opening's time of day: opened at 10:00, one day later is 10:00 the next day. A
    /// negative count is treated as 0.
    /// </summary>
    public static DateTime GetServerOpenTimeAfterDays(int days) => GetServerOpenDateTime().AddDays(Math.Max(days, 0));

    public static long GetServerMergeTimeMillis() => Current.MergeTime;

    /// <summary>
    /// A date that is not UTC is read as the device's local time, with the offset in force on that
    /// date.
    /// </summary>
    private static long UniversalTicks(DateTime date) =>
        date.Kind == DateTimeKind.Utc ? date.Ticks : date.Ticks - Time.Clock.LocalTimeZone.GetUtcOffset(date).Ticks;

    private sealed class State
    {
        public readonly Lock Gate = new();
        public long ServerTime;
        /// <summary>
        /// The tick count at which ServerTime was last brought up to date.
        /// </summary>
        public int BaseTime;
        public long OpenTime;
        public long MergeTime;
    }
}
