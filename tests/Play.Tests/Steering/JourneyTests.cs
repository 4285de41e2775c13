/*
 * Takes a hero through changes of map, line, character and connection, with the client and its
 * server running together in a Game. After most journeys AssertObeys walks the new body a little
 * and compares client, server and camera. WalkIntoTeleport only sends the hero on his way, so the
 * caller has to wait for the arrival or for the moment at which it wants to interfere.
 */
using Engine.Content;
using Engine.Interaction;
using Engine.Pooling;
using message;

namespace Play.Tests.Steering;

public sealed class JourneyTests
{
    private const int Town = 1;
    private const int Valley = 2;
    private const int PracticeYard = 1101;

    [Fact]
    public void Teleports_lead_to_the_valley_and_back_and_each_new_body_obeys()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = (-187, 266) });
        foreach (int goal in (int[])[Valley, Town])
        {
            WalkIntoTeleport(game, goal);
            // The map's number alone is not enough: the hero must also be in play before he can be
            // steered.
            game.RunUntil(() => game.IsInPlay && ProxyUtil.MapProxy!.CopyMetaID == goal);
            AssertObeys(game);
        }

        // The map stays the same and only its line changes, so the wait is for the line.
        AppFacade.Instance.SendNotification("Map", 2, "ChangeLine");
        game.RunUntil(() => game.IsInPlay && ProxyUtil.MapProxy!.MapLine == 2);
        AssertObeys(game);
    }

    [Fact]
    public void The_tracker_leads_through_a_teleport_also_for_who_logs_in_again_after_a_session_that_ended_in_a_copy()
    {
        using var game = new Game(new HeroSetup { Quest = 4 });
        game.Go(PracticeYard);
        game.Press(Key.G);
        game.Run(1);
        // Ends the session from the server's side while the hero is in the practice yard; then the
        // same account logs in again.
        game.Server.Server.Switches.Kick("Mei");
        game.WaitFor("DialogPanel");
        game.Press(Key.Enter);
        game.WaitFor("AccountPanel");
        game.Enter("Mei");

        game.Press(Key.E);

        // Progress is read from the server's hero, so walking there on the client alone would not
        // do.
        game.RunUntil(() => game.OnServer.Hero.Quest.Progress > 0, 60);
    }

    [Fact]
    public void Back_on_the_stage_another_hero_sets_out_with_nothing_of_the_firsts()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        // A second character on the same account, unlike the first in name, class and level, so
        // that anything left over from the first shows up.
        game.Server.Prepare(new HeroSetup { Name = "Lan", Class = 3, Level = 2 }, account: "Mei");
        game.Press(Key.Escape);
        game.WaitFor("SettingsPanel");
        game.Click("Settings", "Window/Heroes");
        game.WaitFor("RosterPanel");
        game.Click("Roster", "Card2");
        game.SetOut("Mei", place: 1);

        var record = ProxyUtil.MasterProxy!.BasicInfo!;
        Assert.Equal(("Lan", 3, 2, 0), (record.Name, record.Job, record.Level, record.WingMetaID));
        Assert.Null(ProxyUtil.MasterProxy.EquipInfo!.ItemIn(Client.Entities.EquipType.DRAGON));
        AssertObeys(game);
    }

    [Fact]
    public void Ten_changes_of_map_leave_the_same_bundles_pools_and_components_and_let_the_old_bodies_go()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        // The first trip fills pools and loads bundles that are kept. Only what is held after it
        // can serve as the measure for the five trips, or ten changes, that follow.
        ThereAndBack();
        var (before, firstBody) = (Holdings(), Forgettable(game));
        for (int round = 0; round < 5; round++)
        {
            ThereAndBack();
        }

        Assert.Equal(before, Holdings());
        GC.Collect();
        Assert.False(firstBody.IsAlive);

        void ThereAndBack()
        {
            foreach (int copy in (int[])[Valley, Town])
            {
                game.Go(copy);
                game.Run(3);
            }
        }

        static string[] Holdings() =>
        [
            .. Bundle.Opened.Select(bundle => bundle.Name).Order(), .. Pools.Names.Order(),
            .. Scenes.FindAll<Component>(includeInactive: true).CountBy(part => part.GetType().Name).Select(kind => $"{kind.Value} {kind.Key}").Order(),
        ];
    }

    [Fact]
    public void A_link_that_is_cut_in_town_at_a_teleport_or_while_loading_ends_in_play()
    {
        // The delay leaves a gap between the sending of a packet and its answer, and the second
        // cut falls into that gap.
        using var game = new Game(new HeroSetup { Quest = 0, At = (-187, 266) }) { Delay = 0.1f };
        CutAndExpect(Town);

        WalkIntoTeleport(game, Valley);
        // The trigger is on its way but the new map is not there yet; the hero must still end up
        // in the valley.
        game.RunUntil(() => game.Sent.OfType<C2S_TeleportTrigger>().Any());
        CutAndExpect(Valley);

        WalkIntoTeleport(game, Town);
        game.RunUntil(() => Node.Find("LoadingPanel") is not null);
        CutAndExpect(Town);

        void CutAndExpect(int copy)
        {
            game.CutLink();
            game.Run(5);
            game.AwaitPlay();
            Assert.Equal(copy, ProxyUtil.MapProxy!.CopyMetaID);
            AssertObeys(game);
        }
    }

    [Fact]
    public void What_arrives_while_the_map_loads_leaves_no_ghost_and_the_hero_on_the_ground()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = Valley, At = (-202, 230) });
        game.Run(3);
        // Keeps a real announcement of a monster that is still in the valley, to be delivered
        // again when the hero has left.
        var (announcement, own) = (game.Heard.OfType<S2C_AddMonster>().First(added => game.OnServer.Room.Find<Server.Monster>((int)added.monsterID) is not null), game.OnServer.Id);
        game.Server.World.Travel.Gates.Go(game.OnServer, Town);
        game.RunUntil(() => ManagerUtil.MySceneManager!.IsChangingState);
        // News of the old map arrives during the loading, and the removal comes a little later.
        // Neither the order nor the delay may leave a monster standing in town.
        game.Receive(announcement);
        game.Receive(new S2C_RoleHPChange { objectId = own, targetId = own, skillOrBuff = true, blood = -5, curHp = 100 });
        game.Run(0.3f);
        game.Receive(new S2C_RemoveObject { objectID = announcement.monsterID });

        game.AwaitPlay();
        game.Run(1);
        Assert.Empty(Scenes.FindAll<Client.Monsters.Monster>());
        Assert.True(game.Body.NavMeshAgent!.IsOnMesh);
    }

    /// <summary>
    /// Must not be inlined: otherwise a reference to the body could live on in the caller's frame
    /// and keep it from being collected.
    /// </summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    private static WeakReference Forgettable(Game game) => new(game.Body);

    private static void WalkIntoTeleport(Game game, int goal)
    {
        game.Run(1.5f);
        // Looks among the teleports of the map that the hero is on now, and throws if none leads
        // to the goal.
        var teleport = ProxyUtil.MapProxy!.Wave!.transferpoints!.First(point => point.mapOrWaveID == goal);
        AppFacade.Instance.SendNotification("Master", teleport.position.ToVector3(), "GoToAssignedPos");
    }

    private static void AssertObeys(Game game)
    {
        game.Run(1.5f);
        var from = game.Body.Transform.Position;
        game.Hold(Key.W, 0.6f);
        game.Run(0.5f);

        Assert.True(game.Body.Node.ActiveInHierarchy);
        // The push must move the body 2 to 5 m. The server's hero may be at most 0.3 m away from
        // it, and the camera must keep it within 10 pixels of the middle of the screen's width.
        Assert.InRange(Vector3.Distance(from, game.Body.Transform.Position), 2, 5);
        Assert.InRange(Vector3.Distance(game.OnServer.Position, game.Body.Transform.Position), 0, 0.3f);
        var onScreen = ManagerUtil.CameraManager!.MainCamera!.WorldToScreen(game.Body.Transform.Position);
        Assert.Equal(Screen.Width / 2f, onScreen.X, 10f);
    }
}
