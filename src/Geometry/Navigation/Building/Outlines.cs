namespace Geometry;

internal static class Outlines
{
    /// <summary>Rounding a crossing to the grid can make a new one; that dies down within a few rounds.</summary>
    private const int MostRounds = 30;

    /// <summary>Cuts the segments where they cross each other.</summary>
    public static List<Segment> WithoutCrossings(IEnumerable<Segment> outlines)
    {
        var segments = Tidy(outlines);
        for (int round = 0; round < MostRounds && CutAt(segments, Crossing) is { } cut; round++)
        {
            // Lines that run a hair apart are made to share their points; else each cut would make them cross anew.
            segments = CutAt(cut, GrazedEnd) ?? cut;
        }

        return segments;
    }

    private static List<Segment> Tidy(IEnumerable<Segment> segments) =>
        [.. segments.Where(segment => segment.From != segment.To).Select(segment => segment.Undirected).Distinct()];

    // Null when there is nothing to cut.
    private static List<Segment>? CutAt(List<Segment> segments, Func<Segment, Segment, GridPoint?> meeting)
    {
        var grid = new PlanGrid([.. segments.Select(segment => Plan.Around(segment.From.InMetres, segment.To.InMetres))]);
        var cuts = segments.ConvertAll(CutsOf);
        return cuts.Exists(points => points.Count > 0) ? Tidy(segments.Zip(cuts, Cut).SelectMany(pieces => pieces)) : null;

        HashSet<GridPoint> CutsOf(Segment segment)
        {
            HashSet<GridPoint> points = [];
            var (from, to) = (grid.Cell(segment.From.InMetres), grid.Cell(segment.To.InMetres));
            for (int y = Math.Min(from.Y, to.Y); y <= Math.Max(from.Y, to.Y); y++)
            {
                foreach (int other in grid.InRow(y, from.X, to.X))
                {
                    if (meeting(segment, segments[other]) is { } point)
                    {
                        points.Add(point);
                    }
                }
            }

            return points;
        }
    }

    private static IEnumerable<Segment> Cut(Segment segment, HashSet<GridPoint> points) =>
        Segment.Round([segment.From, .. points.OrderBy(segment.From.DistanceSquared), segment.To]).SkipLast(1);

    // Both must compute it the same way round, or they would round to different points.
    private static GridPoint? Crossing(Segment segment, Segment other) =>
        !GridPoint.Cross(segment.From, segment.To, other.From, other.To) ? null
        : (segment.From, segment.To).CompareTo((other.From, other.To)) < 0 ? Meet(segment, other)
        : Meet(other, segment);

    private static GridPoint? GrazedEnd(Segment segment, Segment other) =>
        Grazes(segment, other.From) ? other.From : Grazes(segment, other.To) ? other.To : null;

    // Whether the segment runs through the square of all that is rounded to this point.
    private static bool Grazes(Segment segment, GridPoint point)
    {
        var (from, to) = segment;
        return point != from && point != to
            && (long)(point.X - from.X) * (point.X - to.X) <= 0 && (long)(point.Y - from.Y) * (point.Y - to.Y) <= 0
            && 2 * Math.Abs(GridPoint.Side(from, to, point)) < Math.Abs(to.X - from.X) + Math.Abs(to.Y - from.Y);
    }

    private static GridPoint Meet(Segment a, Segment b)
    {
        double before = GridPoint.Side(b.From, b.To, a.From);
        double share = before / (before - GridPoint.Side(b.From, b.To, a.To));
        return new GridPoint((int)Math.Round(double.Lerp(a.From.X, a.To.X, share)), (int)Math.Round(double.Lerp(a.From.Y, a.To.Y, share)));
    }
}
