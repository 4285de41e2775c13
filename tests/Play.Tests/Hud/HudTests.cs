/*
 * Plays the HUD and its windows the way a player would, against a client and a server that run
 * together inside the test. A test builds its own Game, sends keys, clicks or messages, lets game
 * time pass with Run, Settle or a wait for some text, panel or condition, and then checks widgets,
 * the messages collected in game.Sent, or the state on the server. Widget, Shows, Reads, Sentence
 * and Screen are static members of Fixtures.Game, and the client's proxies and Lua state are
 * static as well, so they are used only once a Game exists. Sent keeps growing until it is
 * cleared, so a test that counts messages has to know what went out before.
 */
using Client.Ai;
using Engine.Interaction;
using Engine.Ui;
using message;
using static Fixtures.Game;

namespace Play.Tests.Hud;

/// <summary>The HUD and its windows, by keys and pointer.</summary>
public sealed class HudTests
{
    /// <summary>
    /// The first four are copy ids, as HeroSetup.Copy and game.Go take them and Room.Copy.ID gives
    /// them back.
    /// </summary>
    private const int Town = 1;
    private const int Valley = 2;
    private const int NightValley = 3;
    private const int PracticeYard = 1101;
    /// <summary>
    /// An NPC id, which has nothing to do with the copy of the same number.
    /// </summary>
    private const int Smith = 3;
    private const int Stun = 8;

    [Fact]
    public void A_window_that_is_asked_for_twice_while_it_loads_opens_once_and_gives_the_keys_back()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        // No time passes between the two requests, so the second arrives while the first panel is
        // still loading. One Escape must then be enough for B to reach the bag; a second panel
        // left open would still hold the keys.
        for (int time = 0; time < 2; time++)
        {
            AppFacade.Instance.SendNotificationToLua("Npc", "6", "ClickFunctionNpc");
        }

        game.WaitFor("FerryPanel");
        game.Press(Key.Escape);
        game.Settle();
        game.Press(Key.B);
        game.WaitFor("BagPanel");
    }

    [Fact]
    public void A_click_on_the_trackers_hint_or_its_key_sends_the_hero_on_their_way()
    {
        using var game = new Game(new HeroSetup { Quest = 2 });
        foreach (string words in new[] { Sentence("tracker.go"), "E" })
        {
            game.WaitToRead("tracker.go");
            // The first pass clicks the hint itself, the second the label of its key. Single also
            // fails if the words stand in the tracker twice.
            game.Click(Widget("Hud", "Tracker").GetComponentsInChildren<Text>().Single(text => text.Value == words).Node);
            game.WaitToRead("tracker.going");
            // Steering by hand ends the walk, which brings the hint back for the next pass.
            game.Hold(Key.S, 0.2f);
        }
    }

    [Fact]
    public void A_key_presses_its_button_unless_that_is_locked_cooling_or_covered()
    {
        using var game = new Game(new HeroSetup { Level = 1 });
        game.Run(2);

        // Tab must not give the focus to a button that Space would then press.
        Assert.Equal([0, 1, 0, 0, 1], CastsBy(Key.Digit2, Key.Digit1, Key.Digit1, Key.Tab, Key.Space));
        // None of the keys above may have opened a window on the side.
        Assert.False(Shows("BagPanel") || Shows("BigMapPanel"));

        // The locked button's key says why, and says it once. That one is cooling down can be seen.
        var tooltip = Widget("Hud", "Tooltip").GetComponent<Group>()!;
        // The skill that was cast above is still cooling, so its key must leave the tooltip
        // hidden.
        game.Press(Key.Digit1);
        game.Settle();
        Assert.Equal(0, tooltip.Alpha);
        game.Press(Key.Digit2);
        game.WaitToRead("skill.locked", "2");
        // The second press comes while the tooltip is up and must find it still at full alpha; one
        // that began again from 0 would fail here.
        game.Press(Key.Digit2);
        Assert.Equal(1, tooltip.Alpha);
        game.Run(1);

        // The level changes on the server, so the test waits until the HUD shows it. From here on
        // Digit2 is unlocked, and only the open map can explain that it casts nothing.
        game.Server.World.Levels.Set(game.OnServer, 2);
        game.WaitToRead("hud.level", "2");
        game.Press(Key.M);
        game.WaitFor("BigMapPanel");
        var place = game.Body.Transform.Position;
        game.Hold(Key.W, 0.5f);
        Assert.Equal([0], CastsBy(Key.Digit2));
        Assert.Equal(place, game.Body.Transform.Position);

        // The bag takes the map's place, and its own key closes it again. With nothing left on
        // top, the same Digit2 casts.
        game.Press(Key.B);
        game.WaitFor("BagPanel");
        Assert.False(Shows("BigMapPanel"));
        game.Press(Key.B);
        game.Settle();
        Assert.Equal([1], CastsBy(Key.Digit2));

        // A held key plays the whole combo, but only against somebody.
        var row = Engine.Content.Copier.Clone(game.Server.World.Content.Row<MonsterMetaData>(102));
        (row.Type, row.speed, row.attackID, row.Skill, row.cs_hp) = (2, 0, 0, [], 1_000_000);
        // The row is a clone, so the changes stay out of the content that the server shares.
        // Without speed, attack or skills, and with a million health, the monster stands two units
        // in front of the hero and outlives the three seconds of blows.
        Server.Spawner.Spawn(game.OnServer.Room, row, new(game.OnServer.Room.OnGround(game.Body.Transform.TransformPoint(new(0, 0, 2)))!.Value, 0));
        game.Settle();
        game.Sent.Clear();
        game.Hold(Key.RightMouse, 3);
        // Counts different skills, not casts, so a combo that starts over within the three seconds
        // still gives 3.
        Assert.Equal(3, game.Sent.OfType<C2S_CastSkill>().DistinctBy(cast => cast.skillId).Count());

        // Presses the keys one after another and counts the casts sent within 1.6 seconds of each.
        // Cooldowns carry over from key to key, so the order matters: in the first call Digit2 is
        // locked (0), Digit1 casts (1), Digit1 again is cooling (0), Tab does nothing (0) and
        // Space casts (1).
        int[] CastsBy(params Key[] keys) => Array.ConvertAll(keys, key =>
        {
            game.Sent.Clear();
            game.Press(key);
            game.Run(1.6f);
            return game.Sent.OfType<C2S_CastSkill>().Count();
        });
    }

    [Fact]
    public void A_press_that_comes_a_moment_too_early_waits_for_its_button()
    {
        using var game = new Game(new HeroSetup());
        game.Press(Key.Digit1);
        game.RunUntil(() => ProxyUtil.SkillProxy!.IsDoingCombatSkill);
        // RunUntil returns the time that it took, here how long the skill keeps the hero busy.
        float length = game.RunUntil(() => !ProxyUtil.SkillProxy!.IsDoingCombatSkill);
        // Lets the cooldown pass, so that the same skill can be cast a second time.
        game.Run(10);
        game.Press(Key.Digit1);
        // Stops about 0.3 seconds before the skill ends. Space then sends nothing at once, but
        // exactly one cast within the next second, once the hero is free.
        game.Run(length - 0.3f);
        game.Sent.Clear();
        game.Press(Key.Space);
        Assert.Empty(game.Sent.OfType<C2S_CastSkill>());
        game.Run(1);
        Assert.Single(game.Sent.OfType<C2S_CastSkill>());

        // The HUD hides for a talk. Who has pressed something long before its end no longer means it.
        foreach (float seconds in new[] { 1, 0.2f })
        {
            // On the second pass this shows that the M of the first, pressed a whole second before
            // the HUD came back, was dropped. The M of the second pass is only 0.2 seconds old
            // when the HUD returns, so it still counts and opens the map.
            Assert.False(Shows("BigMapPanel"));
            LuaManager.State!.DoString("require('Ui/Hud').Hide 'test'");
            game.Press(Key.M);
            game.Run(seconds);
            LuaManager.State!.DoString("require('Ui/Hud').Show 'test'");
            game.Settle();
        }

        Assert.True(Shows("BigMapPanel"));

        // Closes the map, and then the bag that has not opened yet.
        game.Press(Key.Escape);
        game.Settle();
        // Both keys are struck with no time run between them, so Escape meets a bag that is still
        // on its way. It must call that off and not open the settings instead.
        InputFeed.Strike(Key.B);
        InputFeed.Strike(Key.Escape);
        game.Run(2);
        Assert.False(Shows("BigMapPanel") || Shows("BagPanel") || Shows("SettingsPanel"));
    }

    [Theory]
    [InlineData("en-US")]
    [InlineData("zh-CN")]
    [InlineData("zh-TW")]
    public void The_towns_map_sets_its_names_apart(string language)
    {
        using var game = new Game(new HeroSetup(), language: language);
        game.Press(Key.M);
        game.WaitFor("BigMapPanel");
        Text[] names = [.. Widget("BigMap", "Window/Map").GetComponentsInChildren<Text>().Where(text => text.Name.StartsWith("Name"))];
        // Keeps the loop below from passing just because hardly any names were found.
        Assert.True(names.Length > 8);
        foreach (var (i, name) in names.Index())
        {
            // Compares each name with those before it, so every pair is looked at once. Names 60
            // and 40 wide must be at least (60 + 40) / 2 + 9 = 59 apart sideways, unless they are
            // 17 or more apart in height.
            Assert.DoesNotContain(names[..i], other => Vector2.Abs(name.Area.Position - other.Area.Position) is var way
                && way.X < (name.Extent.X + other.Extent.X) / 2 + 9 && way.Y < 17);
        }
    }

    [Fact]
    public void The_big_map_walks_to_a_clicked_place_or_name_and_changes_the_line()
    {
        using var game = new Game(new HeroSetup());
        game.Click("Hud", "Minimap/Plate");
        game.WaitFor("BigMapPanel");
        var goal = game.OnServer.Room.Wave.GetNpcPointByNpcID(Smith).position.ToVector3();
        var map = UiRect.Of(Widget("BigMap", "Window/Map"));
        // The captured map is 1080 units wide, so the point is scaled to the widget: on one 540
        // wide, 400 becomes 200. Only then is it turned into a place on the screen.
        var place = map.LocalToScreen(CameraUtil.GetPositionInCaptureMap(goal.X, goal.Y, goal.Z) / 1080 * map.Width);
        // The stun is told to the client alone. It must refuse the click and say why, and once the
        // buff is deleted the same click has to work.
        game.Receive(new S2C_AddBuff { objectID = game.OnServer.Id, buffInfo = new() { buffId = Stun } });
        InputFeed.Click(place);
        game.Settle();
        Assert.True(Reads(Sentence("晕眩中")), Screen());
        game.Receive(new S2C_DeleteBuff { objectID = game.OnServer.Id, buffID = Stun });

        InputFeed.Click(place);
        game.Settle();
        int dots = Dots();
        game.Run(3);
        // The path loses its dots as the hero walks along it: from 20 dots, 1 to 19 may be left
        // after three seconds.
        Assert.InRange(Dots(), 1, dots - 1);

        game.RunUntil(() => ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.MANUAL);
        game.Settle();
        // The walk ends beside the smith and not on top of him, hence a lower bound as well.
        Assert.InRange(Vector3.Distance(game.OnServer.Position, goal), 1.5f, 2.5f);
        Assert.Equal(0, Dots());

        game.Click("BigMap", "Window/Side/Line2");
        // The text alone is not enough, as the hero must also be back in play before the map is
        // opened again.
        game.RunUntil(() => Reads("channel 2") && game.IsInPlay);
        Assert.False(Shows("BigMapPanel"));

        // A portal's name stands some metres beside it.
        game.Press(Key.M);
        game.WaitFor("BigMapPanel");
        game.Click(Widget("BigMap", "Window/Map").GetComponentsInChildren<Text>().Single(text => text.Value == "Reed Valley").Node);
        // Reaching the portal has to carry the hero through it, so the server's room is what
        // counts.
        game.RunUntil(() => game.OnServer.Room.Copy.ID == Valley);

        static int Dots() => Widget("BigMap", "Window/Map/Path").GetComponentsInChildren<Image>().Count();
    }

    [Fact]
    public void A_fallen_hero_rises_where_they_choose_and_in_safety_if_they_do_not()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = Valley });
        foreach (string? button in new[] { "Here", "Away", null })
        {
            // Each round starts from the same spot, since the one before may have ended elsewhere.
            game.Put(-203, 134);
            var place = game.Body.Transform.Position;
            game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
            game.WaitFor("FallenPanel");
            if (button is not null)
            {
                game.Click("Fallen", "Window/" + button);
            }

            // With no button pressed the panel has to close by itself, so that round gets 35
            // seconds instead of 2.
            game.RunUntil(() => !Shows("FallenPanel"), button is null ? 35 : 2);
            game.Run(2);

            // Only "Here" may leave the hero within one unit of where they fell; waiting counts as
            // going away.
            Assert.Equal(button == "Here", Vector3.Distance(place, game.Body.Transform.Position) < 1);
            Assert.Equal(1, Widget("Hud", "Portrait/Health/Fill").GetComponent<Image>()!.FillAmount);
            // The variable now holds the server's position, so the step below proves that the
            // server accepts the hero's moves again.
            place = game.OnServer.Position;
            game.Hold(Key.D, 1);
            Assert.NotEqual(place, game.OnServer.Position);
        }
    }

    [Fact]
    public void Escape_leads_to_the_settings_and_out_of_the_game_also_from_a_fall_and_a_copys_end()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = Valley });
        Fall();
        // B closes the settings but must not open the bag for a fallen hero.
        game.Press(Key.B);
        game.Settle();
        Assert.False(Shows("SettingsPanel") || Shows("BagPanel"));

        game.Press(Key.Escape);
        game.WaitFor("SettingsPanel");
        // The settings stay open while the fall runs out beneath them. Closing them afterwards
        // must leave a hero who can be steered.
        game.RunUntil(() => !Shows("FallenPanel"), 35);
        game.Press(Key.Escape);
        game.RunUntil(() => !Shows("SettingsPanel"), 2);
        AssertObeys();

        Fall();
        game.Click("Settings", "Window/Heroes");
        game.WaitFor("RosterPanel");
        game.SetOut("Mei");
        AssertObeys();

        game.Go(PracticeYard);
        // Ends the run as lost straight on the server, which saves playing the copy to its end.
        game.OnServer.Room.Run!.OnClaim(game.OnServer, hasWon: false);
        game.WaitFor("CopyEndPanel");
        game.Press(Key.Escape);
        game.WaitFor("SettingsPanel");
        game.Click("Settings", "Window/LogOut");
        game.WaitFor("DialogPanel");
        game.Press(Key.Enter);
        game.WaitFor("AccountPanel");

        // Leaves the settings open above the panel of the fall, which is where both callers go on
        // from.
        void Fall()
        {
            game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
            game.WaitFor("FallenPanel");
            game.Press(Key.Escape);
            game.WaitFor("SettingsPanel");
        }

        // Compares positions on the server, so a hero who moves only on the client does not pass.
        void AssertObeys()
        {
            game.Run(2);
            var place = game.OnServer.Position;
            game.Hold(Key.D, 1);
            Assert.NotEqual(place, game.OnServer.Position);
        }
    }

    [Fact]
    public void A_hero_who_falls_under_auto_play_reaches_for_no_potion()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = Valley });
        game.Press(Key.G);
        game.Settle();
        game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
        game.WaitFor("FallenPanel");
        // These words would show that auto-play had asked for something that a fallen hero can't
        // have.
        Assert.False(Reads(Sentence("problem.NotNow")), Screen());
    }

    [Fact]
    public void G_gives_the_hero_back_also_from_a_fight_for_the_story()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = Valley });
        game.Press(Key.E);
        game.WaitToRead("hud.auto.fighting");
        // The errand is already fighting by itself, so this G has to end that and not switch
        // auto-play on over it.
        game.Press(Key.G);
        game.Run(1);
        Assert.Equal(Client.Ai.PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
    }

    [Theory]
    [InlineData(18, -147, 238, 0)]
    [InlineData(16, -124, 152, -10)]
    public void G_fights_whoever_has_come_for_the_hero_or_the_cart(int quest, int x, int z, int stepAside)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Copy = Valley, At = (x, z), Level = 8 });
        // Gives those who come time to appear before the hero steps aside, in the second row from
        // x = -124 to -134.
        game.Run(3);
        game.Put(x + stepAside, z);
        game.Press(Key.G);
        // A quest that is finished gives way to the next one, whose progress may be 0, so a new id
        // counts as success too.
        game.RunUntil(() => game.OnServer.Hero.Quest.Progress > 0 || game.OnServer.Hero.Quest.Id != quest, 40);
    }

    [Fact]
    public void Q_takes_a_gourd_once_the_potions_are_gone_and_auto_play_empties_it_before_the_next()
    {
        const int Potion = 6001, Gourd = 6002;
        using var game = new Game(new HeroSetup { Quest = 0, Copy = 2 });
        var (hero, content) = (game.OnServer, game.Server.World.Content);
        game.Server.World.Inventory.Give(hero, content.Row<ItemMetaData>(Potion), 1);
        // Giving one first makes sure that there is a stack to find; taking its whole count leaves
        // none, however many the hero had.
        Server.Inventory.Take(hero, hero.Hero.FindItem(Potion)!, hero.Hero.FindItem(Potion)!.Count);
        // The count is read from the stack, so gourds that the hero already had are included.
        int gourds = game.Server.World.Inventory.Give(hero, content.Row<ItemMetaData>(Gourd), 2).Count;
        // An unhurt hero is refused a drink, so a wound comes first.
        Server.Wounds.Change(hero, -500, hero, new());
        game.Settle();
        Assert.Equal($"{gourds}", Widget("Hud", "Helpers/Potion/Count").GetComponent<Text>()!.Value);

        game.Press(Key.Q);
        game.RunUntil(() => hero.Hero.FindItem(Gourd)!.Count == gourds - 1);

        game.Press(Key.G);
        for (int blow = 0; blow < 4; blow++)
        {
            // Sets the health to a fifth of the maximum, whatever it was: with 1000 at most and
            // 700 left the change is 200 - 700 = -500. Four such blows tempt auto-play to drink
            // again while the first gourd still works.
            Server.Wounds.Change(hero, (hero.MaxHealth / 5) - hero.Health, hero, new());
            game.Run(1);
        }

        Assert.Equal(gourds - 1, hero.Hero.FindItem(Gourd)!.Count);
    }

    [Fact]
    public void Whoever_falls_as_they_drink_reads_only_that_they_have_fallen()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = 2 }) { Delay = 0.2f };
        Server.Wounds.Change(game.OnServer, -500, game.OnServer, new());
        game.Run(1);
        game.Press(Key.Q);
        // With the link delayed, the server knows of the death before the request to drink reaches
        // it.
        game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
        // Waits for either text, so that the wrong one ends the wait as well and is caught below.
        game.RunUntil(() => Game.Reads(Game.Sentence("fallen.title")) || Game.Reads(Game.Sentence("problem.NotNow")));

        // Without a request that really went out, the missing complaint would prove nothing.
        Assert.Single(game.Sent.OfType<C2S_ItemUse>());
        Assert.False(Game.Reads(Game.Sentence("problem.NotNow")));
    }

    [Fact]
    public void The_flag_and_the_helper_keys_do_what_the_map_allows()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = NightValley });
        game.Click("Hud", "FightMode/Flag");
        game.Run(1);
        Assert.Equal(0, Widget("Hud", "Tooltip").GetComponent<Group>()!.Alpha);
        // Escape closes the list of modes only; the settings would need another press.
        game.Press(Key.Escape);
        game.Run(1);
        Assert.False(Widget("Hud", "FightMode/List").ActiveSelf || Game.Shows("SettingsPanel"));

        game.Click("Hud", "FightMode/Flag");
        game.Settle();
        game.Click("Hud", "FightMode/List/Mode5");
        game.Settle();
        Assert.Equal((int)PKState.ALL, ProxyUtil.MasterProxy!.BasicInfo!.PkState);
        Assert.Equal("fight_all", Widget("Hud", "FightMode/Flag").GetComponent<Image>()!.Sprite!.Name);

        game.Go(Valley);
        game.Click("Hud", "FightMode/Flag");
        game.Run(1);
        // This map allows no choice, and both the tip and the tooltip have to say so.
        Assert.All([Widget("Tips", "Tip/Text"), Widget("Hud", "Tooltip/Body")], words => Assert.Equal(Sentence("fight.none"), words.GetComponent<Text>()!.Value));

        game.Press(Key.Q);
        game.WaitToRead("hud.unhurt");
        Server.Wounds.Change(game.OnServer, -500, game.OnServer, new());
        game.Settle();
        game.Press(Key.Q);
        game.Press(Key.H);
        game.RunUntil(() => ProxyUtil.MasterProxy.BasicInfo.IsRiding);
        // Sent has not been cleared since the start, so this also shows that the Q of the unhurt
        // hero never left the client.
        Assert.Single(game.Sent.OfType<C2S_ItemUse>());

        game.Press(Key.G);
        Assert.True(ProxyUtil.AIProxy!.IsAutoBattle);
        // A short step by hand is enough to end auto-play, and the glow on its button must go with
        // it.
        game.Hold(Key.A, 0.2f);
        Assert.False(ProxyUtil.AIProxy.IsAutoBattle || Widget("Hud", "Helpers/AutoPlay/Icon/Glow").ActiveSelf);

        // In a town auto-play would log an error.
        game.Go(Town);
        game.Press(Key.G);
        game.WaitToRead("hud.helper.AutoPlay.note");
        var smith = game.OnServer.Room.Wave.GetNpcPointByNpcID(Smith).position;
        // Two units off on both axes is about 2.8 from the smith, near enough for the offer to
        // talk.
        game.Put(smith.x + 2, smith.z + 2);
        game.WaitToRead("hud.talk");
        game.Press(Key.F);
        game.WaitFor("TalkPanel");
    }

    [Fact]
    public void Settings_lead_back_to_the_heroes_and_another_hero_starts_with_nothing_of_the_first()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 9, Items = new() { [6002] = 1 } });
        LuaManager.State!.DoString("require('Logic/Inventory').Use(6002)");
        game.RunUntil(() => Widget("Hud", "Buffs/Buff1").ActiveSelf);
        // The second hero differs in level and class, so whatever the HUD kept of the first would
        // show.
        game.Server.Prepare(new HeroSetup { Name = "Lan", Class = 4, Level = 1 });

        game.Press(Key.Escape);
        game.WaitFor("SettingsPanel");
        game.Click("Settings", "Window/Heroes");
        game.WaitFor("RosterPanel");
        Assert.True(Reads("Level 9") && !Shows("HudPanel"));
        // Goes back in with the first hero, so the change of account below starts from play and
        // not from the roster.
        game.Press(Key.Enter);
        game.AwaitPlay();

        game.Press(Key.Escape);
        game.WaitFor("SettingsPanel");
        game.Click("Settings", "Window/LogOut");
        game.WaitFor("DialogPanel");
        game.Press(Key.Enter);
        game.WaitFor("AccountPanel");
        game.Enter("Lan");
        game.Settle();

        Assert.True(Reads("Lan · Lv 1"));
        Assert.False(Widget("Hud", "Buffs/Buff1").ActiveSelf);
        // The first hero's level 9 had this skill open, so a lock that is not set anew would be
        // missing.
        Assert.True(Widget("Hud", "Skills/Skill2/Lock").ActiveSelf);
        Assert.Contains("xuanling", Widget("Hud", "Skills/Attack/Icon").GetComponent<Image>()!.Sprite!.Name);
    }

    [Fact]
    public void Requests_of_one_subject_each_get_their_answer_and_so_do_the_listeners()
    {
        using var game = new Game(new HeroSetup());
        var lua = LuaManager.State!;
        // Both questions leave before either answer is in. The listener puts down "all" and the
        // id, each asker its own number and the id it got, so a mixed-up answer would read as
        // "1got2".
        lua.DoString("""
            heard = {}
            Network.Listen("S2C_MapLineInfo", function(answer) table.insert(heard, "all" .. answer.metaMapId) end)
            for copy = 1, 2 do
              Network.Ask("MapLineInfo", { metaMapId = copy }, function(answer) table.insert(heard, copy .. "got" .. answer.metaMapId) end)
            end
            """);
        game.Settle();
        // For each answer the listener comes before the one who asked, and each callback runs
        // once.
        Assert.Equal("all1 1got1 all2 2got2", lua.DoString("return table.concat(heard, ' ')"));

        // An answer that can't be read ends the waiting, but not the session.
        lua.DoString("""
            require("Ui/Prompts").Wait "wait.moment"
            Network.Await "S2C_MapLineInfo"
            local garbage = ByteBuffer()
            garbage:WriteBuffer("\255\255\255")
            heard = pcall(Network.HandleMessage, require("codec").codes().S2C_MapLineInfo, ByteBuffer(garbage:ToBytes()))
            """);
        game.WaitToRead("problem.NoAnswer");
        // The handler's error ends in pcall, which returns false, so it does not break the script.
        Assert.Equal(false, lua.DoString("return heard"));
        Assert.True(game.IsInPlay && !Reads(Sentence("wait.moment")));
    }

    /// <summary>What the hero was up to before must not lead them back.</summary>
    [Theory]
    [InlineData("an errand", "home")]
    [InlineData("an errand, and then fights", "the way to town")]
    [InlineData("the leader", "home")]
    [InlineData("the leader", "another line")]
    [InlineData("an errand", "the guild's yard")]
    public void Whoever_goes_elsewhere_while_auto_play_follows_something_stays_there(string aim, string way)
    {
        using var game = new Game(new HeroSetup { Quest = 14, Copy = 2, At = (-160, 225) });
        // Keeps the room itself and not its copy's id, because another line is a different room of
        // the same copy.
        var (hero, start) = (game.OnServer, game.OnServer.Room);
        if (aim == "the leader")
        {
            game.Server.World.Teams.Join(game.Join(new() { Name = "Bo", Copy = 2, At = (-155, 225) }).Player, hero);
            game.WaitToRead("team.follow");
            game.Click("Hud", "TeamList/Box/Follow");
            game.WaitToRead("team.stopFollowing");
        }
        else
        {
            game.Press(Key.E);
        }

        // The errand or the following must be under way before the hero is sent elsewhere.
        game.Run(1);
        if (aim.EndsWith("fights"))
        {
            game.Press(Key.G);
            game.Run(1);
        }

        switch (way)
        {
            case "home":
                game.Press(Key.M);
                game.WaitFor("BigMapPanel");
                game.Click("BigMap", "Window/Side/Home");
                break;
            case "the way to town":
                // As a click on the big map does.
                Util.SendNotification("Map", "-123|287", "MapThumbnailsCalculatePath");
                break;
            case "another line":
                game.Press(Key.M);
                game.RunUntil(() => Reads(Sentence("map.line", "2")));
                game.Settle();
                game.Click("BigMap", "Window/Side/Line2");
                break;
            default:
                game.Server.World.Factions.Found(hero, "Reeds");
                // The client has to learn of the new guild before it can ask for its yard.
                game.Settle();
                LuaManager.State!.DoString("require('Logic/Faction').VisitYard()");
                break;
        }

        game.RunUntil(() => hero.Room != start && game.IsInPlay, 60);
        var room = hero.Room;
        // Fifteen seconds are time enough for a leftover aim to lead the hero out again.
        game.Run(15);
        Assert.Same(room, hero.Room);
    }

    [Fact]
    public void A_link_that_is_cut_while_standing_asking_rising_or_loading_ends_in_play()
    {
        using var game = new Game(new HeroSetup { Quest = 4 }) { Delay = 0.1f };
        Cut("River Town");

        LuaManager.State!.DoString($"require('Logic/World').Travel({Valley})");
        // Stops as soon as the server has moved the hero. With the delay of 0.1 seconds the client
        // can't have the news yet, so the link is cut between request and answer.
        game.RunUntil(() => game.OnServer.Room.Copy.ID == Valley);
        Cut("Reed Valley");

        game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
        game.WaitFor("FallenPanel");
        game.Click("Fallen", "Window/Away");
        // Again only the server knows, this time that the hero has risen.
        game.RunUntil(() => !game.OnServer.IsDead);
        Cut("Reed Valley");

        game.Press(Key.M);
        game.WaitFor("BigMapPanel");
        game.Click("BigMap", "Window/Side/Home");
        game.RunUntil(() => Node.Find("LoadingPanel") is not null);
        Cut("River Town");

        // Cuts the link, waits until the client is back in play, and then asks for two things: a
        // step that the server takes note of, and the name of the place where the server has the
        // hero.
        void Cut(string expectedPlace)
        {
            game.CutLink();
            game.Run(4);
            game.AwaitPlay();
            game.Run(1);
            var place = game.OnServer.Position;
            game.Hold(Key.W, 1);
            Assert.NotEqual(place, game.OnServer.Position);
            Assert.True(Reads(expectedPlace + " ·"), Screen());
        }
    }
}
