/*
 * Checks what the camera shows while the hero fights, runs and escorts a cart, and how the hero
 * stays visible in a crowd. Each test starts a game of its own, drives it by taps, keys and
 * passing time, and then reads the result through the client's static managers. PlaceOf answers
 * what the player sees, as a place in the picture, while Middle answers where the view itself has
 * gone, as a point in the world. The tests let time pass before they measure, because the view
 * glides to its place.
 */
using Client.Combat;
using Client.Entities;
using Client.Players;
using Client.Presentation;
using Engine.Interaction;
using Engine.Rendering;
using Play.Tests.Combat;

namespace Play.Tests.Steering;

public sealed class ViewTests
{
    private static CameraFollow Rig => ManagerUtil.CameraManager!.CameraFollow!;

    /// <summary>
    /// Worked out from where the rig stands now and not from the target it was given, so it also
    /// shows the way the view takes while it glides.
    /// </summary>
    private static Vector3 Middle => Rig.Transform.Position + Rig.Transform.Forward * Rig.distanceToTarget;

    [Fact]
    public void It_leads_to_the_target_stands_still_while_the_hero_leaps_there_and_lets_a_skills_event_shift_it()
    {
        using var bout = new Bout(new());
        var foe = ProxyUtil.MonsterProxy!.GetMonster(bout.Post(3, -8).Id, false)!;
        var hero = bout.Game.Body.Transform;
        // The foe has to start below the picture's lower edge, or the check after the tap would
        // prove nothing.
        Assert.True(PlaceOf(foe.Transform.Position).Y < 0);

        foe.OnTap();
        bout.Game.Run(2.5f);
        Assert.True(PlaceOf(foe.Transform.Position).Y > 0.15f);
        Assert.True(PlaceOf(hero.Position + Vector3.Up * 2).Y < 0.85f);

        // The shift takes 0.2 s and is active for 1 s. So at 0.5 s it is there in full, and at 1.5
        // s it must be gone again.
        var shift = new AnimatorStateCameraEvent { targetOffset = new(0, 3, 0), offsetTime = 0.2f, activeTime = 1 };
        shift.Init(bout.Game.Body.Node, 0);
        var middle = Middle;
        shift.Execute(bout.Game.Body.Node);
        bout.Game.Run(0.5f);
        // Only the height changes, to 3 above the hero's feet. X and Z stay, and so does the lead
        // towards the foe.
        Assert.Equal(middle with { Y = hero.Position.Y + 3 }, Middle, (a, b) => Vector3.Distance(a, b) < 0.1f);
        bout.Game.Run(1);
        Assert.Equal(middle, Middle, (a, b) => Vector3.Distance(a, b) < 0.1f);

        // It goes no farther than it must, and does not turn back.
        float way = 0;
        bout.Game.Press(Key.J);
        for (int frame = 0; frame < 90; frame++)
        {
            var before = Middle;
            bout.Game.Step();
            // Summed frame by frame, the way grows with every detour, which the straight distance
            // from start to end would hide. It may exceed that distance by 1.5 at most.
            way += Vector3.Distance(before, Middle);
        }

        Assert.InRange(Vector3.Distance(foe.Transform.Position, hero.Position), 0, 3);
        Assert.InRange(way, 0, Vector3.Distance(middle, Middle) + 1.5f);
    }

    [Fact]
    public void It_looks_ahead_of_who_runs_aside_or_towards_the_camera()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = (-189.5f, 249.5f) });
        game.Run(1.5f);
        var atRest = PlaceOf(game.Body.Transform.Position);
        // The values are shifts from the place at rest. With A the hero stands farther right in
        // the picture, with D farther left and with S higher, so the larger part of the picture
        // lies ahead of the run.
        Assert.InRange(PushedBackBy(Key.A).X, 0.02f, 0.1f);
        Assert.InRange(PushedBackBy(Key.D).X, -0.1f, -0.02f);
        Assert.InRange(PushedBackBy(Key.S).Y, 0.05f, 0.2f);

        Vector2 PushedBackBy(Key run)
        {
            game.Hold(run, 1.5f);
            var place = PlaceOf(game.Body.Transform.Position);
            // The view comes to rest before the next key, since the three runs are compared with
            // the same place at rest.
            game.Run(2);
            return place - atRest;
        }
    }

    [Fact]
    public void It_leads_to_the_cart_that_the_hero_escorts()
    {
        using var game = new Game(new HeroSetup { Quest = 18, Copy = 2, At = (-133, 237) });
        game.Run(2.5f);
        var cart = ProxyUtil.MonsterProxy!.GetEscortTarget()!.Transform;
        Assert.InRange(PlaceOf(cart.Position).X, 0.1f, 0.95f);
    }

    [Fact]
    public void The_hero_is_found_in_a_crowd_by_a_ring_and_through_the_body_in_front()
    {
        const int Guardian = 110;
        using var bout = new Bout(new());
        var (ring, foe) = (Scenes.FindAll<FightRing>().Single(), bout.Post(0, 4));
        // Without speed, attack and skills the guardian stays where it was put, between the camera
        // and the hero.
        var inFront = bout.Spawn(Guardian, 0, -2.5f, row => (row.speed, row.attackID, row.Skill) = (0, 0, []));
        bout.Game.Settle();
        Assert.Equal((false, true, false), (HasRing(), IsOpen(inFront), IsOpen(foe)));

        EntityUtil.GetEntity(foe.Id)!.OnTap();
        bout.Game.Settle();
        Assert.True(HasRing());

        // The FightRing itself is found before any foe is tapped, so the question is whether a
        // renderer hangs below it.
        bool HasRing() => ring.Node.GetComponentInChildren<Renderer>() is not null;

        // One material with another shader is enough to make a body count as closed.
        static bool IsOpen(Server.Monster monster) => EntityUtil.GetEntity(monster.Id)!.Node.GetComponentsInChildren<SkinnedRenderer>()
            .SelectMany(skin => skin.Materials).All(material => material.Shader.Name.StartsWith("Kit/PeepholeBody"));
    }

    // From the picture's lower left corner, in shares of its size.
    private static Vector2 PlaceOf(Vector3 point)
    {
        // Pixels become shares: 0 is the left or lower edge and 1 the right or upper one. Points
        // outside the picture give values below 0 or above 1.
        var onScreen = ManagerUtil.CameraManager!.MainCamera!.WorldToScreen(point);
        return new(onScreen.X / Screen.Width, onScreen.Y / Screen.Height);
    }
}
