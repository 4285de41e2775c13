namespace Geometry;

/// <summary>
/// Makes a navigation mesh from ground and from what stands on it. One can walk up to the very rim of the ground and up to
/// <see cref="AgentRadius"/> from an obstacle. Where ground lies over ground, the higher one counts.
/// </summary>
public sealed partial class WalkMeshBuilder
{
    private readonly List<Vector3> _groundCorners = [];
    private readonly List<Vector3[]> _obstacles = [];

    public float AgentRadius { get; init; } = 0.35f;

    /// <summary>What hangs higher than this is no obstacle.</summary>
    public float AgentHeight { get; init; } = 2;

    /// <summary>A higher step is a wall; a lower obstacle is none.</summary>
    public float HighestStep { get; init; } = 0.4f;

    public float SteepestSlope { get; init; } = 50;

    /// <summary>Triangles in world space; those that are too steep are left out.</summary>
    public void AddGround(IReadOnlyList<Vector3> points, IEnumerable<int> indices)
    {
        foreach (var corners in indices.Select(index => points[index]).Chunk(3))
        {
            var normal = Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]);
            if (MathF.Abs(normal.Y) > normal.Length() * MathF.Cos(SteepestSlope * Maths.DegreesToRadians))
            {
                _groundCorners.AddRange(normal.Y < 0 ? corners : Enumerable.Reverse(corners));
            }
        }
    }

    /// <summary>The convex hull of these points, in world space.</summary>
    public void AddObstacle(IEnumerable<Vector3> points) => _obstacles.Add([.. points]);

    public WalkMesh Build()
    {
        var ground = new Ground(_groundCorners);
        var footprints = _obstacles.Where(points => IsInTheWay(points, ground)).Select(Footprint).Where(corners => corners.Length > 2).ToList();
        var outlines = Outlines.WithoutCrossings(
            Rims().Concat(footprints.SelectMany(corners => Segment.Round([.. corners.Select(GridPoint.Of)]))));

        var footprintGrid = new PlanGrid([.. footprints.Select(corners => Plan.Around(corners))]);
        List<GridPoint[]> triangles = outlines.Count == 0 ? [] : [.. new Triangulation(outlines).Triangles.Where(IsWalkable)];
        var openings = Openings(triangles, ground);
        var polygons = ConvexMerger.Merge(triangles, openings);
        return new WalkMesh(Link(polygons, openings, ground), ground);

        // No outline runs through a triangle, so its middle speaks for all of it.
        bool IsWalkable(GridPoint[] triangle)
        {
            var middle = Middle(triangle);
            return ground.HeightAt(middle) is not null && !footprintGrid.At(middle).ToArray().Any(index => Covers(footprints[index], middle));
        }
    }

    private static Vector2 Middle(IReadOnlyList<GridPoint> corners) => corners.Aggregate(Vector2.Zero, (sum, c) => sum + c.InMetres) / corners.Count;

    private static bool Covers(Vector2[] corners, Vector2 point) =>
        Enumerable.Range(0, corners.Length).All(i => Plan.Side(corners[i], corners[(i + 1) % corners.Length], point) >= 0);

    // Asked a little inside the polygon: at a ledge, the rim itself belongs to the higher side.
    private static float HeightInside(Vector2 rim, Vector2 middle, Ground ground) =>
        ground.HeightAt(rim + (middle - rim) * MathF.Min(1, 0.03f / Vector2.Distance(rim, middle))) ?? ground.HeightAt(middle) ?? 0;

    private static List<Edge[]> Link(List<List<GridPoint>> polygons, HashSet<Segment> openings, Ground ground)
    {
        var onLeft = polygons.SelectMany((corners, index) => Segment.Round(corners).Select(side => (side, index))).ToDictionary();
        return [.. polygons.Select(corners => Segment.Round(corners).Select(side => new Edge(
            side.From.InMetres,
            side.To.InMetres,
            HeightInside(side.From.InMetres, Middle(corners), ground),
            HeightInside(side.To.InMetres, Middle(corners), ground),
            openings.Contains(side.Undirected) ? onLeft[side.Reversed] : WalkMesh.NoPolygon)).ToArray())];
    }

    // The edges of the ground that no other triangle continues at the same height.
    private IEnumerable<Segment> Rims()
    {
        var sides = _groundCorners.Chunk(3).SelectMany(t => new[] { Side(t[0], t[1]), Side(t[1], t[2]), Side(t[2], t[0]) }).ToHashSet();
        return sides.Where(side => !sides.Contains((side.Line.Reversed, side.Centimetres))).Select(side => side.Line);

        static (Segment Line, int Centimetres) Side(Vector3 a, Vector3 b) =>
            (new Segment(GridPoint.Of(Plan.Of(a)), GridPoint.Of(Plan.Of(b))), Maths.RoundToInt((a.Y + b.Y) * 50));
    }

    private bool IsInTheWay(Vector3[] points, Ground ground)
    {
        var (bottom, top) = (points.Min(point => point.Y), points.Max(point => point.Y));
        var floors = points.Select(Plan.Of).Append(Plan.Around([.. points.Select(Plan.Of)]).Center).Select(ground.HeightAt).OfType<float>();
        return floors.DefaultIfEmpty(bottom).Any(floor => top > floor + HighestStep && bottom < floor + AgentHeight);
    }

    // Every side moves outwards by the radius. Sharp corners are cut off instead of growing a long spike.
    private Vector2[] Footprint(Vector3[] points)
    {
        var hull = Plan.Hull(points.Select(Plan.Of));
        return Plan.Hull(hull.SelectMany<Vector2, Vector2>((corner, i) =>
        {
            var arriving = (corner - hull[(i + hull.Length - 1) % hull.Length]).Normalized * AgentRadius;
            var leaving = (hull[(i + 1) % hull.Length] - corner).Normalized * AgentRadius;
            var (before, after) = (new Vector2(arriving.Y, -arriving.X), new Vector2(leaving.Y, -leaving.X));
            float straightness = Vector2.Dot(arriving.Normalized, leaving.Normalized);
            return straightness > -0.1f
                ? [corner + (before + after) / (1 + straightness)]
                : [corner + before + arriving, corner + after - leaving];
        }));
    }

    private HashSet<Segment> Openings(List<GridPoint[]> triangles, Ground ground)
    {
        var heights = triangles
            .SelectMany(corners => Segment.Round(corners).Select(side => (side, HeightInside(Middle([side.From, side.To]), Middle(corners), ground))))
            .ToDictionary();
        return [.. heights.Keys.Where(side =>
            side == side.Undirected && heights.TryGetValue(side.Reversed, out float beyond) && MathF.Abs(beyond - heights[side]) <= HighestStep)];
    }
}
