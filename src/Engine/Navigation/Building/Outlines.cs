/*
 * Splits segments at their crossings, so that they meet only in end points on the integer grid.
 * Each round finds the crossings of every segment through a PlanGrid, cuts there and tidies the
 * pieces, until a round finds none or MostRounds is reached. The grid refers to segments by index,
 * so it is built anew whenever the list changes.
 */
namespace Engine.Navigation;

internal static class Outlines
{
    /// <summary>Rounding a crossing to the grid can make a new one; that dies down within a few rounds.</summary>
    private const int MostRounds = 12;

    /// <summary>Cuts the segments where they cross each other.</summary>
    public static List<Segment> WithoutCrossings(IEnumerable<Segment> outlines)
    {
        var segments = Tidy(outlines);
        for (int round = 0; round < MostRounds; round++)
        {
            var grid = new PlanGrid([.. segments.Select(segment => Plan.Around(segment.From.InMetres, segment.To.InMetres))]);
            // Made a list because both the check and the cutting below read it; a lazy query would
            // search again.
            var cuts = segments.Select(segment => Crossings(segment, segments, grid)).ToList();
            if (cuts.All(crossings => crossings.Count == 0))
            {
                break;
            }

            segments = Tidy(segments.Zip(cuts, Cut).SelectMany(pieces => pieces));
        }

        return segments;
    }

    /// <summary>
    /// A-B and B-A become one segment. Pieces that rounding has shrunk to a point are dropped.
    /// </summary>
    private static List<Segment> Tidy(IEnumerable<Segment> segments) =>
        [.. segments.Where(segment => segment.From != segment.To).Select(segment => segment.Undirected).Distinct()];

    /// <summary>
    /// Round also closes the ring from To back to From; SkipLast drops that piece. Without
    /// crossings the segment itself remains.
    /// </summary>
    private static IEnumerable<Segment> Cut(Segment segment, HashSet<GridPoint> crossings) =>
        Segment.Round([segment.From, .. crossings.OrderBy(segment.From.DistanceSquared), segment.To]).SkipLast(1);

    private static HashSet<GridPoint> Crossings(Segment segment, List<Segment> all, PlanGrid grid)
    {
        // A set, since the same neighbour may turn up in several rows.
        HashSet<GridPoint> crossings = [];
        var (from, to) = (grid.Cell(segment.From.InMetres), grid.Cell(segment.To.InMetres));
        for (int y = Math.Min(from.Y, to.Y); y <= Math.Max(from.Y, to.Y); y++)
        {
            foreach (int index in grid.InRow(y, from.X, to.X))
            {
                var other = all[index];
                if (GridPoint.Cross(segment.From, segment.To, other.From, other.To))
                {
                    // Both must compute it the same way round, or they would round to different points.
                    crossings.Add((segment.From, segment.To).CompareTo((other.From, other.To)) < 0 ? Meet(segment, other) : Meet(other, segment));
                }
            }
        }

        return crossings;
    }

    private static GridPoint Meet(Segment a, Segment b)
    {
        double before = GridPoint.Side(b.From, b.To, a.From);
        // Sides of 6 and -2 give 6 / 8 = 0.75 of the way along a. Parallel segments would divide
        // by zero, so Cross must have held.
        double share = before / (before - GridPoint.Side(b.From, b.To, a.To));
        return new GridPoint((int)Math.Round(double.Lerp(a.From.X, a.To.X, share)), (int)Math.Round(double.Lerp(a.From.Y, a.To.Y, share)));
    }
}
