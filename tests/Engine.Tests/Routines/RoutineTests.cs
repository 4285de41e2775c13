/*
 * Follows routines and delayed calls through the frames by the text they leave in Calls. Steps is
 * the routine under test: it writes begin, then the frame number after each wait, and left when it
 * finishes or is ended early. Expect compares the list and then empties it, so each look covers
 * only what is new.
 */
namespace Engine.Tests.Routines;

public sealed class RoutineTests : HookTest
{
    /// <summary>
    /// Its hooks go to a list of their own, so Calls holds only what routines and delayed calls
    /// write.
    /// </summary>
    private readonly HookProbe _owner;

    public RoutineTests() => _owner = new Node().Add(new HookProbe("owner", []));

    [Fact]
    public void The_first_step_runs_inside_the_call_and_deactivation_ends_the_routine_but_not_a_delayed_call()
    {
        _owner.StartRoutine(Steps(Wait.NextFrame));
        _owner.CallLater(1, () => Calls.Add("later"));
        Expect("begin");

        _owner.Node.SetActive(false);
        Host.Run(0.9f);
        Expect("left");
        Host.Run(0.1f);
        Expect("later");
    }

    [Fact]
    public void Each_wait_ends_in_its_own_frame()
    {
        // At 0.1 s a frame, 0.3 s from frame 2 ends in frame 5. The inner iterator writes its
        // begin only when its wait is reached in frame 9, and both it and the outer routine go on
        // in frame 10.
        _owner.StartRoutine(Steps(Wait.EndOfFrame, Wait.NextFrame, Wait.Seconds(0.3f), Wait.Until(() => Time.FrameCount == 9),
            Wait.For(Steps(Wait.NextFrame))));
        Host.Run(2, 0.1f);
        Expect("begin, 1, 2, 5, 9, begin, 10, left, 10, left");
    }

    [Fact]
    public void Waiting_for_the_end_of_the_frame_again_and_again_takes_one_step_a_frame()
    {
        _owner.On("start", owner => owner.StartRoutine(Steps(Wait.EndOfFrame, Wait.EndOfFrame, Wait.EndOfFrame)));
        Host.Run(1);
        Expect("begin, 1, 2, 3, left");
    }

    [Fact]
    public void Seconds_and_delayed_calls_stand_still_at_time_scale_zero()
    {
        Time.Scale = 0;
        _owner.StartRoutine(Steps(Wait.Seconds(0.1f)));
        _owner.CallLater(0.1f, () => Calls.Add("later"));
        Host.Run(5);
        Expect("begin");
    }

    [Fact]
    public void A_failing_routine_is_logged_and_releases_whoever_waits_for_it()
    {
        Faults.Expect("broken");
        var failing = _owner.StartRoutine(Steps(Wait.Until(() => throw new InvalidOperationException("broken"))));
        var waiting = _owner.StartRoutine(Steps(failing));

        Host.Step();
        Assert.Equal("broken", failing.Error);
        Assert.True(waiting.IsDone);
        Assert.Single(Host.Problems);
    }

    [Fact]
    public void Delayed_calls_end_with_their_component_or_when_they_are_cancelled()
    {
        _owner.CallLater(0.1f, () => Calls.Add("cancelled"));
        _owner.CancelDelayedCalls();
        // Both calls fall due together, but this one destroys the owner, so the one after it must
        // not run.
        _owner.CallLater(0.1f, _owner.Destroy);
        _owner.CallLater(0.1f, () => Calls.Add("too late"));

        Host.Run(1);
        Expect("");
        Assert.False(_owner.IsAlive());
    }

    private IEnumerator<Wait> Steps(params Wait[] waits)
    {
        try
        {
            Calls.Add("begin");
            foreach (var wait in waits)
            {
                yield return wait;
                Calls.Add($"{Time.FrameCount}");
            }
        }
        finally
        {
            // Being in a finally block, it also runs when the iterator is disposed in the middle
            // of a wait.
            Calls.Add("left");
        }
    }
}
