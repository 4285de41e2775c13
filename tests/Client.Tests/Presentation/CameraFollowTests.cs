/*
 * Checks how the camera rig follows a hero, shakes and zooms. The constructor gives the rig its
 * target and steps once, so that a test starts with the rig settled at its offset. From then on
 * Followed gives the point the rig is aimed at, which equals the hero's position when the rig has
 * caught up.
 */
using Client.Presentation;
using Client.World;

namespace Client.Tests.Presentation;

public sealed class CameraFollowTests : IDisposable
{
    private static readonly Vector3 UsualOffset = new(11.585f, 12.272f, -11.585f);

    private readonly TestClient _client = new TestClient().With(typeof(MapProxy));
    private readonly Transform _hero = new Node("Hero").Transform;
    private readonly CameraFollow _rig = new Node("Rig").AddComponent<CameraFollow>();

    public CameraFollowTests()
    {
        _rig.SetTarget(_hero);
        _client.Host.Step();
    }

    private Vector3 Followed => _rig.Transform.Position - UsualOffset;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void It_trails_on_a_critically_damped_spring_and_snaps_after_a_jump_that_the_spring_would_take_for_a_turn()
    {
        _hero.Position = new Vector3(10, 0, 0);
        // The gap to 10 closes by about 1.0, 1.9 and 1.9: the spring starts from rest and has to
        // gain speed first.
        foreach (float x in (float[])[1.010f, 2.895f, 4.759f])
        {
            _client.Host.Step();
            Assert.Equal(x, Followed.X, 0.005f);
        }

        _hero.Position = new Vector3(10, 0, 250);
        _client.Host.Run(1);
        Assert.InRange(Vector3.Distance(_hero.Position, Followed), 0, 0.01f);
    }

    [Fact]
    public void A_shake_plays_while_time_stands_still_and_leaves_the_rig_where_it_was()
    {
        // The hero stays at the origin, so the length of Followed is the shake's displacement.
        // With the time scale at zero, the shake has to run on unscaled time. The upper limit lies
        // just above √2, the length of (1, 1, 0).
        Time.Scale = 0;
        _rig.Shake(new Vector3(1, 1, 0), 0.3f);
        float farthest = 0;
        for (int frame = 0; frame < 12; frame++)
        {
            _client.Host.Step();
            farthest = MathF.Max(farthest, Followed.Length());
        }

        Assert.InRange(farthest, 0.1f, 1.42f);
        Assert.InRange(Followed.Length(), 0, 0.01f);
    }

    [Fact]
    public void A_zoom_starts_from_the_maps_distance_holds_returns_and_calls_back_once_at_each_end()
    {
        List<string> calls = [];
        (_rig.onExitZoomStart, _rig.onZoomComplete) = (() => calls.Add("in"), () => calls.Add("out"));
        // The 12 must be ignored: the zoom ends at 20 + 5 = 25 and returns to 20. It takes 0.5
        // seconds in, 1 held and 0.5 out, so 1.4 falls in the hold and 2.1 after the return.
        _rig.distanceToTarget = 12;
        _rig.Zoom(5, 0.5f, 1, hasZoomOut: true);

        _client.Host.Run(1.4f);
        Assert.Equal((25, "in"), (_rig.distanceToTarget, string.Join(' ', calls)));
        _client.Host.Run(0.7f);
        Assert.Equal((20, "in out"), (_rig.distanceToTarget, string.Join(' ', calls)));

        // Without a way out the distance stays at 25, and neither callback runs a second time.
        _rig.Zoom(5, 0.5f, 1, hasZoomOut: false);
        _client.Host.Run(3);
        Assert.Equal((25, "in out"), (_rig.distanceToTarget, string.Join(' ', calls)));
    }
}
