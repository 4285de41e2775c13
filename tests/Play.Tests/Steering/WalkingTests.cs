/*
 * Checks how keys, joypad and clicks move the hero through the town, together with the wheel's
 * zoom, the walkable ground and the shadow under the hero. Input goes in through InputFeed or the
 * game's helpers, time is then run, and the outcome is read from the hero's body, the server's
 * copy of the hero or the messages sent. Most tests begin with InTown, which hands over a game
 * whose hero has come to rest. Directions follow from the camera: into the picture is -z, and to
 * the right is -x.
 */
using Client.Entities;
using Client.Presentation;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;
using message;

namespace Play.Tests.Steering;

/// <summary>In the town, whose camera looks along -z.</summary>
public sealed class WalkingTests
{
    /// <summary>
    /// The hero's starting place and the origin of the goals below. The height matters only where
    /// it serves as a goal itself; InTown passes on X and Z.
    /// </summary>
    private static readonly Vector3 Square = new(-189.5f, 0.03f, 249.5f);

    [Fact]
    public void Keys_walk_the_hero_with_five_reports_a_second_and_one_stop_and_the_wheel_zooms_within_limits()
    {
        using var game = InTown();
        // Entering the game sends messages too. Without this the counts below would not be those
        // of the walk.
        game.Sent.Clear();
        game.Hold(Key.W, 2);
        game.Run(0.3f);

        var stood = game.Body.Transform.Position;
        // W leads into the picture, so z falls. At a speed of 5, for example, two seconds would
        // take the hero 10 lower, with half a metre to spare.
        Assert.Equal(Square.Z - 2 * game.OnServer.Speed, stood.Z, 0.5f);
        // Five a second for two seconds make 10; the lower bound leaves room for the start and the
        // end of the walk.
        Assert.InRange(game.Sent.OfType<C2S_SyncPos>().Count(), 8, 10);
        Assert.Single(game.Sent.OfType<C2S_SyncMoveStop>());
        Assert.InRange(Vector3.Distance(stood, game.OnServer.Position), 0, 0.1f);

        var rig = ManagerUtil.CameraManager!.CameraFollow!;
        InputFeed.MovePointer(Screen.Size / 2);
        // The array is filled before the loop begins, so the first distance is one notch of 0.75
        // from the untouched zoom. Thirty notches more would be 22.5 nearer, and must stop at
        // distanceMin.
        foreach (var (notches, distance) in new[] { (1, rig.distanceToTarget - 0.75f), (30, rig.distanceMin) })
        {
            InputFeed.TurnWheel(new(0, notches));
            game.Step();
            Assert.Equal(distance, rig.distanceToTarget, 0.01f);
        }
    }

    [Fact]
    public void The_joypads_ring_follows_a_finger_that_strays_and_its_release_stops_the_hero()
    {
        using var game = InTown();
        var pad = Scenes.FindAll<JoyPadPanel>().Single();
        var (ring, knob) = (UiRect.Of(pad.Node.FindChild("JoypadBG")!), UiRect.Of(pad.Node.FindChild("JoypadBG/Joypad")!));
        // Both points are fixed while the ring still rests. Once it has followed the finger, the
        // same local point would lie elsewhere on the screen.
        var (nearCentre, farRight) = (ring.LocalToScreen(new(5, 0)), ring.LocalToScreen(new(100, 0)));

        InputFeed.SetTouch(0, nearCentre, held: true);
        game.Run(0.2f);
        // A finger 5 from the centre does not yet count as a push.
        Assert.True(Control.IsCurState(PlayerState.IDLE));

        InputFeed.SetTouch(0, farRight, held: true);
        game.Run(0.2f);
        // Knob and ring share the finger's 100: the knob goes as far as the radius allows and the
        // ring makes up the rest. With a radius of 60 they would stand at 60 and 40.
        Assert.Equal((pad.radius, 100 - pad.radius), (MathF.Round(knob.Position.X), MathF.Round(ring.Position.X)));
        Assert.True(Control.IsCurState(PlayerState.MOVE_BY_JOYPAD));

        // The turn goes on though the pointer rests.
        game.Run(0.2f);
        // To the right in the picture is -x, which is a turn of 270 degrees.
        Assert.Equal(270, game.Body.Transform.EulerAngles.Y, 3f);

        InputFeed.SetTouch(0, farRight, held: false);
        game.Run(0.3f);
        Assert.Equal((Vector2.Zero, Vector2.Zero), (knob.Position, ring.Position));
        Assert.True(Control.IsCurState(PlayerState.IDLE));

        // A flick that begins and ends between two frames.
        pad.Press();
        pad.Push(new(40, 0));
        pad.Release();
        game.Run(0.1f);
        Assert.True(Control.IsCurState(PlayerState.IDLE));
    }

    [Fact]
    public void A_click_sends_the_hero_there_also_through_their_own_body_and_a_key_takes_over()
    {
        using var game = InTown();
        var goal = Square + new Vector3(2, 0, -6);
        game.Tap(goal);
        Assert.True(ProxyUtil.EffectProxy!.GetEffectGO(EffectConst.DST_POS_EFFECT)!.ActiveSelf);
        game.Run(2);
        Assert.InRange(Vector3.Distance(goal, game.Body.Transform.Position), 0, 0.6f);

        goal = game.Body.Transform.Position;
        // The point lies 1.4 above the hero's feet, so the click meets their own body. It must
        // count for the ground behind it, which is why the hero moves on by 1 to 3 into the
        // picture.
        game.Tap(goal + Vector3.Up * 1.4f);
        game.Run(1);
        Assert.InRange(goal.Z - game.Body.Transform.Position.Z, 1, 3);

        game.Tap(game.Body.Transform.Position - Vector3.Forward * 6);
        game.Run(0.2f);
        // S leads against the way just clicked. That the hero faces +z and then stands shows that
        // the click's way was given up and not taken up again after the key.
        game.Hold(Key.S, 1);
        game.Run(0.5f);
        Assert.True(Control.IsCurState(PlayerState.IDLE));
        Assert.True(game.Body.Transform.Forward.Z > 0.9f);
    }

    [Fact]
    public void A_click_on_water_leads_to_the_nearest_bank_but_not_far_round_to_it_and_one_on_the_sky_nowhere()
    {
        using var game = InTown();
        var river = new Vector3(-176, -0.5f, 231);
        // The river's middle is at z 231. From 240 the mark must fall near 235.5, though the other
        // bank at 230 is closer to the click: 1 against 4.5. From 226 the bank at 230 is the right
        // one.
        foreach (var (standsAt, bank) in new[] { (240, 235.5f), (226, 230) })
        {
            StandAt(-170, standsAt);
            game.Tap(river);
            // Heights are dropped, as the bank's is not given here.
            var mark = ProxyUtil.EffectProxy!.GetEffectGO(EffectConst.DST_POS_EFFECT)!.Transform.Position.Flat;
            Assert.InRange(Vector3.Distance(mark, new(river.X, 0, bank)), 0, 2.5f);
            game.Run(3);
            Assert.InRange(Vector3.Distance(mark, game.Body.Transform.Position.Flat), 0, 0.3f);
        }

        StandAt(-135, 200);
        InputFeed.Click(Screen.Size * new Vector2(0.2f, 0.95f));
        game.Run(0.2f);
        Assert.True(Control.IsCurState(PlayerState.IDLE));

        void StandAt(float x, float z)
        {
            // Hero and camera come to rest before the next click is aimed.
            game.Put(x, z);
            game.Run(1.5f);
        }
    }

    [Fact]
    public void The_way_over_the_bridge_and_the_pagodas_stairs_is_walked_without_sticking_and_the_grounds_rim_is_ground()
    {
        using var game = InTown();
        // There at 30 frames a second and back at 15, where each step is twice as long and corners
        // are harder to follow.
        foreach (var (goal, frameRate) in new[] { (new Vector3(-197, 4.03f, 138), 30), (Square, 15) })
        {
            game.FrameRate = frameRate;
            var way = NavMeshUtil.CalculatePath(game.Body.Transform, goal)!;
            AppFacade.Instance.SendNotification("Master", goal, "GoToAssignedPos");
            // The time allowed is that of the path at full speed and a tenth more, so a hero who
            // sticks somewhere runs out of it. A way of 50 at speed 5 has 11 seconds.
            game.RunUntil(() => Vector3.Distance(goal, game.Body.Transform.Position) < 0.6f, way.Length / game.OnServer.Speed * 1.1f);
            game.Run(0.5f);
        }

        Assert.Empty(game.Heard.OfType<S2C_TransferMap>());

        // Rounded, as positions are when they travel.
        var corners = Engine.Navigation.Navigator.Mesh!.Triangulate().Vertices.Distinct().Select(corner => Vector3.Round(corner * 1000) / 1000);
        // Rounding to thousandths can move a corner slightly off the mesh, and it must still be
        // found as ground.
        Assert.DoesNotContain(corners, corner => !NavMeshUtil.SamplePosition(ref corner));
    }

    [Fact]
    public void The_shadow_falls_with_the_sun_grows_for_a_rider_and_is_there_again_on_the_next_map()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        AssertShadow(size: 2.4f, texture: 128);
        game.Press(Key.H);
        game.Run(1.5f);
        // For the rider the size is 3.92 in place of 2.4, and the texture has twice the width.
        AssertShadow(size: 2.8f * 1.4f, texture: 256);

        // The hero dismounts before the journey, so that the shadow on the next map can be held
        // against the first values.
        game.Press(Key.H);
        game.Run(1.5f);
        game.Go(2);
        AssertShadow(size: 2.4f, texture: 128);

        void AssertShadow(float size, int texture)
        {
            // Exactly one: a shadow left over from the last map would fail here as much as a
            // missing one.
            var shadow = Assert.Single(Scenes.FindAll<ShadowTextureRenderer>());
            Assert.Equal((size, texture), (shadow.GetComponent<Projector>()!.OrthographicSize, shadow.TextureWidth));
            Assert.True(shadow.Transform.Rotation.IsNear(Scenes.FindAll<MainLight>().Single().Transform.Rotation));
            // The shadow has to be drawn from the present body, which matters after the change of
            // map.
            Assert.True(shadow.GetComponent<ShadowDrawTarget>()!.Target!.IsChildOf(game.Body.Transform));
            Assert.True(Scenes.FindAll<MeshShadowReceiver>().Single() is { MeshTree: not null, MeshNode: not null, Projector: not null });
        }
    }

    /// <summary>
    /// Looked up anew at each use, so it belongs to the game that is running.
    /// </summary>
    private static MasterControl Control => ProxyUtil.MasterProxy!.MasterCtrl!;

    private static Game InTown()
    {
        // The caller owns the game and disposes of it.
        var game = new Game(new HeroSetup { Quest = 0, At = (Square.X, Square.Z) });
        game.Run(1.5f);
        return game;
    }
}
