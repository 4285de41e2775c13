namespace Geometry;

/// <summary>The triangles that one can stand on. They give the heights; the navigation mesh itself is flat.</summary>
internal sealed class Ground
{
    // Outlines are rounded to millimetres, so points of the mesh can lie that far beside the ground.
    private const float Slack = 0.004f;

    private readonly Face[] _faces;
    private readonly PlanGrid _grid;

    /// <param name="corners">Three for each triangle, anticlockwise on the plan.</param>
    public Ground(IReadOnlyList<Vector3> corners)
    {
        var triangles = corners.Chunk(3).ToList();
        _faces = [.. triangles.Select(t => new Face(t[0], t[1], t[2]))];
        _grid = new PlanGrid([.. triangles.Select(t => Plan.Around(Plan.Of(t[0]), Plan.Of(t[1]), Plan.Of(t[2])).Grown(Slack))]);
    }

    /// <summary>The highest ground at that point, if there is any.</summary>
    public float? HeightAt(Vector2 point)
    {
        float highest = float.NegativeInfinity;
        foreach (int index in _grid.At(point))
        {
            highest = MathF.Max(highest, _faces[index].HeightAt(point));
        }

        return float.IsFinite(highest) ? highest : null;
    }

    private readonly struct Face(Vector3 a, Vector3 b, Vector3 c)
    {
        private readonly Vector2 _a = Plan.Of(a);
        private readonly Vector2 _b = Plan.Of(b);
        private readonly Vector2 _c = Plan.Of(c);
        private readonly Vector3 _heights = new(a.Y, b.Y, c.Y);
        private readonly Vector3 _least = -Slack * new Vector3((c - b).Flat.Length(), (a - c).Flat.Length(), (b - a).Flat.Length());

        public float HeightAt(Vector2 point)
        {
            var weights = new Vector3(Plan.Side(_b, _c, point), Plan.Side(_c, _a, point), Plan.Side(_a, _b, point));
            if (Vector3.LessThanAny(weights, _least))
            {
                return float.NegativeInfinity;
            }

            weights = Vector3.Max(weights, new Vector3(1e-12f));
            return Vector3.Dot(weights, _heights) / Vector3.Sum(weights);
        }
    }
}
