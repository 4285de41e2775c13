using Engine.Interaction;
using Engine.Navigation;
using Engine.Physics;

namespace Client.Entities;

/// <summary>
/// Leads the hero to the nearest ground when a click hits nobody and nothing to walk on: water, a rock, a wall, the land beyond the edge.
/// <see cref="InputManager"/> leaves such a click alone.
/// </summary>
public sealed class NearbyGround : Component
{
    // From the middle of the widest pond to its bank. Who clicks farther off means the sky or the hills.
    private const float Farthest = 10;

    // Who clicks on a river does not want to go round by a bridge, if this bank is about as near.
    private const float LongestDetour = 15;
    private const float HalfARiver = 4;

    private const int Taken = (1 << Layers.NPC) | (1 << Layers.GATHER) | (1 << Layers.MONSTER) | (1 << Layers.PLAYER) | (1 << Layers.GROUND);

    private readonly WalkPath _path = new();

    protected override void OnStart()
    {
        var gestures = Node.AddComponent<Gestures>();
        gestures.Captures = InputManager.CaptureGestureHandler;
        gestures.Tapped += OnTap;
    }

    private static Vector3? PointAt(Ray ray, float height) =>
        (height - ray.Origin.Y) / ray.Direction.Y is > 0 and < InputManager.RAYCAST_MAX_DIS and var way ? ray.PointAt(way) : null;

    private void OnTap(Gesture tap)
    {
        if (ManagerUtil.CameraManager?.MainCamera is { Enabled: true } camera && ProxyUtil.MasterProxy?.MasterTF is { } hero
            && camera.ScreenPointToRay(tap.Touches[0].Position) is var ray && PhysicsWorld.Raycast(ray, InputManager.RAYCAST_MAX_DIS, Taken) is null
            && GroundNear(ray, hero.Position) is { } ground)
        {
            AppFacade.Instance.SendNotification(NotiConst.MASTER, ground, "GoToAssignedPos");
        }
    }

    private Vector3? GroundNear(Ray ray, Vector3 hero)
    {
        // The first look only tells how high the ground is there.
        if (PointAt(ray, hero.Y) is not { } guess || Navigator.Nearest(guess, Farthest) is not { } rough || PointAt(ray, rough.Y) is not { } clicked)
        {
            return null;
        }

        for (float back = 0; back <= HalfARiver; back++)
        {
            if (Navigator.Nearest(clicked.MovedTowards(hero, back), Farthest) is { } ground && !IsFarRound(hero, ground))
            {
                return ground;
            }
        }

        return Navigator.Nearest(clicked, Farthest);
    }

    private bool IsFarRound(Vector3 hero, Vector3 goal)
    {
        Navigator.Mesh?.FindPath(hero, goal, _path);
        return _path.Length > Vector3.Distance(hero, goal) + LongestDetour;
    }
}
