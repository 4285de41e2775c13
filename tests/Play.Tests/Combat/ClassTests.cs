/*
 * Plays short fights with a Bout and checks that what the client sends, what it shows and what the
 * server holds agree. A test sets up a hero and unmoving posts, feeds keys or messages, lets game
 * time pass with Run, RunUntil or Step, and then reads Casts and HitsOn. Both are views over
 * Game.Sent, so clearing Sent begins a new count. Kills and buffs are made on the server and reach
 * the client as messages, while Receive hands the client a message directly.
 */
using Client.Ai;
using Client.Combat;
using Client.Entities;
using Engine.Audio;
using Engine.Effects;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;
using message;

namespace Play.Tests.Combat;

public sealed class ClassTests
{
    /// <summary>
    /// Seconds of game time between the rounds of the first test. It must cover the wait of each
    /// skill cast there, or the next round would miss blows.
    /// </summary>
    private const float LongestCooldown = 20;

    // What the combo and the four skills do to one victim ahead, in order: a damage row and its number of hits.
    [Theory]
    [InlineData(1, "1001 1002 1003 1011×2 1012 1021 1022 1031 1041 1042×3")]
    [InlineData(2, "2001 2002 2003 2011×6 2021 2031×4 2032 2041")]
    [InlineData(3, "3001 3002 3003 3011 3021×2 3022 3031 3032 3041")]
    [InlineData(4, "4001×2 4003 4011 4021 4031 4041")]
    public void At_any_frame_rate_and_through_delay_every_blow_lands_and_its_number_is_the_health_that_goes(int job, string blows)
    {
        using var bout = new Bout(new() { Class = job });
        var game = bout.Game;
        // The three rounds share one hero and one game, so each must leave nothing behind: it gets
        // a fresh post, an empty list of numbers and rested skills.
        foreach (var (frameRate, delay) in ((int, float)[])[(15, 0), (30, 0.2f), (60, 0)])
        {
            (game.FrameRate, game.Delay) = (frameRate, delay);
            var post = bout.Post(0, 1.9f);
            bout.Numbers.Clear();
            // Held only until the third move begins, so that each move of the combo is played once
            // and no fourth one follows.
            InputFeed.SetKey(Key.J, true);
            game.RunUntil(() => bout.Plays("Attack3"));
            InputFeed.SetKey(Key.J, false);
            game.Run(1.5f);
            Array.ForEach([Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4], bout.Cast);
            // Leaves time for blows still under way and for ticks to arrive before anything is
            // counted.
            game.Run(4);

            // Keeps the rows whose id begins with the class's number, so for class 2 "2011" stays
            // and the companion's rows drop out. Groups stand in the order of their first hit,
            // which makes the comparison one of order as well as of number.
            var own = bout.HitsOn(post.Id).Where(hit => hit.damageId.StartsWith($"{job}")).CountBy(hit => hit.damageId);
            Assert.Equal($"{frameRate}: {blows}", $"{frameRate}: " + string.Join(' ', own.Select(row => row.Value > 1 ? $"{row.Key}×{row.Value}" : row.Key)));

            // Also the companion's blows, and the ticks of bleeding and burning.
            var taken = game.Heard.OfType<S2C_RoleHPChange>().Where(change => change.targetId == post.Id).Select(change => -change.blood).ToList();
            // Both sides are sorted because only the amounts must match, not the order in which
            // number and message came. Loss of health arrives as negative blood, hence the minus
            // sign above. Heard is not cleared between rounds; the new post's id keeps the earlier
            // ones out.
            Assert.Equal(taken.Order(), bout.Numbers.Select(number => number.damage).Order());
            Assert.Equal(post.MaxHealth - post.Health, taken.Sum(), tolerance: 2);
            // Otherwise the next round's blows would find two victims.
            post.Room.Remove(post);

            // Long frames, to be done with the cooldowns.
            game.FrameRate = 4;
            // At 4 frames a second the 20 seconds take 80 steps, where 60 frames a second would
            // take 1200.
            game.Run(LongestCooldown);
        }

        Assert.Empty(bout.Refusals);
        // A result without an error counts as id 0, that is, as granted.
        Assert.All(game.Heard.OfType<S2C_CastSkillResult>(), result => Assert.Equal(0, result.error?.id ?? 0));
    }

    [Fact]
    public void Hammering_plays_each_move_once_in_its_turn_and_a_pause_begins_the_combo_anew()
    {
        using var bout = new Bout(new());
        var (game, combo) = (bout.Game, bout.Game.Body.GetComponent<NormalAttack>()!);

        // The three moves last 0.6, 0.6 and 0.8 s, of which four fifths must have played.
        for (int frame = 0; frame < 2 * game.FrameRate; frame++)
        {
            // Asked for in every frame for 2 s. Four fifths of the moves are 0.48, 0.48 and 0.64
            // s, so the fourth cast falls at about 1.6 s and a fifth would come only at about 2.1
            // s, after the loop.
            combo.UpdateAttack();
            game.Step();
        }

        Assert.Equal([1001, 1002, 1003, 1001], bout.Casts);
        game.Run(3.3f);
        // After the fourth cast, 1001, the next in turn is 1002. It is still remembered 3.3 s
        // after the loop and forgotten 0.3 s later.
        Assert.Equal(1002, combo.GetCurNormalAttackID());
        game.Run(0.3f);
        Assert.Equal(1001, combo.GetCurNormalAttackID());

        // With no moves to choose from the id is 0, nothing more is cast than the four before, and
        // a fault is logged, which the last line expects.
        combo.customCombo = [];
        combo.UpdateAttack();
        game.Run(0.2f);
        Assert.Equal((0, 4), (combo.GetCurNormalAttackID(), bout.Casts.Count()));
        Faults.AssertLogged("customCombo names no move");
    }

    [Fact]
    public void A_button_answers_in_the_next_frame_rests_while_its_dial_turns_and_a_buff_halves_the_wait()
    {
        const int Tailwind = 7;
        using var bout = new Bout(new() { Class = 2 });
        var game = bout.Game;
        var button = Scenes.FindAll<SkillButtonItem>().Single(item => item.slotType == SkillSlotType.SKILL_2).Node;

        game.Press(Key.Digit2);
        // Nothing runs in between, so the move must have begun by the time Press returns.
        Assert.True(bout.Plays("Dart"));
        // This press, in the midst of the dart, and the later one on the resting button must cast
        // nothing: Casts holds 2020 alone at the end.
        game.Press(Key.Digit1);
        game.Run(3.5f);
        game.Press(Key.Digit2);
        // Half the dial after 3.5 s means a wait of about 7 s in all, so the remainder fits into
        // the 3.7 s allowed below.
        Assert.Equal(0.5f, button.FindChild("Mask")!.GetComponent<Image>()!.FillAmount, 0.02f);
        Assert.Equal("3", button.FindChild("Text")!.GetComponent<Text>()!.Value);
        game.RunUntil(() => button.GetComponent<Button>()!.Enabled, 3.7f);
        Assert.Equal([2020], bout.Casts);

        game.Server.World.Fights.Buffs.Give(game.OnServer, game.Server.World.Content.Row<BuffMetaData>(Tailwind), game.OnServer);
        // One frame for the client to hear of the buff before the key is pressed.
        game.Step();
        game.Press(Key.Digit2);
        game.Run(0.3f);
        // RunUntil returns the seconds it took. With the 0.3 s already run, 3.2 s make 3.5 s, half
        // of the usual 7.
        Assert.Equal(3.2f, game.RunUntil(() => button.GetComponent<Button>()!.Enabled), 0.2f);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(2, true)]
    [InlineData(3, false)]
    [InlineData(3, true)]
    [InlineData(4, false)]
    [InlineData(4, true)]
    public void A_dodge_pressed_in_the_fourth_skill_comes_soon_after_its_last_blow(int job, bool isEarly)
    {
        using var bout = new Bout(new() { Class = job });
        var (post, content) = (bout.Post(0, 2), bout.Game.Server.World.Content);
        var skill = content.Row<SkillMetaData>(content.Row<RoleMetaData>(job).skill![3]);
        // Of the skill's damage rows, the one whose last hit comes latest; its hit times tell how
        // many blows to wait for.
        var (blow, hits) = content.TimingOf(skill.skillID)!.Blows.MaxBy(row => row.Value[^1]);
        bout.Game.Press(Key.Digit4);
        bout.Game.RunUntil(() => ProxyUtil.SkillProxy!.IsDoingCombatSkill);
        if (isEarly)
        {
            bout.Game.Press(Key.Space);
        }

        // The skill's damageTimes can allow a victim fewer hits than the row has, so waiting for
        // all of them might never end.
        bout.Game.RunUntil(() => bout.HitsOn(post.Id).Count(hit => hit.damageId == blow) == Math.Min(hits.Length, skill.damageTimes));
        if (!isEarly)
        {
            bout.Game.Press(Key.Space);
        }

        // Holds for both cases: a dodge pressed early has not cut the skill short, and one pressed
        // now has not begun yet. Either must follow within 0.4 s.
        Assert.False(bout.Plays("Dash"));
        bout.Game.RunUntil(() => bout.Plays("Dash"), 0.4f);
    }

    [Fact]
    public void A_dodge_pressed_in_a_skill_is_forgotten_when_a_stun_cuts_that_short()
    {
        const int Stun = 8;
        using var bout = new Bout(new());
        var game = bout.Game;
        game.Press(Key.Digit4);
        game.Run(0.3f);
        game.Press(Key.Space);
        // Given to the client alone, as a message; the server holds no such buff, so the test must
        // also send its removal.
        game.Receive(new S2C_AddBuff { objectID = game.OnServer.Id, buffInfo = new() { buffId = Stun } });
        game.Run(2);
        game.Receive(new S2C_DeleteBuff { objectID = game.OnServer.Id, buffID = Stun });
        game.Run(1);
        // The one cast is the fourth skill. A dodge still remembered after the stun would be a
        // second.
        Assert.Single(bout.Casts);
    }

    [Fact]
    public void A_blow_that_has_begun_lands_before_the_hero_turns_to_where_the_player_clicks_next()
    {
        using var bout = new Bout(new() { At = (-190, 196) });
        var (game, post) = (bout.Game, bout.Post(0, 1.5f));
        // Six metres behind the hero, while the post stands ahead, so that turning too soon would
        // make the blow miss.
        var goal = game.OnServer.Room.OnGround(game.Body.Transform.TransformPoint(new(0, 0, -6)), radius: 2)!.Value;
        game.Press(Key.J);
        game.RunUntil(() => bout.Casts.Any());
        // Does what a click on the ground does: it asks for a walk to that place.
        AppFacade.Instance.SendNotification("Master", goal, "GoToAssignedPos");
        game.RunUntil(() => (game.Body.Transform.Position - goal).Flat.Length() < 0.6f, 3);
        Assert.Single(bout.HitsOn(post.Id), hit => hit.damageId == "1001");
    }

    [Theory]
    [InlineData(Key.J)]
    [InlineData(Key.Space)]
    public void A_click_on_the_ground_takes_the_place_of_a_press_that_waits_for_the_skills_end(Key key)
    {
        using var bout = new Bout(new() { Class = 3, At = (-202, 226) });
        var game = bout.Game;
        var goal = game.OnServer.Room.OnGround(game.Body.Transform.Position + new Vector3(10, 0, 6), radius: 5)!.Value;
        game.Press(Key.Digit4);
        game.Run(0.5f);
        game.Press(key);
        // Comes while the skill still runs, so that both the press and the walk are waiting; the
        // later one wins.
        AppFacade.Instance.SendNotification("Master", goal, "GoToAssignedPos");
        game.Run(6);

        Assert.InRange((game.Body.Transform.Position - goal).Flat.Length(), 0, 1);
        // Only the fourth skill was cast; neither a combo move nor a dodge came after it.
        Assert.Single(bout.Casts);
    }

    [Fact]
    public void A_click_on_the_ground_takes_the_place_of_a_dodge_that_waits_until_it_is_ready_again()
    {
        using var bout = new Bout(new() { At = (-190, 196) });
        var game = bout.Game;
        bout.Cast(Key.Space);
        // The second press comes with less than half a second to wait, near enough to be kept
        // until the dodge is ready.
        game.RunUntil(() => Client.Ui.HeroView.SecondsUntilReady(5) < 0.5f);
        game.Press(Key.Space);
        var goal = game.OnServer.Room.OnGround(game.Body.Transform.Position + new Vector3(6, 0, 6), radius: 5)!.Value;
        AppFacade.Instance.SendNotification("Master", goal, "GoToAssignedPos");
        game.RunUntil(() => (game.Body.Transform.Position - goal).Flat.Length() < 0.3f, 5);
        Assert.Single(bout.Casts);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void A_held_key_rests_when_only_peaceful_monsters_are_left_and_takes_up_one_that_strikes(int job)
    {
        using var bout = new Bout(new() { Class = job, At = (-190, 196) });
        // The second post is far behind, out of reach of blows aimed at the first, and has done
        // nothing to the hero.
        var (game, foe, peaceful) = (bout.Game, bout.Post(0, 1.5f), bout.Post(0, -11.8f));
        InputFeed.SetKey(Key.J, true);
        game.RunUntil(() => bout.HitsOn(foe.Id).Any());
        game.Server.World.Fights.Wounds.Kill(foe, game.OnServer);
        // Lets the move in progress end, so that the casts and steps counted from here on are new
        // ones.
        game.Run(1.5f);
        var place = game.Body.Transform.Position;
        game.Sent.Clear();
        game.Run(2);
        Assert.Empty(bout.Casts);
        Assert.Equal(place, game.Body.Transform.Position);

        // Tells the client that the far post has hurt the hero, which is what makes the held key
        // go for it.
        game.Receive(new S2C_RoleHPChange { objectId = peaceful.Id, targetId = game.OnServer.Id, skillOrBuff = true, blood = -1, curHp = 100 });
        game.RunUntil(() => bout.HitsOn(peaceful.Id).Any(), 5);
        InputFeed.SetKey(Key.J, false);
    }

    [Fact]
    public void A_press_just_after_the_foes_fall_takes_up_one_at_hand_or_rests_and_a_later_one_seeks_far_away()
    {
        using var bout = new Bout(new() { At = (-190, 196) });
        var (game, foe, second, peaceful) = (bout.Game, bout.Post(0, 1.5f), bout.Post(0.5f, 2.5f), bout.Post(0, -11.8f));
        foreach (var next in (Server.Monster[])[foe, second])
        {
            game.Press(Key.J);
            // Waits until the hero stands idle with this foe as its target, so that the kill falls
            // between moves and the next press follows the fall directly. The nearer foe comes
            // first, then the one beside it.
            game.RunUntil(() => bout.Control.SkillTrackedTarget?.ObjID == next.Id && bout.Control.IsCurState(PlayerState.IDLE) && bout.Plays("Idle"), 2);
            game.Server.World.Fights.Wounds.Kill(next, game.OnServer);
            game.RunUntil(() => bout.Control.SkillTrackedTarget is null, 1);
        }

        var place = game.Body.Transform.Position;
        game.Sent.Clear();
        // Five presses within a second of the second foe's fall. The only monster left is 11.8 m
        // away, and none of them may send the hero there.
        foreach (var key in (Key[])[Key.J, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4])
        {
            game.Press(key);
            game.Run(0.2f);
        }

        game.Run(1);
        Assert.Empty(bout.Casts);
        Assert.Equal(place, game.Body.Transform.Position);

        // About two seconds after the fall the same key does seek out the distant one.
        game.Press(Key.Digit1);
        game.RunUntil(() => bout.HitsOn(peaceful.Id).Any(), 5);
    }

    [Fact]
    public void A_press_takes_the_hero_back_from_auto_play_at_once_in_the_midst_of_its_blow_and_after_its_foes_fall()
    {
        using var bout = new Bout(new() { At = (-202, 226) });
        var (game, foe, next) = (bout.Game, bout.Post(0, 1.5f), bout.Post(0, -11.8f));
        // The order matters: the third press kills the foe that the first two need alive.
        Action[] presses =
        [
            () => game.Press(Key.Digit1),
            () => game.Click("Hud", "Skills/Dodge"),
            () =>
            {
                game.Server.World.Fights.Wounds.Kill(foe, game.OnServer);
                game.RunUntil(() => !ProxyUtil.SkillProxy!.IsDoingCombatSkill);
                game.Press(Key.J);
            },
        ];
        Assert.All(presses, press =>
        {
            game.Press(Key.G);
            game.RunUntil(() => ProxyUtil.SkillProxy!.IsDoingCombatSkill);
            press();
            // Checked with no frame run after the press, so manual play must be back by then.
            Assert.Equal(PlayerAIState.MANUAL, ProxyUtil.AIProxy!.MasterAIState);
            game.Run(1);
        });

        // The foe is dead, so the last press of J has to carry the hero to the post 11.8 m away.
        game.RunUntil(() => bout.HitsOn(next.Id).Any(), 4);
    }

    [Fact]
    public void A_runner_who_dodges_does_not_halt_before_or_after()
    {
        using var bout = new Bout(new() { Class = 3, At = (-195, 150) });
        var game = bout.Game;
        InputFeed.SetKey(Key.W, true);
        game.Run(1);
        InputFeed.Strike(Key.Space);
        int halts = 0;
        for (int frame = 0; frame < game.FrameRate; frame++)
        {
            var before = game.Body.Transform.Position;
            game.Step();
            // A halt is a frame that leaves the hero exactly where it was; the second after the
            // dodge may hold one at most.
            halts += game.Body.Transform.Position == before ? 1 : 0;
        }

        InputFeed.SetKey(Key.W, false);
        // Shows that the dodge was really made, without which the count of halts would prove
        // nothing.
        Assert.Contains(3050, bout.Casts);
        Assert.InRange(halts, 0, 1);
    }

    [Fact]
    public void A_blow_jolts_the_hero_and_the_skill_goes_on()
    {
        using var bout = new Bout(new());
        var (game, attacker) = (bout.Game, bout.Post(0, 2));
        game.Press(Key.Digit4);
        game.Receive(new S2C_RoleHPChange { objectId = attacker.Id, targetId = game.OnServer.Id, skillOrBuff = true, blood = -1, curHp = 100 });
        game.Step();
        // The jolt plays on layer 1, beside the skill's own animation, so both can hold in the
        // same frame.
        Assert.True(ProxyUtil.SkillProxy!.IsDoingCombatSkill && game.Body.Animator!.CurrentState(layer: 1).Is("HitReact"));
    }

    [Fact]
    public void FengYu_darts_in_to_her_target_and_springs_back_from_it_and_the_server_follows()
    {
        using var bout = new Bout(new() { Class = 2, At = (-202, 208), Heading = 90 });
        var post = bout.Post(0, 7);
        // The order matters: the dart closes from 7 m to 2, and the spring back starts from there
        // and ends at 4.8.
        foreach (var (key, metres) in ((Key, float)[])[(Key.Digit2, 2), (Key.Digit3, 4.8f)])
        {
            bout.Cast(key);
            Assert.Equal(metres, (post.Position - bout.Game.Body.Transform.Position).Flat.Length(), 0.7f);
            Assert.Equal(metres, (post.Position - bout.Game.OnServer.Position).Flat.Length(), 0.7f);
        }
    }

    [Fact]
    public void Auto_play_waits_out_a_stun_and_then_fights_on()
    {
        using var bout = new Bout(new() { Copy = 1101 });
        var (game, world) = (bout.Game, bout.Game.Server.World);
        var post = bout.Post(0, 2);
        game.Press(Key.G);

        // In the combo: a stun in a skill would hold it anyway, since that skill cannot end.
        game.RunUntil(() => bout.Plays("Attack1"));

        world.Fights.Buffs.Give(game.OnServer, world.Content.Row<BuffMetaData>(8), post);
        game.Run(0.2f);
        game.Sent.Clear();
        // With every skill ready and the next one chosen, only the stun can be what keeps auto
        // play from casting.
        game.Body.GetComponent<SkillInfo>()!.ClearSkillsCDTime();
        ProxyUtil.AIProxy!.NextSkillID = world.Content.Row<RoleMetaData>(1).skill![0];
        game.Run(1.6f);
        Assert.Empty(bout.Casts);
        Assert.True(SeesStars());

        game.RunUntil(() => bout.HitsOn(post.Id).Any(), 3);
        Assert.False(SeesStars());

        static bool SeesStars() => Scenes.FindAll<EffectPack>().Exists(effect => effect.Name.StartsWith("FX_Stun"));
    }

    [Fact]
    public void Flash_number_sound_and_sparks_come_in_one_frame_and_a_dodge_out_of_the_combo_goes_where_the_keys_point()
    {
        using var bout = new Bout(new());
        var game = bout.Game;
        var skin = EntityUtil.GetEntity(bout.Post(0, 2).Id)!.Node.GetComponentInChildren<SkinnedRenderer>()!;
        // In order: the victim's skin is tinted, a damage number exists, the hit sound plays, and
        // sparks are there.
        bool[] Signs() => [skin.Material.Color != Color.White, Scenes.FindAll<DamageWaveWord>().Count > 0, Mixer.FindGroup("Hit_Flesh")!.IsPlaying, Sparks()];
        static bool Sparks() => Scenes.FindAll<EffectPack>().Exists(effect => effect.Name.StartsWith("FX_Hit_Wood"));

        game.Press(Key.J);
        // Stops at the first frame with any sign at all, so the next line fails if one of the four
        // lags by even a frame.
        Assert.InRange(game.RunUntil(() => Signs().Contains(true)), 0.3f, 0.41f);
        Assert.Equal([true, true, true, true], Signs());

        // The camera looks the way that the hero faces, so S is backwards.
        var (start, ahead) = (game.Body.Transform.Position, game.Body.Transform.Forward);
        InputFeed.SetKey(Key.S, true);
        game.Press(Key.Space);
        game.Run(0.3f);
        InputFeed.SetKey(Key.S, false);
        game.Run(1);

        // Measured against the direction faced before the dodge, since the hero may turn in it; a
        // positive value is a way backwards.
        Assert.InRange(Vector3.Dot(start - game.Body.Transform.Position, ahead), 3, 6);
        Assert.InRange((game.OnServer.Position - game.Body.Transform.Position).Flat.Length(), 0, 0.1f);
    }
}
