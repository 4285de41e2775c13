/*
 * Drops one shared edge at a time wherever the joined shape stays convex and small enough. A map
 * from each directed side to the polygon on its left finds both neighbours. Each join enters its
 * result under all its sides, so later edges meet the grown polygons.
 */
namespace Geometry;

/// <summary>Joins neighbouring triangles into convex polygons: a search then has half as many to visit.</summary>
internal static class ConvexMerger
{
    private const int MostCorners = 8;

    /// <param name="openings">The edges that may fall, each in one direction. The longest fall first.</param>
    public static List<List<GridPoint>> Merge(IEnumerable<GridPoint[]> triangles, IEnumerable<Segment> openings)
    {
        Dictionary<Segment, List<GridPoint>> onLeft = [];
        foreach (var triangle in triangles)
        {
            Enter([.. triangle]);
        }

        foreach (var edge in openings.OrderByDescending(edge => edge.From.DistanceSquared(edge.To)))
        {
            // Turned this way, each ring ends where the other starts, so leaving out both last
            // corners joins them without doubles: two triangles give 3 + 3 - 2 = 4 corners.
            var one = StartingAt(onLeft[edge], edge.To);
            var other = StartingAt(onLeft[edge.Reversed], edge.From);
            if (one.Count + other.Count - 2 <= MostCorners && StaysConvex(one, other) && StaysConvex(other, one))
            {
                onLeft.Remove(edge);
                onLeft.Remove(edge.Reversed);
                Enter([.. one.SkipLast(1), .. other.SkipLast(1)]);
            }
        }

        return [.. onLeft.Values.Distinct()];

        void Enter(List<GridPoint> polygon)
        {
            foreach (var side in Segment.Round(polygon))
            {
                onLeft[side] = polygon;
            }
        }
    }

    private static List<GridPoint> StartingAt(List<GridPoint> polygon, GridPoint first) =>
        [.. polygon.Skip(polygon.IndexOf(first)), .. polygon.Take(polygon.IndexOf(first))];

    /// <summary>
    /// A straight joint gives 0 and may pass; a fold back onto the same point gives 0 too, hence
    /// the first test.
    /// </summary>
    private static bool StaysConvex(List<GridPoint> arriving, List<GridPoint> leaving) =>
        arriving[^2] != leaving[1] && GridPoint.Side(arriving[^2], leaving[0], leaving[1]) >= 0;
}
