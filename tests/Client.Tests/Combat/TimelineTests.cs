/*
 * Checks which timeline events an animator state fires, and when, as playback is moved by hand.
 * Figure attaches events that write to _log, while Body reads real events from settings text;
 * either way a test must set _animator before it calls At or Frame. At jumps to a moment of a
 * state, and Frame steps the host once and returns what was logged in that step. In both set-ups
 * state A lists Idle and B as its regular exits, which decides between leaving and interrupting.
 */
using Client.Combat;
using Client.Presentation;
using Client.Resources;
using Engine.Animation;
using Engine.Content;
using Engine.Effects;

namespace Client.Tests.Combat;

public sealed class TimelineTests : CombatTest
{
    /// <summary>
    /// The events hold this same list, so it is emptied in place and not replaced.
    /// </summary>
    private readonly List<string> _log = [];
    private Animator _animator = null!;

    [Fact]
    public void A_loop_fires_its_events_in_every_pass_and_a_once_event_only_in_the_first()
    {
        Figure(("Loop", [Probe("start", 0), Probe("middle", 0.5f), Probe("once", 0.75f, once: true), Probe("late", 0.875f)]));

        Assert.Equal(["start"], At("Loop", 0));
        Assert.Empty(At("Loop", 0.25f));
        Assert.Equal(["middle", "once"], At("Loop", 0.75f));
        // The jump from 0.75 to 1.125 passes 0.875 of the first pass and 0 of the second. Both
        // fire in one frame, in the order of the list and not of their moments.
        Assert.Equal(["start", "late"], At("Loop", 1.125f));
        // The second pass has now crossed 0.75 as well, but the once event stays silent.
        Assert.Equal(["middle", "late"], At("Loop", 1.875f));

        // The pass wraps from exactly its moment, which then counts again.
        Assert.Equal(["start", "late"], At("Loop", 2.25f));
    }

    [Fact]
    public void What_a_state_has_not_reached_is_lost_at_its_end_unless_it_is_essential()
    {
        // At 0.5 just early is due. The jump to 1.25 goes beyond the end, so the two at 0.875 do
        // not fire there. On leaving, kept is made up for because it is essential, early is not
        // repeated, and all three get their Exit, even lost, which was not executed. The second
        // playback shows that the marks of the first are reset.
        Figure(("A", [Probe("early", 0.25f, essential: true), Probe("lost", 0.875f), Probe("kept", 0.875f, essential: true)]));
        for (int playback = 0; playback < 2; playback++)
        {
            Assert.Equal(["early"], At("A", 0.5f));
            Assert.Empty(At("A", 1.25f));
            Assert.Equal(["kept", "early left", "lost left", "kept left"], At("Idle", 0));
        }
    }

    [Fact]
    public void A_redirected_blend_leaves_its_source_twice_and_only_an_unlisted_way_out_interrupts()
    {
        Figure(("A", [Probe("a", 0)]), ("B", [Probe("b", 0)]), ("C", [Probe("c", 0)]));
        At("A", 0);

        _animator.CrossFade("B", 0.5f);
        // B is a listed exit of A, so A is left normally as soon as the blend begins.
        Assert.Equal(["a left", "b"], Frame());
        _animator.CrossFade("C", 0.5f);
        // The blend is redirected while A is still its source. A gets a second Exit, now as an
        // interruption because C is not among its exits, and B, which was being blended in, gets
        // none.
        Assert.Equal(["a interrupted", "c"], Frame());
        Host.Run(0.6f);
        Assert.Empty(Frame());
        // C has no exits listed, so even the way to Idle interrupts it.
        Assert.Equal(["c interrupted"], At("Idle", 0));
    }

    [Fact]
    public void An_event_takes_its_moment_from_a_strike_of_the_clip_and_the_builder_refuses_one_that_is_not_there()
    {
        var figure = Body("{ state: A, generalEvents: [{ strike: 2, lead: 0.125, message: Blow }] }").Instantiate();
        _animator = figure.GetComponent<Animator>()!;
        // This event sends a message instead of writing to the log, so a listener has to put it
        // there for At to return.
        Messenger.AddGlobalListener("Blow", () => _log.Add("Blow"));

        Assert.Empty(At("A", 0.6f));
        Assert.Equal(["Blow"], At("A", 0.625f));
        // Body alone throws, without Instantiate: the strike and the state are checked when the
        // settings are read.
        Assert.Contains("no strike 3", Assert.Throws<ContentException>(() => Body("{ state: A, generalEvents: [{ strike: 3 }] }")).Message);
        Assert.Contains("does not have", Assert.Throws<ContentException>(() => Body("{ state: Z }")).Message);
    }

    [Fact]
    public void A_spawn_sees_the_scale_of_the_same_moment_and_the_tenth_is_as_large_as_the_first()
    {
        // The scale of 2 must be applied before the spawn in the same frame. The puff then has
        // scale 2 and a size multiplier of 1.5 * 2 = 3. If a use multiplied what the last one left
        // behind, the second would already differ.
        _animator = Body("""
            { state: A, scaleEvents: [{ scaleFrom: 2, scaleTo: 2 }],
              spawnEvents: [{ size: 1.5, activeTime: 0.1, spawnThis: { name: Puff, ParticleEmitter: { startSize: 1 } } }] }
            """).Instantiate().GetComponent<Animator>()!;
        HashSet<Node> used = [];
        for (int use = 0; use < 10; use++)
        {
            At("A", 0);
            var puff = Assert.Single(Out("Puff"));
            Assert.Equal((2, 3), (puff.Transform.LocalScale.X, puff.GetComponent<ParticleEmitter>()!.StartSizeMultiplier));
            used.Add(puff);
            // Outlasts the activeTime of 0.1, so the puff is back in the pool before the next use.
            Host.Run(0.3f);
            At("Idle", 0);
        }

        // One node served all ten uses, so the sizes above were checked on a reused effect.
        Assert.Single(used);
    }

    [Fact]
    public void An_interruption_takes_its_own_effect_back_but_not_one_that_somebody_else_has_by_then()
    {
        var body = Body("{ state: A, spawnEvents: [{ despawnOnExit: true, spawnThis: { name: Puff } }] }");
        // The node the event itself spawns from, so that the later Spawn asks for the same effect.
        var puff = body.Root.GetComponent<AnimatorStateEventSystem>()!.animatorStateEventSets[0].spawnEvents[0].spawnThis!;
        _animator = body.Instantiate().GetComponent<Animator>()!;
        At("A", 0);
        At("C", 0);
        Assert.Empty(Out("Puff"));

        At("A", 0);
        // Ends the figure's hold on the puff early. The next owner then spawns one, and the
        // interruption through C must leave that one active.
        EffectPool.GiveBack(Assert.Single(Out("Puff")));
        var others = ObjectPoolUtil.Spawn(puff, default, Quaternion.Identity, "Fx")!;
        At("C", 0);
        Assert.True(others.ActiveSelf);
    }

    [Fact]
    public void Beyond_the_particle_budget_an_ordinary_figure_spawns_nothing()
    {
        _animator = Body("{ state: A, spawnEvents: [{ spawnThis: { name: Puff, ParticleEmitter:, ParticleSystemMonitor: } }] }").Instantiate().GetComponent<Animator>()!;
        for (int playback = 0; playback < 60; playback++)
        {
            At("A", 0);
            At("Idle", 0);
        }

        // Leaving for Idle does not take these puffs back, so they add up until the budget stops
        // the last ten of 60. Switching the figure off returns them all.
        Assert.Equal(50, Out("Puff").Count);
        _animator.Node.SetActive(false);
        Assert.Empty(Out("Puff"));
    }

    [Fact]
    public void Overlapping_dips_of_time_end_at_the_speed_from_before_the_first_and_a_standstill_is_refused()
    {
        var owner = new Node("Owner");
        (Time.Scale, Time.FixedStep) = (0.8f, 0.016f);
        new AnimatorStateTimeScaleEvent { timeScale = 0.5f }.Execute(owner);
        Host.Run(0.2f);
        new AnimatorStateTimeScaleEvent { timeScale = 0.25f }.Execute(owner);
        // The step is the one from before the first dip times the new scale: 0.016 * 0.25 = 0.004.
        // Starting from the already halved 0.008 would give 0.002.
        Assert.Equal((0.25f, 0.004f), (Time.Scale, Time.FixedStep));

        // Outlasts both dips. The refused event must then leave the restored pair as it is.
        Host.Run(3);
        new AnimatorStateTimeScaleEvent { timeScale = 0 }.Execute(owner);
        Assert.Equal((0.8f, 0.016f), (Time.Scale, Time.FixedStep));
        Faults.AssertLogged("timeScale must be above 0.");
    }

    /// <summary>
    /// Line breaks in the set become spaces because it is put into an indented list, where a second
    /// line would break the indentation.
    /// </summary>
    private static Template Body(string set) => Read($$"""
        Animator: { controller: body.animator }
        AnimatorTransitionTable: { exits: { A: [Idle, B] } }
        AnimatorStateEventSystem:
          animatorStateEventSets:
            - {{set.ReplaceLineEndings(" ")}}
        """);

    private AnimatorGeneralEvent Probe(string name, float time, bool once = false, bool essential = false) =>
        new LoggingEvent(_log) { message = name, time = time, triggerOnce = once, essentialExecution = essential };

    /// <summary>
    /// The event system is added in code, since its events carry the test's log, which settings
    /// text cannot express. Its sets are filled before it joins the figure.
    /// </summary>
    private void Figure(params (string State, List<AnimatorGeneralEvent> Events)[] sets)
    {
        var figure = Read("{ Animator: { controller: body.animator }, AnimatorTransitionTable: { exits: { A: [Idle, B] } } }").Instantiate();
        figure.Add(new AnimatorStateEventSystem
        {
            animatorStateEventSets = [.. sets.Select(set => new AnimatorStateEventSet { State = set.State, generalEvents = set.Events })],
        });
        _animator = figure.GetComponent<Animator>()!;
    }

    /// <summary>
    /// Playing the same state at a later time continues its playback, so events that have fired
    /// stay quiet; coming from another state starts it anew.
    /// </summary>
    private string[] At(string state, float time)
    {
        _animator.Play(state, Animator.AnyLayer, time);
        return Frame();
    }

    /// <summary>
    /// Clears first, so that the result holds this one step and nothing logged during an earlier
    /// Host.Run. The step is tiny to stay near the chosen moment, and the copy survives the next
    /// clearing.
    /// </summary>
    private string[] Frame()
    {
        _log.Clear();
        Host.Step(0.001f);
        return [.. _log];
    }

    private sealed class LoggingEvent(List<string> log) : AnimatorGeneralEvent
    {
        public override void Execute(Node owner)
        {
            // Marks the event as executed, which this override must do itself as it does not call
            // the base.
            ExecutionDone = true;
            log.Add(message);
        }

        public override void Exit(Node owner, bool isInterrupted) => log.Add(message + (isInterrupted ? " interrupted" : " left"));
    }
}
