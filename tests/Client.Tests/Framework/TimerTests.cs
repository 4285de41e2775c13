/*
 * Steps the host with chosen frame lengths and checks which timers fire, when, and with what
 * passed time. Callbacks go to Note, which adds "frame:passed time" to _calls, and the expected
 * strings are in that form. Some tests rely on timer numbers counting up from 1 for a new client.
 */
namespace Client.Tests.Framework;

public sealed class TimerTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers();
    private readonly List<string> _calls = [];

    private static TimerManager Timers => ManagerUtil.TimerManager!;

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// In the first row time grows by 0.4 to 1.2 in frame 3, which exceeds 1 and fires. Were the
    /// extra 0.2 kept, the third call would come in frame 8, not 9. Frames of 0.5 reach exactly 1
    /// in frame 2, which isn't enough, and a frame of 5 seconds fires once, not five times. Without
    /// delay there is an additional call at once that isn't counted in times, and times 0 means no
    /// end.
    /// </summary>
    [Theory]
    [InlineData(0.4f, 3, true, "3:1.2 6:1.2 9:1.2", false)]
    [InlineData(0.4f, 3, false, "1:0 3:1.2 6:1.2 9:1.2", false)]
    [InlineData(0.4f, 0, true, "3:1.2 6:1.2 9:1.2 12:1.2", true)]
    [InlineData(0.5f, 1, true, "3:1.5", false)]
    [InlineData(5f, 2, true, "1:5 2:5", false)]
    public void A_timer_fires_once_a_tick_when_its_second_is_exceeded_and_drops_the_excess(
        float frame, int times, bool needDelay, string ticksAndPassedTimes, bool goesOn)
    {
        int index = Timers.AddEvent(1, Note, times, needDelay, followTimeScale: false);
        _client.Host.Run(12 * frame, frame);

        Assert.Equal(ticksAndPassedTimes, string.Join(' ', _calls));
        Assert.Equal(goesOn, Timers.CheckEventExist(index));
    }

    [Fact]
    public void Every_timer_runs_on_scaled_time_and_a_follower_on_its_square_unless_it_is_paused()
    {
        // Nine seconds are more than the test runs, so neither timer fires and the passed times
        // can be read.
        int[] timers = [Timers.AddEvent(9, Note, 1, true, false), Timers.AddEvent(9, Note, 1, true, true)];
        Assert.Equal([1, 2], timers);
        // Before its first step a timer has no passed time yet, which is reported as -1.
        Assert.Equal(-1, Timers.GetTimeEventPassTime(1));
        Time.Scale = 0.5f;

        _client.Host.Step(1);
        // A step of 1 at scale 0.5 gives 0.5, and the follower multiplies by the scale again:
        // 0.25. After the second step the paused timer still has 0.5, and the follower has caught
        // up with it.
        Assert.Equal([0.5f, 0.25f], timers.Select(Timers.GetTimeEventPassTime));
        Timers.SetEventStatus(1, TimerEventStatus.PAUSE);
        _client.Host.Step(1);
        Assert.Equal([0.5f, 0.5f], timers.Select(Timers.GetTimeEventPassTime));
    }

    [Fact]
    public void What_a_callback_adds_waits_a_tick_and_what_it_removes_never_fires()
    {
        // In frame 1 this callback adds timer 3, adds and removes timer 4, and removes itself and
        // timer 2 before that one's turn. So timer 3 alone is left to write, in frame 2.
        Timers.AddEvent(0, (_, _) =>
        {
            Timers.AddEvent(0, Note, 1, true, false);
            Timers.RemoveEvent(Timers.AddEvent(0, Note, 1, false, false));
            Timers.RemoveEvent(1);
            Timers.RemoveEvent(2);
        }, 0, needDelay: false, false);
        Timers.AddEvent(0, Note, 0, true, false);

        _client.Host.Run(4, 1);
        Assert.Equal(["2:1"], _calls);
    }

    [Fact]
    public void A_failing_callback_counts_as_fired_and_starves_no_other_timer()
    {
        Faults.Expect("Operation is not valid due to the current state of the object.");
        Timers.AddEvent(0, (_, _) => throw new InvalidOperationException(), 1, true, false);
        Timers.AddEvent(0, Note, 1, true, false);

        // Three frames would show a retry as further problems, but the failed call has used up the
        // timer's single turn.
        _client.Host.Run(3, 1);
        Assert.Equal(["1:1"], _calls);
        Assert.Single(_client.Host.Problems);
    }

    [Theory]
    [InlineData("RemoveTimer", 1.0, "param is not int.")]
    [InlineData("RemoveTimer", -1, "timer is -1")]
    [InlineData("AddTimer", null, "timerParam is null.")]
    [InlineData("Snooze", 1, "Invalid command type: Snooze")]
    public void A_wrong_request_is_logged_and_dropped(string type, object? body, string error)
    {
        // The new timer has number 1, so the 1.0 in the first row equals it in value. It must
        // survive nonetheless, because a double isn't accepted as an index.
        int index = Timers.AddEvent(1, Note, 1, true, false);
        _client.Send("Timer", type, body);

        Faults.AssertSingle(error);
        Assert.True(Timers.CheckEventExist(index));
    }

    [Fact]
    public void Slow_motion_replaces_the_running_one_and_lasts_its_duration_divided_by_the_scale()
    {
        TimeScaleManager.Instance!.SlowMotion(0.5f, 0.1f);
        _client.Host.Step();
        // Lasts 1 / 0.2 = 5 seconds, so it still holds after 4.8 and is over after 5.2. The first
        // one would have ended after 0.1 / 0.5 = 0.2 seconds and must not reset the scale then.
        TimeScaleManager.Instance.SlowMotion(0.2f, 1);

        _client.Host.Run(4.8f);
        Assert.Equal((0.2f, 0.2f * 0.02f), (Time.Scale, Time.FixedStep));
        _client.Host.Run(0.4f);
        Assert.Equal((1, 0.02f), (Time.Scale, Time.FixedStep));
    }

    private void Note(object? param, float passedTime) => _calls.Add($"{Time.FrameCount}:{passedTime:0.##}");
}
