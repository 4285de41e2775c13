/*
 * Turns world points into plan vectors and back, and works out sides, nearest points, boxes and
 * hulls on the plan. Side rests on Cross and Hull rests on Side, so the three share one sense of
 * turning, in which positive means left. No state is kept.
 */
namespace Geometry;

/// <summary>Geometry on the ground plan, where (X, Y) stands for the world's (x, z). Polygons run anticlockwise there.</summary>
internal static class Plan
{
    public static Vector2 Of(Vector3 point) => new(point.X, point.Z);

    public static Vector3 At(this Vector2 point, float height) => new(point.X, height, point.Y);

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Positive when <paramref name="point"/> lies left of the line.</summary>
    public static float Side(Vector2 from, Vector2 to, Vector2 point) => Cross(to - from, point - from);

    public static Vector2 NearestOnSegment(Vector2 a, Vector2 b, Vector2 point) =>
        a + (b - a) * Maths.Clamp01(Vector2.Dot(point - a, b - a) / (b - a).LengthSquared());

    public static Rect Around(params ReadOnlySpan<Vector2> points)
    {
        // Starting from the first point needs at least one: an empty span throws here.
        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
        {
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        }

        return Rect.FromCorners(min, max);
    }

    public static Rect Grown(this Rect box, float margin) => Rect.FromCorners(box.Min - new Vector2(margin), box.Max + new Vector2(margin));

    /// <summary>The convex hull, anticlockwise.</summary>
    public static Vector2[] Hull(IEnumerable<Vector2> points)
    {
        var sorted = points.Distinct().OrderBy(point => point.X).ThenBy(point => point.Y).ToList();
        return [.. Half(sorted), .. Half(Enumerable.Reverse(sorted))];

        static IEnumerable<Vector2> Half(IEnumerable<Vector2> sweep)
        {
            List<Vector2> chain = [];
            foreach (var point in sweep)
            {
                // Side is twice the area of the triangle a, b, point. At 1e-4 or less the chain
                // turns right or runs almost straight at b, so b is no corner.
                while (chain is [.., var a, var b] && Side(a, b, point) <= 1e-4f)
                {
                    chain.RemoveAt(chain.Count - 1);
                }

                chain.Add(point);
            }

            // Each half ends where the other begins, so both leave out their last point.
            return chain.SkipLast(1);
        }
    }
}
