using Client.Ai;
using Engine.Content;
using Engine.Graphs;
using Engine.Pooling;

namespace Client.Tests.Ai;

public sealed class LevelScriptTests : GraphTest
{
    [Fact]
    public void An_area_is_passed_at_its_last_listed_death_and_counts_anew_on_every_entry()
    {
        // A repeated kind adds up; a count of none, and a kind without a count, ask for nothing.
        var machine = RunActions("CheckAreaPassed: { monsterIDList: ['101', '102', '101', '103', '104'], monsterNumList: [1, 1, 1, 0], areaPassed: A }");
        Die("102");
        machine.Send("Again");

        Die("101", "103", "101");
        Client.AssertLogged("'monsterCount' should not be less than 0.");
        Assert.Equal("Start", machine.StateName);

        Die("102");
        Assert.Equal("A", machine.StateName);

        static void Die(params string[] kinds) => Array.ForEach(kinds, kind => Messenger.SendGlobalMsg(MessageNameEunm.MonsterDeathForAreaPass, kind));
    }

    [Fact]
    public void A_countdown_goes_on_in_another_state_that_names_its_variable()
    {
        var machine = Run("""
            variables: { left: 0 }
            states:
              First: { do: [CrossStateTimer: { beginTimer: true, countdownTime: 3, storeValue: $left }], on: { Next: Second } }
              Second: { do: [CrossStateTimer: { storeValue: $left, timeUpEvent: Over }], on: { Over: Over } }
              Over:
            """);
        Host.Run(2, frame: 0.5f);
        machine.Send("Next");

        Host.Run(1, frame: 0.5f);
        Assert.Equal("Second", machine.StateName);
        Host.Step(0.5f);
        Assert.Equal("Over", machine.StateName);
    }

    [Theory]
    [InlineData("CheckLevelPassed: { openDevelopmentUtility: true, alwaysNoPass: true, passed: A, notPassed: B }", "A")]
    [InlineData("CheckLevelPassed: { openDevelopmentUtility: true, alwaysNoPass: true, notPassed: B }", "B")]
    [InlineData("CheckEquipWuHun: { equipWuHun: true, equipEvent: A, unEquipEvent: B }", "A")]
    [InlineData("CheckEquipWuHun: { equipWuHun: true, unEquipEvent: B }", "B")]
    [InlineData("PlayerInitFinish: { playerInitFinish: A }", "A")]
    [InlineData("PlayerInitFinish: { chechObjectType: AnyAI, playerInitFinish: A }", "Start")]
    public void Checks_branch_as_their_switches_say(string action, string state)
    {
        var machine = RunActions(action);
        Host.Step();
        Assert.Equal(state, machine.StateName);
    }

    [Theory]
    [InlineData(false, "A")]
    [InlineData(true, "Start")]
    public void The_copys_start_is_told_after_its_delay_but_not_to_another_life_of_the_owner(bool respawned, string state)
    {
        var template = new ContentFolder(
            ("level.template", "StateMachine: { graph: ./level.graph }"),
            ("level.graph", "states: { Start: { do: [CopyStartAction: { delayTime: 1, copyStarted: A }], on: { A: A } }, A: }")).Load<Template>("level.template");
        var pool = Pools.GetOrCreate("Levels");
        var level = pool.Spawn(template, Vector3.Zero, Quaternion.Identity)!;
        Assert.Contains(new Sent("Map", true, "CopyStart"), Client.Notifications);

        Host.Run(0.6f);
        if (respawned)
        {
            pool.Despawn(level);
            Assert.Same(level, pool.Spawn(template, Vector3.Zero, Quaternion.Identity));
        }

        Host.Run(0.6f);
        Assert.Equal(state, level.GetComponent<StateMachine>()!.StateName);
    }

    [Fact]
    public void Every_action_can_be_named_in_a_graph()
    {
        string[] names = [.. typeof(AIAction).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(AIAction)) && !type.IsAbstract).Select(type => type.Name)];
        Assert.Contains(nameof(AcCustomMoveAction), names);
        Assert.NotNull(new ContentFolder(("all.graph", $"states: {{ All: {{ do: [{string.Join(", ", names)}] }} }}")).Load<Graph>("all.graph"));
    }
}
