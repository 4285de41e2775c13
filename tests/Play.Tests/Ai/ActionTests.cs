/*
 * Runs single actions of state graphs in map 1101, on the hero and on monsters that the server
 * spawns. The constructor empties the yard on the client only and moves the hero to a known spot.
 * A test then spawns what it needs through Spawn, mostly replaces a graph by one written in the
 * test through Load, and runs frames until a state or a distance is reached. Monsters are spawned
 * on the server but examined and steered through their client objects.
 */
using Engine.Content;
using Engine.Graphs;
using Engine.Interaction;

namespace Play.Tests.Ai;

/// <summary>Actions and their fine points in a real copy, where the game's own graphs would not show a fault.</summary>
public sealed class ActionTests : IDisposable
{
    private const int Fox = 203;
    private const int Archer = 208;
    private const int Guardian = 210;

    private readonly Game _game = new(new HeroSetup { Quest = 0, Level = 20 });

    public ActionTests()
    {
        _game.Go(1101);
        _game.Settle();

        // The client forgets the yard's monsters and the server does not, so the copy goes on.
        foreach (var monster in _game.OnServer.Room.Objects.OfType<Server.Monster>().ToArray())
        {
            _game.Receive(new message.S2C_RemoveObject { objectID = (uint)monster.Id });
        }

        _game.Put(-200, 204);
        _game.Settle();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Without_monsters_or_areas_one_timer_waits_for_them_and_patience_is_counted_in_checks()
    {
        LogManager.IsDebug = true;
        _game.Press(Key.G);
        _game.Run(2);
        int calls = Calls();
        // One timer logs 10 to 20 waits in this time; a second one beside it would go beyond that.
        Assert.InRange(calls, 10, 20);
        _game.Press(Key.G);
        _game.Run(1);
        // The key ends the waiting with one more line. A timer still running would have added at
        // least five.
        Assert.Equal(calls + 1, Calls());

        // A check that finds a target counts against the patience too.
        Spawn(Fox, 8);
        // Look has no way out on Found, so only Tired can end it. The patience of 0.25 equals one
        // interval, so the first check uses it up, although a single frame has passed.
        _game.Body.StateMachine!.Graph = Load("""
            states:
              Look:
                do: [GetTrackTargetAction: { aiType: SINGLE_COPY, isUpdate: true, updateInterval: 0.25, isOverTime: true, overTimer: 0.25, getAttackTarget: Found, stopAI: Tired }]
                on: { Tired: Tired }
              Tired:
              Unused: { on: { Found: Look } }
            """);
        _game.Press(Key.G);
        _game.Step();
        Assert.Equal("Tired", _game.Body.StateMachine.StateName);

        int Calls() => _game.Host.Logged.Count(entry => entry.PlainText.Contains("WaitingTriggerArea"));
    }

    [Fact]
    public void Wounds_unlock_the_lowest_threshold_that_they_have_reached_once()
    {
        var guardian = Spawn(Guardian, 10);
        var skills = guardian.EntitySkillInfo!;
        float most = guardian.EntityBasicInfo!.CurHP;
        var graph = Load("states: { Choose: { do: [AcSelectSkillAction], on: { Cast: Cast } }, Cast: { do: [AcReleaseSkillAction], on: { Again: Choose } } }");
        var machine = guardian.StateMachine!;
        machine.Graph = graph;
        // With every skill on cooldown, only a threshold of health can bring one up.
        skills.CombatSkillIDs.ToList().ForEach(skills.AddSkillCD);
        // Cleared so that a skill chosen before the first wound is not taken for its result.
        skills.CurSkillID = 0;

        int[] chosen = [.. new[] { 0.8f, 0.5f, 0.4f, 0.1f }.Select(share =>
        {
            // Switching the machine off and on starts it again in Choose, which picks a skill for
            // the new health.
            guardian.EntityBasicInfo.CurHP = most * share;
            (machine.Enabled, machine.Enabled) = (false, true);
            // Read before Cast is sent, since releasing the skill may change it.
            int skill = skills.CurSkillID;
            machine.Send(skill == 0 ? null : "Cast");
            return skill;
        })];

        // 0.8 reaches no threshold and 0.5 unlocks 6103. At 0.4 that one has been used and the
        // next is not reached, so nothing is chosen; 0.1 unlocks 6104.
        Assert.Equal([0, 6103, 0, 6104], chosen);
    }

    [Fact]
    public void A_behaviour_walks_up_to_the_hero_and_an_archer_backs_away()
    {
        var fox = Spawn(Fox, 9);
        fox.StateMachine!.Graph = Load("""
            states:
              Come:
                do:
                  - BehaviorGoToTarget: { targetType: PLAYER, animatorParameter: Move }
                  - DistanceCompare: { distanceType: CHASE_DIST, ignoreVerticalOffset: true, lessThan: Near }
                on: { Near: There }
              There:
            """);
        fox.EntitySkillInfo!.CurSkillID = 6030;
        _game.RunUntil(() => fox.StateMachine.StateName == "There", 6);
        // The fox starts 9 away and must come close without running into the hero.
        Assert.InRange(_game.DistanceTo(fox.Transform.Position), 3, 5);

        var archer = Spawn(Archer, 2);
        // The archer keeps its own graph. Put down only 2 away, it must first get beyond 5 and
        // only then strike.
        _game.RunUntil(() => _game.DistanceTo(archer.Transform.Position) > 5, 12);
        _game.RunUntil(() => archer.StateMachine!.StateName == "Blow", 6);
    }

    [Fact]
    public void The_heros_own_graph_can_compare_distances_without_a_brain()
    {
        // The goal is 6 away, so both comparisons hold in turn: 6 is greater than 5, which leads
        // to Near, and less than 7, which leads to Done.
        _game.Body.TrackPosition = _game.Position + new Vector3(0, 0, -6);
        _game.Body.StateMachine!.Graph = Load("""
            states:
              Far:
                do: [DistanceCompare: { targetType: TRACK_POSTION, distanceType: USER_SPECIFY, userSpecifyValue: 5, greaterThan: Next }]
                on: { Next: Near }
              Near:
                do: [DistanceCompare: { targetType: TRACK_POSTION, distanceType: USER_SPECIFY, userSpecifyValue: 7, lessThan: Next }]
                on: { Next: Done }
              Done:
            """);
        _game.Press(Key.G);
        _game.RunUntil(() => _game.Body.StateMachine.StateName == "Done", 1);
    }

    [Fact]
    public void A_monster_that_nobody_rouses_stays_idle_although_its_brain_calls_every_pass_a_death()
    {
        var fox = Spawn(Fox, 13);
        _game.RunUntil(() => fox.StateMachine!.StateName == "Watch");
        for (int frame = 0; frame < 10 * _game.FrameRate; frame++)
        {
            _game.Step();
            // Checked in every frame for ten seconds, since a state left and entered again between
            // two looks would go unseen.
            Assert.Equal("Watch", fox.StateMachine!.StateName);
        }

        // The idle clip must have run through more than twice, which it could not if the state
        // kept starting it afresh.
        Assert.True(fox.Animator!.CurrentState().NormalizedTime > 2);
    }

    /// <summary>
    /// Reads the graph as content from a folder in memory, so it is parsed like a file.
    /// </summary>
    private static Graph Load(string text) => new ContentFolder(("test.graph", text)).Load<Graph>("test.graph");

    /// <summary>
    /// Places the monster that far from the hero along negative z, on the server, and waits until
    /// the client knows it and its state machine is enabled. Only then is there something for a
    /// test to steer.
    /// </summary>
    private Client.Monsters.Monster Spawn(int kind, float ahead)
    {
        var room = _game.OnServer.Room;
        int id = Server.Spawner.Spawn(room, room.World.Content.Row<MonsterMetaData>(kind), new(_game.Position + new Vector3(0, 0, -ahead), 0)).Id;
        _game.RunUntil(() => ProxyUtil.MonsterProxy!.GetMonster(id, false)?.StateMachine is { Enabled: true });
        return ProxyUtil.MonsterProxy!.GetMonster(id, false)!;
    }
}
