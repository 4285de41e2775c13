namespace Geometry;

/// <summary>Where one can walk: convex polygons over one storey of ground. Made by <see cref="WalkMeshBuilder"/>.</summary>
public sealed partial class WalkMesh
{
    internal const int NoPolygon = -1;

    /// <summary>How far beside an edge a point still counts as on it.</summary>
    private const float Touch = 0.0005f;

    private readonly Edge[] _edges;
    private readonly int[] _firstEdges;
    private readonly int[] _islands;
    private readonly Rect[] _boxes;
    private readonly PlanGrid _grid;
    private readonly Ground _ground;
    private readonly PathSearch _search;

    internal WalkMesh(IReadOnlyList<Edge[]> polygons, Ground ground)
    {
        _ground = ground;
        _edges = [.. polygons.SelectMany(edges => edges)];
        _firstEdges = new int[polygons.Count + 1];
        for (int polygon = 0; polygon < polygons.Count; polygon++)
        {
            _firstEdges[polygon + 1] = _firstEdges[polygon] + polygons[polygon].Length;
        }

        _boxes = [.. polygons.Select(edges => Plan.Around([.. edges.Select(edge => edge.From)]).Grown(Touch))];
        _grid = new PlanGrid(_boxes);
        _islands = FindIslands();
        _search = new PathSearch(this);
    }

    public int PolygonCount => _boxes.Length;

    /// <summary>For drawing: a fan of triangles for each polygon, facing up.</summary>
    public (Vector3[] Vertices, int[] Indices) Triangulate() => (
        [.. _edges.Select(edge => edge.From.At(edge.FromHeight))],
        [.. from polygon in Enumerable.Range(0, PolygonCount)
            let first = _firstEdges[polygon]
            from corner in Enumerable.Range(first + 1, _firstEdges[polygon + 1] - first - 2)
            from index in new[] { first, corner + 1, corner }
            select index]);

    /// <summary>The point of the mesh that is nearest on the plan, if it lies within <paramref name="radius"/> in space.</summary>
    public Vector3? Nearest(Vector3 point, float radius) =>
        Locate(point, radius) is { } place && Vector3.Distance(place.Point, point) <= radius + Touch ? place.Point : null;

    /// <summary>The point of the mesh above or below, or at most <paramref name="sideways"/> beside that.</summary>
    public Vector3? NearestOnPlan(Vector3 point, float sideways) =>
        Locate(point, sideways) is { } place && (place.Point - point).Flat.Length() <= sideways ? place.Point : null;

    /// <summary>
    /// Fills <paramref name="path"/> with the corners from one point to the other. A target that cannot be reached gives a
    /// partial path to the nearest point that can. Without mesh near both ends there are no corners. Main thread only.
    /// </summary>
    public PathStatus FindPath(Vector3 from, Vector3 to, WalkPath path) => FindPath(from, Reach(from), to, path);

    internal PathStatus FindPath(Vector3 from, MeshPoint? start, Vector3 to, WalkPath path)
    {
        path.Clear();
        if (start is not { } origin || Reach(to) is not { } goal)
        {
            return path.Status;
        }

        bool reachable = _islands[origin.Polygon] == _islands[goal.Polygon];
        path.Begin(from, reachable ? PathStatus.Complete : PathStatus.Partial);

        // One who stands a little beside the mesh is at their own position all the same.
        if (!from.Flat.IsNear(to.Flat))
        {
            _search.Run(origin, reachable ? goal : NearestOnIsland(_islands[origin.Polygon], Plan.Of(to)), path);
        }

        return path.Status;
    }

    internal ReadOnlySpan<Edge> EdgesOf(int polygon) => _edges.AsSpan(_firstEdges[polygon].._firstEdges[polygon + 1]);

    /// <summary>The nearest place on the plan, whatever its height.</summary>
    internal MeshPoint? Locate(Vector3 point, float sideways)
    {
        var spot = Plan.Of(point);
        foreach (int polygon in _grid.At(spot))
        {
            if (_boxes[polygon].Contains(spot) && Contains(polygon, spot))
            {
                return PlaceAt(polygon, spot);
            }
        }

        var nearest = new NearestSpot(spot);
        for (float reach = MathF.Min(1, sideways); float.IsFinite(reach); reach = MathF.Min(4 * reach, sideways))
        {
            var (from, to) = (_grid.Cell(spot - new Vector2(reach)), _grid.Cell(spot + new Vector2(reach)));
            for (int y = from.Y; y <= to.Y; y++)
            {
                foreach (int polygon in _grid.InRow(y, from.X, to.X))
                {
                    Offer(polygon, ref nearest);
                }
            }

            if (nearest.DistanceSquared <= reach * reach)
            {
                return PlaceAt(nearest.Polygon, nearest.Spot);
            }

            if (reach >= sideways)
            {
                break;
            }
        }

        return null;
    }

    // The ends of a path may lie a metre beside the mesh, and as far above or below it as a standing agent may.
    private MeshPoint? Reach(Vector3 point) => Locate(point, 1) is { } place && MathF.Abs(place.Point.Y - point.Y) <= 2 ? place : null;

    private MeshPoint PlaceAt(int polygon, Vector2 spot) => new(polygon, spot.At(_ground.HeightAt(spot) ?? EdgesOf(polygon)[0].FromHeight));

    private bool Contains(int polygon, Vector2 spot)
    {
        foreach (ref readonly var edge in EdgesOf(polygon))
        {
            if (!(Plan.Side(edge.From, edge.To, spot) >= 0))
            {
                return false;
            }
        }

        return true;
    }

    private MeshPoint NearestOnIsland(int island, Vector2 spot)
    {
        var nearest = new NearestSpot(spot);
        for (int polygon = 0; polygon < PolygonCount; polygon++)
        {
            if (_islands[polygon] == island)
            {
                Offer(polygon, ref nearest);
            }
        }

        return PlaceAt(nearest.Polygon, nearest.Spot);
    }

    private void Offer(int polygon, ref NearestSpot nearest)
    {
        var box = _boxes[polygon];
        if (Vector2.DistanceSquared(Vector2.Clamp(nearest.Wanted, box.Min, box.Max), nearest.Wanted) >= nearest.DistanceSquared)
        {
            return;
        }

        foreach (ref readonly var edge in EdgesOf(polygon))
        {
            var spot = Plan.NearestOnSegment(edge.From, edge.To, nearest.Wanted);
            float distanceSquared = Vector2.DistanceSquared(spot, nearest.Wanted);
            if (distanceSquared < nearest.DistanceSquared)
            {
                (nearest.Polygon, nearest.Spot, nearest.DistanceSquared) = (polygon, spot, distanceSquared);
            }
        }
    }

    private int[] FindIslands()
    {
        var islands = new int[PolygonCount];
        var open = new Stack<int>();
        for (int seed = 0; seed < islands.Length; seed++)
        {
            for (open.Push(seed); open.TryPop(out int polygon);)
            {
                if (polygon != NoPolygon && islands[polygon] == 0)
                {
                    islands[polygon] = seed + 1;
                    foreach (var edge in EdgesOf(polygon))
                    {
                        open.Push(edge.Beyond);
                    }
                }
            }
        }

        return islands;
    }

    private struct NearestSpot(Vector2 wanted)
    {
        public readonly Vector2 Wanted = wanted;
        public int Polygon = NoPolygon;
        public Vector2 Spot;
        public float DistanceSquared = float.MaxValue;
    }
}

/// <summary>A side of a polygon. For one who leaves through it, <see cref="From"/> is on the right.</summary>
internal readonly record struct Edge(Vector2 From, Vector2 To, float FromHeight, float ToHeight, int Beyond);

/// <summary>A point on the mesh and the polygon that holds it.</summary>
internal readonly record struct MeshPoint(int Polygon, Vector3 Point);
