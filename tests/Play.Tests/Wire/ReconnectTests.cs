/*
 * Cuts, silences or refuses the link between a running client and server at chosen moments and
 * checks what the client shows, what it sends and where the hero ends up. A test usually brings
 * the game to a certain state, calls CutLink, which empties the list of sent requests and waits
 * for the reconnect section, and then waits for play to resume or for a prompt. Requests and the
 * section are read from the client, the hero's place and surroundings from the server, and the two
 * sides are compared. Time is the game's own, so waits are measured in simulated seconds.
 */
using Client.Combat;
using Client.Entities;
using Client.Net;
using Engine.Interaction;
using message;
using Net.Message;
using Protocol;
using SimpleNetwork;
using static Fixtures.Game;

namespace Play.Tests.Wire;

/// <summary>How the link of a hero in the town is kept, lost and found again, and what becomes of requests meanwhile.</summary>
public sealed class ReconnectTests : IDisposable
{
    private const int Hub = GameStateSection.GameSceneSection;

    /// <summary>
    /// xUnit makes a new instance of this class for each test case, so each has a game and a server
    /// of its own, and Dispose ends them.
    /// </summary>
    private readonly Game _game = new(new HeroSetup { Class = 2 });

    private static NetProxy Link => ProxyUtil.NetProxy!;

    private static int Section => ManagerUtil.GameStateManager!.getCurStateSection();

    /// <summary>Since the list was last cleared, and without what the client sends by the clock or of its place.</summary>
    private IEnumerable<string> Requests => _game.Sent.Where(request => request is not (C2S_Ping or C2S_SyncTime or C2S_SyncMoveStop)).Select(request => request.GetType().Name[4..]);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_link_stands_for_ten_minutes_with_a_ping_every_three_seconds()
    {
        // The machine is on UTC, where it is noon; the game's dates are in UTC+8.
        Assert.StartsWith("2026-01-01 20:00:", ServerDateTime.GetDateTimeString());
        int dials = _game.Server.Dials;
        _game.Sent.Clear();
        _game.FrameRate = 10;

        _game.Run(600);

        Assert.Equal((Hub, dials), (Section, _game.Server.Dials));
        // At one ping every three seconds 600 seconds hold 200; the lower bound leaves room for
        // the frames that are lost between pings.
        Assert.InRange(_game.Sent.OfType<C2S_Ping>().Count(), 190, 200);
        Assert.Equal(2, _game.Sent.OfType<C2S_SyncTime>().Count());
    }

    [Fact]
    public void Without_a_server_the_client_tries_at_1_3_6_and_10_seconds_and_asks_after_15()
    {
        Faults.Expect("TCP server");
        _game.Press(Key.G);
        _game.Server.IsReachable = false;
        CutLink();
        Assert.True(Ai.AutoPlay.IsOff);

        int dials = _game.Server.Dials;
        // Each RunUntil starts where the one before ended, so these are the gaps between tries: 1,
        // 2, 3 and 4 seconds, which add up to tries at 1, 3, 6 and 10. Some five seconds more
        // bring the question at 15.
        float[] waits = [.. Enumerable.Range(1, 4).Select(tries => _game.RunUntil(() => _game.Server.Dials == dials + tries))];
        Assert.All(waits.Select((wait, i) => wait - i - 1), error => Assert.InRange(error, -0.1f, 0.1f));
        Assert.True(Reads(Sentence("wait.reconnect")));
        Assert.InRange(_game.RunUntil(() => Reads(Sentence("dialog.try_again"))), 4.9f, 5.3f);
        Assert.False(Reads(Sentence("wait.reconnect")));

        // While the question is open the client must not dial by itself, however long the player
        // takes.
        dials = _game.Server.Dials;
        _game.Run(30);
        Assert.Equal(dials, _game.Server.Dials);

        _game.Server.IsReachable = true;
        _game.Press(Key.Enter);
        // The answer starts the series afresh, so the next try comes after the first gap of one
        // second.
        Assert.InRange(_game.RunUntil(() => _game.Server.Dials > dials), 0.9f, 1.1f);
        _game.AwaitPlay();
    }

    [Fact]
    public void A_new_link_that_falls_silent_before_the_gateway_has_confirmed_ends_in_the_same_question()
    {
        CutLink();
        int dials = _game.Server.Dials;
        // The link is silenced as soon as the dial is counted, so the client has a connection but
        // no confirmation from the gateway.
        _game.RunUntil(() => _game.Server.Dials > dials);
        _game.SilenceLink();

        _game.WaitToRead("dialog.try_again");
        _game.Press(Key.Enter);
        _game.AwaitPlay();
    }

    [Fact]
    public void Requests_held_over_a_cut_link_arrive_once_in_order_and_only_after_the_gateway_has_confirmed()
    {
        CutLink();
        // Five requests are made without a link, but only three are expected below: SyncPos and
        // ChatHistory are not kept. Requests does not filter out either of them, so their absence
        // from the list shows that they were not sent.
        Request(new C2S_WaveEnd());
        Request(new C2S_SyncPos());
        Request(new C2S_NextWave());
        RequestByScript(new C2S_ChatHistory());
        Request(new C2S_CopyEnd());

        _game.RunUntil(() => Section == Hub);
        // Asked for after the section has changed back, so it has to line up behind the EnterScene
        // that the client sends on its return.
        RequestByScript(new C2S_ArenaOpen());
        _game.Run(10);

        Assert.Equal(["ConnectGateway", "WaveEnd", "NextWave", "CopyEnd", "EnterScene", "ArenaOpen"], Requests);
        Assert.True(_game.Sent.OfType<C2S_EnterScene>().Single().reconnectFlag);
        Assert.False(ManagerUtil.GameStateManager!.HasReconnectOver);
    }

    [Fact]
    public void Unanswered_pings_close_the_link_after_nine_seconds_and_what_waited_for_them_is_not_lost()
    {
        _game.Server.Server.Switches.SwallowPongs = true;
        _game.RunUntil(() => Link.AwaitsPong);
        _game.Sent.Clear();
        Request(new C2S_CopyEnd());
        // Pings are three seconds apart, so the last pong is already about three seconds old when
        // this ping goes out. Six seconds more make up the nine of the test's name.
        Assert.InRange(_game.RunUntil(() => Section == GameStateSection.ReconnectSection), 5.9f, 6.1f);
        // CopyEnd was asked for while a pong was outstanding, so it has been held back and not
        // sent into a dead link. It shows up after the reconnect, between ConnectGateway and
        // EnterScene.
        Assert.Empty(Requests);

        _game.Server.Server.Switches.SwallowPongs = false;
        _game.RunUntil(() => Section == Hub);
        _game.Run(10);
        Assert.Equal(["ConnectGateway", "CopyEnd", "EnterScene"], Requests);
    }

    [Fact]
    public void Held_requests_leave_one_a_frame_once_a_ping_has_come_back()
    {
        _game.Settle();
        // The count of frames below only holds if no ping is under way at the start. Otherwise its
        // pong could release the requests earlier.
        _game.RunUntil(() => !Link.AwaitsPong);
        _game.Sent.Clear();
        Request(new C2S_FollowTeam());
        Request(new C2S_LeaveCopy());
        RequestByScript(new C2S_ArenaOpen());

        _game.Step();
        Assert.Equal([typeof(C2S_Ping)], _game.Sent.Select(request => request.GetType()));
        for (int sent = 1; sent <= 3; sent++)
        {
            // IsNeedReconnect is read here as a sign that requests are still held. The first frame
            // sent only the ping; the next three send FollowTeam, LeaveCopy and ArenaOpen in turn,
            // so the flag must be true before each of them. Requests from scripts and from
            // compiled code share one order.
            Assert.True(Link.IsNeedReconnect);
            _game.Step();
            Assert.Equal(sent, Requests.Count());
        }

        Assert.Equal(["FollowTeam", "LeaveCopy", "ArenaOpen"], Requests);
    }

    [Fact]
    public void A_confirmation_left_over_from_an_earlier_link_does_not_resume_play()
    {
        // Stands for a confirmation that was never used up. Losing the link has to clear it, or
        // the client would take it for the new gateway's word and enter the scene at once.
        ManagerUtil.GameStateManager!.HasReconnectOver = true;
        CutLink();
        Assert.False(ManagerUtil.GameStateManager.HasReconnectOver);
        Request(new C2S_NextWave());
        // The server no longer knows the session, so the new link is refused and the client must
        // end in the logout section without having sent EnterScene.
        _game.Server.Server.Switches.ForgetSessions();

        _game.RunUntil(() => Section == GameStateSection.KickedOutLogoutSection);

        Assert.DoesNotContain("EnterScene", Requests);
    }

    [Fact]
    public void A_link_lost_on_the_way_back_to_the_list_ends_in_a_prompt_and_not_in_endless_waiting()
    {
        // The request has gone to the server and been dealt with before the cut, so the link is
        // lost when the hero is already on the way out of play.
        RequestByScript(new C2S_Back2CharacterList());
        _game.Server.Exchange();

        CutLink();

        _game.RunUntil(() => Section == GameStateSection.KickedOutLogoutSection);
    }

    [Theory]
    [InlineData("log out", "AccountPanel")]
    [InlineData("heroes", "RosterPanel")]
    [InlineData("kicked", "DialogPanel")]
    [InlineData("kicked on entry", "DialogPanel")]
    public void A_session_that_ends_just_before_a_map_loads_leaves_nobody_there_without_a_link(string end, string panel)
    {
        _game.Press(Key.Escape);
        _game.WaitFor("SettingsPanel");
        // In the first three cases an order to change maps is on its way to the client as the
        // session ends. In the last the kick comes while the chosen hero is entering the game.
        switch (end)
        {
            case "log out":
                _game.Click("Settings", "Window/LogOut");
                _game.WaitFor("DialogPanel");
                Depart();
                _game.Press(Key.Enter);
                break;
            case "heroes":
                Depart();
                _game.Click("Settings", "Window/Heroes");
                break;
            case "kicked":
                Depart();
                _game.RunUntil(() => Node.Find("LoadingPanel") is not null);
                _game.Server.Server.Switches.Kick("Mei");
                break;
            case "kicked on entry":
                _game.Click("Settings", "Window/Heroes");
                _game.WaitFor("RosterPanel");
                _game.Press(Key.Enter);
                _game.RunUntil(() => Section == GameStateSection.SceneChangeSection);
                _game.Server.Server.Switches.Kick("Mei");
                break;
        }

        _game.WaitFor(panel);
        // Five seconds give a map that is still loading the time to finish. The panel must still
        // be there afterwards, and not a hero in a map without a link.
        _game.Run(5);
        Assert.True(Shows(panel), Screen());
        if (end.StartsWith("kicked"))
        {
            _game.Press(Key.Enter);
            _game.WaitFor("AccountPanel");
        }

        void Depart()
        {
            // The delay has to be set before the order is given, so that the order is still under
            // way when the caller ends the session.
            _game.Delay = 0.1f;
            _game.Server.World.Travel.Gates.Go(_game.OnServer, copyId: 2);
        }
    }

    [Theory]
    [InlineData("a fall")]
    [InlineData("a verdict")]
    [InlineData("a copy's end")]
    [InlineData("a talk")]
    public void The_way_back_to_the_login_stays_open_whatever_was_on_its_way_when_the_session_ended(string news)
    {
        if (news == "a talk")
        {
            _game.Press(Key.E);
            _game.Run(1);
        }
        else
        {
            _game.Go(copyId: 1101);
        }

        switch (news)
        {
            case "a fall":
                _game.Server.World.Fights.Wounds.Kill(_game.OnServer, null);
                break;
            // Both cases lose the copy in the same way. They differ in what the kick meets: for "a
            // verdict" the news is 0.2 seconds old, for "a copy's end" the panel is already open.
            case "a verdict" or "a copy's end":
                _game.OnServer.Room.Run!.OnClaim(_game.OnServer, hasWon: false);
                break;
        }

        if (news == "a copy's end")
        {
            _game.WaitFor("CopyEndPanel");
        }

        _game.Run(0.2f);
        _game.Server.Server.Switches.Kick("Mei");
        // Long enough for whatever else was under way to open or close its panels. The prompt to
        // log in must still be the one that takes the Enter key after that.
        _game.Run(40);

        _game.Press(Key.Enter);
        _game.WaitFor("AccountPanel");
    }

    [Fact]
    public void The_way_back_to_the_login_takes_the_place_of_a_question_that_is_still_loading()
    {
        _game.Server.Server.Switches.Kick("Mei");
        // No frame runs between the kick and this question, so the question is still loading when
        // the news of the kick is handled.
        LuaManager.State!.DoString("require('Ui/Prompts').Tell 'dialog.ok'");
        _game.WaitToRead("dialog.log_in_again");
        // A panel opened later must not take the Enter key away from the prompt.
        LuaManager.State.DoString("require('Ui/Panels').Open 'BigMap'");
        _game.Settle();

        _game.Press(Key.Enter);
        _game.WaitFor("AccountPanel");
    }

    [Fact]
    public void Who_waits_for_a_full_disk_reads_the_reason()
    {
        Faults.Expect("Nothing can be saved");
        _game.Server.Server.Switches.IsDiskFull = true;
        _game.OnServer.Save();
        _game.OnServer.SendAttributes();

        _game.WaitToRead("problem.CannotSave");
    }

    [Fact]
    public void After_a_restart_of_the_server_the_player_logs_in_again_and_finds_place_and_saved_data()
    {
        // Only the heading differs from where the hero stands, and line by line the test relies on
        // it: it tells when the server has heard of the move, and after the restart it shows that
        // the pose was loaded and not set anew.
        var (place, guid) = (_game.OnServer.Pose with { Heading = 90 }, _game.OnServer.Hero.Guid);
        Request(new C2S_SyncMoveStop { curX = place.Position.X, curZ = place.Position.Z, curHeading = place.Heading });
        AppFacade.Instance.SendNotification("GameMain", "7|灯", "SaveShieldGuids");
        _game.RunUntil(() => _game.OnServer.Pose.Heading == 90);

        _game.Server.Restart();
        _game.WaitToRead("与游戏断开连接，请重新登陆哟。");
        Link.Close();
        // Made on a closed link, so it is held. Logging out has to drop it, or it would be sent in
        // the name of the next session; the flag is therefore true before Enter and false at the
        // account panel.
        Request(new C2S_LeaveCopy());
        Assert.True(Link.IsNeedReconnect);
        _game.Press(Key.Enter);
        _game.WaitFor("AccountPanel");
        Assert.False(Link.IsNeedReconnect);
        _game.Enter("Mei");

        Assert.Equal((guid, place), (_game.OnServer.Hero.Guid, _game.OnServer.Pose));
        Assert.Equal("7|灯", ProxyUtil.GameMainProxy!.ClientData!.shieldGuidKeys);
    }

    [Fact]
    public void Each_portal_stands_once_although_the_link_dies_with_its_announcement_and_again_later()
    {
        _game.Delay = 0.05f;
        _game.Server.World.Travel.Gates.Go(_game.OnServer, copyId: 2);
        // The server already has the hero in the valley, but with the delay its announcement of
        // the portals has not reached the client when the first cut comes.
        _game.RunUntil(() => _game.OnServer is { IsPresent: true, Room.Copy.ID: 2 });

        for (int cut = 0; cut < 2; cut++)
        {
            CutLink();
            _game.AwaitPlay();
            _game.Run(2);
            // Names are cut at the first bracket, so a root called "FX_Portal(1)" counts as
            // "FX_Portal". A portal that stood twice would put a third name in the list and fail
            // the comparison.
            Assert.Equal(["FX_MoonGate", "FX_Portal"], Scenes.RootNodes.Where(root => root.ActiveSelf).Select(root => root.Name.Split('(')[0]).Where(name => name is "FX_MoonGate" or "FX_Portal").Order());
        }
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(1, 1)]
    [InlineData(1, 2)]
    public void A_link_that_dies_just_before_a_new_scene_is_told_of_brings_back_all_that_is_there_once(int copyId, int laterCopyId)
    {
        var friend = _game.Join(new HeroSetup { Name = "Bo", Copy = laterCopyId });
        var world = _game.Server.World;
        _game.Settle();
        _game.RunUntil(() => !Link.AwaitsPong);
        world.Travel.Transfer(_game.OnServer, world.Rooms.Public(world.Content.Row<CopyMetaData>(copyId)));
        // The flag turns true when a request is held, here the one to enter the new scene. Cutting
        // now means that the server never gets it over this link. No pong may be outstanding
        // beforehand, or the flag would say less about the moment.
        _game.RunUntil(() => Link.IsNeedReconnect);

        CutLink();
        if (laterCopyId != copyId)
        {
            world.Travel.Gates.Go(_game.OnServer, laterCopyId);
        }

        _game.AwaitPlay();
        _game.Run(3);

        // CutLink has emptied the list, so only entries after the cut count. With copies 1 and 2
        // the hero returns to the first and is then sent on to the second, which makes two; with
        // the same copy twice there is one.
        Assert.Equal(copyId == laterCopyId ? 1 : 2, _game.Sent.OfType<C2S_EnterScene>().Count());
        Assert.Equal(friend.Player.Room, _game.OnServer.Room);
        Assert.NotNull(ProxyUtil.PlayerProxy!.GetPlayer(friend.Id));
    }

    [Fact]
    public void A_link_that_is_gone_while_the_town_loads_after_a_copy_brings_back_the_townsfolk()
    {
        _game.Server.World.Levels.Set(_game.OnServer, 10);
        _game.Go(1201);
        _game.Run(2);
        AppFacade.Instance.SendNotification("Map", null, "LeaveCopy");
        _game.Run(1.5f);
        CutLink();
        Assert.True(ManagerUtil.MySceneManager!.IsChangingState);
        _game.RunUntil(() => !ManagerUtil.MySceneManager.IsChangingState);
        // The town has finished loading while the link is still gone. The client must stay in the
        // reconnect section and not begin play, so that the townsfolk are announced to it after
        // the return.
        Assert.Equal(GameStateSection.ReconnectSection, Section);
        _game.AwaitPlay();
        _game.Run(3);

        var townsfolk = _game.OnServer.InSight.OfType<Server.Npc>().ToList();
        Assert.NotEmpty(townsfolk);
        Assert.All(townsfolk, person => Assert.NotNull(EntityUtil.GetEntity(person.Id)));
    }

    [Theory]
    [InlineData("nothing", 1)]
    [InlineData("the request to leave", 1201)]
    [InlineData("the order home", 1)]
    [InlineData("an order to another copy", 1301)]
    public void A_link_that_dies_as_the_hero_leaves_a_copy_brings_back_all_that_is_there_or_where_the_server_has_sent_them(string lost, int copyId)
    {
        var world = _game.Server.World;
        world.Levels.Set(_game.OnServer, 15);
        _game.Go(1201);
        _game.Run(2);
        _game.Delay = 0.2f;
        AppFacade.Instance.SendNotification("Map", null, "LeaveCopy");
        // With "nothing" the cut comes at once and the request is still held, so it is sent later
        // and leads to map 1. Once the flag is false the request has left the client but is 0.2
        // seconds from the server, so the cut loses it and the hero stays in 1201, unless another
        // order moves them to 1301. When the hero is no longer present the server has obeyed, and
        // only its answer is lost.
        _game.RunUntil(() => lost switch { "nothing" => true, "the order home" => !_game.OnServer.IsPresent, _ => !Link.IsNeedReconnect });
        if (lost == "an order to another copy")
        {
            world.Travel.Gates.Go(_game.OnServer, copyId);
        }

        CutLink();
        _game.RunUntil(() => _game.OnServer.Room.Copy.ID == copyId);
        _game.AwaitPlay();
        _game.Run(3);

        var others = _game.OnServer.InSight.Where(thing => thing is Server.Monster or Server.Npc).ToList();
        Assert.NotEmpty(others);
        Assert.All(others, other => Assert.NotNull(EntityUtil.GetEntity(other.Id)));
    }

    /// <summary>
    /// Apart from one look at the body, the cases assert nothing of their own. No Faults.Expect
    /// announces an error either: they have to get through the cut and two more seconds without
    /// one.
    /// </summary>
    [Theory]
    [InlineData("a duel")]
    [InlineData("a fall, and the way to another map")]
    [InlineData("wounds that bleed on")]
    [InlineData("numbers, and the way to the stage")]
    [InlineData("a skill's buff, and the way through the login")]
    public void What_a_lost_link_or_a_change_of_scene_cuts_short_is_not_logged_as_an_error(string news)
    {
        var world = _game.Server.World;
        world.Levels.Set(_game.OnServer, 15);
        switch (news)
        {
            case "a duel":
                _game.Go(copyId: 1601);
                _game.Run(3);
                CutLink();
                _game.AwaitPlay();
                break;
            case "a fall, and the way to another map":
                world.Fights.Wounds.Kill(_game.OnServer, null);
                _game.Run(1);
                world.Travel.Gates.Go(_game.OnServer, copyId: 2);
                _game.RunUntil(() => ManagerUtil.MySceneManager!.IsChangingState);
                CutLink();
                _game.AwaitPlay();
                // The hero fell before the move, so the body in the new map must not have kept the
                // death from the old one.
                Assert.False(_game.Body.EntityBasicInfo!.IsDead);
                break;
            case "wounds that bleed on":
                _game.Go(copyId: 3);
                _game.Run(2);
                CutLink();
                // One point of damage a frame to each monster in sight, starting in the reconnect
                // section, so that the blows go on while the link is away and while it comes back.
                for (int frame = 0; frame < 100; frame++)
                {
                    _game.Step();
                    _game.OnServer.InSight.OfType<Server.Monster>().ToList().ForEach(foe => Server.Wounds.Change(foe, -1, _game.OnServer, new S2C_RoleHPChange()));
                }

                break;
            case "numbers, and the way to the stage":
                _game.FrameRate = 10;
                _game.Press(Key.Escape);
                _game.WaitFor("SettingsPanel");
                string town = Scenes.ActiveName;
                // A number is shown in every frame until the scene has changed. The click waits
                // for the eleventh frame, so that numbers are already floating when the way to the
                // stage begins.
                for (int frame = 0; Scenes.ActiveName == town; frame++)
                {
                    AppFacade.Instance.SendNotification("show_damage", new DamageWaveConfig { targetType = DamageWaveConfig.ENEMY, damage = 7 });
                    _game.Step();
                    if (frame == 10)
                    {
                        _game.Click("Settings", "Window/Heroes");
                    }
                }

                break;
            case "a skill's buff, and the way through the login":
                _game.Go(copyId: 1201);
                world.Fights.Buffs.Give(_game.OnServer, world.Content.Row<BuffMetaData>(5), _game.OnServer);
                _game.Press(Key.Escape);
                _game.WaitFor("SettingsPanel");
                _game.Click("Settings", "Window/LogOut");
                _game.WaitFor("DialogPanel");
                _game.Press(Key.Enter);
                _game.WaitFor("AccountPanel");
                _game.LogIn("Mei", LockstepServer.Password);
                _game.WaitFor("RosterPanel");
                _game.Press(Key.Enter);
                _game.RunUntil(() => !_game.OnServer.IsPresent);
                // Single demands that the buff has outlived the logout and is the only one. Ending
                // it while the hero is not yet present makes it run out during the loading.
                _game.OnServer.Combat.Buffs.Single().EndsAt = 0;
                _game.AwaitPlay();
                break;
        }

        _game.Run(2);
    }

    [Fact]
    public void A_link_that_dies_between_two_waves_brings_back_the_next_ones_foes()
    {
        var world = _game.Server.World;
        world.Levels.Set(_game.OnServer, 15);
        _game.Go(copyId: 1401);
        _game.Run(5);
        _game.OnServer.Room.Objects.OfType<Server.Monster>().ToList().ForEach(foe => world.Fights.Wounds.Kill(foe, _game.OnServer));
        // The reward section is the pause between the waves: the foes of the first are dead and
        // those of the second have not been met by this client.
        _game.RunUntil(() => Section == GameStateSection.CopyRewardSection);

        CutLink();

        _game.RunUntil(() => _game.OnServer.Room.WaveId == 2 && _game.OnServer.Room.Objects.OfType<Server.Monster>().Any(foe => EntityUtil.GetEntity(foe.Id) is not null));
    }

    [Fact]
    public void Who_walks_while_the_link_is_gone_is_seen_where_they_stand_once_it_is_back()
    {
        var start = _game.OnServer.Position;
        // Silenced before the walk, so the server does not hear of the steps while they are taken.
        // It has to learn the new place, at least three units from the start, after the link is
        // back.
        _game.SilenceLink();
        _game.Hold(Key.S, 1);
        CutLink();
        _game.AwaitPlay();
        _game.Run(1);

        Assert.InRange((_game.OnServer.Position - start).Flat.Length(), 3, 10);
        Assert.InRange((_game.Body.Transform.Position - _game.OnServer.Position).Flat.Length(), 0, 0.5f);
    }

    [Fact]
    public void Who_walks_on_before_the_server_has_heard_of_the_arrival_is_put_back_once_it_does()
    {
        _game.Delay = 0.2f;
        _game.Server.World.Travel.Gates.Go(_game.OnServer, copyId: 2);
        // The server has the hero in copy 2 and the client has finished loading, but its request
        // to enter is still held. What is walked from here on comes before the server knows of the
        // arrival, so afterwards the body must be found at the server's position.
        _game.RunUntil(() => _game.OnServer.Room.Copy.ID == 2 && Section == Hub && Link.IsNeedReconnect);
        _game.SilenceLink();
        _game.Hold(Key.W, 5);
        CutLink();
        _game.AwaitPlay();
        _game.Run(2);

        Assert.InRange((_game.Body.Transform.Position - _game.OnServer.Position).Flat.Length(), 0, 0.5f);
    }

    [Fact]
    public void Who_turned_from_the_leader_to_a_fight_before_the_link_was_lost_follows_nobody_after_it()
    {
        _game.Go(copyId: 2);
        var lan = _game.Join(new HeroSetup { Name = "Lan", Copy = 2 });
        _game.Server.World.Teams.Join(lan.Player, _game.OnServer);
        _game.WaitToRead("team.follow");
        _game.Click("Hud", "TeamList/Box/Follow");
        // The label changes only when following has begun, so the key for the fight is pressed by
        // somebody who really is following.
        _game.WaitToRead("team.stopFollowing");
        _game.Press(Key.G);
        _game.Run(1);
        CutLink();
        _game.AwaitPlay();
        _game.Run(1);

        Assert.False(ProxyUtil.TeamProxy!.IsFollowLeader);
    }

    [Fact]
    public void Orders_to_move_that_cross_with_the_news_of_the_return_are_obeyed()
    {
        var (world, town) = (_game.Server.World, _game.OnServer.Room);
        _game.Delay = 0.2f;
        CutLink();
        // The client has sent off all it held, but with a delay of 0.2 seconds the news of its
        // return is still on the way. The order to move given now crosses with it.
        _game.RunUntil(() => Section == Hub && !Link.IsNeedReconnect);
        world.Travel.Warp(_game.OnServer, new(town.OnGround(_game.OnServer.Position + new Vector3(0, 0, -8))!.Value, 90));
        // Longer than the delay, so the order has arrived by the time the distance is measured.
        _game.Run(0.3f);
        Assert.InRange(OffBy(), 0, 0.5f);

        world.Travel.Gates.Go(_game.OnServer, copyId: 2);
        // The client is still in play when the order is given. Without this second AwaitPlay could
        // be satisfied by the old map, before the order has come.
        _game.Run(1);
        _game.AwaitPlay();
        _game.Run(3);
        Assert.InRange(OffBy(), 0, 0.5f);
        Assert.All(_game.OnServer.InSight.OfType<Server.Monster>(), foe => Assert.NotNull(EntityUtil.GetEntity(foe.Id)));

        float OffBy() => (_game.Body.Transform.Position - _game.OnServer.Position).Flat.Length();
    }

    [Fact]
    public void An_order_to_move_that_comes_with_the_returning_link_is_obeyed_once()
    {
        var (world, place) = (_game.Server.World, new Vector3(-204, 0.5f, 123));
        var valley = world.Content.Row<CopyMetaData>(2);
        // The server moves the hero as soon as it takes the link for restored, so the order
        // travels with the return itself. The client must enter the valley only, without entering
        // the town first; that is why a single EnterScene is allowed.
        world.Events.Reconnected += player => world.Travel.Transfer(player, world.Rooms.Public(valley), new(place, 90));

        CutLink();
        _game.AwaitPlay();

        Assert.InRange((_game.Body.Transform.Position - place).Flat.Length(), 0, 1);
        Assert.Single(_game.Sent.OfType<C2S_EnterScene>());
    }

    [Fact]
    public void A_server_under_a_debugger_may_leave_pings_unanswered()
    {
        Link.IsDebug = true;
        _game.Server.Server.Switches.SwallowPongs = true;
        _game.Sent.Clear();

        _game.Run(30);

        // One ping every three seconds would make ten in this time, and nine seconds of silence
        // would close the link. In debug mode there are three, and the link stays up.
        Assert.Equal((true, 3), (Link.Connected, _game.Sent.OfType<C2S_Ping>().Count()));
    }

    private static void Request(object record) => Link.SendMessage(new NetMessage(MessageCatalog.CodeOf(record.GetType()), record));

    /// <summary>
    /// Takes the way of the scripts: the record is packed into a buffer and handed to the
    /// NetworkManager, whereas Request gives the NetProxy the record itself.
    /// </summary>
    private static void RequestByScript(object record)
    {
        var buffer = new ByteBuffer();
        buffer.WriteBuffer(NetworkManager.SetMessage(record));
        ManagerUtil.NetworkManager!.SendMessage(MessageCatalog.CodeOf(record.GetType()), buffer);
    }

    /// <summary>
    /// The list is emptied before the cut, so that Requests starts with what the client sends to
    /// get back. On return the client is in the reconnect section, and requests made from then on
    /// are made without a link.
    /// </summary>
    private void CutLink()
    {
        _game.Sent.Clear();
        _game.CutLink();
        _game.RunUntil(() => Section == GameStateSection.ReconnectSection);
    }
}
