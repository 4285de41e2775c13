/*
 * Plays the story from end to end and in pieces, with mishaps, friends, robbers and lost links in
 * between, and checks that it goes on and gives its gifts and cutscenes once. Long stretches are
 * played by a Newcomer, who clicks and answers like a player; short ones press the keys directly
 * and watch the screen. The state is set up and checked on the server, which runs in the same game
 * object, while sentences, cutscenes and auto-play are read from the client. Meet, PutBeside and
 * Strike serve several tests: they strike with a mishap at a chosen moment, or bring a monster
 * close and let it hit.
 */
using Client.Ai;
using Client.Entities;
using Client.Resources;
using Engine.Interaction;
using Engine.Platform;
using Engine.Ui;
using message;
using Play.Tests.Ai;

namespace Play.Tests;

public sealed class StoryTests
{
    /// <summary>
    /// The quest number of a hero whose story is over. Tests also start with it when the story is
    /// to keep out of the way.
    /// </summary>
    private const int TheEnd = 0;
    private const int Wings = 5003;
    private const int Turtle = 105;
    private const int Robber = 112;

    /// <summary>
    /// The quests in the order in which they are played, which is not that of their numbers: 28
    /// follows 2, and 25 comes between 16 and 17.
    /// </summary>
    private static readonly int[] Chain = [1, 2, 28, 3, 4, 5, 12, 6, 13, 14, 15, 16, 25, 17, 26, 7, 18, 19, 20, 21, 24, 22, 8, 23, 9, 27, 10, 11];

    [Fact]
    public void A_new_hero_leaves_the_tutorial_and_plays_the_whole_story_by_the_tracker_alone()
    {
        using var game = new Game(new HeroSetup { Quest = 1 });
        var player = new Newcomer(game);

        while (player.Quest != TheEnd)
        {
            player.Finish(player.Quest, atMostSeconds: 400);
        }

        // One comparison finds a quest that is missing, done twice or out of order.
        Assert.Equal(Chain, game.Heard.OfType<S2C_CompleteQuest>().Select(done => (int)done.questID));
        Assert.InRange(player.Hero.Level, 9, 11);
        // An item that the hero does not have gives null here and fails like one that is not worn.
        Assert.All([1102, 2102, 3002, 4002, 5001, 5101], id => Assert.True(player.Hero.FindItem(id)?.IsWorn, $"{id} is not worn."));

        game.RunUntil(() => ProxyUtil.CutsceneProxy!.Cutscene?.Name.StartsWith("LampsComeHome") == true, 3);
        // While the last cutscene runs, the tracker must not yet say that the story is over.
        Assert.False(Game.Reads(Game.Sentence("tracker.over.name")));
        game.RunUntil(() => ProxyUtil.CutsceneProxy!.Cutscene is null);
        game.WaitToRead("tracker.over.name");
        // The cutscene has to give the picture back to the main camera.
        Assert.True(ManagerUtil.CameraManager!.MainCamera!.Enabled);
    }

    [Fact]
    public void The_story_goes_on_after_a_mishap_in_a_talk_at_a_herb_and_at_the_pond()
    {
        using var game = new Game(new HeroSetup { Quest = 3, At = (-190, 214) });
        var player = new Newcomer(game);
        void Interrupt(Func<bool> moment, Mishap mishap) => Meet(game, player, moment, mishap);

        Interrupt(() => Game.Shows("TalkPanel"), Mishap.LostLink);
        // The old talk must be gone first, or the next interruption would meet its remains and not
        // a new one.
        game.RunUntil(() => !Game.Shows("TalkPanel"));
        Assert.True(ManagerUtil.CameraManager!.MainCamera!.Enabled);
        Interrupt(() => Game.Shows("TalkPanel"), Mishap.Death);
        player.Finish(3);
        player.Finish(4);
        Interrupt(() => Game.Reads(Game.Sentence("gather.busy")), Mishap.LostLink);
        player.Finish(5);
        player.Finish(12);
        Interrupt(() => Game.Reads(Game.Sentence("gather.lamp")), Mishap.LogOut);
        player.Finish(6);

        // The mishaps must neither lose a gift nor give it twice, and nothing of 7002 may be left
        // over.
        Assert.All([1101, 4001], id => Assert.Equal(1, player.Hero.FindItem(id)?.Count));
        Assert.Null(player.Hero.FindItem(7002));
    }

    [Fact]
    public void The_cart_reaches_the_shrine_after_mishaps_on_the_road_and_in_a_fight_for_it()
    {
        using var game = new Game(new HeroSetup { Quest = 7 });
        var player = new Newcomer(game);
        // Asks the client and not the server, as the mishap is to strike when the player can see
        // the cart.
        bool SeesCart() => ProxyUtil.MonsterProxy!.GetEscortTarget() is not null;

        Meet(game, player, SeesCart, Mishap.ServerRestart);
        // The same cart one map farther on, so the death falls in the second part of the way.
        Meet(game, player, () => game.OnServer.Room.Copy.ID == 2 && SeesCart(), Mishap.Death);
        player.Finish(7);
        // Some of the fight is already counted when the server restarts.
        Meet(game, player, () => player.Hero.Quest.Progress > 0, Mishap.ServerRestart);
        player.Finish(18);
        Meet(game, player, SeesCart, Mishap.LostLink);
        // Plays through 19, 20 and 21 without asking for them one by one.
        player.PlayUntil(() => player.Quest == 24);

        // The ox goes home by himself.
        game.Run(1);
        Assert.DoesNotContain(game.OnServer.Room.Objects, thing => thing is Server.Cart);
        var ox = game.OnServer.Room.Objects.OfType<Server.HomewardCart>().Single();
        // The hero stands still, so the growing distance shows that the ox walks by himself.
        game.RunUntil(() => ox.DistanceTo(game.OnServer) > 20);
        game.RunUntil(() => !ox.IsPresent, 90);
    }

    [Fact]
    public void A_cart_that_is_met_anew_after_a_fight_for_it_rolls_on()
    {
        using var game = new Game(new HeroSetup { Quest = 7 });
        var player = new Newcomer(game);
        player.Finish(7);
        player.Finish(18);

        game.Press(Key.M);
        game.WaitFor("BigMapPanel");
        // Moves the hero to the second line of the same map, away from the cart that the fight was
        // about.
        game.Click("BigMap", "Window/Side/Line2");
        game.RunUntil(() => game.OnServer.Room.Line == 2 && game.IsInPlay);
        // A minute in place of the usual three: a cart that stood still would use it up.
        player.Finish(19, 60);
    }

    [Fact]
    public void Whoever_leaves_a_trip_that_the_story_asks_for_stays_out()
    {
        using var game = new Game(new HeroSetup { Quest = 17 });
        var player = new Newcomer(game);
        // The story itself leads the hero into 1201; the test then leaves against its will.
        player.PlayUntil(() => game.IsInPlay && game.OnServer.Room.Copy.ID == 1201);
        game.Run(2);
        game.Click("Hud", "CopyBoard/Board/Leave");
        game.WaitFor("DialogPanel");
        game.Press(Key.Enter);
        game.RunUntil(() => game.OnServer.Room.Copy.ID == 1 && game.IsInPlay);
        // Time enough for auto-play to lead the hero back in, if it were still on.
        game.Run(3);
        Assert.Equal((1, true), (game.OnServer.Room.Copy.ID, Ai.AutoPlay.IsOff));
    }

    [Fact]
    public void A_cart_goes_over_three_maps_and_its_one_end_leaves_the_hero_his_own_master()
    {
        using var game = new Game(new HeroSetup { Quest = 7, Level = 20 });
        var player = new Newcomer(game);
        var (content, goal) = (game.Server.World.Content, new Vector3(-212, 0.5f, 137));
        // The route is written to the server's content and to the client's own table in one
        // assignment, since both sides read it.
        content.Global.yaBiaoLuJling![0] = MetaDataManager.Instance.GetGlobalParamMetaData()!.yaBiaoLuJling![0] = "1#2#3";
        var quest = content.Row<QuestMetaData>(7);
        (quest.copy, quest.at) = (3, [(int)goal.X, (int)goal.Z]);
        // The old goal is cleared before the client is told the new one, which lies on map 3 at
        // the same x and z as in the quest's row.
        ProxyUtil.EscortProxy!.EscortDst = null;
        Util.SendNotification("Escort", $"7|1|3|{goal.X}|{goal.Z}|3", "UpdateEscortDst");

        List<int> maps = [];
        // The condition is asked many times on each map, so a map is noted only when it is new.
        // The list thus keeps the order of the first visits.
        player.PlayUntil(() =>
        {
            if (game.IsInPlay && ProxyUtil.MonsterProxy!.GetEscortTarget() is not null && !maps.Contains(game.OnServer.Room.Copy.ID))
            {
                maps.Add(game.OnServer.Room.Copy.ID);
            }

            return game.Heard.OfType<S2C_EndEscort>().Any();
        }, 400);

        Assert.Equal([1, 2, 3], maps);
        // Three maps, but a single end: a report at each change of map would show here.
        Assert.Single(game.Sent.OfType<C2S_EndEscort>());
        Assert.Equal(PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
    }

    [Theory]
    [InlineData(7, true)]
    [InlineData(19, false)]
    public void Who_brings_a_cart_to_where_a_friend_stands_already_halts_beside_them(int quest, bool rides)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Copy = 2, At = (-147, 238) });
        var friend = game.Join(new HeroSetup { Name = "Lan", Quest = 0, Copy = 2 });
        var goal = Server.Quests.PointOf(game.Server.World.Content.Row<QuestMetaData>(quest).at);
        // The friend is put on the very goal, at the height of the ground there.
        game.Server.World.Travel.Warp(friend.Player, new(friend.Player.Room.OnGround(goal, radius: 5)!.Value, 0));

        new Newcomer(game).Finish(quest);

        game.Run(1);
        Assert.Equal(rides, game.Body.PlayerBasicInfo!.IsRiding);
        // Nearer than 1 the hero would stand in the friend; farther than 3 the halt would not be
        // beside them.
        Assert.InRange(game.DistanceTo(friend.Player.Position), 1, 3);
    }

    [Fact]
    public void Who_asks_for_the_cart_where_it_is_about_to_appear_goes_with_it()
    {
        using var game = new Game(new HeroSetup { Quest = 19, Copy = 2, At = (-146, 232) });
        // Pressed at once, without waiting for the cart to be seen.
        game.Press(Key.E);
        game.RunUntil(() => game.OnServer.Hero.Quest.Id != 19);
    }

    [Fact]
    public void Who_asks_for_the_cart_while_the_news_of_its_arrival_is_on_the_way_is_not_told_off()
    {
        using var game = new Game(new HeroSetup { Quest = 19, Copy = 2, At = (-146, 232) });
        // With the delay set before the key, the client acts on news that is 0.2 s old.
        game.Delay = 0.2f;
        game.Press(Key.E);
        game.RunUntil(() => game.OnServer.Hero.Quest.Id != 19);
        game.Press(Key.E);
        game.Run(1);
        // The second request shows that the second press did ask for a cart, so the missing
        // refusal on the screen means something.
        Assert.Equal(2, game.Sent.OfType<C2S_StartEscort>().Count());
        Assert.False(Game.Reads(Game.Sentence("problem.NoSuchQuest")));
    }

    [Fact]
    public void Who_has_been_transformed_on_the_carts_road_is_on_the_way_again_and_drinks_in_need()
    {
        const int Potion = 6001;
        using var game = new Game(new HeroSetup { Quest = 19, Copy = 2, At = (-146, 232) });
        // The count after the gift is the mark to fall below later on.
        int potions = game.Server.World.Inventory.Give(game.OnServer, game.Server.World.Content.Row<ItemMetaData>(Potion), 1).Count;
        game.Press(Key.E);
        game.WaitToRead("tracker.going");
        Server.Rage.Add(game.OnServer, 100);
        game.Run(0.3f);
        game.Press(Key.R);
        // The transformation takes the hero off the way. No key is pressed after this, so the
        // tracker's next word must come from the hero's going on unasked.
        game.WaitToRead("tracker.go");

        game.WaitToRead("tracker.going");
        // The change is chosen to leave a quarter of the health: with 400 at most and 380 left it
        // is 100 - 380 = -280.
        Server.Wounds.Change(game.OnServer, (game.OnServer.MaxHealth / 4) - game.OnServer.Health, game.OnServer, new());
        // Once the last potion is drunk the item is gone, which counts as 0.
        game.RunUntil(() => (game.OnServer.Hero.FindItem(Potion)?.Count ?? 0) < potions, 2);
    }

    [Fact]
    public void Robbers_who_are_left_alone_break_the_cart_open_and_come_again()
    {
        List<string> refusals = [];
        // The server notes its refusals in the list, so the test can see whether it turned down
        // anything the client sent.
        using var game = new Game(new HeroSetup { Quest = 18, Copy = 2, At = (-147, 238) }, server: options => options with { NoteRefusal = refusals.Add });
        game.RunUntil(() => game.OnServer.Room.Objects.OfType<Server.Monster>().Any(monster => monster.Mind is { Booty: not null }));
        var cart = game.OnServer.Room.Objects.OfType<Server.Cart>().Single();
        // The cart waits close to the quest's point, but not on it.
        Assert.InRange((cart.Position - Server.Quests.PointOf(game.Server.World.Content.Row<QuestMetaData>(18).at)).Flat.Length(), 3, 5);
        var robber = game.OnServer.Room.Objects.OfType<Server.Monster>().First(monster => monster.Mind is { Booty: not null });
        // The robber is drawn into a fight with the hero before he is killed, and the kill then
        // counts for the quest.
        robber.Provoke(game.OnServer, Server.Reaction.None);
        game.Server.World.Fights.Wounds.Kill(robber, game.OnServer);
        Assert.Equal(1, game.OnServer.Hero.Quest.Progress);

        // The hero stands by the cart and does nothing, which leaves the robbers free to break it
        // open.
        game.Put(cart.Position.X, cart.Position.Z);
        game.RunUntil(() => cart.Health < cart.MaxHealth / 2, 60);
        game.WaitToRead("guide.road.lost");
        // The loss sets both back to the start: the one kill no longer counts, and the cart is
        // whole again.
        Assert.Equal((0, cart.MaxHealth), (game.OnServer.Hero.Quest.Progress, cart.Health));
        // Reports of damage were sent, so the empty list of refusals is no accident of silence.
        Assert.True(game.Sent.OfType<C2S_SkillDamageInfo>().Any());
        Assert.Empty(refusals);

        var player = new Newcomer(game);
        player.Finish(18);
        player.Finish(19);
        // The same cart went on after the loss; no second one took its place.
        Assert.Equal(cart.Id, game.OnServer.Room.Objects.OfType<Server.Cart>().Single().Id);
    }

    [Fact]
    public void The_crane_speaks_of_the_carts_road_only_beside_the_cart()
    {
        using var game = new Game(new HeroSetup { Quest = 19, Copy = 2, At = (-147, 238), Level = 8 });
        // Before the key is pressed the quest alone, even near the cart, is no reason to speak.
        StaySilent();
        game.Press(Key.E);
        game.WaitToRead("guide.road.3");
        foreach (int elsewhere in (int[])[1, 1702, 1101])
        {
            game.Go(elsewhere);
            StaySilent();
        }

        void StaySilent()
        {
            for (int second = 0; second < 12; second++)
            {
                game.Run(1);
                // Looks for the bare key as well as for the four sentences, so words that came out
                // untranslated would be found too.
                Assert.DoesNotContain("guide.road", Game.Screen());
                Assert.DoesNotContain([1, 2, 3, 4], stretch => Game.Reads(Game.Sentence($"guide.road.{stretch}")));
            }
        }
    }

    [Theory]
    [InlineData(8, 1, 2)]
    [InlineData(10, 2, 3)]
    [InlineData(11, 3, 2)]
    public void Where_the_story_is_maps_away_both_maps_mark_the_portal_on_the_way(int quest, int copy, int next)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Copy = copy, Level = 9 });
        game.Press(Key.M);
        game.WaitFor("BigMapPanel");

        // The portal is taken from the room's own data. From map 2 with the story on 3, for
        // instance, it is the one point that leads to 3.
        var portal = game.OnServer.Room.Wave.transferpoints!.Single(way => way.mapOrWaveID == next).position.ToVector3();
        var map = UiRect.Of(Game.Widget("BigMap", "Window/Map"));
        var mark = UiRect.Of(Game.Widget("BigMap", "Window/Map/Story/Mark1"));
        // The capture map's coordinates are brought to the width of the map shown: 540 of 1080
        // lands at 300 on a map 600 wide.
        Assert.InRange(Vector2.Distance(mark.Position, CameraUtil.GetPositionInCaptureMap(portal.X, portal.Y, portal.Z) / 1080 * map.Width), 0, 1);
        Assert.True(Game.Widget("Hud", "Minimap/Story/Mark1").ActiveSelf);
    }

    [Fact]
    public void The_story_speaks_when_a_fight_is_over_and_then_presents_its_gift_once()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = 2, At = (-202, 226), Level = 20 });
        var frogs = game.OnServer.Room.Objects.OfType<Server.Monster>().Where(monster => monster.RowId == 101).ToList();
        string words = game.Server.World.Content.Row<QuestMetaData>(4).ending![0];
        game.CutLink();
        // Given while the link is cut, so the client has to learn of the wings after it is back.
        game.Server.World.Inventory.Reward(game.OnServer, new() { [Wings] = 1 });
        game.Run(1);
        game.AwaitPlay();
        frogs.ForEach(frog => frog.Provoke(game.OnServer, Server.Reaction.None));
        // The first lost health shows that the fight is really on.
        game.RunUntil(() => game.OnServer.Health < game.OnServer.MaxHealth);

        // The kills are counted without a frog falling, so the quest ends in the midst of the
        // fight.
        for (int kill = 0; kill < 5; kill++)
        {
            game.Server.World.Quests.Count(game.OnServer, QuestGoal.Kill, 101);
        }

        game.Run(4);
        // The story has gone on to 5, but words and gift must wait while the frogs are still
        // fighting.
        Assert.Equal((5, false, false), (game.OnServer.Hero.Quest.Id, Game.Reads(words), PresentsGift()));
        frogs.ForEach(frog => game.Server.World.Fights.Wounds.Kill(frog, game.OnServer));
        game.RunUntil(() => Game.Reads(words), 3);
        // Words first, gift afterwards: the two may not come together.
        Assert.False(PresentsGift());

        game.RunUntil(PresentsGift, 6);
        Assert.True(Game.Reads(game.Server.World.Content.Row<ItemMetaData>(Wings).name!));
        game.RunUntil(() => !PresentsGift(), 6);
        // A change of map must not bring the gift up again.
        game.Go(1);
        for (int second = 0; second < 12; second++)
        {
            game.Run(1);
            Assert.False(PresentsGift());
        }

        static bool PresentsGift() => Game.Widget("Hud", "Banners/Gift").GetComponent<Engine.Ui.Group>()!.Alpha > 0;
    }

    [Fact]
    public void Walking_away_or_a_hunt_ends_the_gathering_and_the_herb_can_be_taken_afterwards()
    {
        using var game = new Game(new HeroSetup { Quest = 5, Copy = 2, At = (-207, 229) });
        game.WaitToRead("hud.gather");
        game.Run(1);

        game.Press(Key.F);
        game.WaitToRead("gather.busy");
        // The hunt begins during the work and must break it off.
        game.Press(Key.G);
        game.Run(0.1f);
        Assert.False(Game.Reads(Game.Sentence("gather.busy")));

        // Ends the hunt, and the hero is put back, as it may have led away from the herb.
        game.Press(Key.G);
        game.Put(-207, 229);
        game.WaitToRead("hud.gather");
        game.Press(Key.F);
        game.WaitToRead("gather.busy");
        game.Hold(Key.A, 0.15f);
        game.Run(2);
        Assert.False(Game.Reads(Game.Sentence("gather.busy")));
        // Neither broken attempt may count, though two seconds have passed since the last.
        Assert.Equal(0, game.OnServer.Hero.Quest.Progress);

        game.Press(Key.F);
        game.RunUntil(() => Game.Reads("1 / 3"), 4);
        // Gathering by hand must not have switched on auto-play.
        Assert.Equal(PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
    }

    [Fact]
    public void Who_gathers_on_the_way_elsewhere_or_in_a_run_to_a_foe_stays_for_it()
    {
        using var game = new Game(new HeroSetup { Quest = 5, Copy = 2, At = (-207, 229) });
        game.WaitToRead("hud.gather");
        // A way of 12 leaves enough of it for the key to fall while the hero is still walking.
        AppFacade.Instance.SendNotification("Master", game.Body.Transform.Position - Vector3.Forward * 12, "GoToAssignedPos");
        GatherOnTheWay(PlayerState.MOVE, "1 / 3");

        game.Put(-211, 231);
        game.WaitToRead("hud.gather");
        game.Press(Key.J);
        GatherOnTheWay(PlayerState.MOVE_TO_ATTACK, "2 / 3");

        // The state is checked just before the key, so a hero who had already arrived, or had not
        // set out, would not pass for one on the way.
        void GatherOnTheWay(PlayerState way, string progress)
        {
            game.Run(0.1f);
            Assert.True(ProxyUtil.MasterProxy!.MasterCtrl!.IsCurState(way));
            game.Press(Key.F);
            game.RunUntil(() => Game.Reads(progress), 4);
        }
    }

    [Fact]
    public void Who_finds_that_somebody_else_has_just_taken_the_herb_takes_another()
    {
        using var game = new Game(new HeroSetup { Quest = 5, Copy = 2, At = (-204, 225) });
        game.Press(Key.E);
        // Waits until a herb is chosen and near, but not yet taken.
        game.RunUntil(() => game.Body.GatherTargetGO is { } herb && game.DistanceTo(herb.Transform.Position) < 3);
        var taken = ProxyUtil.GatherProxy!.GetGather(game.Body.GatherTargetGO)!;
        // Takes the herb away on the server alone; the client finds out as it would if another
        // player had been quicker.
        game.OnServer.Room.Remove(game.OnServer.Room.Find<Server.Gatherable>(taken.ObjID)!);

        game.RunUntil(() => game.OnServer.Hero.Quest.Progress > 0, 20);
    }

    [Theory]
    [InlineData(5, 20, "tracker.going")]
    [InlineData(5, 1, "gather.busy")]
    [InlineData(6, 1, "gather.lamp")]
    public void Who_is_struck_on_the_way_or_at_work_fights_first_and_then_goes_on(int quest, float metres, string moment)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Copy = 2 });
        var place = game.Server.World.Content.Row<QuestMetaData>(quest).at!;
        // The distance decides the moment: at 20 the hero is still on the way when struck, at 1
        // already at work.
        game.Put(place[0] + metres, place[1]);
        var robber = PutBeside(game, Robber);
        game.Press(Key.E);
        game.RunUntil(() => Game.Reads(Game.Sentence(moment)));
        Strike(game, robber);

        game.RunUntil(() => Game.Reads(Game.Sentence("tracker.fighting")), 2);
        game.RunUntil(() => robber.IsDead, 15);
        // The fight must leave both the quest and auto-play as they were, for no key is pressed
        // again before the quest ends.
        Assert.Equal((quest, false), (game.OnServer.Hero.Quest.Id, AutoPlay.IsOff));
        game.RunUntil(() => game.OnServer.Hero.Quest.Id != quest);
    }

    [Fact]
    public void Who_is_struck_as_they_set_out_on_a_long_way_fights_on_foot_and_then_rides()
    {
        using var game = new Game(new HeroSetup { Quest = 15, Copy = 2, At = (-202, 226) });
        var robber = PutBeside(game, Robber);
        game.Press(Key.E);
        Strike(game, robber);
        // Ends with whichever comes first, and the next line tells which it was: a hero who
        // mounted before the robber fell fails.
        game.RunUntil(() => robber.IsDead || game.Body.PlayerBasicInfo!.IsRiding);
        Assert.True(robber.IsDead);
        game.RunUntil(() => game.Body.PlayerBasicInfo!.IsRiding, 10);
    }

    [Fact]
    public void Who_has_struck_the_hero_long_ago_is_passed_by_in_peace()
    {
        using var game = new Game(new HeroSetup { Quest = 14, Copy = 2, At = (-190, 196) });
        var turtle = PutBeside(game, Turtle);
        Strike(game, turtle);
        // Long enough for the blow to be forgotten before the hero sets out.
        game.Run(8);
        game.Press(Key.E);
        game.RunUntil(() => game.DistanceTo(turtle.Position) > 12, 5);

        // An unhurt turtle shows that the hero went past without fighting.
        Assert.Equal(turtle.MaxHealth, turtle.Health);
    }

    [Theory]
    [InlineData(6, "DeerWatches")]
    [InlineData(25, "FoxReads")]
    [InlineData(17, "HillGlows")]
    public void A_steps_cutscene_outlives_a_lost_link_and_its_words_follow(int quest, string cutscene)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Level = 20 });
        var player = new Newcomer(game);
        bool IsSeen() => ProxyUtil.CutsceneProxy!.Cutscene is not null;

        // The cutscene belongs to the end of the quest, so the quest has already changed when the
        // link is cut.
        player.PlayUntil(() => player.Quest != quest && IsSeen());
        Assert.StartsWith(cutscene, ProxyUtil.CutsceneProxy!.Cutscene!.Name);
        game.CutLink();
        game.RunUntil(() => !IsSeen(), 20);

        // The words of the finished quest are still owed after the cutscene, in spite of the new
        // link.
        game.RunUntil(() => Game.Reads(game.Server.World.Content.Row<QuestMetaData>(quest).ending![0]), 5);
        player.Finish(player.Quest);
    }

    [Theory]
    [InlineData(25, "FoxReads")]
    [InlineData(11, "LampsComeHome")]
    public void A_cutscene_that_still_waits_for_a_window_to_close_when_the_player_leaves_comes_once_after_the_next_login(int quest, string cutscene)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Level = 20 });
        var player = new Newcomer(game);
        player.Finish(quest);
        // Finish returns in the frame in which the quest changes, so the player leaves before the
        // cutscene has begun.
        player.Suffer(Mishap.LogOut);

        // As on another machine.
        Preferences.Open(Path.Combine(Folders.Persistent, "Another"));
        // The client's preferences are now empty of what it noted before, so what is still to be
        // shown cannot come from there.
        game.Enter(player.Hero.Name);
        game.RunUntil(IsSeen, 5);

        // Logging out waits until the cutscene is over, since Escape does nothing during it. The
        // next login is therefore one after it was seen.
        player.Suffer(Mishap.LogOut);
        game.Enter(player.Hero.Name);
        for (int second = 0; second < 6; second++)
        {
            game.Run(1);
            Assert.False(IsSeen());
        }

        bool IsSeen() => ProxyUtil.CutsceneProxy!.Cutscene?.Name.StartsWith(cutscene) == true;
    }

    [Theory]
    [InlineData(25, "FoxReads")]
    [InlineData(11, "LampsComeHome")]
    public void A_cutscene_in_the_midst_of_which_the_game_ends_begins_anew_until_it_has_been_seen(int quest, string cutscene)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Level = 20 });
        var player = new Newcomer(game);
        player.PlayUntil(() => player.Quest != quest && IsSeen());
        // Two seconds are too short to see it through, so after each of the two new starts it must
        // begin again.
        for (int times = 2; times > 0; times--)
        {
            game.Run(2);
            game.StartAnew();
            game.Enter(player.Hero.Name);
            game.RunUntil(IsSeen, 10);
        }

        game.RunUntil(() => !IsSeen(), 60);
        // A moment for the end of the third showing to be noted before the game ends again.
        game.Run(1);
        game.StartAnew();
        game.Enter(player.Hero.Name);
        for (int second = 0; second < 10; second++)
        {
            game.Run(1);
            Assert.False(IsSeen());
        }

        bool IsSeen() => ProxyUtil.CutsceneProxy!.Cutscene?.Name.StartsWith(cutscene) == true;
    }

    /// <summary>
    /// Plays up to a moment and brings about the mishap there. The quest is noted before playing,
    /// so the moment has to come within the present quest, and neither the way to it nor the mishap
    /// may change the quest. The moment is asked only while the hero is in play.
    /// </summary>
    private static void Meet(Game game, Newcomer player, Func<bool> moment, Mishap mishap)
    {
        int quest = player.Quest;
        player.PlayUntil(() => game.IsInPlay && moment());
        player.Suffer(mishap);
        Assert.Equal(quest, player.Quest);
    }

    /// <summary>
    /// Spawns the monster on the server 1.5 beside the hero, on the ground there, and returns once
    /// the client knows it too. Strike needs that, as its message names the monster by its number.
    /// </summary>
    private static Server.Monster PutBeside(Game game, int row)
    {
        var (room, place) = (game.OnServer.Room, game.OnServer.Position + new Vector3(1.5f, 0, 0));
        var monster = Server.Spawner.Spawn(room, game.Server.World.Content.Row<MonsterMetaData>(row), new(room.OnGround(place, radius: 5)!.Value, 0));
        game.RunUntil(() => ProxyUtil.MonsterProxy!.GetMonster(monster.Id, false) is not null);
        return monster;
    }

    /// <summary>
    /// The blow is told to the client alone, as if the server had sent it. The hero's health on the
    /// server stays as it was, so this tests how the client answers a blow and not the damage.
    /// </summary>
    private static void Strike(Game game, Server.Monster monster) =>
        game.Receive(new S2C_RoleHPChange { objectId = monster.Id, targetId = game.OnServer.Id, skillOrBuff = true, blood = -1, curHp = 1000 });
}
