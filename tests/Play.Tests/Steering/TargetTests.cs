/*
 * Checks how the hero picks, locks, reaches and lets go of targets, and what blows, buffs and taps
 * do on the way. Each test starts with a fresh game on the square and places monsters with Put, by
 * metres from its middle; negative z is the way the hero walks when W is held. Keys, touches and
 * packets then go in, and the checks read the hero's state through Control and his casts through
 * Casts. Time passes only when the game is run, so the waits between the steps matter.
 */
using Client.Combat;
using Client.Entities;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;
using message;
using Server;
using Monster = Client.Monsters.Monster;

namespace Play.Tests.Steering;

/// <summary>On the town's square, among monsters that stand where they are put.</summary>
public sealed class TargetTests : IDisposable
{
    private const int Frog = 101;
    private const int Stun = 8;
    private const int Root = 10;
    private const int Silence = 15;

    private static readonly Vector3 Square = new(-189.5f, 0.03f, 249.5f);

    private readonly Game _game = new(new HeroSetup { Quest = 0, At = (Square.X, Square.Z) });

    /// <summary>
    /// Lets the hero settle on the square before a test places anything or presses a key.
    /// </summary>
    public TargetTests() => _game.Run(1.5f);

    /// <summary>
    /// Looked up anew at each use, so it does not hold on to the control of an earlier body.
    /// </summary>
    private static MasterControl Control => ProxyUtil.MasterProxy!.MasterCtrl!;

    /// <summary>
    /// Evaluated at each use, so clearing Sent also sets the count of casts back to zero. Skills
    /// numbered 2000 or more are left out.
    /// </summary>
    private IEnumerable<int> Casts => _game.Sent.OfType<C2S_CastSkill>().Select(cast => cast.skillId).Where(id => id < 2000);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_skill_goes_for_the_nearest_within_thirty_metres_or_for_the_locked_one_at_any_distance()
    {
        // At 40 m it is out of range for the free choice, so the first blow is struck without a
        // target.
        var far = Put(0, -40);
        _game.Press(Key.J);
        _game.Run(1.5f);
        Assert.Equal((null, 1001), (Control.SkillTrackedTarget, Casts.Single()));

        // One is 12 m away, the other about 9.2 m, so the second must be chosen and locked.
        var (_, near) = (Put(0, 12), Put(2, -9));
        _game.Press(Key.Digit1);
        _game.RunUntil(() => Casts.Count() == 2, 3);
        Assert.Equal((near, true), (Control.SkillTrackedTarget, near.IsLocked));
        AssertInReachOf(near);

        _game.Run(2);
        // The tap locks the far one, and for a locked target the thirty metres no longer count:
        // the hero runs all the way.
        far.OnTap();
        _game.Press(Key.Digit2);
        _game.RunUntil(() => Casts.Count() == 3, 8);
        AssertInReachOf(far);
        Assert.False(near.IsLocked);
    }

    [Fact]
    public void The_right_mouse_button_strikes_whom_it_is_pressed_on_and_elsewhere_whoever_was_chosen()
    {
        var (near, far) = (Put(-3, -4), Put(4, -7));
        near.OnTap();
        // The order matters. Pressing on the far one overrules the tap on the near one; pressing
        // on bare ground then keeps the far one; pressing on the near one changes the target
        // again.
        foreach (var (pointed, struck) in new[] { (far.Collider!.Bounds.Center, far), (Square, far), (near.Collider!.Bounds.Center, near) })
        {
            // Worked out again each time, because the hero has moved in the round before.
            var onScreen = ManagerUtil.CameraManager!.MainCamera!.WorldToScreen(pointed);
            InputFeed.MovePointer(new(onScreen.X, onScreen.Y));
            _game.Press(Key.RightMouse);
            _game.Run(2.5f);
            Assert.Equal(struck, Control.SkillTrackedTarget);
            Assert.InRange(Vector3.Distance(struck.Transform.Position, _game.Body.Transform.Position), 0, 3);
        }
    }

    [Fact]
    public void Under_a_held_push_a_skill_runs_up_and_strikes_before_the_push_goes_on_and_only_a_new_push_ends_the_run()
    {
        var stick = UiRect.Of(Scenes.FindAll<JoyPadPanel>().Single().Node);
        var up = stick.LocalToScreen(stick.Rect.Center + new Vector2(0, 30));
        // It stands behind the hero, against the direction of every push, so the run to it cannot
        // be mistaken for the push itself.
        var behind = Put(4, 7);
        (Action<bool> Push, Key Strike)[] cases =
        [
            (held => InputFeed.SetKey(Key.W, held), Key.J),
            (held => InputFeed.SetTouch(0, up, held), Key.Digit1),
            (InputFeed.SetButton, Key.Digit2),
        ];
        // Sets the place for the third case, whose mouse button has no position of its own.
        InputFeed.MovePointer(up);
        foreach (var (push, strike) in cases)
        {
            _game.Sent.Clear();
            // The last round ended elsewhere; from the square the foe is again out of reach and
            // behind.
            _game.Put(Square.X, Square.Z);
            push(true);
            _game.Run(0.3f);
            _game.Press(strike);
            _game.RunUntil(() => Casts.Any(), 3);
            AssertInReachOf(behind);
            // At the cast he must face the foe to within 5 degrees, although the push still points
            // the other way.
            Assert.InRange(_game.Body.Transform.Forward.AngleTo((behind.Transform.Position - _game.Body.Transform.Position).Flat), 0, 5);

            // The push was never let go, so walking has to resume by itself once the skill is
            // over.
            _game.RunUntil(() => Control.IsCurState(PlayerState.MOVE_BY_JOYPAD), 3);
            push(false);
            _game.Run(0.2f);
        }

        // Let go on the way, and pushed anew.
        _game.Put(Square.X, Square.Z);
        _game.Sent.Clear();
        InputFeed.SetKey(Key.W, true);
        _game.Run(0.3f);
        _game.Press(Key.J);
        // Letting go does not end the run, as the check below shows. Only the new push does, and
        // then no cast may follow.
        InputFeed.SetKey(Key.W, false);
        _game.Run(0.3f);
        Assert.True(Control.IsCurState(PlayerState.MOVE_TO_ATTACK));
        _game.Hold(Key.W, 0.2f);
        _game.Run(2);
        Assert.Equal((true, 0), (Control.IsCurState(PlayerState.IDLE), Casts.Count()));
    }

    [Fact]
    public void A_click_on_the_ground_ends_the_run_to_a_foe_at_once_but_no_skill_that_is_just_about_to_begin()
    {
        Put(0, -14);
        foreach (var strike in (Key[])[Key.J, Key.Digit1])
        {
            _game.Press(strike);
            _game.Run(0.3f);
            Assert.True(Control.IsCurState(PlayerState.MOVE_TO_ATTACK));
            // The goal is nearly 6 m away, on the side away from the foe, and there are only 1.5 s
            // to reach it, so the run to the foe must end at once.
            AssertGoesTo(_game.Body.Transform.Position + new Vector3(-3, 0, 5), seconds: 1.5f);
        }

        Assert.Empty(Casts);
        _game.Press(Key.Digit1);
        // Now the skill is already the next state. The click may no longer cancel it: damage is
        // reported, and the hero still gets to the goal afterwards.
        _game.RunUntil(() => Control.IsNextState(PlayerState.COMBAT_SKILL));
        AssertGoesTo(Square, seconds: 5);
        Assert.NotEmpty(_game.Sent.OfType<C2S_SkillDamageInfo>());

        void AssertGoesTo(Vector3 goal, float seconds)
        {
            AppFacade.Instance.SendNotification("Master", goal, "GoToAssignedPos");
            _game.RunUntil(() => Vector3.Distance(goal, _game.Body.Transform.Position) < 0.6f, seconds);
        }
    }

    [Fact]
    public void The_run_to_a_foe_ends_where_it_dies()
    {
        var foe = Put(0, -14);
        _game.Press(Key.J);
        _game.Run(0.5f);
        // Marks only the client's record as dead, in the middle of the run.
        foe.EntityBasicInfo!.IsDead = true;
        _game.Run(0.1f);
        Assert.True(Control.IsCurState(PlayerState.IDLE));
    }

    [Fact]
    public void A_lost_link_ends_the_lock_which_would_pass_to_whoever_gets_the_body_next()
    {
        var (near, far) = (Put(0, -4), Put(0, -9));
        far.OnTap();
        _game.CutLink();
        _game.Run(0.5f);
        // Waits until both monsters have been announced again. Bodies are used again, so a lock
        // left on one could now mark another monster.
        _game.RunUntil(() => _game.IsInPlay && ProxyUtil.MonsterProxy!.GetAllMonster()!.Count == 2, 10);
        Assert.Null(Control.SkillTrackedTarget);
        Assert.False(near.IsLocked || far.IsLocked);
    }

    [Fact]
    public void The_key_for_another_target_goes_from_the_nearest_in_the_picture_to_the_farthest_and_round_again()
    {
        // The distances are about 16, 2.2, 4.5 and 13 m. The last one stands behind the hero,
        // outside the picture, and must be skipped although it is nearer than the farthest.
        var (far, near, middle, unseen) = (Put(1, -16), Put(2, -1), Put(-2, -4), Put(0, 13));
        unseen.OnTap();
        foreach (var next in (Monster[])[near, middle, far, near])
        {
            _game.Press(Key.Tab);
            Assert.Same(next, Control.SkillTrackedTarget);
        }
    }

    [Fact]
    public void A_fight_lasts_while_a_foe_is_at_hand_and_a_moment_longer_than_the_last_blow_even_a_deadly_one()
    {
        var foe = Put(0, -9);
        Assert.False(Control.IsFighting);
        foe.OnTap();
        // No blow falls in these four seconds; the locked foe at hand keeps the fight going.
        _game.Run(4);
        Assert.True(Control.IsFighting);
        Control.SkillTrackedTarget = null;
        AssertEndsSoon();

        float health = ProxyUtil.MasterProxy!.BasicInfo!.CurHP;
        // A blow starts the time afresh even without a target, and so does the deadly one after
        // it.
        _game.Receive(new S2C_RoleHPChange { objectId = foe.ObjID, targetId = _game.OnServer.Id, skillOrBuff = true, blood = -5, curHp = health - 5 });
        AssertEndsSoon();
        _game.Receive(new S2C_CreatureDie { objectID = _game.OnServer.Id, srcObjectID = foe.ObjID });
        AssertEndsSoon();
        // Coming back to life must not start the fight again.
        _game.Body.Revive();
        _game.Run(0.1f);
        Assert.False(Control.IsFighting);

        void AssertEndsSoon()
        {
            // The fight must still be on after 2.5 s and over after 3.5 s.
            _game.Run(2.5f);
            Assert.True(Control.IsFighting);
            _game.Run(1);
            Assert.False(Control.IsFighting);
        }
    }

    [Fact]
    public void A_foe_from_whom_the_player_walks_away_is_let_go_and_the_next_blow_is_for_the_near_one()
    {
        var left = Put(0, -13);
        left.OnTap();
        // Walking towards the foe keeps the lock; walking back for longer, with S, gives it up.
        _game.Hold(Key.W, 0.5f);
        Assert.Same(left, Control.SkillTrackedTarget);

        _game.Hold(Key.S, 1.5f);
        Assert.Null(Control.SkillTrackedTarget);

        // It is nearer than the one let go, so the next blow must choose it.
        var near = Put(0, 7);
        _game.Press(Key.J);
        _game.RunUntil(() => Casts.Any(), 3);
        Assert.Same(near, Control.SkillTrackedTarget);
    }

    [Fact]
    public void A_buff_forbids_turning_stepping_or_skills_until_it_is_taken_off()
    {
        (int Buff, bool Turns, bool Steps, int Casts)[] cases =
            [(Stun, false, false, 0), (Silence, true, true, 1), (Root, true, false, 2)];

        // Each trial returns what was seen in the same shape as the expected row, so one
        // comparison covers all. Under silence only one of the two keys gives a cast; under the
        // root both do, but he cannot step.
        Assert.Equal(cases, cases.Select(trial =>
        {
            _game.Receive(new S2C_AddBuff { objectID = _game.OnServer.Id, buffInfo = new() { buffId = trial.Buff } });
            var (stood, faced) = (_game.Body.Transform.Position, _game.Body.Transform.Forward);
            _game.Sent.Clear();
            // The silence trial has turned him towards D. Another push that way would show no
            // turn, so the root trial pushes to the other side.
            _game.Hold(trial.Buff == Root ? Key.A : Key.D, 0.4f);
            var (turns, steps) = (faced.AngleTo(_game.Body.Transform.Forward) > 45, Vector3.Distance(stood, _game.Body.Transform.Position) > 0.5f);
            foreach (var key in (Key[])[Key.J, Key.Digit1])
            {
                _game.Run(0.2f);
                _game.Press(key);
                _game.Run(2);
            }

            _game.Receive(new S2C_DeleteBuff { objectID = _game.OnServer.Id, buffID = trial.Buff });
            return (trial.Buff, turns, steps, Casts.Count());
        }).ToArray());
    }

    [Fact]
    public void A_silence_on_the_way_to_a_target_ends_the_run_without_a_cast()
    {
        Put(0, -10);
        _game.Press(Key.Digit1);
        _game.Run(0.3f);
        Assert.True(Control.IsCurState(PlayerState.MOVE_TO_ATTACK));

        _game.Receive(new S2C_AddBuff { objectID = _game.OnServer.Id, buffInfo = new() { buffId = Silence } });
        // The run is not broken off by force of a cast: he comes to rest, nothing is sent, and the
        // reason is shown on the screen.
        _game.RunUntil(() => Control.IsCurState(PlayerState.IDLE), 5);

        Assert.Empty(Casts);
        Assert.True(Game.Reads(Game.Sentence("沉默中")));
    }

    [Fact]
    public void A_tap_on_a_corpse_leaves_the_lock_and_the_next_target_takes_it_over()
    {
        var (first, corpse, next) = (Put(3, 0), Put(0, -3), Put(-3, 0));
        first.OnTap();
        corpse.EntityBasicInfo!.IsDead = true;
        corpse.OnTap();
        // The corpse neither takes the lock nor clears it from the first one.
        Assert.Equal((true, false), (first.IsLocked, corpse.IsLocked));

        next.OnTap();
        Assert.Equal((false, true), (first.IsLocked, next.IsLocked));
    }

    [Fact]
    public void A_buffs_effect_is_loaded_once_shown_once_and_not_at_all_for_a_buff_that_has_ended_meanwhile()
    {
        var (first, second) = (Put(3, 0), Put(-3, 0));
        var server = _game.OnServer;
        // All four packets are sent before the game runs on, so the effects are still to be
        // loaded. The second monster gets the buff twice and must show one effect; the first loses
        // it again and must show none.
        Array.ForEach([first.ObjID, second.ObjID, second.ObjID], id => server.Send(new S2C_AddBuff { objectID = id, buffInfo = new() { buffId = Root } }));
        server.Send(new S2C_DeleteBuff { objectID = first.ObjID, buffID = Root });
        _game.Run(0.5f);
        Assert.Equal([second], Shown().Select(effect => effect.GetComponentInParent<Monster>()));

        _game.Receive(new S2C_DeleteBuff { objectID = second.ObjID, buffID = Root });
        _game.Step();
        Assert.Empty(Shown());

        static IEnumerable<Node> Shown() => Scenes.FindAll<Engine.Effects.EffectPack>().Select(pack => pack.Node).Where(node => node.Name.StartsWith("FX_Slow"));
    }

    [Fact]
    public void A_monster_that_is_removed_in_mid_flash_does_not_hand_its_red_to_the_next()
    {
        var struck = Put(3, 0);
        var skin = struck.Node.GetComponentInChildren<SkinnedRenderer>()!;
        // Read before the flash, as the colour to which the body must return.
        var usual = skin.Material.Color;
        AppFacade.Instance.SendNotification("Entity", struck.ObjID, "EntityDamaged");
        Assert.All(skin.Materials, material => Assert.Equal(EntityConst.MONSTER_DAMAGED_COLOR, material.Color));
        // Removed on the server while the body is still red, so the flash has no time to end by
        // itself.
        _game.OnServer.Room.Remove(_game.OnServer.Room.Find<Server.Monster>(struck.ObjID)!);
        _game.Step();

        // The same body must come back for the new monster, or the check of its colours would
        // prove nothing.
        Assert.Same(struck, Put(-3, 0));
        Assert.All(skin.Materials, material => Assert.Equal(usual, material.Color));
    }

    [Fact]
    public void A_tap_prefers_a_townsperson_to_the_monster_in_front_and_does_not_pass_through_the_interface()
    {
        var monster = Put(0, -4);
        _game.Tap(monster.Collider!.Bounds.Center);
        Assert.Same(monster, Control.SkillTrackedTarget);

        Control.SkillTrackedTarget = null;
        var guard = Scenes.FindAll<Client.Monsters.Npc>().MinBy(npc => Vector3.Distance(npc.Transform.Position, Square))!;
        var eye = ManagerUtil.CameraManager!.MainCameraTF!.Position;
        // Moves the guard so that the middle of his collider lies 3 m behind the monster's, on the
        // line from the camera. The same tap now meets both, the monster first.
        guard.Transform.Position += monster.Collider.Bounds.Center + (monster.Collider.Bounds.Center - eye).Normalized * 3 - guard.Collider!.Bounds.Center;
        _game.Tap(monster.Collider.Bounds.Center);
        Assert.Equal((null, guard.Node), (Control.SkillTrackedTarget, _game.Body.TrackTargetGO));

        _game.Hold(Key.S, 0.1f);
        // This tap lands on the stick's panel. The effect that marks a place on the ground must
        // not appear.
        _game.Click(Scenes.FindAll<JoyPadPanel>().Single().Node);
        _game.Run(0.3f);
        Assert.Null(ProxyUtil.EffectProxy!.GetEffectGO("FX_Location_01"));
    }

    [Fact]
    public void A_hit_is_reported_and_shown_only_by_the_client_whose_business_it_is()
    {
        // A second player is needed for the cases in which a hit is no business of this client.
        int otherID = _game.Join(new HeroSetup { Name = "Lan", Quest = 0, At = (Square.X + 2, Square.Z) }).Id;
        var monster = Put(0, -3);
        _game.RunUntil(() => ProxyUtil.PlayerProxy!.GetPlayer(otherID) is not null);
        Entity own = _game.Body, other = ProxyUtil.PlayerProxy!.GetPlayer(otherID)!;
        (Entity Attacker, Entity Victim, bool Miss, bool Reported, bool Flashes)[] cases =
        [
            (own, monster, false, true, true), (own, monster, true, true, true), (own, other, false, true, true),
            (monster, own, false, true, false), (monster, own, true, true, true),
            (other, own, false, false, false), (other, monster, false, false, false), (monster, other, false, false, false),
        ];

        Assert.Equal(cases, cases.Select(hit =>
        {
            _game.Sent.Clear();
            var hitBox = new Node("Blow").AddComponent<Engine.Physics.BoxCollider>().Node;
            hitBox.AddComponent<Damage>();
            // The owner of the hit box is what tells the victim who struck.
            hitBox.AddComponent<OwnerInfo>().OwnerGO = hit.Attacker.Node;
            hit.Victim.SendDamage(new DamageEvent(hitBox, new DamageContent { damage = 5, miss = hit.Miss }), isHitReact: false);
            // Read at once, before the flash can fade, while the report gets 0.3 s to be sent.
            bool flashes = ProxyUtil.EntityProxy!.GetEntityDamagedState(hit.Victim.ObjID);
            _game.Run(0.3f);
            // Keeps attacker, victim and miss and overwrites only the two measured values, so the
            // rows can be compared whole.
            return hit with { Reported = _game.Sent.OfType<C2S_SkillDamageInfo>().Any(report => report.attackerId == hit.Attacker.ObjID), Flashes = flashes };
        }).ToArray());
    }

    // Of the last cast's skill, and no nearer than that needs.
    private void AssertInReachOf(Monster foe)
    {
        // Needs at least one cast, or Last throws. With a reach of 5 m, for example, the distance
        // must be between 3 and 5 m.
        float reach = _game.Server.World.Content.Row<SkillMetaData>(Casts.Last()).attackDis;
        Assert.InRange(Vector3.Distance(foe.Transform.Position, _game.Body.Transform.Position), 0.6f * reach, reach);
    }

    // Without speed or sight it has no mind, and with this much health it outlasts every test.
    private Monster Put(float x, float z)
    {
        var room = _game.OnServer.Room;
        var usual = room.World.Content.Row<MonsterMetaData>(Frog);
        // Columns that are not copied stay at zero, which is what takes away speed and sight.
        var row = new MonsterMetaData { ID = Frog, Type = usual.Type, level = usual.level, cs_hp = 1_000_000, modelRadius = usual.modelRadius };
        // The place is moved onto the ground within 5 m of the wanted point; if there is none,
        // this throws.
        int id = Spawner.Spawn(room, row, new Pose(room.OnGround(Square + new Vector3(x, 0, z), radius: 5)!.Value, 0)).Id;
        // The monster is created on the server, and the client's body for it appears only after
        // the news has arrived. That body is what the tests get.
        _game.RunUntil(() => ProxyUtil.MonsterProxy!.GetMonster(id, false) is not null, 5);
        return ProxyUtil.MonsterProxy!.GetMonster(id, false)!;
    }
}
