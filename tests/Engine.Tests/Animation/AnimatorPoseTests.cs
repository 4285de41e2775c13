/*
 * Checks the pose and the movement that an animator gives a figure: blend trees, damping,
 * rotation, layers, root motion, culling, the plain clip player and the errors for faulty
 * controllers. Most tests build a Puppet from controller text, let the host or Evaluate apply a
 * pose, and read the bones' local positions. Its clips hold known heights (Idle 0, Walk 1, Run 3,
 * Death -8, Attack 10 to 20), so a height tells which clips were mixed and by how much.
 */
using Engine.Animation;
using Engine.Content;

namespace Engine.Tests.Animation;

public sealed class AnimatorPoseTests : IDisposable
{
    /// <summary>
    /// The thresholds are deliberately out of order, so the tree has to find neighbours by value
    /// and not by place in the list.
    /// </summary>
    private const string Gait = """
        parameters: { Speed: float }
        states:
          Gait: { blendBy: Speed, clips: { Run: 4, Idle: 0, Walk: 1 } }
        """;

    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// 2.5 lies halfway between Walk at 1 and Run at 4, so the height is (1 + 3) / 2 = 2. Speeds
    /// beyond either end take the end clip alone: -1 gives Idle's 0, and 9 gives Run's 3.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0.5f, 0.5f)]
    [InlineData(2.5f, 2)]
    [InlineData(9, 3)]
    public void A_blend_tree_mixes_the_two_nearest_clips(float speed, float height)
    {
        var puppet = new Puppet(Gait);
        puppet.Animator.SetFloat("Speed", speed);
        // Poses the bones without letting time pass.
        puppet.Animator.Evaluate(0);

        Assert.Equal(height, puppet.Hips.LocalPosition.Y, 1e-4f);
    }

    [Fact]
    public void A_damped_float_nears_its_target_without_passing_it()
    {
        var animator = new Puppet(Gait).Animator;
        float[] values = [.. Enumerable.Range(0, 30).Select(_ =>
        {
            // Thirty steps of 1/30 make one second, five times the damping time of 0.2. That is
            // long enough to come within 0.01 of 4.
            animator.SetFloat("Speed", 4, 0.2f, 1f / 30);
            return animator.GetFloat("Speed");
        })];

        Assert.InRange(values[0], 0.01f, 1);
        Assert.InRange(values[^1], 3.99f, 4);
    }

    [Fact]
    public void Rotations_blend_by_the_short_way()
    {
        var puppet = new Puppet("states: { Left:, Right: }");
        puppet.Animator.CrossFade("Right", 0.2f);
        _host.Step(0.1f);

        // From 350 to 30 degrees the short way is 40, so halfway is 350 + 20 = 370, or 10. The
        // long way would give 190.
        Assert.Equal(10, puppet.Arm.LocalEulerAngles.Y, 0.01f);
    }

    [Fact]
    public void A_second_layer_moves_only_its_bones_by_its_weight_and_its_empty_state_nothing()
    {
        var puppet = new Puppet("""
            states: { Walk: }
            layers:
              Flinch: { weight: 0.5, mask: Arm, states: { Calm: { clip: none }, Hurt: { clip: Run } } }
            """);
        _host.Step();
        // Calm has no clip, so the layer leaves the arm at Walk's height in spite of its weight of
        // 0.5.
        Assert.Equal(1, puppet.Arm.LocalPosition.Y);

        puppet.Animator.Play("Hurt");
        _host.Step();
        // Hurt shows Run's 3 at half weight: 1 + (3 - 1) / 2 = 2. The mask keeps the hips at 1,
        // and Current still tells the state of the first layer.
        Assert.Equal((1, 2, "Walk"), (puppet.Hips.LocalPosition.Y, puppet.Arm.LocalPosition.Y, puppet.Current));
        Assert.Equal((false, true), (puppet.Animator.HasState(0, NameHash.Of("Hurt")), puppet.Animator.HasState(1, NameHash.Of("Hurt"))));
    }

    /// <summary>
    /// Run covers 4 metres a second for 2 seconds. Dash travels its 5 metres once, as Death doesn't
    /// loop. Leap gives its 3 metres forward to the node and leaves its height of 1 on the hips.
    /// </summary>
    [Theory]
    [InlineData("states: { Run: }", 8, 3)]
    [InlineData("states: { Dash: { clip: Death, travel: [0, 0, 5] } }", 5, -8)]
    [InlineData("rootBone: Hips\nstates: { Leap: }", 3, 1)]
    public void Root_motion_moves_the_node_along_its_heading_and_not_the_bones(string controller, float metres, float height)
    {
        var puppet = new Puppet(controller);
        // Turned by 90 degrees, forward is +X, which is why the distance is read from X.
        puppet.Node.Transform.EulerAngles = new Vector3(0, 90, 0);
        puppet.Animator.AppliesRootMotion = true;
        _host.Run(2);

        Assert.Equal(metres, puppet.Node.Transform.Position.X, 0.01f);
        Assert.Equal(new Vector3(0, height, 0), puppet.Hips.LocalPosition);
    }

    /// <summary>
    /// Between thresholds 1 and 2, a speed of 1.4 weighs Walk 0.6 and Run 0.4, while 1.6 turns that
    /// round. The state must return the very clip object in the controller's list, also when a root
    /// bone is set.
    /// </summary>
    [Theory]
    [InlineData(1.4f, "Walk")]
    [InlineData(1.6f, "Run")]
    public void A_state_tells_the_clip_that_counts_most_with_its_side_data_also_under_root_motion(float speed, string name)
    {
        var animator = new Puppet("rootBone: Hips\nparameters: { Speed: float }\nstates: { Gait: { blendBy: Speed, clips: { Walk: 1, Run: 2 } } }").Animator;
        animator.SetFloat("Speed", speed);

        Assert.Same(animator.Controller!.Clips.Single(clip => clip.Name == name), animator.CurrentState().Clip);
    }

    [Theory]
    [InlineData(true, 0.4f)]
    [InlineData(false, 0)]
    public void Every_listener_hears_once_a_frame_and_then_the_engine_moves_nothing(bool applies, float delta)
    {
        var puppet = new Puppet("states: { Run: }");
        puppet.Animator.AppliesRootMotion = applies;
        Listener[] listeners = [puppet.Node.AddComponent<Listener>(), puppet.Node.AddComponent<Listener>()];
        _host.Step(0.1f);
        puppet.Animator.Enabled = false;
        _host.Step(0.1f);

        // Run's 4 metres a second over 0.1 seconds make 0.4. Single also proves that the second
        // step, with the animator disabled, called nobody.
        Assert.All(listeners, listener => Assert.Equal(delta, listener.Deltas.Single().Z, 1e-4f));
        // With a listener present, moving the node is the listener's task, even when root motion
        // is applied.
        Assert.Equal(Vector3.Zero, puppet.Node.Transform.Position);
    }

    [Fact]
    public void Bones_under_another_animator_are_left_to_it()
    {
        var (rider, mount) = (new Puppet("states: { Run: }"), new Puppet("states: { Walk: }"));
        rider.Node.Transform.SetParent(mount.Node.Transform);
        // Both figures have a bone called Hips. As first child, the rider's comes before the
        // mount's own in a depth-first search, so a search that entered the rider would bind the
        // wrong one.
        rider.Node.Transform.SiblingIndex = 0;
        _host.Step();

        Assert.Equal((1, 3), (mount.Hips.LocalPosition.Y, rider.Hips.LocalPosition.Y));
    }

    [Fact]
    public void An_unseen_figure_keeps_its_time_but_not_its_bones()
    {
        var puppet = new Puppet("states: { Attack: }");
        puppet.Hips.Node.AddComponent<Engine.Rendering.MeshRenderer>();
        puppet.Animator.Culling = AnimatorCulling.PoseWhenSeen;
        _host.Run(0.5f, 0.1f);

        Assert.Equal(0.5f, puppet.Animator.CurrentState().NormalizedTime, 1e-4f);
        // Attack rises from 10 to 20 in one second. 11 is the pose of the first 0.1 second frame;
        // the four later frames moved only the time, or this would be 15.
        Assert.Equal(11, puppet.Hips.LocalPosition.Y, 1e-4f);
    }

    [Fact]
    public void A_clip_player_stops_at_the_end_or_when_told()
    {
        var node = new Node();
        var hips = new Node("Hips", node).Transform;
        var player = node.Add(new ClipPlayer { Clip = Puppet.Clip("Rise", 1, 0, 10, loops: false) });
        _host.Run(2);
        Assert.Equal((false, 10), (player.IsPlaying, hips.LocalPosition.Y));

        player.Play();
        _host.Step(0.25f);
        player.Stop();
        _host.Run(1);
        // Play starts again from 0, so a quarter of the way to 10 is 2.5, and Stop leaves the bone
        // there.
        Assert.Equal(2.5f, hips.LocalPosition.Y);
    }

    [Theory]
    [InlineData("states:\n  Idle:\n  Fly:", 4, "hold no \"Fly\"")]
    [InlineData("states: { Idle: }\ntransitions:\n  - { from: Idle, to: Run, at: 1 }", 4, "no state \"Run\"")]
    [InlineData("states: { Idle: }\ntransitions:\n  - { from: Idle, to: Idle, when: Go }", 4, "no parameter \"Go\"")]
    [InlineData("parameters: { Go: bool }\nstates: { Idle: }\ntransitions:\n  - { from: any, to: Idle, when: Go > 1 }", 5, "Int or Float")]
    [InlineData("states: { Idle: }\ntransitions:\n  - { from: Idle, to: Idle }", 4, "needs")]
    [InlineData("parameters: { Go: flag }", 2, "bool, int, float or trigger")]
    [InlineData("states:\n  Idle: { sped: 2 }", 3, "\"sped\" is not known")]
    [InlineData("states: { Idle: }\nlayers:\n  Top: { mask: Tail, states: { Idle: } }", 4, "bone \"Tail\"")]
    public void A_faulty_controller_names_file_and_line(string controller, int line, string problem)
    {
        var error = Assert.Throws<ContentException>(() => Puppet.Read(controller));

        Assert.Equal(("puppet.animator", line), (error.File, error.Line));
        Assert.Contains(problem, error.Problem);
    }

    private sealed class Listener : Component, IAnimationMoveListener
    {
        public List<Vector3> Deltas { get; } = [];

        /// <summary>
        /// The delta is stored during the call, so the list also counts the calls.
        /// </summary>
        public void OnAnimationMove(Animator animator) => Deltas.Add(animator.DeltaPosition);
    }
}
