/*
 * Checks how a monster's brain picks targets, counts cooldowns and feeds the actions that choose
 * or time a state. The monster stands at the origin facing forward, and Hero places players around
 * it by angle and distance. The brain's choices are read after a Host step, whereas TargetSearch
 * is asked directly. Tests of actions start a machine on the brain's node and read its StateName,
 * with Start meaning that nothing has fired.
 */
using Client.Ai;

namespace Client.Tests.Ai;

public sealed class BrainTests : GraphTest
{
    private readonly AIBrain _brain;

    public BrainTests() => _brain = new Node("Monster") { Tag = Tags.MONSTER }.AddComponent<AIBrain>();

    [Fact]
    public void The_best_target_is_near_and_ahead_and_one_that_has_shrunk_or_gone_is_replaced()
    {
        var aside = Hero(degrees: 40, metres: 9);
        var ahead = Hero(degrees: 0, metres: 11);
        var between = Hero(degrees: 20, metres: 10);
        // Too far to be chosen: the last assertion finds no target although this hero is still
        // there.
        Hero(degrees: 0, metres: 100);

        Host.Step();
        // The farthest of the three wins, as being straight ahead outweighs two metres.
        Assert.Same(ahead, _brain.AtkTargetObj);

        ahead.Transform.LocalScale = new(0.15f);
        Host.Step();
        Assert.Same(between, _brain.AtkTargetObj);

        between.SetActive(false);
        Host.Step();
        Assert.Same(aside, _brain.AtkTargetObj);

        aside.DestroyImmediate();
        Host.Step();
        Assert.Null(_brain.AtkTargetObj);
    }

    [Fact]
    public void A_search_keeps_to_its_fans_and_any_takes_the_first_that_fits()
    {
        // Nearest and created first, but outside the fan, so neither search may return it. The
        // angle of 60 counts to each side, which is why -50 fits and 70 does not.
        Hero(degrees: 70, metres: 2);
        var (far, near) = (Hero(degrees: -50, metres: 8), Hero(degrees: 10, metres: 3));
        var search = new TargetSearch { Tags = [Tags.PLAYER], FanAreas = [new() { distance = 10, angle = 60 }] };

        Assert.Same(near, search.FindBest(_brain.Transform));
        Assert.Same(far, search.FindAny(_brain.Transform));
    }

    /// <summary>
    /// Two states that have been left make the shared clock run twice as fast, so 3 seconds are
    /// over after 1.5. With the switch off it stands still.
    /// </summary>
    [Theory]
    [InlineData(1, true, 3f)]
    [InlineData(2, true, 1.5f)]
    [InlineData(1, false, null)]
    public void A_groups_clock_runs_once_for_each_of_its_states_that_has_been_left(int states, bool running, float? coolsAfter)
    {
        foreach (string state in new[] { "Slam", "Sweep" }.Take(states))
        {
            _brain.SetStateCDTimeGroup(state, "Heavy");
            _brain.ResetExitStatePassTime(state, 0);
        }

        _brain.SetStateCDTime("Slam", 3);
        _brain.SetStateCDTimerSwitch("Slam", running);
        Host.Run(coolsAfter ?? 10, frame: 0.25f);
        // At exactly the limit the state still counts as cooling; the next quarter of a second
        // ends it.
        Assert.True(_brain.IsInStateCDTime("Slam"));
        Assert.False(_brain.IsInStateCDTime("Never left"));

        Host.Step(0.25f);
        Assert.Equal(coolsAfter is null, _brain.IsInStateCDTime("Slam"));
    }

    /// <summary>
    /// An option with nextWhenFinishCD shuts out the plain ones, unless its state is still cooling,
    /// as Slam is in the third row. With no hero near, the distance counts as greater than any
    /// limit, so only C holds in the last row.
    /// </summary>
    [Theory]
    [InlineData("{ triggerEvent: A }, { triggerEvent: B }, { triggerEvent: C }", "ABC")]
    [InlineData("{ triggerEvent: A }, { triggerEvent: B, nextWhenFinishCD: true }", "B")]
    [InlineData("{ triggerEvent: A }, { triggerEvent: B, nextWhenFinishCD: true, stateName: Slam, checkStateCD: true }", "A")]
    [InlineData("{ triggerEvent: A, disable: true }, { triggerEvent: B, activeBaseOnEquip: true }, { triggerEvent: C }", "C")]
    [InlineData("{ triggerEvent: A, distance: CHASE_DIST }, { triggerEvent: B, distance: CHASE_DIST, distCompareType: Egual }, { triggerEvent: C, distance: CHASE_DIST, distCompareType: GreaterThan }", "C")]
    public void The_next_state_is_drawn_from_the_options_that_hold_while_no_hero_is_near(string options, string reachable)
    {
        _brain.SetStateCDTimeGroup("Slam", "");
        _brain.SetStateCDTime("Slam", 100);
        _brain.ResetExitStatePassTime("Slam", 0);
        var machine = RunActions($"RandomNextState: {{ conditions: [{options}] }}", _brain.Node);

        SortedSet<string> reached = [];
        // Enough draws that missing one of three evenly weighted options is practically
        // impossible.
        for (int draw = 0; draw < 60; draw++)
        {
            Host.Step();
            reached.Add(machine.StateName);
            machine.Send("Again");
        }

        // The set is sorted and free of duplicates, so the order of the draws does not matter, and
        // a draw that led nowhere would show up as Start.
        Assert.Equal(reachable, string.Concat(reached));
    }

    /// <summary>
    /// Equal min and max fix the random limit at 2. The limit for hit reactions applies only while
    /// the brain is to strike back; otherwise the state never times out.
    /// </summary>
    [Theory]
    [InlineData("compareTime: MaxChaseTime", false, 5)]
    [InlineData("compareTime: RandomTimeValue, min: 2, max: 2", false, 2)]
    [InlineData("compareTime: TimeLimitInHitReact", true, 1)]
    [InlineData("compareTime: TimeLimitInHitReact", false, null)]
    public void Time_in_a_state_is_compared_with_the_chosen_limit(string limit, bool strikesBack, int? seconds)
    {
        (_brain.TimeInHitReact, _brain.DoForceAttackFromHitReact) = (1, strikesBack);
        var machine = RunActions($"TimeCompare: {{ {limit}, everyFrame: true, greaterThan: A }}", _brain.Node);

        Host.Run(seconds ?? 10, frame: 0.5f);
        // The comparison is strict: at exactly the limit the machine stays, and half a second
        // later it has moved.
        Assert.Equal("Start", machine.StateName);
        Host.Step(0.5f);
        Assert.Equal(seconds is null ? "Start" : "A", machine.StateName);
    }

    [Theory]
    [InlineData(false, "Start")]
    [InlineData(true, "A")]
    public void An_event_reaches_a_machine_that_is_off_only_by_force(bool force, string state)
    {
        var machine = Run("states: { Start: { on: { HitLift: A } }, A: }");
        machine.Enabled = false;

        StateMachineMessageSender.Instance.SendEvent(machine.Node, StateMachineEventEnum.HitLift, force);
        // Switched on again before the state is read, which shows that an unforced event is
        // dropped and not kept for later.
        machine.Enabled = true;

        Assert.Equal(state, machine.StateName);
    }

    /// <summary>
    /// Angles turn about the vertical axis from straight ahead, positive ones towards X: 90 degrees
    /// and 2 metres give (2, 0, 0).
    /// </summary>
    private static Node Hero(float degrees, float metres) =>
        new("Hero") { Tag = Tags.PLAYER, Transform = { Position = Quaternion.Euler(0, degrees, 0) * Vector3.Forward * metres } };
}
