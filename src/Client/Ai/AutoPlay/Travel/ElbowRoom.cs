using Engine.Navigation;

namespace Client.Ai;

/// <summary>Where the hero stands neither in another player nor in a townsperson, nor in a cart that has halted, nor in a gate.</summary>
internal static class ElbowRoom
{
    // From the middle of one to the middle of the other.
    private const float Metres = 1.2f;
    private const float MoreForARider = 0.6f;

    private const float DegreesBetweenPlaces = 20;
    private const float MetresBetweenRings = 1.3f;

    // What others are seen to do is older than that, even on a good link.
    private const float SecondsAhead = 0.7f;

    public static bool IsFree(Player hero, Vector3 place) => IsFree(hero, place, MoreForARider);

    /// <summary>A free place round the goal. Where there is no room for mounts, riders stand as close as people on foot.</summary>
    public static Vector3? Near(Player hero, Vector3 goal, float nearest, float farthest)
    {
        var here = hero.Transform.Position;
        return Near(here, goal, nearest, farthest, place => IsFree(hero, place, MoreForARider))
            ?? Near(here, goal, nearest, farthest, place => IsFree(hero, place, 0));
    }

    /// <summary>The free place round the goal to which the way from here is the shortest. Rather beside others than behind them.</summary>
    public static Vector3? Near(Vector3 here, Vector3 goal, float nearest, float farthest, Func<Vector3, bool> isFree)
    {
        var bearing = (here - goal).Flat.Normalized is var way && way != Vector3.Zero ? way : Vector3.Forward;
        List<Vector3> places = [];
        for (float radius = nearest; radius <= farthest; radius += MetresBetweenRings)
        {
            for (float degrees = 0; degrees < 360; degrees += DegreesBetweenPlaces)
            {
                places.Add(goal + (Quaternion.AngleAxis(degrees, Vector3.Up) * bearing * radius));
            }
        }

        return places.OrderBy(place => (place - here).Flat.Length() + (2 * (place - goal).Flat.Length()))
            .Cast<Vector3?>().FirstOrDefault(place => isFree(place!.Value) && !Navigator.Raycast(goal, place.Value, out _));
    }

    /// <summary>Somebody else is arriving there too. Of two who do so at the same time, the one whose id is lower has the choice.</summary>
    public static bool IsContested(Player hero, Vector3 place) => ProxyUtil.PlayerProxy?.GetAllPlayers().Exists(other =>
    {
        var way = (place - other.Transform.Position).Flat;
        return other.ObjID < hero.ObjID && PlaceOf(other) is null && way.Length() < (other.NavMeshAgent?.Speed ?? 0) * SecondsAhead
            && (way.Length() < Metres || Vector3.Dot(way, other.Transform.Forward) > 0);
    }) == true;

    private static bool IsFree(Player hero, Vector3 place, float moreForARider)
    {
        float room = Metres + More(hero);
        return !Routes.IsWayOut(place) && ProxyUtil.NpcProxy?.IsSomebodyAt(place, room) != true
            && ProxyUtil.MonsterProxy?.IsCartAt(place, room, static cart => !cart.IsWalking) != true
            && ProxyUtil.PlayerProxy?.GetAllPlayers().Exists(other => PlaceOf(other) is { } taken && (taken - place).Flat.Length() < room + More(other)) != true;

        float More(Player player) => player.PlayerBasicInfo is { IsRiding: true } ? moreForARider : 0;
    }

    private static Vector3? PlaceOf(Player other) => ProxyUtil.PlayerProxy?.GetPlayerCtrl(other.ObjID)?.Place;
}
