using System.Runtime.InteropServices;

namespace LuaLayer;

public static class MathUtil
{
    public const int FLOAT_DIGITS = 3;

    private const int OnEdge = -1;

    private static readonly float DefaultError = MathF.Pow(10, -FLOAT_DIGITS);

    /// <summary>On the ground plane: -1 when the point lies on the edge, 1 when its ray towards +x crosses the edge, else 0.</summary>
    public static int IsIntersectant(Vector3 ptStart, Vector3 ptEnd, Vector3 pd)
    {
        var (high, low) = ptStart.Z >= ptEnd.Z ? (ptStart, ptEnd) : (ptEnd, ptStart);
        if (pd.Z > high.Z || pd.Z < low.Z || pd.X > MathF.Max(high.X, low.X))
        {
            return 0;
        }

        if (high.Z == low.Z)
        {
            return pd.X >= MathF.Min(high.X, low.X) ? OnEdge : 0;
        }

        if (Distance(pd, high) + Distance(pd, low) == Distance(high, low))
        {
            return OnEdge;
        }

        // An edge's upper end does not count, so that a ray through a vertex crosses once.
        float edgeX = high.X + (pd.Z - high.Z) * (low.X - high.X) / (low.Z - high.Z);
        return pd.X <= edgeX && pd.Z != high.Z ? 1 : 0;
    }

    /// <inheritdoc cref="IsPointInPolygon(ReadOnlySpan{Vector3}, Vector3)"/>
    public static bool IsPointInPolygon(List<Vector3> points, Vector3 targetPoint) =>
        IsPointInPolygon(CollectionsMarshal.AsSpan(points), targetPoint);

    /// <summary>On the ground plane; the boundary counts as inside.</summary>
    public static bool IsPointInPolygon(ReadOnlySpan<Vector3> points, Vector3 targetPoint)
    {
        if (points.Length < 3)
        {
            return false;
        }

        int crossings = 0;
        for (int i = 0; i < points.Length; i++)
        {
            int crossing = IsIntersectant(points[i], points[(i + 1) % points.Length], targetPoint);
            if (crossing == OnEdge)
            {
                return true;
            }

            crossings += crossing;
        }

        return int.IsOddInteger(crossings);
    }

    /// <summary>The bounds themselves are outside.</summary>
    public static bool ApproximatelyEqual(float a, float b, float error) => a > b - error && a < b + error;

    public static bool ApproximatelyEqual(Vector3 vectorA, Vector3 vectorB, float error) =>
        ApproximatelyEqual(vectorA.X, vectorB.X, error)
        && ApproximatelyEqual(vectorA.Y, vectorB.Y, error)
        && ApproximatelyEqual(vectorA.Z, vectorB.Z, error);

    public static bool ApproximatelyEqual(Vector3 vectorA, Vector3 vectorB) => ApproximatelyEqual(vectorA, vectorB, DefaultError);

    private static float Distance(Vector3 a, Vector3 b) => MathF.Sqrt((a.X - b.X) * (a.X - b.X) + (a.Z - b.Z) * (a.Z - b.Z));
}
