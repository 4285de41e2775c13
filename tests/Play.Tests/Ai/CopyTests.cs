/*
 * Plays whole copies from the ferryman's list to the verdict, with a Game that holds both the
 * player's side and the server. Most tests go in through Enter, switch auto-play with G or E, let
 * time pass with Run and RunUntil, and then compare Verdict, AutoPlay and the widgets. The server
 * side is also used to force a situation, such as killing foes, healing the hero or founding a
 * guild. AutoPlay, ProxyUtil, Node and the widget lookups are static, so a test has to create its
 * Game before it reads them, and it disposes of it at the end.
 */
using Client.Ai;
using Engine.Graphs;
using Engine.Interaction;
using message;

namespace Play.Tests.Ai;

/// <summary>The copies, played by auto-play against the monsters' graphs, the mirror and the travellers.</summary>
public sealed class CopyTests
{
    /// <summary>
    /// Copy and monster numbers are row ids of the game's tables; the cave and the garden have
    /// names because some tests treat them differently from other copies.
    /// </summary>
    private const int Cave = 1102;
    private const int Garden = 1705;
    private const int Guardian = 210;
    /// <summary>
    /// Won and Lost are compared with the result field of the verdict.
    /// </summary>
    private const int Won = 1;
    private const int Lost = 2;

    /// <summary>
    /// Looks the node up afresh at each read, so it can be polled inside RunUntil. A node without a
    /// state machine gives an empty string, but the node itself has to exist, so this is of use
    /// only inside the cave.
    /// </summary>
    private static string LevelState => Node.Find("LanternCave")!.GetComponent<StateMachine>()?.StateName ?? "";

    /// <summary>
    /// Goes the full round: choose a trip, let auto-play win three waves, turn a card, leave, and
    /// talk to the ferryman again to see the trip marked.
    /// </summary>
    [Fact]
    public void The_ferryman_rows_to_a_copy_whose_waves_are_counted_and_whose_prize_lies_under_a_card_and_is_marked_as_won()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = (-226, 200) });
        game.Settle();
        game.Press(Key.E);
        game.WaitFor("FerryPanel");
        game.Click(Trip(game, 1201));
        // Nothing is marked before the win, which gives the check at the end its meaning.
        Assert.DoesNotContain(Trips(), IsMarked);
        game.Click("Ferry", "Window/Go");

        game.WaitToRead("copy.foes", "3");
        game.Press(Key.E);
        Assert.Equal((1201, MasterAIType.TEAM_COPY), (ProxyUtil.MapProxy!.CopyMetaID, AutoPlay.Mode));
        game.RunUntil(() => Game.Reads("Wave 3 of 3"), 60);
        game.RunUntil(() => Game.Shows("CopyEndPanel"), 60);
        Assert.Equal((Won, true), (game.Verdict!.result, AutoPlay.IsOff));

        // The cards wait for the player.
        game.Run(25);
        // The expected name comes from the first award of the verdict, so the test holds whichever
        // prize was drawn: the card that is turned, here the third, must show that one.
        string prize = game.Server.World.Content.Row<ItemMetaData>((int)game.Verdict!.elem[0].awardValue).name!;
        game.Click("CopyEnd", "Cards/Card3");
        Assert.Equal(prize, Game.Widget("CopyEnd", "Cards/Card3/Face/Name").GetComponent<Engine.Ui.Text>()!.Value);
        game.Click("CopyEnd", "Leave");

        // Whoever goes straight back to him sees first what has been won.
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID == 1 && game.IsInPlay);
        // E is pressed at once, without settling first, so that the talk begins before the gift
        // banner has been shown. The list must stay closed while the banner is at full strength
        // and open by itself afterwards.
        game.Press(Key.E);
        game.RunUntil(() => Game.Widget("Hud", "Banners/Gift").GetComponent<Engine.Ui.Group>()!.Alpha == 1, 2);
        Assert.False(Game.Shows("FerryPanel"));
        game.WaitFor("FerryPanel");
        // The second trip shows that the mark belongs to the copy that was won and not to the
        // whole list.
        Assert.Equal((true, false), (IsMarked(Trip(game, 1201)), IsMarked(Trip(game, 1301))));

        static bool IsMarked(Node trip) => trip.FindChild("Prize/Check")!.ActiveSelf;
    }

    /// <summary>
    /// A reward from the server raises the gift banner, and E during the banner leaves the
    /// ferryman's list pending. Opening the bag must drop that pending list, and a new E must still
    /// open it.
    /// </summary>
    [Fact]
    public void Whoever_looks_into_the_bag_while_the_ferryman_waits_for_their_prize_is_left_to_it()
    {
        const int Wings = 5003;
        using var game = new Game(new HeroSetup { Quest = 0, At = (-226, 200) });
        game.Server.World.Inventory.Reward(game.OnServer, new() { [Wings] = 1 });
        game.RunUntil(() => Game.Widget("Hud", "Banners/Gift").GetComponent<Engine.Ui.Group>()!.Alpha > 0);
        game.Press(Key.E);
        game.Settle();
        game.Press(Key.B);
        game.WaitFor("BagPanel");
        // Long enough for a list that was still pending to turn up; without this wait its absence
        // would prove nothing.
        game.Run(12);
        Assert.False(Game.Shows("FerryPanel"));

        game.Press(Key.Escape);
        game.Settle();
        game.Press(Key.E);
        game.WaitFor("FerryPanel");
    }

    /// <summary>
    /// The second number is the wave that the copy must have reached when it is won, so a victory
    /// that skips waves fails.
    /// </summary>
    [Theory]
    [InlineData(1101, 1)]
    [InlineData(1301, 4)]
    [InlineData(1401, 3)]
    [InlineData(1501, 3)]
    [InlineData(1601, 1)]
    public void A_strong_hero_wins_through_every_wave(int copy, int waves)
    {
        using var game = Enter(copy, new() { Quest = 0, Level = copy == 1601 ? 8 : 20, Class = 3 });
        // G switches auto-play over, so pressing it when it already runs would turn it off.
        if (AutoPlay.IsOff)
        {
            game.Press(Key.G);
        }

        // Auto-play fights on behind the question whether to leave. In the end that is void.
        game.Click("Hud", "CopyBoard/Board/Leave");
        game.WaitFor("DialogPanel");
        game.RunUntil(() => game.Verdict is not null, 200);
        Assert.Equal((Won, waves), (game.Verdict!.result, ProxyUtil.MapProxy!.WaveID));
        game.WaitFor("CopyEndPanel");
        Assert.False(Game.Shows("DialogPanel"));
    }

    /// <summary>
    /// Covers the way a copy ends without a victory: the hero does nothing, the end panel must come
    /// by itself, and the hero must be alive and movable in town afterwards.
    /// </summary>
    [Theory]
    [InlineData(1101)]
    [InlineData(Cave)]
    [InlineData(1201)]
    [InlineData(1301)]
    [InlineData(1401)]
    [InlineData(1501)]
    [InlineData(1601)]
    [InlineData(1701)]
    [InlineData(1702)]
    [InlineData(1703)]
    [InlineData(1704)]
    [InlineData(Garden)]
    public void A_hero_who_only_stands_there_loses_and_goes_home_alive(int copy)
    {
        using var game = Enter(copy, new() { Quest = 10, Level = 8, Class = 4 });
        // Fewer frames have to be computed during the long wait below, whose limit is 910.
        game.FrameRate = 10;
        game.Press(Key.G);
        // Walking by hand ends auto-play, so the hero is idle whichever way G has just switched
        // it.
        game.Hold(Key.W, 0.5f);
        Assert.True(AutoPlay.IsOff);

        game.RunUntil(() => Game.Shows("CopyEndPanel"), 910);
        Assert.Equal(Lost, game.Verdict!.result);
        AssertBackInTown(game);
    }

    /// <summary>
    /// Auto-play keeps its state across copies and floors: off after walking by hand, on after G.
    /// Both directions are checked, first from copy to copy, then from floor to floor, then from a
    /// map into a copy.
    /// </summary>
    [Fact]
    public void Who_comes_by_hand_has_the_hero_in_every_copy_for_one_and_on_each_floor_and_auto_play_goes_on_where_it_was_on()
    {
        using var game = new Game(new HeroSetup { Quest = 10, Level = 20 });
        game.Hold(Key.W, 0.5f);
        // 1401 has to stay last, because the loop over the floors below goes on in the copy where
        // this one ends.
        foreach (int copy in (int[])[1101, Cave, 1201, 1301, 1601, 1401])
        {
            game.Sent.Clear();
            game.Go(copy);
            game.Run(copy == Cave ? 12 : 2);
            // The copy stands on both sides only so that a failed comparison names it. A cast
            // skill would betray auto-play even if the flag said it was off.
            Assert.Equal((copy, true, 0), (copy, AutoPlay.IsOff, game.Sent.OfType<C2S_CastSkill>().Count()));
        }

        // Killing all foes on the server brings the next floor. Floor 2 is reached with auto-play
        // off and must leave it off; G is then pressed before floor 3, so there it must still be
        // on.
        for (int floor = 2; floor <= 3; floor++)
        {
            if (floor == 3)
            {
                game.Press(Key.G);
            }

            game.OnServer.Room.Objects.OfType<Server.Monster>().ToList().ForEach(foe => game.Server.World.Fights.Wounds.Kill(foe, game.OnServer));
            game.RunUntil(() => ProxyUtil.MapProxy!.WaveID == floor);
            game.Run(2);
            Assert.Equal((floor, floor == 2), (floor, AutoPlay.IsOff));
        }

        game.Go(2);
        game.Press(Key.G);
        game.Go(1101);
        game.Run(1);
        Assert.False(AutoPlay.IsOff);
    }

    [Fact]
    public void Who_lets_the_tracker_lead_to_the_ferryman_fights_each_of_his_adventures_by_hand()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 20 });
        // The trips include one that cannot be set out on without a guild.
        game.Server.World.Factions.Found(game.OnServer, "Reeds");
        // The number of trips is known only once the list is open, so the loop starts with a bound
        // of 1 and takes the real count in its first round.
        for (int trip = 0, trips = 1; trip < trips; trip++)
        {
            game.Put(-222, 200);
            game.Settle();
            game.Press(Key.E);
            game.WaitFor("FerryPanel");
            trips = Trips().Length;
            game.Click(Trips()[trip]);
            game.Click("Ferry", "Window/Go");
            game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID != 1 && game.IsInPlay);
            // Emptied on arrival, so that only casts made inside this copy are counted.
            game.Sent.Clear();
            game.Run(3);
            Assert.Equal((trip, true, 0), (trip, AutoPlay.IsOff, game.Sent.OfType<C2S_CastSkill>().Count()));
            game.Go(1);
        }
    }

    [Fact]
    public void The_ferrymans_list_opens_also_for_a_class_that_some_copy_has_no_prize_for()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Class = 2, At = (-226, 200) });
        // Changes the table row before the list is opened, so that the list meets a copy without a
        // prize for this hero.
        LuaManager.State!.DoString("require('Logic/Tables').Row('Copy', 1101).firstAwardID = { ['2103'] = 1 }");
        game.Settle();
        game.Press(Key.E);
        game.WaitFor("FerryPanel");
        game.Click(Trip(game, 1101));
        Assert.False(Trip(game, 1101).FindChild("Prize")!.ActiveSelf || Game.Reads(Game.Sentence("ferry.prize")));

        // The counterpart with a prize proves that the sentence can be read here at all, and so
        // that its absence above means something.
        game.Click(Trip(game, 1201));
        Assert.True(Game.Reads(Game.Sentence("ferry.prize")));
    }

    [Fact]
    public void The_ferrymans_list_has_room_for_further_trips()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = (-226, 200) });
        // Two more entries with nothing but an icon lengthen the list past twelve rows, which the
        // count below confirms.
        LuaManager.State!.DoString("for _, copy in ipairs { 2, 3 } do require('Config/Copies')[copy] = { icon = 'menu_team' } end");
        game.Settle();
        game.Press(Key.E);
        game.WaitFor("FerryPanel");

        var list = Engine.Ui.UiRect.Of(Game.Widget("Ferry", "Window/List"));
        float bottom = list.LocalToScreen(list.Rect.Min).Y;
        Assert.True(Trips().Length > 12);
        // Screen height grows upwards, so a row fits if its lower edge is not below that of the
        // list: with the list ending at 100, a row ending at 90 would fail.
        Assert.All(Trips().Select(Engine.Ui.UiRect.Of), row => Assert.True(row.LocalToScreen(row.Rect.Min).Y >= bottom));
    }

    [Fact]
    public void The_ferrymans_list_says_who_must_be_in_a_guild_until_they_are()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = (-226, 200) });
        game.Settle();
        game.Press(Key.E);
        game.WaitFor("FerryPanel");
        game.Click(Trip(game, 1704));
        Assert.Equal((false, true), (CanGo(), Game.Reads(Game.Sentence("ferry.joinGuild"))));

        // The guild is founded while the list is open, so the button and its sentence have to
        // follow without the list being opened anew.
        game.Server.World.Factions.Found(game.OnServer, "Reeds");
        game.Settle();
        Assert.Equal((true, true), (CanGo(), Game.Reads(Game.Sentence("ferry.go"))));

        static bool CanGo() => Game.Widget("Ferry", "Window/Go").GetComponent<Engine.Ui.Button>()!.Interactable;
    }

    [Theory]
    [InlineData(17, 1201)]
    [InlineData(10, Cave)]
    public void Who_lets_the_tracker_lead_into_a_copy_finds_auto_play_on(int quest, int copy)
    {
        using var game = new Game(new HeroSetup { Quest = quest });
        new Newcomer(game).PlayUntil(() => ProxyUtil.MapProxy!.CopyMetaID == copy && game.IsInPlay);
        // Auto-play must come on without a key. The check after one more run catches it coming on
        // for a moment only.
        game.RunUntil(() => !AutoPlay.IsOff, 15);
        game.Run(1);
        Assert.False(AutoPlay.IsOff);
    }

    [Theory]
    [InlineData(1701, MasterAIType.KING_WAR)]
    [InlineData(1702, MasterAIType.COUNTRY_WAR)]
    [InlineData(1703, MasterAIType.ICE_FIRE_WAR)]
    [InlineData(1704, MasterAIType.FACTION_BATTLE)]
    [InlineData(Garden, MasterAIType.COLLECTION_GARDEN)]
    public void Each_battle_has_its_mode_which_strikes_rivals_only_and_ends_with_the_victory(int copy, MasterAIType mode)
    {
        using var game = Enter(copy, new() { Quest = 8 });
        game.Press(Key.G);
        Assert.Equal(mode, AutoPlay.Mode);

        // Heal stands first so that it runs at every poll and keeps the hero alive until a strike
        // has been sent; it yields true as long as the maximum health is above zero.
        game.RunUntil(() => Heal(game) && game.Sent.OfType<C2S_SkillDamageInfo>().Any(hit => hit.attackerId == game.OnServer.Id));
        var target = game.OnServer.Room.Find<Server.Player>(game.Body.AttackTargetEntity!.ObjID)!;
        // A target of camp 0 is fair game for anyone; otherwise the camps must differ. A hero of
        // camp 1 may strike camp 2, but not camp 1.
        Assert.True(target.Camp == 0 || target.Camp != game.OnServer.Camp);

        while (game.Verdict is null)
        {
            Heal(game);
            // In the garden the hero also gathers herbs between the steps of the fight.
            if (copy == Garden)
            {
                TakeAHerb(game);
            }

            game.Step();
        }

        game.Step();
        Assert.Equal((Won, true), (game.Verdict!.result, AutoPlay.IsOff));
    }

    /// <summary>
    /// Each class has to win at level 8, with auto-play pausing while the guardian wakes and
    /// resuming for the fight.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Auto_play_clears_the_cave_at_the_storys_level(int job)
    {
        using var game = Enter(Cave, new() { Quest = 10, Level = 8, Class = job });
        game.Press(Key.G);
        // The wait ends with either event, but the next line accepts only the waking, so a
        // sentence that comes before it fails the test.
        game.RunUntil(() => LevelState == "Wake" || Game.Reads(Game.Sentence("guide.cave.found")), 120);
        Assert.Equal(("Wake", true), (LevelState, AutoPlay.IsOff));

        game.RunUntil(() => LevelState == "Fight");
        game.WaitToRead("guide.cave.found");
        int roars = 0;
        var guardian = ProxyUtil.MonsterProxy!.GetNearestMonster(game.Position, 210)!;
        // Counts the beginnings of a roar and not its frames: no, yes, yes, no, yes makes two. The
        // hero's death also ends the loop, so a lost fight fails below instead of running on.
        for (bool roaring = false; LevelState == "Fight" && !game.OnServer.IsDead; game.Step())
        {
            bool roarsNow = guardian.Animator!.CurrentState().Is("Skill3");
            roars += roarsNow && !roaring ? 1 : 0;
            roaring = roarsNow;
        }

        game.WaitToRead("guide.cave.free");
        game.RunUntil(() => game.Verdict is not null, 10);
        Assert.Equal((Won, 2), (game.Verdict!.result, roars));
        Assert.Single(game.Sent.OfType<C2S_MonsterDie>());
    }

    /// <summary>
    /// Cuts the link in each named state of the cave; after the return the level must still run to
    /// a victory.
    /// </summary>
    [Theory]
    [InlineData("AwaitGuardian")]
    [InlineData("Wake")]
    [InlineData("Fight")]
    [InlineData("Silence")]
    public void The_cave_goes_on_after_a_cut_link(string moment)
    {
        using var game = Enter(Cave, new() { Quest = 10, Level = 20 });
        game.Press(Key.G);
        game.RunUntil(() => LevelState == moment, 120);
        game.Run(1.5f);
        game.CutLink();
        game.Run(1);
        game.AwaitPlay();
        game.RunUntil(() => LevelState != "Wake");
        game.Run(1);
        // Depending on the moment of the cut, auto-play may or may not be on after the return, and
        // G would turn a running one off.
        if (AutoPlay.IsOff)
        {
            game.Press(Key.G);
        }

        game.RunUntil(() => Game.Shows("CopyEndPanel"), 180);
        Assert.Equal(Won, game.Verdict!.result);
    }

    [Theory]
    [InlineData(Cave)]
    [InlineData(1501)]
    public void Auto_play_leads_again_to_a_room_that_the_hero_entered_while_the_link_was_silent(int copy)
    {
        using var game = Enter(copy, new() { Quest = 10, Level = 20 });
        game.Press(Key.G);
        game.SilenceLink();
        game.RunUntil(() => AutoPlay.IsOff);
        // The hero has walked into the first area although the link was silent, which is the
        // situation the rest of the test starts from.
        Assert.Equal(1, ProxyUtil.WaveProxy!.CurTriggerAreaIndex);

        game.AwaitPlay();
        game.Run(1);
        game.Press(Key.G);
        game.RunUntil(() => ProxyUtil.MonsterProxy!.GetNearestMonster(game.Position, 0) is not null, 10);
    }

    [Fact]
    public void A_cutscene_resumes_auto_play_only_if_it_ran_as_the_cutscene_began()
    {
        using var game = Enter(Cave, new() { Quest = 10, Level = 20 });
        game.Press(Key.G);
        // Fell yields false, so it never ends the wait itself; it kills all foes but the guardian
        // at each poll until the fight begins.
        game.RunUntil(() => LevelState == "Fight" || Fell(isGuardian: false), 60);
        Assert.False(AutoPlay.IsOff);

        // Switched off before the guardian falls, so the closing cutscene begins without auto-play
        // and must not bring it on.
        game.Press(Key.G);
        Fell(isGuardian: true);
        game.RunUntil(() => LevelState == "End");
        Assert.True(AutoPlay.IsOff);

        bool Fell(bool isGuardian)
        {
            // The comparison reads as (RowId == Guardian) == isGuardian: true picks the guardian,
            // false all the others. ToList fixes the selection before the killing starts.
            var fallen = game.OnServer.Room.Objects.OfType<Server.Monster>().Where(monster => monster.RowId == Guardian == isGuardian).ToList();
            fallen.ForEach(monster => game.Server.World.Fights.Wounds.Kill(monster, game.OnServer));
            return false;
        }
    }

    [Theory]
    [InlineData(1701)]
    [InlineData(1704)]
    [InlineData(Garden)]
    public void Auto_play_turns_from_a_fallen_rival_to_a_living_one(int copy)
    {
        using var game = Enter(copy, new() { Quest = 8 });
        game.Press(Key.G);
        game.RunUntil(() => game.Body.AttackTargetEntity is not null, 5);
        var fallen = game.Body.AttackTargetEntity!;

        game.Server.World.Fights.Wounds.Kill(game.OnServer.Room.Find<Server.Player>(fallen.ObjID)!, null);
        // The player's side must have learned of the death first; otherwise the old target would
        // still pass for a living one in the next wait.
        game.RunUntil(() => fallen.EntityBasicInfo!.IsDead, 1);

        game.RunUntil(() => game.Body.AttackTargetEntity is { EntityBasicInfo.IsDead: false }, 1);
    }

    [Fact]
    public void The_trackers_key_takes_up_the_fight_in_a_copy()
    {
        using var game = Enter(Cave, new() { Quest = 10, Level = 20 });
        Assert.True(AutoPlay.IsOff);

        game.Press(Key.E);

        game.RunUntil(() => !AutoPlay.IsOff, 2);
    }

    [Fact]
    public void The_barrier_holds_until_its_room_is_clear_and_the_cave_can_be_left_midway()
    {
        using var game = Enter(Cave, new() { Quest = 10, Level = 20 });
        // The way leads to x = -200, but the hero must come to a halt between -188 and -184, at
        // least 12 short of it.
        game.Body.TrackPosition = new(-200, 0, 236);
        AppFacade.Instance.SendNotification("AI", MasterAIType.TRACK_TARGET, "StartMasterAI");
        game.RunUntil(() => AutoPlay.IsOff, 15);
        Assert.InRange(game.Position.X, -188, -184);

        game.Click("Hud", "CopyBoard/Board/Leave");
        game.WaitFor("DialogPanel");
        game.Press(Key.Enter);
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID != Cave && game.IsInPlay);
        // Leaving midway counts as neither victory nor defeat.
        Assert.Null(game.Verdict);
    }

    [Fact]
    public void The_minimap_leads_to_each_room_of_the_cave_until_its_foes_are_in_sight_and_back_to_those_left_behind()
    {
        using var game = Enter(Cave, new() { Quest = 10, Level = 20 });
        Assert.True(IsMarked());

        game.Press(Key.G);
        game.RunUntil(() => Foes().Any(), 15);
        game.Settle();
        Assert.False(IsMarked());

        // Whoever has fallen rises far from them.
        game.Put(-217, 221);
        game.RunUntil(IsMarked, 1);

        Foes().ToList().ForEach(foe => game.Server.World.Fights.Wounds.Kill(foe, game.OnServer));
        game.RunUntil(() => ProxyUtil.MapProxy!.WaveID == 2, 10);
        game.RunUntil(IsMarked, 5);

        IEnumerable<Server.Monster> Foes() => game.OnServer.Room.Objects.OfType<Server.Monster>();

        static bool IsMarked() => Game.Widget("Hud", "Minimap/Story/Mark1").ActiveSelf;
    }

    /// <summary>The rows of the Ferryman's open list.</summary>
    private static Node[] Trips() => [.. Game.Widget("Ferry", "Window/List").Transform.Children.ToArray().Select(row => row.Node).Where(row => row.ActiveSelf)];

    /// <summary>
    /// Matches the name shown in the row with the one in the server's table. Single throws unless
    /// exactly one row fits, so the list must be open.
    /// </summary>
    private static Node Trip(Game game, int copy) =>
        Trips().Single(row => row.FindChild("Name")!.GetComponent<Engine.Ui.Text>()!.Value == game.Server.World.Content.Row<CopyMetaData>(copy).name);

    /// <summary>
    /// Founds the guild before going, as some copies demand one. The caller owns the Game and has
    /// to dispose of it.
    /// </summary>
    private static Game Enter(int copy, HeroSetup hero)
    {
        var game = new Game(hero);
        game.Server.World.Factions.Found(game.OnServer, "Reeds");
        game.Go(copy);
        game.Settle();
        return game;
    }

    private static bool Heal(Game game) => (game.OnServer.Health = game.OnServer.MaxHealth) > 0;

    private static void TakeAHerb(Game game)
    {
        // MinBy gives null when no herb is left, and then nothing happens. Otherwise the hero is
        // led to the nearest one, and the end of auto-play tells that the walk is over before F is
        // pressed.
        if (game.OnServer.Room.Objects.OfType<Server.Gatherable>().MinBy(game.OnServer.DistanceTo) is { } herb)
        {
            game.Body.TrackPosition = herb.Position;
            AppFacade.Instance.SendNotification("AI", MasterAIType.TRACK_TARGET, "StartMasterAI");
            game.RunUntil(() => AutoPlay.IsOff, 15);
            game.Press(Key.F);
            game.Run(2.5f);
        }
    }

    private static void AssertBackInTown(Game game)
    {
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID == 1 && game.IsInPlay, 40);
        game.Settle();
        var before = game.Position;
        // Moving more than 0.5 by key shows that the hero is alive and also obeys the player
        // again.
        game.Hold(Key.S, 0.5f);
        Assert.True(game.DistanceTo(before) > 0.5f && !game.OnServer.IsDead);
    }
}
