using Engine.Navigation;

namespace Client.Framework;

public static partial class NavMeshUtil
{
    private const float RayStartHeight = 150;
    private const float RayLength = 300;
    private const float LargestQuietHeightOffset = 2;
    private const float SearchRadius = 1;
    private const float LargestOffsetSquared = 0.25f;
    private const float RimTolerance = 0.03f;

    /// <summary>
    /// Drops the position onto the map's ground and moves it to the nearest point of the mesh. False when that is half a metre
    /// or more to the side, but the position has been moved all the same. During a scene change nothing is sampled.
    /// </summary>
    public static bool SamplePosition(ref Vector3 inOutPos, int areaMask = 1, string? entityName = null)
    {
        if (ManagerUtil.MySceneManager is not { IsChangingState: false })
        {
            return false;
        }

        var rayHit = DropOntoGround(inOutPos, entityName);
        if (Snap(ref inOutPos, rayHit, areaMask))
        {
            return true;
        }

        LogManager.LogAlertDebug(
            $"<color=yellow>NavMesh sample position falied!</color> rayHitPos:{rayHit.ToText()}; inOutPos:{inOutPos.ToText()}; entityName:{entityName}.");
        return false;
    }

    // Zero stands for "no hit".
    private static Vector3 DropOntoGround(Vector3 position, string? entityName)
    {
        var found = GroundUnder(position) ?? RimAt(position);
        if (found is { } hit && MathF.Abs(hit.Y - position.Y) is > LargestQuietHeightOffset and var offset)
        {
            LogManager.LogAlertDebug(
                $"<color=yellow>Collider Raycast. yOffset > 2. inOutPos:[{position.ToText()}] --> rayHitPos [{hit.ToText()}], yOffset: {offset.ToText()}; entityName:{entityName}</color>");
        }

        return found ?? Vector3.Zero;
    }

    private static Vector3? GroundUnder(Vector3 position)
    {
        var ray = new Ray(position with { Y = RayStartHeight }, Vector3.Down);
        foreach (var collider in ProxyUtil.MapProxy?.NavMeshColliders ?? [])
        {
            if (collider.Raycast(ray, RayLength) is { } hit)
            {
                return hit.Point;
            }
        }

        return null;
    }

    // Whoever slides along a wall stands on the very rim of the ground, which a ray misses as often as not.
    private static Vector3? RimAt(Vector3 position) =>
        ProxyUtil.MapProxy?.NavMeshColliders?.Any(static collider => collider.IsActiveAndEnabled) == true
            ? Navigator.Mesh?.NearestOnPlan(position, RimTolerance)
            : null;

    private static bool Snap(ref Vector3 position, Vector3 rayHit, int areaMask)
    {
        var given = position;
        if (rayHit.IsNear(Vector3.Zero))
        {
            LogManager.LogAlertDebug($"rayHitPos is Vector3.zero. inOutPos:{given.ToText()}", level: LogManager.AlertLevel.HIGH);
            return false;
        }

        if (Navigator.Nearest(rayHit, SearchRadius, areaMask) is not { } found)
        {
            LogManager.LogAlertDebug($"NavMesh.SamplePosition failed. rayHitPos:{rayHit.ToText()}");
            return false;
        }

        if (found.IsNear(Vector3.Zero))
        {
            LogManager.LogAlertDebug($"navMeshHitPos is Vector3.zero. rayHitPos:{rayHit.ToText()}, inPos:{given.ToText()}.");
        }
        else
        {
            position = found;
        }

        float offset = GeoUtil.GetDistanceSQR(found, given, ignoreVeticalOffset: true);
        if (offset >= LargestOffsetSquared)
        {
            LogManager.LogAlertDebug(
                $"SamplePosition. offsetSQR:{offset.ToText()}; inOutPos:{position.ToText()}. rayHitPos:{rayHit.ToText()}. inPos:{given.ToText()}.");
        }

        return offset < LargestOffsetSquared;
    }
}
