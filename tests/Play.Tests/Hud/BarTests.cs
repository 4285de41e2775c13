/*
 * Checks the plates over characters' heads and the boss's bar: health, buffs, titles, placement,
 * stacking, visibility and language. Announce, Hurt and Buff feed server messages straight into
 * the client, so a monster exists there without the server's world moving it. BarOf and IconsOf
 * then read the result from the scene. Other changes are sent as notifications through Send. Many
 * steps depend on how many frames have run, since plates are placed and drained over time.
 */
using Client.Entities;
using Client.Players;
using Client.Resources;
using Client.Ui;
using Engine.Interaction;
using Engine.Ui;
using message;

namespace Play.Tests.Hud;

/// <summary>The bars over heads and the boss's bar, in the town. The monsters are only announced, so nothing but the test acts on them.</summary>
public sealed class BarTests : IDisposable
{
    private const int Frog = 101;
    private const int OilCart = 401;
    private const int ThreeLayeredChief = 109;

    private readonly Game _game = new(new HeroSetup());

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_monsters_bar_shows_health_and_buffs_and_comes_clean_out_of_its_pool()
    {
        int frog = Announce(Frog);
        var bar = BarOf("Reed Frog")!;
        Hurt(frog, 250);
        EntityUtil.GetEntity(frog)!.OnTap();
        _game.Run(2);
        AssertStopsClicks(Game.Widget("Hud", "Target/Health"));
        // Announced with 1000 health and left with 250.
        Assert.Equal(0.25f, bar.FindChild("Health")!.GetComponent<Slider>()!.Value);

        // Buff 6 is given twice but gets one icon; the icons stand 60 apart in the order of
        // arrival.
        Buff(frog, 6, 10, 14, 6);
        Assert.Equal([("debuff_bleed", 0), ("debuff_slow", 60), ("debuff_burn", 120)], IconsOf(bar));
        _game.Receive(new S2C_DeleteBuff { objectID = frog, buffID = 10 });
        Buff(frog, 15);
        // Removing the middle buff closes the gap, so burn moves from 120 to 60 and the new icon
        // takes 120.
        Assert.Equal([("debuff_bleed", 0), ("debuff_burn", 60), ("debuff_silence", 120)], IconsOf(bar));

        _game.Receive(new S2C_CreatureDie { objectID = frog, srcObjectID = _game.Body.ObjID });
        _game.Step();
        Assert.False(bar.ActiveSelf);

        _game.Join(new HeroSetup { Name = "Lan" });
        _game.RunUntil(() => BarOf("Lan") is not null);
        // The same node serves another character, which makes the next two checks meaningful:
        // neither the frog's icons nor its health line may come along.
        Assert.Same(bar, BarOf("Lan"));
        Assert.Empty(IconsOf(bar));
        Assert.Equal(Vector3.Zero, bar.FindChild("Health")!.Transform.LocalScale);
    }

    [Fact]
    public void A_bar_whose_character_has_become_another_within_a_frame_gives_up_its_own_entry()
    {
        var entity = EntityUtil.GetEntity(Announce(Frog))!;
        int first = entity.ObjID, second = _game.Server.World.NewId(EntityType.PLAYER);

        // The character changes its id while its bar is still entered under the first one, and no
        // frame runs before the second bar is added.
        entity.ObjID = second;
        Send("AddHealthBar", new HealthBarInfo { entityType = EntityType.PLAYER, entity = entity, targetName = "Second" });
        _game.Step();
        // Nothing may answer to the first id any more, while the second must still reach the new
        // bar. A bar that cleared the entry under the character's current id would remove the
        // wrong one.
        Send("UpdateEscortName", new object[] { first, "First again" });
        Send("UpdateEscortName", new object[] { second, "Renamed" });

        Assert.Null(BarOf("Reed Frog") ?? BarOf("First again"));
        Assert.NotNull(BarOf("Renamed"));
        // Restored so that the rest of the game finds the character under the id it was announced
        // with.
        entity.ObjID = first;
    }

    [Fact]
    public void Of_two_titles_on_their_way_only_the_last_is_worn_and_the_badge_follows_the_kills()
    {
        int hero = _game.Body.ObjID;
        var bar = BarOf("Mei")!;
        Send("UpdatePlayerFactionName", new object[] { hero, "Reeds", 0 });
        // Both are sent in the same frame, before either picture is there; whichever loads last,
        // only the later request may remain.
        Send("UpdateTitle", new ReleaseTitleVO(hero, 1, "Banners/LampKeeper", ""));
        Send("UpdateTitle", new ReleaseTitleVO(hero, 3, "Banners/GateLeaper", ""));
        _game.Settle();

        var titles = bar.FindChild("TitleContainer")!.Transform;
        Assert.StartsWith("GateLeaper", Assert.Single(titles.Children.ToArray()).Name);
        Assert.Equal(125, titles.LocalPosition.Y);
        Assert.Equal("Reeds · Member", bar.FindChild("FactionText")!.GetComponent<Text>()!.Value);

        var badge = bar.FindChild("PKContainer/PkImage")!;
        // Up to 2 kills give level 1 and 3 kills give level 2, so the border is tested from both
        // sides. Zero must take the badge away again after it was shown.
        foreach (var (kills, level) in new[] { (2, "1"), (3, "2"), (0, null), (40, "3") })
        {
            Send("UpdatePkLevelImage", new[] { hero, kills });
            // A hidden badge is recognised by its container's scale, and the level is the last
            // character of the sprite's name.
            Assert.Equal(level, badge.Parent!.Transform.LocalScale == Vector3.One ? badge.GetComponent<Image>()!.Sprite!.Name[^1..] : null);
        }
    }

    [Fact]
    public void Bars_are_placed_only_while_something_moves_and_the_scripts_wake_them_for_a_zoom()
    {
        int frog = Announce(Frog);
        var (bar, head) = (BarOf("Reed Frog")!.Transform, EntityUtil.GetEntity(frog)!.HealthBarParent);
        Send("OtherEntityIsStopped", frog);
        // The walk wakes the placing of the bars, and the three seconds after it let everything
        // come to rest.
        _game.Hold(Key.A, 0.3f);
        _game.Run(3);
        Assert.True(IsOnItsHead());

        // The head is lifted by hand and nobody is told, so the bar must stay behind until a
        // notification about the frog wakes it.
        head.Position += Vector3.Up;
        _game.Step();
        Assert.False(IsOnItsHead());
        Send("OtherEntityIsStopped", frog);
        _game.Step();
        Assert.True(IsOnItsHead());

        var before = bar.LocalPosition;
        InputFeed.TurnWheel(new(0, 3));
        _game.Run(2);
        // The bar must also have travelled more than 5 units, otherwise a zoom that changed
        // nothing would pass.
        Assert.True(IsOnItsHead() && Vector3.Distance(before, bar.LocalPosition) > 5);

        // Compares the bar's place with the head's projection through the main camera, allowing
        // less than one unit of difference.
        bool IsOnItsHead() => Vector3.Distance(bar.LocalPosition, CameraUtil.GetPositionInMainCamera(head.Position)) < 1;
    }

    [Fact]
    public void Plates_of_monsters_in_one_place_are_stacked_and_sink_back()
    {
        // Announce puts them on the same spot as long as the hero stands still, so their plates
        // would coincide.
        int[] frogs = [Announce(Frog), Announce(Frog), Announce(Frog)];
        _game.Run(1);
        // The bar's own height and that of its Health child are added, because stacking shifts the
        // child inside the bar.
        float[] heights = [.. Scenes.FindAll<EntityHealthBar>().Select(bar => bar.Transform)
            .Where(bar => bar.Find("NameText")!.GetComponent<Text>()!.Value.Contains("Reed Frog"))
            .Select(bar => bar.LocalPosition.Y + bar.Find("Health")!.LocalPosition.Y).Order()];
        Assert.Equal(3, heights.Length);
        Assert.All(heights.Zip(heights.Skip(1)), pair => Assert.True(pair.Second - pair.First > 40));

        // With two of the three gone the last has nothing to avoid, and its offset must return to
        // 0. Only now can BarOf look for the name, as it allows just one match.
        Array.ForEach(frogs[..2], frog => _game.Receive(new S2C_CreatureDie { objectID = frog, srcObjectID = _game.Body.ObjID }));
        _game.Run(1);
        Assert.Equal(0, BarOf("Reed Frog")!.FindChild("Health")!.Transform.LocalPosition.Y, 0.01f);
    }

    [Fact]
    public void In_a_fight_only_the_target_keeps_its_name()
    {
        int[] frogs = [Announce(Frog), Announce(Frog)];
        Assert.Equal(2, Names());
        EntityUtil.GetEntity(frogs[0])!.OnTap();
        _game.Settle();
        Assert.Equal(1, Names());

        HeroView.LetTargetGo();
        // The names do not come back at once, so the fight is given four seconds to fade.
        _game.Run(4);
        Assert.Equal(2, Names());

        // A name is hidden by a scale of zero and keeps its text, so the text alone would count
        // hidden ones too.
        static int Names() => Scenes.FindAll<EntityHealthBar>().Select(bar => bar.Node.FindChild("NameText")!)
            .Count(name => name.GetComponent<Text>()!.Value.Contains("Reed Frog") && name.Transform.LocalScale != Vector3.Zero);
    }

    [Fact]
    public void The_boss_bar_drains_through_its_layers_and_hides_while_the_locked_boss_is_far_away()
    {
        int chief = Announce(ThreeLayeredChief, level: 50);
        var (boss, bar) = (EntityUtil.GetEntity(chief)!, Game.Widget("Hud", "Boss/BossHealthBar"));
        boss.OnTap();
        _game.Run(1);
        Assert.Equal("50", bar.FindChild("LevelText")!.GetComponent<Text>()!.Value);
        // The 1000 points are split into layers of 332, 334 and 334. With 900 left the top layer
        // still holds 900 - 668 = 232 of its 332, and the light bar shows this early, within 0.2
        // seconds.
        Hurt(chief, 900);
        _game.Run(0.2f);
        Assert.Equal(232 / 332f, bar.FindChild("HealthLightBar")!.GetComponent<Image>()!.FillAmount, 0.02f);
        // 700 leaves 700 - 668 = 32 of the top layer and 335 leaves 335 - 334 = 1 of the middle
        // one. At exactly 334 the middle layer is used up, the last one is full and the count
        // disappears.
        foreach (var (health, count, layer, fill) in new[] { (700, "×2", "003", 32 / 332f), (335, "×1", "002", 1 / 334f), (334, "", "001", 1) })
        {
            Hurt(chief, health);
            // The bottom bar trails behind the light bar, so it needs this longer wait before it
            // can be compared exactly.
            _game.Run(2.5f);
            var bottom = bar.FindChild("HealthBottomBar")!.GetComponent<Image>()!;
            Assert.Equal((count, BossHealthBar.BAR_NAME + layer), (bar.FindChild("HealthCountText")!.GetComponent<Text>()!.Value, bottom.Sprite!.Name));
            Assert.Equal(fill, bottom.FillAmount, 0.0001f);
        }

        AssertStopsClicks(bar);
        Buff(chief, 6);
        Assert.Single(IconsOf(bar));
        // The buffs of a targeted boss belong to the large bar and must not appear a second time
        // over its head.
        Assert.Empty(IconsOf(BarOf(boss.EntityBasicInfo!.Name!)!));

        var near = boss.Transform.Position;
        // Switched off so that the agent does not interfere with the positions set by hand.
        boss.NavMeshAgent!.Enabled = false;
        // The limit lies between 24.9 and 25.1, and coming near again must bring the bar back
        // without a new tap.
        foreach (var (place, isShown) in new[] { (Away(24.9f), true), (Away(25.1f), false), (near, true) })
        {
            boss.Transform.Position = place;
            _game.Step();
            Assert.Equal(isShown, bar.ActiveSelf);
        }

        Vector3 Away(float metres) => _game.Body.Transform.Position + Vector3.Forward * metres;
    }

    [Fact]
    public void No_plate_lies_behind_the_bar_of_the_chosen_target()
    {
        int frog = Announce(Frog);
        var (bar, head) = (BarOf("Reed Frog")!.Transform, EntityUtil.GetEntity(frog)!.HealthBarParent);
        // Lifts the head in small steps until its projection reaches the height at which the
        // target's bar is shown.
        while (CameraUtil.GetPositionInMainCamera(head.Position).Y < 450)
        {
            head.Position += Vector3.Up * 0.1f;
        }

        // Wakes the placing, since moving the head by hand does not.
        Send("OtherEntityIsMoving", frog);
        _game.Step();
        Assert.Equal(Vector3.One, bar.LocalScale);

        EntityUtil.GetEntity(frog)!.OnTap();
        _game.Step();
        Assert.Equal(Vector3.Zero, bar.LocalScale);

        HeroView.LetTargetGo();
        _game.Step();
        Assert.Equal(Vector3.One, bar.LocalScale);
    }

    [Fact]
    public void Names_and_titles_follow_the_language()
    {
        var bar = BarOf("Mei")!;
        EntityUtil.GetEntity(Announce(Frog))!.OnTap();
        Announce(OilCart, owner: "Pip");
        Assert.NotNull(BarOf("Pip’s cart"));
        _game.RunUntil(() => BarOf(MetaDataManager.Instance.GetNpcMetaData(1)!.npcName!) is not null);
        // These values are set without any notification, so only the change of language can bring
        // them onto the plate.
        var hero = _game.Body.EntityBasicInfo as PlayerBasicInfo;
        (hero!.FactionName, hero.SpouseName, hero.TitleID) = ("Reeds", "Lan", 2);

        LuaManager.State!.DoString("require('Logic/Settings').Set('Language', 'Chinese')");
        _game.Settle();

        Assert.NotNull(BarOf("芦苇蛙"));
        Assert.NotNull(BarOf("Pip的镖车"));
        Assert.True(Game.Reads("芦苇蛙 · 0 级") && Game.Reads(">石像<"));
        // Looked up again after the switch, because the npcName compared here is the one in the
        // new language.
        Assert.NotNull(BarOf(MetaDataManager.Instance.GetNpcMetaData(1)!.npcName!));
        Assert.Equal(("Reeds的帮众", "Lan的夫君"), (TextOf("FactionText"), TextOf("TitleTextContainer/TitleText")));

        EntityUtil.GetEntity(Announce(ThreeLayeredChief))!.OnTap();
        _game.Settle();
        // Title 2 is worn as text and title 1 as a picture, so after this change the text must be
        // empty and LampKeeper must hang in the container.
        hero.TitleID = 1;
        LuaManager.State!.DoString("require('Logic/Settings').Set('Language', 'English')");
        _game.Settle();
        Assert.Equal(("Reeds · Member", ""), (TextOf("FactionText"), TextOf("TitleTextContainer/TitleText")));
        Assert.Equal("Bandit Chief", Game.Widget("Hud", "Boss/BossHealthBar/NameText").GetComponent<Text>()!.Value);
        Assert.StartsWith("LampKeeper", Assert.Single(bar.FindChild("TitleContainer")!.Transform.Children.ToArray()).Name);

        string TextOf(string line) => bar.FindChild(line)!.GetComponent<Text>()!.Value;
    }

    private static void Send(string name, object body) => AppFacade.Instance.SendNotification(name, body);

    /// <summary>
    /// The name is matched between the markup's brackets, so "Lan" does not find a longer name that
    /// contains it. Gives null when there is no such plate and throws when there are two, so it
    /// cannot be used while several frogs are shown.
    /// </summary>
    private static Node? BarOf(string name) =>
        Scenes.FindAll<EntityHealthBar>().SingleOrDefault(bar => bar.Node.FindChild("NameText")!.GetComponent<Text>()!.Value.Contains($">{name}<"))?.Node;

    /// <summary>A click there must not send the hero to the ground behind it.</summary>
    private void AssertStopsClicks(Node bar)
    {
        var place = _game.Body.Transform.Position;
        _game.Click(bar);
        _game.Run(1);
        // The second that has passed would have let the hero start walking if the click had gone
        // through.
        Assert.Equal(place, _game.Body.Transform.Position);
    }

    private static (string, float)[] IconsOf(Node bar) =>
        [.. bar.FindChild("BuffContainer")!.Transform.Children.ToArray().Select(icon => (icon.GetComponent<Image>()!.Sprite!.Name, icon.LocalPosition.X))];

    /// <summary>
    /// The server lends only a fresh id; the monster itself is made up here and sent to the client,
    /// three units from the hero with 1000 health. An owner turns it into an escorted cart named
    /// after him. Returns once the character is alive and one more frame has run, so its bar can be
    /// looked up at once.
    /// </summary>
    private int Announce(int monster, int level = 0, string? owner = null)
    {
        int id = _game.Server.World.NewId(EntityType.MONSTER);
        var at = _game.Body.Transform.Position - Vector3.Forward * 3;
        var record = new XMonsterInfo { objectId = (uint)id, monsterMetaId = monster, level = level, posX = at.X, posY = at.Y, posZ = at.Z };
        (record.masterId, record.masterName) = owner is null ? (0UL, "") : (99UL, owner);
        record.attrInfo.AddRange([new() { attrType = 0, attrValue = 1000 }, new() { attrType = 1, attrValue = 1000 }, new() { attrType = 8, attrValue = 3 }]);
        _game.Receive(new S2C_AddMonster { monsterID = (uint)id, monsterInfo = record });
        _game.RunUntil(() => CharacterView.IsAlive(id));
        _game.Step();
        return id;
    }

    /// <summary>
    /// Takes the health that is left, not the loss: 900 on a full monster is a wound of 100.
    /// </summary>
    private void Hurt(int id, float health)
    {
        _game.Receive(new S2C_RoleHPChange { targetId = id, objectId = _game.Body.ObjID, curHp = health, blood = -1, skillOrBuff = true });
        _game.Step();
    }

    /// <summary>
    /// Runs no frame, so buffs given together arrive in the order of the arguments, which is also
    /// the order of their icons.
    /// </summary>
    private void Buff(int id, params int[] buffs) =>
        Array.ForEach(buffs, buff => _game.Receive(new S2C_AddBuff { objectID = id, buffInfo = new() { buffId = buff } }));
}
