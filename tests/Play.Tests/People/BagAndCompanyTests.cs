/*
 * Drives the bag and company windows through key presses and clicks on named widgets, then checks
 * both what the client shows and what the server holds. A test builds its own Game with a hero set
 * up for the case and disposes of it at the end, so nothing carries over between tests. Input
 * takes effect only as game time runs, so clicks alternate with Settle, Run or RunUntil. Open,
 * OpenFactionPage and Ride bring the game to a known state first, and AssertBare compares the
 * hero's body in the world with what the window showed.
 */
using Engine.Interaction;
using Engine.Ui;
using message;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

/// <summary>The two windows, by pointer and keys against the real server.</summary>
public sealed class BagAndCompanyTests
{
    [Fact]
    public void What_is_worn_in_the_bag_shows_on_figure_and_body_and_stays_so_on_the_next_map()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        Open(game, Key.B, "BagPanel");
        var figure = UIViewUtil.GetUIModelByName("Bag")!;
        var festive = Clothes(figure);
        // Taken off one slot at a time, because Act works on the slot chosen last; Settle lets one
        // change come through before the next click.
        foreach (string slot in new[] { "Festive", "Weapon", "Wings", "Dragon", "Companion" })
        {
            game.Click("Bag", "Window/Sheet/" + slot);
            game.Click("Bag", "Window/Act");
            game.Settle();
        }

        // The vertex count serves as the mark of a mesh: it has to change once the festive clothes
        // give way to the plain ones beneath.
        Assert.NotEqual(festive!.VertexCount, Clothes(figure)!.VertexCount);
        Assert.Equal("YuLong0", Weapon(figure).Name);
        AssertBare(game, Clothes(figure)!.VertexCount);

        // Read before the journey, so that the body on the next map is measured against the
        // clothes of the old one.
        int plain = Clothes(figure)!.VertexCount;
        game.Go(2);
        game.Settle();
        AssertBare(game, plain);

        Open(game, Key.B, "BagPanel");
        // The first click only chooses the thing, as the next test shows; the second puts it on
        // without the Act button.
        game.Click("Bag", "Window/Things/View/Content/Cell0");
        game.Click("Bag", "Window/Things/View/Content/Cell0");
        game.Settle();
        Assert.Equal("YuLong1", Weapon(game.Body.Node).Name);
    }

    [Fact]
    public void A_thing_can_be_put_on_from_any_tab_that_shows_it_and_taken_off_from_all()
    {
        const int Gear = 2, Remedies = 3;
        using var game = new Game(new HeroSetup { Quest = 0 });
        Open(game, Key.B, "BagPanel");
        game.Click("Bag", "Window/Things/View/Content/Cell0");
        AssertActs("bag.wear", Gear);
        AssertActs(null, Remedies);

        game.Click("Bag", "Window/Sheet/Weapon");
        AssertActs("bag.takeOff", Gear);
        AssertActs("bag.takeOff", Remedies);

        // A null label means that Act must be dead on that tab, and then no text is looked for.
        // The bag's thing can be worn only from the tab that lists it, whereas a slot of the sheet
        // stays chosen on both tabs.
        void AssertActs(string? label, int tab)
        {
            game.Click("Bag", "Window/Tab" + tab);
            Assert.Equal(label is not null, Game.Widget("Bag", "Window/Act").GetComponent<Button>()!.Interactable);
            Assert.True(label is null || Game.Reads(Game.Sentence(label)));
        }
    }

    [Fact]
    public void The_tutorial_lends_its_outfit_whatever_is_asked_for_and_the_town_shows_the_heros_own()
    {
        using var game = new Game(new HeroSetup { Quest = 1 });
        // By the numbering in CrowdTests, 1101 is weapon 1 of job 1 (1000 + 1 * 100 + 1), yet the
        // body has to keep the lent weapon 2.
        Notify("Player", "UpdatePlayerAvatar", "14|1101");
        game.Settle();
        Assert.Equal("YuLong2", Weapon(game.Body.Node).Name);

        ProxyUtil.MapProxy!.SendLeaveCopyMessage();
        game.RunUntil(() => game.OnServer.Room.Copy.ID == 1 && game.IsInPlay, 60);
        game.Run(1);
        // 2101 is the plain clothing of job 1, 2001 + 1 * 100.
        Assert.Equal(("YuLong0", 2101), (Weapon(game.Body.Node).Name, ProxyUtil.AvatarProxy!.GetAvatarClothID(game.Body.Node.InstanceId)));
        Assert.True(ProxyUtil.WuHunProxy!.GetWuHun(game.Body.ObjID, out _));
    }

    [Fact]
    public void The_hero_rides_faster_stays_mounted_over_a_change_of_map_and_gets_off_for_a_skill_and_a_copy()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        float onFoot = game.Body.NavMeshAgent!.Speed;
        Ride(game);
        Assert.Equal(onFoot + 4, game.Body.NavMeshAgent.Speed);

        game.Go(2);
        // No key is pressed here: the mount has to come back by itself after the change of map.
        game.RunUntil(() => game.Body.MountTF is not null, 2);
        game.Run(1.5f);
        game.Press(Key.J);
        // The cast must really have been sent; only then do client and server both have to show
        // the hero on foot.
        game.RunUntil(() => game.Sent.OfType<C2S_CastSkill>().Any(), 6);
        Assert.Equal((null, null), (game.Body.MountTF, game.OnServer.Ridden));

        game.Run(2);
        Ride(game);
        game.Go(1101);
        game.Settle();
        Assert.Null(game.Body.MountTF);
        // The copy only takes the mount away for the stay: back on map 1 the key must work again,
        // or the wait in Ride runs out.
        game.Go(1);
        Ride(game);
    }

    [Fact]
    public void An_invited_hero_follows_the_leader_to_another_map_until_a_key_takes_over()
    {
        using var game = new Game(new HeroSetup { Level = 5 });
        var lan = game.Join(new HeroSetup { Name = "Lan", Class = 2, Level = 5 });
        game.Run(1);
        lan.Send(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        game.WaitToRead("team.invitation", "Lan");
        game.Settle();
        game.Click("Dialog", "Window/Confirm");
        game.WaitToRead("team.follow");
        game.Settle();
        game.Click("Hud", "TeamList/Box/Follow");
        // The button names what a click would do, so reading "team.stopFollowing" means that the
        // hero is following now.
        game.WaitToRead("team.stopFollowing");

        // Only the leader is moved on the server; the hero has to come after without any input.
        game.Server.World.Travel.Gates.Go(lan.Player, 2);
        game.RunUntil(() => game.OnServer.Room == lan.Player.Room && game.IsInPlay, 30);
        lan.WalkTo(new Vector3(-208, 0.5f, 236), game.Run);
        game.RunUntil(() => game.OnServer.DistanceTo(lan.Player) < 6, 20);
        Assert.True(Game.Reads(Game.Sentence("team.stopFollowing")));

        game.Hold(Key.S, 0.5f);
        game.WaitToRead("team.follow");
        Assert.False(ProxyUtil.TeamProxy!.IsFollowLeader);

        game.Click("Hud", "TeamList/Box/Follow");
        game.WaitToRead("team.stopFollowing");
        lan.Send(new C2S_ChangeLeader { teamerId = game.OnServer.Hero.Guid });
        // A hero who is handed the lead has nobody left to follow, so following must end without a
        // click.
        game.RunUntil(() => !ProxyUtil.TeamProxy.IsFollowLeader, 2);

        lan.Send(new C2S_LeaveTeam());
        game.RunUntil(() => !ProxyUtil.TeamProxy.IsInTeam && !Game.Reads(Game.Sentence("team.follow")), 2);
    }

    [Fact]
    public void Once_the_team_is_full_Escape_closes_the_window_in_which_it_was_gathered()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        // Joins on the server directly, without an invitation to answer. With the hero, Lan, Bo
        // and Tie make the four of a full team.
        void Recruit(string name) => game.Server.World.Teams.Join(game.OnServer, game.Join(new() { Name = name, Quest = 0 }).Player);
        Recruit("Lan");
        Open(game, Key.T, "CompanyPanel");
        game.Click("Company", "Window/Action4");
        game.WaitToRead("company.back");

        Recruit("Bo");
        Recruit("Tie");
        game.WaitToRead("team.leave");
        // A single Escape must do: the gathering page has to be gone once the team is full, or the
        // key would only lead back from it.
        game.Press(Key.Escape);
        game.RunUntil(() => !Game.Shows("CompanyPanel"), 2);
    }

    [Fact]
    public void A_faction_is_founded_visited_and_left_from_the_window()
    {
        using var game = new Game(new HeroSetup { Level = 5 });
        OpenFactionPage(game);
        game.Fill("Company", "Window/Name", "Tide|1");
        game.Click("Company", "Window/Action4");
        game.WaitToRead("problem.NameInvalid");
        // Screen Y grows upwards, so this says that the tip lies wholly below the name field and
        // does not cover what is to be corrected.
        Assert.True(Edges("Tips", "Tip").Top < Edges("Company", "Window/Name").Bottom);
        game.Fill("Company", "Window/Name", "Tide");
        game.Click("Company", "Window/Action4");
        game.RunUntil(() => Game.Reads("Tide · Chief"), 2);

        game.Click("Company", "Window/Action3");
        game.RunUntil(() => game.OnServer.Room.Copy.ID == 4 && game.IsInPlay, 30);
        OpenFactionPage(game);
        game.Click("Company", "Window/Action1");
        game.Settle();
        game.Click("Dialog", "Window/Confirm");
        game.RunUntil(() => game.OnServer.Room.Copy.ID == 1 && game.IsInPlay, 30);
        // Two proxies keep the guild's number on their own, and both have to forget it.
        Assert.Equal((0, 0), (ProxyUtil.FactionProxy!.FactionGUID, ProxyUtil.MasterProxy!.BasicInfo!.FactionGuid));
    }

    private static void Open(Game game, Key key, string panel)
    {
        game.Settle();
        game.Press(key);
        game.WaitFor(panel);
        game.Run(1);
    }

    private static void OpenFactionPage(Game game)
    {
        Open(game, Key.T, "CompanyPanel");
        game.Click("Company", "Window/Tab2");
    }

    private static (float Bottom, float Top) Edges(string panel, string path)
    {
        // The rectangle is local to the widget; its lowest and highest corners are turned into
        // screen coordinates so that widgets of different panels can be compared.
        var area = UiRect.Of(Game.Widget(panel, path));
        return (area.LocalToScreen(area.Rect.Min).Y, area.LocalToScreen(area.Rect.Max).Y);
    }

    private static void Ride(Game game)
    {
        game.Settle();
        game.Press(Key.H);
        game.RunUntil(() => game.Body.MountTF is not null, 3);
    }

    /// <summary>
    /// Bare means plain clothes, the weapon model numbered 0, and neither wings, dragon nor
    /// companion. The caller passes the vertex count of the plain clothes, since it is known only
    /// from a figure already undressed.
    /// </summary>
    private static void AssertBare(Game game, int plainVertices)
    {
        var (body, looks) = (game.Body, ProxyUtil.AvatarProxy!);
        Assert.Equal((plainVertices, "YuLong0"), (Clothes(body.Node)!.VertexCount, Weapon(body.Node).Name));
        Assert.Equal((null, null), (looks.GetWingGO(body.ObjID), looks.GetDragonGO(body.ObjID)));
        Assert.False(ProxyUtil.WuHunProxy!.GetWuHun(body.ObjID, out _));
    }
}
