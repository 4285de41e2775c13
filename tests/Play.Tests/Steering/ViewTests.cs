using Client.Combat;
using Client.Presentation;
using Engine.Interaction;
using Engine.Rendering;
using Play.Tests.Combat;

namespace Play.Tests.Steering;

public sealed class ViewTests
{
    private static CameraFollow Rig => ManagerUtil.CameraManager!.CameraFollow!;

    private static Vector3 Middle => Rig.Transform.Position + Rig.Transform.Forward * Rig.distanceToTarget;

    [Fact]
    public void It_leads_to_the_target_stands_still_while_the_hero_leaps_there_and_lets_a_skills_event_shift_it()
    {
        using var bout = new Bout(new());
        var foe = ProxyUtil.MonsterProxy!.GetMonster(bout.Post(3, -8).Id, false)!;
        var hero = bout.Game.Body.Transform;
        Assert.True(HeightOf(foe.Transform.Position) < 0);

        foe.OnTap();
        bout.Game.Run(2.5f);
        Assert.True(HeightOf(foe.Transform.Position) > 0.15f);
        Assert.True(HeightOf(hero.Position + Vector3.Up * 2) < 0.85f);

        var shift = new AnimatorStateCameraEvent { targetOffset = new(0, 3, 0), offsetTime = 0.2f, activeTime = 1 };
        shift.Init(bout.Game.Body.Node, 0);
        var middle = Middle;
        shift.Execute(bout.Game.Body.Node);
        bout.Game.Run(0.5f);
        Assert.Equal(middle with { Y = hero.Position.Y + 3 }, Middle, (a, b) => Vector3.Distance(a, b) < 0.1f);
        bout.Game.Run(1);
        Assert.Equal(middle, Middle, (a, b) => Vector3.Distance(a, b) < 0.1f);

        // It goes no farther than it must, and does not turn back.
        float way = 0;
        bout.Game.Press(Key.Digit1);
        for (int frame = 0; frame < 90; frame++)
        {
            var before = Middle;
            bout.Game.Step();
            way += Vector3.Distance(before, Middle);
        }

        Assert.InRange(Vector3.Distance(foe.Transform.Position, hero.Position), 0, 3);
        Assert.InRange(way, 0, Vector3.Distance(middle, Middle) + 1.5f);
    }

    // From the picture's lower edge, in shares of its height.
    private static float HeightOf(Vector3 point) => ManagerUtil.CameraManager!.MainCamera!.WorldToScreen(point).Y / Screen.Height;
}
