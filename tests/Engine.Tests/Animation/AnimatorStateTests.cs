/*
 * Checks how an animator moves between states: conditions, triggers, exit times, blends, direct
 * play and cross fades, and what survives disabling or pooling. Most tests drive one shared Puppet
 * with the Fighter controller, setting parameters and stepping the host, then read the current
 * state and the height of the hips. While a blend runs, the state it came from remains the current
 * one and the target is the next one. Time.Now counts from the start of each test, as each has its
 * own host.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Pooling;

namespace Engine.Tests.Animation;

public sealed class AnimatorStateTests : IDisposable
{
    /// <summary>
    /// Idle is listed first and is the state a figure starts in. Speed begins at 1.5, so setting
    /// Move alone is enough to open the way from Idle to Run.
    /// </summary>
    private const string Fighter = """
        parameters: { Move: bool, Attack: bool, Die: trigger, Speed: float = 1.5, Combo: int }
        states: { Idle:, Run:, Attack:, Death:, Walk: }
        transitions:
          - { from: any, to: Death, when: Die }
          - { from: Idle, to: Attack, when: Attack, blend: 0.2 }
          - { from: Idle, to: Run, when: [Move, Speed > 1], blend: 0.2 }
          - { from: Run, to: Idle, when: not Move, blend: 0.2 }
          - { from: Attack, to: Idle, when: not Attack, at: 0.9 }
          - { from: Walk, to: Idle, when: Combo = 2, at: 0.5, blend: 0 }
        """;

    /// <summary>
    /// Initialisers run in this order, so the host exists before the puppet's nodes are made.
    /// </summary>
    private readonly HeadlessHost _host = new();
    private readonly Puppet _puppet = new(Fighter);

    private Animator Animator => _puppet.Animator;

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_bool_set_in_a_frame_hook_shows_in_that_frame_and_the_source_stays_current_until_the_blend_ends()
    {
        _puppet.Node.Add(new Hook { Work = () => Animator.SetBool("Move", true) });
        _host.Step(0.1f);
        Assert.Equal(("Idle", true, true), (_puppet.Current, Animator.IsInTransition(), Animator.NextState().Is("Run")));
        // Half of the 0.2 second blend from Idle at 0 to Run at 3 gives 1.5, so the blend began in
        // the same frame in which the hook set the bool.
        Assert.Equal(1.5f, _puppet.Hips.LocalPosition.Y, 1e-4f);

        _host.Step(0.1f);
        Assert.Equal(("Run", false, default), (_puppet.Current, Animator.IsInTransition(), Animator.NextState()));
    }

    /// <summary>
    /// Idle now plays Walk, hence height 1. Attack opens both the inherited way to Attack and the
    /// variant's way to Finish, and the variant's must win.
    /// </summary>
    [Fact]
    public void A_variant_replaces_and_adds_states_its_transitions_come_first_and_one_may_start_its_target_late()
    {
        var variant = new Puppet(
            """
            like: ./model.animator
            states: { Idle: { clip: Walk }, Finish: { clip: Attack } }
            transitions: [{ from: Idle, to: Finish, when: Attack, offset: 0.5, blend: 0 }]
            """,
            Fighter);
        _host.Step(0.1f);
        Assert.Equal(("Idle", 1), (variant.Current, variant.Hips.LocalPosition.Y));

        variant.Animator.SetBool("Attack", true);
        _host.Step(0.1f);
        Assert.Equal("Finish", variant.Current);
        // Starting at 0.5 and running 0.1 seconds reaches 0.6 of the rise from 10 to 20. Without a
        // blend nothing of Idle is mixed in.
        Assert.Equal(16, variant.Hips.LocalPosition.Y, 1e-3f);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void An_attack_asked_for_during_another_blend_is_played_once_and_in_full(int framesPerSecond)
    {
        Animator.Play("Run");
        // Move is false, so Run's way out is open and this short step brings the animator into the
        // blend to Idle before Attack is asked for.
        _host.Step(0.01f);
        Animator.SetBool("Attack", true);
        List<float> attackTimes = [];

        // As a monster does: it lets go of the bool as soon as it sees the animator at rest anywhere but early in the attack.
        _puppet.Node.Add(new Hook
        {
            Work = () =>
            {
                var state = Animator.CurrentState();
                // Times are noted only while Attack is the current state, which includes its blend
                // back to Idle, as the source counts as current.
                attackTimes.AddRange(state.Is("Attack") ? [state.NormalizedTime] : []);
                if (!Animator.IsInTransition() && !(state.Is("Attack") && state.NormalizedTime < 0.8f))
                {
                    Animator.SetBool("Attack", false);
                }
            },
        });
        // Attack has to be taken up in the frame in which the first blend ends. If the animator
        // rested in Idle for one frame, the hook would clear the bool and no attack would follow.
        // This has to hold at each frame rate.
        _host.Run(4, 1f / framesPerSecond);

        // Times that never fall back mean that the attack was not started twice, and the last one
        // shows that it reached its exit at 0.9.
        Assert.Equal(attackTimes.Order(), attackTimes);
        Assert.InRange(attackTimes[^1], 0.9f, 1.1f);
        Assert.Equal("Idle", _puppet.Current);
    }

    [Fact]
    public void A_state_that_does_not_loop_counts_on_and_holds_its_last_pose()
    {
        Animator.SetBool("Attack", true);
        _host.Run(2.5f);

        // The clip lasts one second, so the normalized time equals the seconds run. Attack stays
        // set, which keeps the way back to Idle shut.
        Assert.Equal(2.5f, Animator.CurrentState().NormalizedTime, 0.01f);
        Assert.Equal((false, 20), (Animator.CurrentState().Loops, _puppet.Hips.LocalPosition.Y));
    }

    [Fact]
    public void Setting_every_parameter_as_a_bool_touches_only_bools()
    {
        Animator.SetBool("Move", true);
        Animator.SetTrigger("Die");
        // A float can't hold this value exactly, so the check below would fail if ints were kept
        // as floats.
        Animator.SetInt("Combo", int.MaxValue);
        // Writes false through the hash of each parameter, whatever its kind. Only Move may
        // change; the raised trigger must survive and lead to Death.
        Animator.Parameters.ToList().ForEach(parameter => Animator.SetBool(parameter.Hash, false));
        Animator.SetFloat("Unknown", 1);
        _host.Run(0.5f);

        Assert.Equal((false, 1.5f, int.MaxValue), (Animator.GetBool("Move"), Animator.GetFloat("Speed"), Animator.GetInt("Combo")));
        Assert.Equal("Death", _puppet.Current);
        Assert.Empty(_host.Logged);
    }

    /// <summary>
    /// The figure may be pooled with its animator on or off, and neither way may bring back the
    /// Death state, the raised speed or the pose at -8.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_figure_that_was_killed_and_pooled_comes_back_in_its_first_state(bool enabledWhenPooled)
    {
        var (pool, template) = (Pools.GetOrCreate("Monster"), new Template(Copier.CopyTree(_puppet.Node)));
        var animator = pool.Spawn(template, default, Quaternion.Identity).GetComponent<Animator>()!;
        animator.SetTrigger("Die");
        animator.SetFloat("Speed", 9);
        _host.Run(1);
        animator.Enabled = enabledWhenPooled;
        _host.Run(1);
        Assert.True(animator.CurrentState().Is("Death"));

        pool.Despawn(animator.Node);
        // The result isn't kept: the test goes on with the old animator and so relies on the pool
        // handing out the same node again.
        pool.Spawn(template, default, Quaternion.Identity);
        animator.Enabled = true;
        _host.Step();

        Assert.True(animator.CurrentState().Is("Idle"));
        Assert.Equal((1.5f, 0), (animator.GetFloat("Speed"), animator.Node.FindChild("Hips")!.Transform.LocalPosition.Y));
    }

    [Fact]
    public void Disabling_holds_state_and_parameters()
    {
        Animator.SetBool("Move", true);
        _host.Run(1);
        var held = Animator.CurrentState();
        Animator.Enabled = false;
        _host.Run(1);
        Animator.Enabled = true;

        // No frame runs after enabling, so this compares the held state, its time included, with
        // the one from before the pause.
        Assert.Equal((held, true), (Animator.CurrentState(), Animator.GetBool("Move")));
    }

    /// <summary>
    /// Idle lasts 2 seconds, so one second is 0.5. Playing it again without a time leaves it there,
    /// while 0.1 moves it. "Dance" logs the one warning; the missing layer 3 logs nothing, as
    /// warnings are off by then.
    /// </summary>
    [Fact]
    public void Playing_restarts_only_with_a_time_and_an_unknown_state_only_warns()
    {
        _host.Run(1);
        Animator.Play("Idle");
        Animator.Play("Dance");
        Assert.Equal(0.5f, Animator.CurrentState().NormalizedTime, 1e-3f);
        Animator.Play("Idle", 0, 0.1f);
        Animator.LogsWarnings = false;
        Animator.Play("Idle", layer: 3);

        Assert.Equal(0.1f, Animator.CurrentState().NormalizedTime);
        Assert.Single(_host.Logged);
    }

    [Fact]
    public void A_played_state_is_current_in_the_next_frame_although_its_way_out_is_open()
    {
        Animator.Play("Run");
        // This frame is longer than the 0.2 second blend to Idle, yet Run must still be seen as
        // current once; the short step after it completes the change.
        _host.Step(0.25f);
        Assert.Equal("Run", _puppet.Current);
        _host.Step(0.01f);
        Assert.Equal("Idle", _puppet.Current);
    }

    /// <summary>
    /// The same 0.25 means seconds in one call and a share of the source in the other: Idle lasts 2
    /// seconds, so the fade takes 0.5.
    /// </summary>
    [Theory]
    [InlineData(false, 0.25f)]
    [InlineData(true, 0.5f)]
    public void A_cross_fade_lasts_seconds_or_a_share_of_its_source(bool byFraction, float seconds)
    {
        Action<string, float, int, float?> fade = byFraction ? Animator.CrossFadeByFraction : Animator.CrossFade;
        fade("Death", 0.25f, Animator.AnyLayer, null);
        _host.RunUntil(() => !Animator.IsInTransition(), frame: 0.05f);

        Assert.Equal(seconds, Time.Now, 1e-3f);
    }

    [Fact]
    public void A_redirected_blend_goes_on_from_the_pose_that_shows_and_uses_its_trigger_up()
    {
        Animator.CrossFade("Walk", 0.4f);
        _host.Step(0.2f);
        Animator.SetTrigger("Die");
        _host.Step(0.05f);
        Assert.Equal("Idle", _puppet.Current);
        // Halfway to Walk the hips show 0.5. The new blend starts from that height and is itself
        // half done after 0.05 seconds, so it lies midway between 0.5 and Death's -8. The first
        // source, Idle, is still current.
        Assert.Equal((0.5f - 8) / 2, _puppet.Hips.LocalPosition.Y, 1e-3f);

        _host.Run(0.5f);
        Animator.Play("Idle");
        _host.Run(0.5f);
        // A trigger that was still raised would lead from any state back to Death.
        Assert.Equal("Idle", _puppet.Current);
    }

    [Fact]
    public void A_looping_state_offers_its_exit_time_in_every_pass()
    {
        Animator.Play("Walk");
        _host.Run(0.7f);
        Animator.SetInt("Combo", 2);
        _host.RunUntil(() => _puppet.Current == "Idle");

        // At 0.7 seconds the first pass is already beyond the exit at 0.5, so the state waits for
        // 1.5, the same point in the second pass. The blend of 0 makes the change show at once.
        Assert.InRange(Time.Now, 1.49f, 1.54f);
    }

    private sealed class Hook : Component
    {
        public Action? Work { get; set; }

        /// <summary>
        /// Runs early enough in a frame for the animator to act on its changes in that same frame.
        /// </summary>
        protected override void OnFrame() => Work?.Invoke();
    }
}
