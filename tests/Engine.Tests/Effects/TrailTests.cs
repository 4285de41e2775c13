/*
 * Checks the shape of trails by moving or turning one node frame by frame and reading back the
 * vertices that a camera would draw. Fly moves the node by 1 metre per frame of 0.1 seconds, and
 * Drawn collects the positions.
 */
using Engine.Effects;
using Engine.Rendering;

namespace Engine.Tests.Effects;

public sealed class TrailTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly Node _node = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_trail_reaches_back_by_its_lifetime_is_gone_without_one_and_starts_anew_afterwards()
    {
        var trail = _node.Add(new Trail { Lifetime = 0.45f });
        Fly(20);
        // The node is at 20, and the tail lies five frames back, the first whole number of frames
        // to cover 0.45 seconds.
        Assert.Equal(15, Drawn().Min(point => point.X));

        trail.Lifetime = -1;
        Assert.Empty(Drawn());
        Fly(2);
        trail.Lifetime = 2;
        Fly(3);
        // A lifetime of 2 would reach back over all 25 metres, but the trail begins at 23, the
        // first place after it was turned on again.
        Assert.Equal(23, Drawn().Min(point => point.X));

        _node.SetActive(false);
        _node.SetActive(true);
        Assert.Empty(Drawn());
    }

    [Fact]
    public void A_weapon_trail_draws_a_round_arc_from_few_frames_and_switches_itself_off()
    {
        var tip = new Node("Tip", _node).Transform;
        tip.LocalPosition = Vector3.Up;
        var trail = _node.Add(new WeaponTrail { Outer = tip, Lifetime = 0.5f, Emits = true, EmissionTime = 0.15f });
        for (int frame = 0; frame < 4; frame++)
        {
            _host.Step(0.1f);
            _node.Transform.Rotate(new Vector3(0, 0, 90));
        }

        // The inner edge stays at the origin, where the node turns, and is left out.
        var rim = Drawn().Where(point => point != Vector3.Zero).Distinct().ToList();
        Assert.False(trail.Emits);
        Assert.True(rim.Count > 10);
        // The turns are of 90 degrees, so a straight line between two samples would come as near
        // as 0.71 to the middle. Points at distance 1 must have been added along the arc. None
        // lies below the axis, because emission ends before the tip gets there.
        Assert.All(rim, point => Assert.True(MathF.Abs(point.Length() - 1) < 1e-3f && point.Y > -1e-3f));
        _host.Run(0.5f);
        Assert.Empty(Drawn());
    }

    private static List<Vector3> Drawn()
    {
        var camera = new Node().AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -100);
        var list = new DrawList();
        list.Collect(camera);
        // Reads the first draw only, so a test should have no more than one trail in view.
        return list.Count == 0 ? [] : [.. list[0].Quads!.Vertices.ToArray().Select(vertex => vertex.Position)];
    }

    private void Fly(int frames)
    {
        for (; frames > 0; frames--)
        {
            _node.Transform.Position += Vector3.Right;
            _host.Step(0.1f);
        }
    }
}
