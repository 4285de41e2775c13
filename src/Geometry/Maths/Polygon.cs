namespace Geometry;

/// <summary>The even-odd rule on the ground plan; heights do not count.</summary>
public static class Polygon
{
    private const int OnEdge = -1;

    /// <summary>The boundary counts as inside.</summary>
    public static bool Contains(ReadOnlySpan<Vector3> corners, Vector3 point)
    {
        if (corners.Length < 3)
        {
            return false;
        }

        int crossings = 0;
        for (int i = 0; i < corners.Length; i++)
        {
            int crossing = Crossing(corners[i], corners[(i + 1) % corners.Length], point);
            if (crossing == OnEdge)
            {
                return true;
            }

            crossings += crossing;
        }

        return int.IsOddInteger(crossings);
    }

    /// <summary>-1 when the point lies on the edge, 1 when its ray towards +x crosses the edge, else 0.</summary>
    public static int Crossing(Vector3 start, Vector3 end, Vector3 point)
    {
        var (high, low) = start.Z >= end.Z ? (start, end) : (end, start);
        if (point.Z > high.Z || point.Z < low.Z || point.X > MathF.Max(high.X, low.X))
        {
            return 0;
        }

        if (high.Z == low.Z)
        {
            return point.X >= MathF.Min(high.X, low.X) ? OnEdge : 0;
        }

        if (Distance(point, high) + Distance(point, low) == Distance(high, low))
        {
            return OnEdge;
        }

        // An edge's upper end does not count, so that a ray through a vertex crosses once.
        float edgeX = high.X + (point.Z - high.Z) * (low.X - high.X) / (low.Z - high.Z);
        return point.X <= edgeX && point.Z != high.Z ? 1 : 0;
    }

    private static float Distance(Vector3 a, Vector3 b) => MathF.Sqrt((a.X - b.X) * (a.X - b.X) + (a.Z - b.Z) * (a.Z - b.Z));
}
