/*
 * Checks that a pooled body serves a second owner as if unused, and that its first owner's leaving
 * puts the client back as it was. Each case names a life, an action run on a freshly arrived body.
 * Compare lets the body arrive, live and leave, then calls the same owner back and demands the
 * very same object from the pool. It compares two pairs of portraits: the client before and after
 * the stay, and the body at the same age in both stays. The cases share one town, so it is emptied
 * before each of them.
 */
using Client.Entities;
using Client.Monsters;
using Client.Players;
using Engine.Pooling;
using message;
using Play.Tests.Monsters;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

/// <summary>Who leaves in the midst of life is forgotten everywhere, and their body serves its next owner like a new one.</summary>
public sealed class SecondLifeTests(Strangers town) : IClassFixture<Strangers>
{
    /// <summary>
    /// The first two are buff ids for Afflict, the next two rows for Meadow.Describe; BoarOfCopies
    /// is sent as a monsterDataId, and PracticeYard is where the last test goes.
    /// </summary>
    private const int Bleeding = 6, Stunned = 8, Turtle = 105, Chief = 109, BoarOfCopies = 202, PracticeYard = 1101;

    // Of the client: clocks and counters, what has been loaded, the effects that lie idle, and who left on the way, who counts as moving until they come back.
    private static readonly string[] MayChange =
    [
        "_sinceCheck", "_generation", "_animatorDescriptions", "_moving", "MonsterRemainCount", "ReplacedMusic", "ChallengeTime", "TimeLeft", "_navMeshColliders", "SingleModeMonsterIndex",
        "Manager.", "emplates[", "_icons", "Narrator.",
    ];

    // Of a body: what is written anew before it is read.
    private static readonly string[] MayStay =
    [
        ".AnimatorStateEventSystem.", ".Recoil", "PlayerControl._path", "Player._jump", "Player.MountID", "DeathController._landing", "DissolvedController._elapsed", "WalkAgent.IsStopped", "Monster.HasHitReation", "Monster.FrontBackWeight",
        "Controller._state", "Controller._pending", "Controller._description", "Controller._skillStates", "Controller._secondsLeft",
    ];

    private static readonly int Beast = Meadow.IdOf(900);

    /// <summary>
    /// The theory passes only the key, and the test looks the action up by it. A life doesn't tidy
    /// up after itself: Compare calls leave as soon as the action returns, so whatever is still
    /// under way then is part of the case.
    /// </summary>
    private static readonly Dictionary<string, Action<Game, Player>> PlayersLives = new()
    {
        ["struck, bleeding and riding away with wings and a dragon, other things on their way"] = (game, player) =>
        {
            Wear(player, 4001, 5001, 5101);
            Players.HandleAttributeChange(player.ObjID, [new() { attrType = (int)AttributeType.MOVE_SPEED, attrValue = 12 }]);
            Afflict(game, player, Bleeding);
            // The goal lies 30 units off and only 0.3 s are run afterwards, so the player leaves
            // with the walk unfinished.
            Players.SyncMove(player.ObjID, player.Transform.Position + new Vector3(0, 0, -30), 0);
            game.Run(0.3f);
            Strike(player);
            // No frame runs after this, so what these items still have to load is outstanding when
            // the player leaves.
            Wear(player, 2103, 1103, 4002, 5002);
        },
        ["stunned in the midst of a leap"] = (game, player) =>
        {
            Afflict(game, player, Stunned);
            (player.TrackTargetGO, player.GatherTargetGO) = (game.Body.Node, game.Body.Node);
            Players.UseSkill(player.ObjID, 1050, 90, player.Transform.Position);
            player.Jump(isStart: true, gap: 1, speedScale: 2);
            game.Run(0.1f);
            Players.HandleBeatBack(player.ObjID, player.Transform.Position + new Vector3(0, 0, -2), 0);
        },
        ["transformed"] = (game, player) =>
        {
            Wear(player, 3001);
            game.Run(0.7f);
            Players.UseSkill(player.ObjID, 5001, 0, Vector3.Zero);
            game.Run(0.5f);
        },
        ["fallen and hidden"] = (game, player) =>
        {
            Wear(player, 3001, 4001, 5001);
            game.Run(0.7f);
            // This limit outlives the player, so the leave step of A_player sets 20 again;
            // otherwise the second arrival would meet a limit of 1.
            Notify("Setting", "SetPlayerCount", 1.0);
            Notify("Player", "PlayerDeath", player.ObjID);
            game.Run(0.5f);
        },
    };

    /// <summary>
    /// Each life also names the row from which its monster is described, as a bar like that of the
    /// boss needs the Chief.
    /// </summary>
    private static readonly Dictionary<string, (int Row, Action<Game, Monster> Live)> MonstersLives = new()
    {
        ["struck and bleeding while it runs"] = (Turtle, (game, monster) =>
        {
            Afflict(game, monster, Bleeding);
            var goal = monster.Transform.Position + new Vector3(0, 0, -30);
            game.Receive(new S2C_SyncPos { objectID = monster.ObjID, toX = goal.X, toY = goal.Y, toZ = goal.Z });
            game.Run(0.3f);
            Strike(monster);
        }
        ),
        ["thrown back in the midst of a skill"] = (Turtle, (game, monster) =>
        {
            var at = monster.Transform.Position;
            game.Receive(new S2C_ReadyForSkill { objectId = monster.ObjID, skillId = 6051, ready = true, curX = at.X, curY = at.Y, curZ = at.Z });
            game.Receive(new S2C_UseSkill { objectId = monster.ObjID, skillId = 6051, targetId = game.OnServer.Id });
            game.Run(0.3f);
            Meadow.Monsters.HandleBeatBack(monster.ObjID, at + new Vector3(0, 0, -2), 0);
            monster.Victim = game.Body;
        }
        ),
        ["dead, and about to dissolve"] = (Turtle, (game, monster) => game.Receive(new S2C_CreatureDie { objectID = monster.ObjID, srcObjectID = game.OnServer.Id })),
        ["half dissolved"] = (Turtle, (game, monster) =>
        {
            game.Receive(new S2C_CreatureDie { objectID = monster.ObjID, srcObjectID = game.OnServer.Id });
            // Two seconds catch the body in the midst of dissolving, whereas the case before
            // leaves with no frame run since the death.
            game.Run(2);
        }
        ),
        ["a boss whose bar is shown"] = (Chief, (game, monster) =>
        {
            Strike(monster);
            game.Run(0.5f);
            // Without this check the case would pass even if no bar had ever been shown, and would
            // prove nothing about its removal.
            Assert.NotNull(Node.Find("BossHealthBar"));
            Afflict(game, monster, Bleeding);
        }
        ),
    };

    /// <summary>
    /// The test class is built anew for each case while the fixture stays, so this runs before
    /// every case.
    /// </summary>
    private readonly Strangers _town = town.Emptied();

    public static TheoryData<string, bool> LivesOfPlayers => Cases(PlayersLives.Keys);

    public static TheoryData<string, bool> LivesOfMonsters => Cases(MonstersLives.Keys);

    /// <summary>
    /// Leaving alone and leaving with everybody are different notifications, and both must return
    /// the body clean. The player is announced with the same id each time, so the second arrival is
    /// the same person.
    /// </summary>
    [Theory]
    [MemberData(nameof(LivesOfPlayers))]
    public void A_player(string life, bool leavesWithAll) => Compare(
        _town.Game,
        "Player",
        arrive: () =>
        {
            _town.Announce(_town.Describe(1, job: 1, 2101, 1102));
            _town.Game.RunUntil(() => Players.GetPlayer(Id(1)) is not null);
            return Body(1);
        },
        live: player => PlayersLives[life](_town.Game, player),
        leave: () =>
        {
            Notify("Player", leavesWithAll ? "ClearPlayer" : "RemovePlayer", Id(1));
            Notify("Setting", "SetPlayerCount", 20.0);
        });

    [Theory]
    [MemberData(nameof(LivesOfMonsters))]
    public void A_monster(string life, bool leavesWithAll) => Compare(
        _town.Game,
        "Monster",
        arrive: () =>
        {
            _town.Game.Receive(Meadow.Describe(MonstersLives[life].Row, _town.Here + new Vector3(0, 0, -3), Beast));
            _town.Game.RunUntil(() => Meadow.Monsters.MonsterIsExistedInNetMode(Beast));
            return Meadow.Monsters.GetMonster(Beast, true)!;
        },
        live: monster => MonstersLives[life].Live(_town.Game, monster),
        leave: leavesWithAll ? ClearMonsters : () => Notify("Monster", "RemoveMonsterInNetMode", Beast));

    /// <summary>
    /// Here the client itself creates the monster from a point on the map, with no message from the
    /// server. The id is therefore worked out in arrive and kept in a local that leave reads.
    /// </summary>
    [Fact]
    public void A_monster_of_a_copy_that_thinks_for_itself()
    {
        using var meadow = new Meadow();
        meadow.Game.Go(PracticeYard);
        var at = meadow.At(0, -4);
        int id = 0;
        Compare(
            meadow.Game,
            "Monster",
            arrive: () =>
            {
                // Starting the index over gives both arrivals the same id.
                Meadow.Monsters.ResetSingleModeMonsterIndex();
                // Read before the creation, as the index may move on with it. An index of 1 would
                // give 0x8001.
                id = 0x8000 + Meadow.Monsters.SingleModeMonsterIndex;
                Notify("Monster", "CreateMonsterInSingleMode", new MonsterPoint { monsterDataId = BoarOfCopies, position = new() { x = at.X, y = at.Y, z = at.Z } });
                meadow.Game.RunUntil(() => Meadow.Monsters.MonsterIsExistedInSingleMode(id));
                return Meadow.Monsters.GetMonster(id, true)!;
            },
            live: monster =>
            {
                meadow.Game.Run(2);
                Strike(monster);
                Afflict(meadow.Game, monster, Stunned);
            },
            leave: () => Notify("Monster", "RemoveMonsterInSingleMode", id));
    }

    // As at the end of a map, whose marks go with them.
    private static void ClearMonsters()
    {
        Notify("Monster", "ClearMonster");
        AppFacade.Instance.SendNotificationToLua("Map", null, "ClearMapEntity");
    }

    /// <summary>
    /// Doubles each life, once for leaving alone and once for leaving with all, so four lives make
    /// eight cases.
    /// </summary>
    private static TheoryData<string, bool> Cases(IEnumerable<string> lives)
    {
        var cases = new TheoryData<string, bool>();
        foreach (string life in lives)
        {
            cases.Add(life, false);
            cases.Add(life, true);
        }

        return cases;
    }

    /// <summary>
    /// Goes straight to the proxy and runs no frame. A caller who needs the things to be loaded
    /// must run the game afterwards.
    /// </summary>
    private static void Wear(Player player, params int[] items)
    {
        var news = new S2C_SyncVisibleItems { objectId = player.ObjID };
        news.equipInfo.AddRange(items.Select(item => Item(item)));
        Players.SyncVisibleItems(news);
    }

    /// <summary>
    /// Takes 0.7 s of game time, and fails if the effect isn't shown by then, so that no life goes
    /// on without it.
    /// </summary>
    private static void Afflict(Game game, Entity body, int buff)
    {
        game.Receive(new S2C_AddBuff { objectID = body.ObjID, buffInfo = new() { buffId = buff } });
        game.Run(0.7f);
        Assert.Contains(buff, body.BuffsShown);
    }

    /// <summary>
    /// Makes the body the hero's tracked target before the damage is told, so something outside the
    /// body still points at it when it leaves.
    /// </summary>
    private static void Strike(Entity body)
    {
        ProxyUtil.MasterProxy!.MasterCtrl!.SkillTrackedTarget = body;
        Notify("Entity", "EntityDamaged", body.ObjID);
    }

    private static void Compare<T>(Game game, string pool, Func<T> arrive, Action<T> live, Action leave) where T : Entity
    {
        // What a failed case has left.
        ClearMonsters();

        // A first visit, after which all is loaded.
        arrive();
        game.Run(1);
        leave();
        // Destroys the body of the first visit, so that the next arrival gets a newly built one
        // whose portrait shows what unused means.
        Pools.Find(pool)!.DestroyIdleInstances();
        game.Run(1);
        var before = Portrait.OfClient();
        var body = arrive();
        // Both portraits of the body are taken 0.1 s after its arrival, so that values which move
        // with time can be compared.
        game.Run(0.1f);
        var unused = Portrait.Of(body.Node);

        game.Run(0.7f);
        live(body);
        leave();
        // Gives late loads and fading effects time to end before the client is compared.
        game.Run(3);
        Portrait.OfClient().AssertLike(before, MayChange);
        // Were this another object, the last comparison would only set one new body against
        // another.
        Assert.Same(body, arrive());
        game.Run(0.1f);
        Portrait.Of(body.Node).AssertLike(unused, MayStay);
    }
}
