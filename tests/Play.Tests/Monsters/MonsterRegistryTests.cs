/*
 * Checks how the client's monster registry turns announcements into bodies, who drives each body,
 * and which monster a search picks. The tests work on a running game through Meadow: they
 * announce, spawn or remove monsters, or send notifications through the facade, then let game time
 * pass and read the outcome back from Registry. Announcing only queues a body, so the game has to
 * run before one can be looked up. Errors that a step is expected to log are claimed through
 * Faults soon after that step.
 */
using Client.Ai;
using Client.Monsters;
using Engine.Physics;
using message;
using static Play.Tests.Monsters.Meadow;

namespace Play.Tests.Monsters;

public sealed class MonsterRegistryTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for each test, so no test sees the monsters of
    /// another, and Dispose ends the game that the test used.
    /// </summary>
    private readonly Meadow _meadow = new();

    private Game Game => _meadow.Game;

    private static MonsterProxy Registry => Meadow.Monsters;

    public void Dispose() => _meadow.Dispose();

    [Fact]
    public void A_crowd_appears_one_by_one_and_what_is_removed_or_cleared_on_the_way_does_not()
    {
        _meadow.Remove(_meadow.Spawn(Frog, 1, 1).ObjID);
        Game.Run(0.5f);
        int[] ids = [.. Enumerable.Range(0, 8).Select(i => _meadow.Announce(Frog, _meadow.At(i - 4, 3)))];
        _meadow.Announce(Frog, _meadow.At(0, 0), ids[0]);
        _meadow.Remove(ids[2]);
        Faults.AssertLogged("The monster is already adding now.");

        // Each wait is counted from the moment the body before it appeared, so the first one has
        // no such start and is skipped below. With ids[2] filtered out, index 2 is ids[3]: it
        // waits about 0.43 s, two turns of roughly 0.22 s, because the queue still spends a turn
        // on the removed id.
        float[] waits = [.. ids.Where(id => id != ids[2]).Select(id => Game.RunUntil(() => Registry.MonsterIsExistedInNetMode(id)))];

        // The removed one has used up its turn.
        Assert.All(waits.Index().Skip(1), wait => Assert.Equal(wait.Index == 2 ? 0.43f : 0.22f, wait.Item, 0.045f));
        Assert.Null(Registry.GetMonsterBasicInfo(ids[2], false));

        // An id comes back while its first record still waits: only the second counts.
        int returning = _meadow.Announce(Frog, _meadow.At(-5, -3));
        // Removal and second announcement follow without a frame between them, so the first record
        // is still queued. The two places lie ten metres apart, so a body built from the old
        // record would fail the 0.1 m check.
        _meadow.Remove(returning);
        _meadow.Announce(Frog, _meadow.At(5, -3), returning);
        Game.Run(1);
        Assert.True(Vector3.Distance(_meadow.At(5, -3), Registry.GetMonsterTF(returning, true)!.Position) < 0.1f);

        // A clear overtakes a template's load and the queue. The ids may be announced again.
        int[] late = [_meadow.Announce(Turtle, _meadow.At(2, 2)), _meadow.Announce(Boar, _meadow.At(2, 4))];
        Game.Step();
        // This asks for the turtle's body directly instead of waiting for its turn, so the clear
        // on the next line meets one monster whose body is already requested and another that is
        // still queued.
        AppFacade.Instance.SendNotification("Monster", Registry.GetMonsterBasicInfo(late[0], true), "CreateMonsterInstanceInNetMode");
        AppFacade.Instance.SendNotification("Monster", null, "ClearMonster");
        Game.Run(1);
        Assert.Empty(Registry.GetAllMonster()!);
        // The id still counts as adding after the clear, yet it can be announced again below,
        // unlike the repeat of ids[0] above, which was logged as an error.
        Assert.True(Registry.MonsterIsAdding(late[1]));
        Array.ForEach(late, id => _meadow.Announce(Boar, _meadow.At(2, 2), id));
        Game.Run(1);
        Assert.Equal(late, Registry.GetAllMonster()!.Select(monster => monster.ObjID));
    }

    [Fact]
    public void Who_drives_a_body_depends_on_its_owner_and_on_the_map()
    {
        const int Cart = 401, PracticeYard = 1101, BoarOfCopies = 202;
        var water = new Vector3(-192, 0, 240);
        int afloat = _meadow.Announce(Frog, water);
        int own = _meadow.Announce(Cart, _meadow.At(4, 0), owner: Game.OnServer.Hero.Guid);
        int other = _meadow.Announce(Cart, _meadow.At(-4, 0), owner: ulong.MaxValue);
        Game.RunUntil(() => Registry.GetMonster(own, false)?.StateMachine!.Enabled == true && Registry.MonsterIsExistedInNetMode(other));

        // Three cases are told apart. The frog at the water point has a remote controller and no
        // state machine. The hero's own cart has an enabled state machine and no remote
        // controller. The cart of another owner has a remote controller and keeps its state
        // machine disabled.
        Assert.Null(Registry.GetMonster(afloat, true)!.StateMachine);
        Assert.Equal([true, false, true], new[] { afloat, own, other }.Select(id => Registry.GetMonsterRemoteController(id) is not null));
        Assert.False(Registry.GetMonster(other, true)!.StateMachine!.Enabled);
        Assert.Equal((own, other), (ProxyUtil.EscortProxy!.EscortObjID, Registry.GetEscortBasicInfo(-1, true)!.ObjID));
        Game.Settle();
        Assert.True(Game.Reads("Lan’s cart") && Game.Reads("Mei’s cart"));

        Game.Go(PracticeYard);
        Assert.Equal(0, Registry.GetMonsterCountInNetMode());
        MonsterPoint Point(Vector3 at) => new() { monsterDataId = BoarOfCopies, position = new() { x = at.X, y = at.Y, z = at.Z } };
        Registry.ResetSingleModeMonsterIndex();
        // Single-mode ids start at 0x8000 plus the running index, and the points of one batch take
        // consecutive ids. The id has to be worked out before the notification goes out: the first
        // point gets this one and the second gets first + 1, even though the first finds no
        // NavMesh.
        int first = 0x8000 + Registry.SingleModeMonsterIndex;
        AppFacade.Instance.SendNotification("Monster", new[] { Point(new(900, 0, 900)), Point(_meadow.At(0, -4)) }, "CreateMonsterInSingleMode");
        Faults.AssertLogged($"The monster is not spawned on the NavMesh. objID:{first}.");
        // The failed point leaves a record behind. Dropping it frees this id for the batch sent
        // after the next index reset, where first + 1 is the one meant to collide.
        Registry.RemoveMonsterInfoInSingleMode(first);
        Game.RunUntil(() => Registry.MonsterIsExistedInSingleMode(first + 1));

        var boar = Registry.GetMonster(first + 1, true)!;
        Assert.True(boar.Animator!.CurrentState().Is("Spawn"));
        Assert.IsType<MonsterController>(Registry.GetMonsterController(first + 1));
        Game.RunUntil(() => boar.StateMachine!.Graph?.Name == "MeleeAI" && boar.StateMachine.Enabled, 1);

        // An id that is taken is refused, and not left waiting for a body.
        Registry.ResetSingleModeMonsterIndex();
        AppFacade.Instance.SendNotification("Monster", new[] { Point(_meadow.At(0, -4)), Point(_meadow.At(0, -4)) }, "CreateMonsterInSingleMode");
        Faults.AssertLogged($"Monster({first + 1}) is already existed.");
        Faults.AssertLogged($"MonsterInfor({first + 1}) is already existed.");
        Assert.False(Registry.MonsterIsAdding(first + 1));
    }

    [Fact]
    public void Searches_take_the_nearest_that_can_be_hit_and_a_tap_gathers_within_three_metres()
    {
        var here = Game.Body.Transform.Position;
        var (dead, ghost, first, second, turtle) =
            (_meadow.Spawn(Frog, 1, 0), _meadow.Spawn(Frog, 0, 1), _meadow.Spawn(Frog, 0, 4), _meadow.Spawn(Frog, 0, 4), _meadow.Spawn(Turtle, 6, 0));
        Game.Receive(new S2C_CreatureDie { objectID = dead.ObjID });
        ghost.GetComponent<Collider>()!.Enabled = false;
        second.Transform.Position = first.Transform.Position + Vector3.Up * 9;

        Monster? NearestOf(params Monster[] monsters) => Registry.GetNearestMonster(here, [.. monsters.Select(one => Registry.GetMonsterInfo(one.ObjID)!)]);
        // The dead frog and the one without a collider are nearest, at one metre, but are passed
        // over. Height is ignored: second hangs nine metres up, about 9.8 m away in a straight
        // line, and still beats the turtle at six. On level ground it ties with first, and the
        // later entry wins, as the swapped order on the next line confirms.
        Assert.Same(second, NearestOf(dead, first, second, turtle, ghost));
        Assert.Same(first, NearestOf(second, first));
        Assert.Same(turtle.Node, Registry.GetNearestMonsterGO(here, Turtle));
        Assert.Null(Registry.GetNearestMonster(here, Boar));

        // The distance to strike from follows the current skill: 7 m for 6011 and 2 m for 6010.
        // Asking twice must give the same spot, or a monster on its way would keep changing its
        // goal.
        first.EntitySkillInfo!.CurSkillID = 6011;
        var spot = Registry.GetMonsterAttackPosition(first.ObjID, Game.Body.Transform);
        Assert.Equal(7, Vector3.Distance(spot, here), 0.01f);
        Assert.Equal(spot, Registry.GetMonsterAttackPosition(first.ObjID, Game.Body.Transform));
        first.EntitySkillInfo.CurSkillID = 6010;
        Assert.Equal(2, Vector3.Distance(Registry.GetMonsterAttackPosition(first.ObjID, Game.Body.Transform), here), 0.01f);

        // Herbs end up in the gather proxy and not among the registry's monsters. One lies just
        // inside the three-metre limit and one just outside, so a tap gathers the first at once
        // and makes the hero walk to the second.
        var (near, far) = (_meadow.Announce(Herb, _meadow.At(-2.9f, 0)), _meadow.Announce(Herb, _meadow.At(0, -3.2f)));
        Game.Run(1);
        Assert.False(Registry.MonsterIsExistedInNetMode(near));
        var gatherables = ProxyUtil.GatherProxy!;
        gatherables.GetGather(gatherables.GetNearestGather(here, Herb))!.OnTap();
        Assert.Equal(PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
        Game.Run(0.3f);
        Assert.Equal(near, Game.Sent.OfType<C2S_CollectItem>().First().monsterId);

        _meadow.Remove(near);
        Assert.Equal(far, Assert.Single(gatherables.GetGatherList()).ObjID);
        gatherables.GetGatherList()[0].OnTap();
        Assert.Equal(MasterAIType.TRACK_TARGET, ProxyUtil.AIProxy.MasterAIType);
    }
}
