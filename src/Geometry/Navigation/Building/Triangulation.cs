/*
 * Triangulates all points inside a rectangular frame drawn round them, then forces the outlines in
 * as edges. The constructor inserts each point by walking to the triangle that holds it and
 * splitting that, and Relax flips edges until they are Delaunay again. Only after the last point
 * does FixTowards flip away what crosses an outline and mark the edge as fixed. Triangles also
 * yields those between the outlines and the frame, so the caller has to pick.
 */
namespace Geometry;

/// <summary>A constrained Delaunay triangulation: well-shaped triangles that have the given outlines among their edges.</summary>
internal sealed class Triangulation
{
    private const int FrameMargin = 1000;

    // The whole structure: each directed edge knows the third corner of the triangle on its left.
    private readonly Dictionary<Segment, GridPoint> _apex = [];
    /// <summary>
    /// For each point a, some b such that the directed edge from a to b has a triangle on its left.
    /// Add renews it for all three corners, so it still holds after a flip has removed an edge.
    /// </summary>
    private readonly Dictionary<GridPoint, GridPoint> _aNeighbour = [];
    private readonly HashSet<Segment> _fixed = [];
    private readonly Stack<Segment> _doubtful = new();

    /// <param name="outlines">At least one; they may touch, but not cross.</param>
    public Triangulation(IReadOnlyList<Segment> outlines)
    {
        var points = outlines.SelectMany(segment => new[] { segment.From, segment.To }).Distinct().ToList();
        var low = new GridPoint(points.Min(p => p.X) - FrameMargin, points.Min(p => p.Y) - FrameMargin);
        var high = new GridPoint(points.Max(p => p.X) + FrameMargin, points.Max(p => p.Y) + FrameMargin);
        Add(low, low with { X = high.X }, high);
        Add(low, high, low with { Y = high.Y });

        // Strip by strip, so that the walk to each new point is short.
        var last = low;
        // The strips are 8000 high and run by turns to the right and to the left, so one ends near
        // where the next begins.
        foreach (var point in points.OrderBy(p => p.Y / 8000).ThenBy(p => p.Y / 8000 % 2 == 0 ? p.X : -p.X))
        {
            Insert(point, last);
            last = point;
        }

        foreach (var (from, to) in outlines)
        {
            for (var reached = from; reached != to;)
            {
                reached = FixTowards(reached, to);
            }
        }
    }

    /// <summary>Anticlockwise.</summary>
    public IEnumerable<GridPoint[]> Triangles =>
        from entry in _apex
        where entry.Key.From.CompareTo(entry.Key.To) < 0 && entry.Key.From.CompareTo(entry.Value) < 0
        select new[] { entry.Key.From, entry.Key.To, entry.Value };

    private void Add(GridPoint a, GridPoint b, GridPoint c)
    {
        (_apex[new(a, b)], _apex[new(b, c)], _apex[new(c, a)]) = (c, a, b);
        (_aNeighbour[a], _aNeighbour[b], _aNeighbour[c]) = (b, c, a);
    }

    private void Insert(GridPoint point, GridPoint near)
    {
        var (a, b) = (near, _aNeighbour[near]);
        while (true)
        {
            var c = _apex[new(a, b)];
            Segment? beyond = GridPoint.Side(a, b, point) < 0 ? new(b, a)
                : GridPoint.Side(b, c, point) < 0 ? new(c, b)
                : GridPoint.Side(c, a, point) < 0 ? new(a, c)
                : null;
            if (beyond is { } next)
            {
                (a, b) = next;
                continue;
            }

            // A point on an edge makes one flat triangle, which the first flip removes.
            foreach (var side in Segment.Round([a, b, c]))
            {
                // Overwrites the apex of the old side, so the split triangle needs no removal.
                Add(side.From, side.To, point);
                _doubtful.Push(side);
            }

            Relax();
            return;
        }
    }

    private void Relax()
    {
        while (_doubtful.TryPop(out var edge))
        {
            // An edge may have been flipped away since it was pushed, and a frame edge has no
            // triangle outside; both fail a lookup. Four points on one circle count as settled, or
            // their diagonal would flip back and forth for ever.
            if (!_fixed.Contains(edge.Undirected) && _apex.TryGetValue(edge, out var left) && _apex.TryGetValue(edge.Reversed, out var right)
                && right.IsInCircle(edge.From, edge.To, left))
            {
                Flip(edge, left, right);
            }
        }
    }

    private void Flip(Segment edge, GridPoint left, GridPoint right)
    {
        _apex.Remove(edge);
        _apex.Remove(edge.Reversed);
        Add(edge.From, right, left);
        Add(edge.To, left, right);
        foreach (var side in Segment.Round([edge.From, right, edge.To, left]))
        {
            _doubtful.Push(side);
        }

        // Needed for the flips in FixTowards, which do not ask whether the new diagonal is
        // Delaunay.
        _doubtful.Push(new(left, right));
    }

    // Makes a fixed edge up to the first point that lies on the way, and returns that point.
    private GridPoint FixTowards(GridPoint from, GridPoint to)
    {
        var (end, inTheWay) = EdgesInTheWay(from, to);
        if (inTheWay.Any(edge => _fixed.Contains(edge.Undirected)))
        {
            throw new InvalidOperationException($"Outlines of the walkable ground cross near {from.InMetres}.");
        }

        while (inTheWay.TryDequeue(out var edge))
        {
            var (left, right) = (_apex[edge], _apex[edge.Reversed]);
            // Only a convex pair of triangles can swap its diagonal. Any other edge goes back into
            // the queue until flips around it have changed its triangles.
            if (GridPoint.Cross(left, right, edge.From, edge.To))
            {
                Flip(edge, left, right);
                edge = new(left, right);
            }

            if (GridPoint.Cross(from, end, edge.From, edge.To))
            {
                inTheWay.Enqueue(edge);
            }
        }

        // Fixed before Relax runs, which could otherwise flip the new edge away.
        _fixed.Add(new Segment(from, end).Undirected);
        Relax();
        return end;
    }

    private (GridPoint End, Queue<Segment> Edges) EdgesInTheWay(GridPoint from, GridPoint to)
    {
        var right = _aNeighbour[from];
        var left = _apex[new(from, right)];
        // Turns anticlockwise round the start until the line leaves between right and left. Right
        // itself may lie on the line; then the edge exists already and the queue stays empty.
        while (GridPoint.Side(from, to, right) > 0 || GridPoint.Side(from, to, left) <= 0)
        {
            (right, left) = (left, _apex[new(from, left)]);
        }

        Queue<Segment> edges = new();
        var end = right;
        while (GridPoint.Side(from, to, end) != 0)
        {
            edges.Enqueue(new(left, right));
            end = _apex[new(left, right)];
            (left, right) = GridPoint.Side(from, to, end) > 0 ? (end, right) : (left, end);
        }

        return (end, edges);
    }
}
