namespace LuaLayer;

/// <summary>Distances, rectangles and angles, mostly on the ground plane.</summary>
[Exported]
public static class GeoUtil
{
    public static bool IsNearDst(Vector3 currPosition, Vector3 targetPosition, float error)
    {
        float squared = GetDistanceSQR(currPosition, targetPosition, ignoreVeticalOffset: true);
        return squared < error * error || Approximately(squared, error * error);
    }

    /// <summary>Equal to about six significant digits.</summary>
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    public static float GetDistanceSQR(Vector3 a, Vector3 b, bool ignoreVeticalOffset) =>
        (ignoreVeticalOffset ? (b - a).Flat : b - a).LengthSquared();

    /// <summary>The edges count as inside.</summary>
    public static bool IsInRect(Vector3 target, Vector3 leftTop, Vector3 leftBottom, Vector3 rightBottom, Vector3 rightTop)
    {
        return Side(leftTop, leftBottom) * Side(rightBottom, rightTop) >= 0 && Side(leftBottom, rightBottom) * Side(rightTop, leftTop) >= 0;

        float Side(Vector3 from, Vector3 to) => GetCross(Point.Under(from), Point.Under(to), Point.Under(target));
    }

    /// <summary>Degrees from a to b, negative when the turn runs against the axis <paramref name="n"/>.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 n) =>
        Vector3.Dot(n, Vector3.Cross(a, b)) < 0 ? -a.AngleTo(b) : a.AngleTo(b);

    /// <summary>Its sign tells on which side of the line from p1 to p2 the point p0 lies. Not for scripts.</summary>
    internal static float GetCross(Point p1, Point p2, Point p0) => (p2.X - p1.X) * (p0.Y - p1.Y) - (p0.X - p1.X) * (p2.Y - p1.Y);
}
