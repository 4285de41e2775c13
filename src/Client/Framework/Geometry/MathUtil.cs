/*
 * Compares numbers and vectors within a tolerance, and passes questions about crossings and
 * polygons on to Polygon. The list overload hands over a span of the list's own storage, so the
 * points are not copied.
 */
using System.Runtime.InteropServices;

namespace LuaLayer;

public static class MathUtil
{
    public const int FLOAT_DIGITS = 3;

    /// <summary>
    /// 10 to the power of -3, which is 0.001.
    /// </summary>
    private static readonly float DefaultError = MathF.Pow(10, -FLOAT_DIGITS);

    /// <inheritdoc cref="Polygon.Crossing"/>
    public static int IsIntersectant(Vector3 ptStart, Vector3 ptEnd, Vector3 pd) => Polygon.Crossing(ptStart, ptEnd, pd);

    /// <inheritdoc cref="IsPointInPolygon(ReadOnlySpan{Vector3}, Vector3)"/>
    public static bool IsPointInPolygon(List<Vector3> points, Vector3 targetPoint) =>
        IsPointInPolygon(CollectionsMarshal.AsSpan(points), targetPoint);

    /// <inheritdoc cref="Polygon.Contains"/>
    public static bool IsPointInPolygon(ReadOnlySpan<Vector3> points, Vector3 targetPoint) => Polygon.Contains(points, targetPoint);

    /// <summary>The bounds themselves are outside.</summary>
    public static bool ApproximatelyEqual(float a, float b, float error) => a > b - error && a < b + error;

    /// <summary>
    /// Each axis is judged alone, so this is a box and not a distance: with an error of 0.001,
    /// offsets of 0.0009 on all three axes pass, though the points are about 0.0016 apart.
    /// </summary>
    public static bool ApproximatelyEqual(Vector3 vectorA, Vector3 vectorB, float error) =>
        ApproximatelyEqual(vectorA.X, vectorB.X, error)
        && ApproximatelyEqual(vectorA.Y, vectorB.Y, error)
        && ApproximatelyEqual(vectorA.Z, vectorB.Z, error);

    public static bool ApproximatelyEqual(Vector3 vectorA, Vector3 vectorB) => ApproximatelyEqual(vectorA, vectorB, DefaultError);
}
