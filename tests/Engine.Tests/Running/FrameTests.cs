/*
 * Pins down what happens within a frame: the order of phases and component hooks, the number of
 * fixed steps, the effect of time scale, the close request and calls from outside. The tests
 * prepare nodes and listeners, mostly let the host run frames of a chosen length, and then read
 * Calls, Time or values recorded in hooks. Two of them first run a Step(0), which gets the probe's
 * start hook out of the way before anything is measured.
 */
using Engine.Rendering;
using Engine.Tweening;

namespace Engine.Tests.Running;

public sealed class FrameTests : HookTest
{
    [Fact]
    public void A_frame_has_one_order()
    {
        var probe = Probe("probe");
        Host.Step(0);
        // Listeners are added from the last phase to the first, so the expected order can come
        // only from the phases and not from the order of subscription.
        foreach (var phase in Enumerable.Reverse(Enum.GetValues<FramePhase>()))
        {
            Frame.On(phase, () => Calls.Add(phase.ToString()));
        }

        probe.On("late", _ => probe.Destroy());
        // It switches itself off in its own start, so it must get no frame hook afterwards.
        Probe("new").On("start", started => started.Node.SetActive(false));
        Frame.Post(() => Calls.Add("posted"));
        Calls.Clear();

        Host.Step(0.02f);
        Expect("Input, posted, Loading, probe fixed, Physics, new start, new disable, probe frame, "
            + "Routines, DelayedCalls, Tweens, Timelines, Animators, AnimationMove, probe late, probe disable, probe destroy, "
            + "Particles, Audio, Canvas, Cameras, ImmediateGui, EndOfFrame");
    }

    /// <summary>
    /// The count is 0.1 s times the scale, divided by the step: 0.1 × 0.2 / 0.004 gives 5. A step
    /// of 0 must neither hang the frame nor log a problem.
    /// </summary>
    [Theory]
    [InlineData(1, 0.02f, 5)]
    [InlineData(0.2f, 0.02f, 1)]
    [InlineData(0.2f, 0.004f, 5)]
    [InlineData(0, 0, 0)]
    public void Fixed_steps_follow_scaled_time_while_frame_hooks_always_run(float scale, float step, int steps)
    {
        List<float> deltas = [];
        var probe = Probe("probe");
        Host.Step(0);
        probe.On("frame", _ => deltas.Add(Time.Delta)).On("fixed", _ => Assert.Equal(step, Time.Delta));
        (Time.Scale, Time.FixedStep) = (scale, step);

        Host.Step(0.1f);
        Assert.Equal(steps, Calls.Count(call => call == "probe fixed"));
        Assert.Equal([0.1f * scale], deltas);
        Assert.Equal(0.1f, Time.UnscaledNow);
        Assert.Empty(Host.Problems);
    }

    [Fact]
    public void In_a_frozen_game_a_shake_moves_a_smoothed_camera_rig_which_afterwards_goes_on_following()
    {
        var shaker = new Node("Shaker").Transform;
        var camera = new Node("Rig").AddComponent<Camera>();
        var (followed, velocity) = (0f, 0f);
        List<float> heights = [];
        Probe("rig", camera.Node).On("late", rig =>
        {
            // Frozen frames pass a Delta of 0, which must leave the angle finite and where it was.
            // Late hooks come after the tweens, so the next line reads the shake of the same
            // frame.
            followed = Maths.SmoothDampAngle(followed, 10, ref velocity, 0.3f, Time.Delta);
            rig.Transform.Position = new Vector3(followed, 0, -5) + shaker.Position;
            heights.Add(camera.WorldToScreen(Vector3.Zero).Y);
        });
        Host.Run(0.1f);
        float frozenAt = followed;

        Time.Scale = 0;
        // Without OnRealTime the shake would stand still at scale 0 and the heights would not
        // spread.
        shaker.Shake(Vector3.Up, 0.5f).OnRealTime();
        Host.Run(1);
        Assert.True(heights.TrueForAll(float.IsFinite) && heights.Max() - heights.Min() > 20);
        Assert.Equal(frozenAt, camera.Transform.Position.X, 0.001f);

        Time.Scale = 1;
        Host.Run(3);
        Assert.InRange(Vector3.Distance(new Vector3(10, 0, -5), camera.Transform.Position), 0, 0.01f);
    }

    [Fact]
    public void The_close_button_quits_only_where_nobody_answers_it()
    {
        Action answer = () => Calls.Add("asked");
        Application.CloseRequested += answer;
        Application.RequestClose();
        Expect("asked");
        Assert.False(Application.QuitRequested);

        Application.CloseRequested -= answer;
        Application.RequestClose();
        Assert.True(Application.QuitRequested);
    }

    [Fact]
    public void A_call_from_outside_arrives_in_the_next_frame_and_only_at_a_method_that_allows_it()
    {
        var bridge = new Node("Bridge").AddComponent<Bridge>();
        OutsideCalls.Send("Bridge", nameof(Bridge.Allowed), "token");
        // Forbidden lacks the attribute, so this call must end as a single fault and leave Heard
        // alone.
        OutsideCalls.Send("Bridge", nameof(Bridge.Forbidden), "token");
        Assert.Empty(bridge.Heard);

        Host.Step();
        Assert.Equal(["token"], bridge.Heard);
        Faults.AssertSingle("Forbidden");
    }

    private sealed class Bridge : Component
    {
        public List<string> Heard { get; } = [];

        [CallableFromOutside]
        public void Allowed(string text) => Heard.Add(text);

        public void Forbidden(string text) => Heard.Add("forbidden " + text);
    }
}
