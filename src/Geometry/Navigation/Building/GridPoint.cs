namespace Geometry;

/// <summary>A point of the plan in whole millimetres, so that every geometric test on it is exact.</summary>
internal readonly record struct GridPoint(int X, int Y) : IComparable<GridPoint>
{
    private const float PerMetre = 1000;

    public Vector2 InMetres => new Vector2(X, Y) / PerMetre;

    public static GridPoint Of(Vector2 metres) => new((int)Math.Round((double)metres.X * PerMetre), (int)Math.Round((double)metres.Y * PerMetre));

    /// <summary>Positive when <paramref name="point"/> lies left of the line.</summary>
    public static long Side(GridPoint from, GridPoint to, GridPoint point) =>
        (long)(to.X - from.X) * (point.Y - from.Y) - (long)(to.Y - from.Y) * (point.X - from.X);

    /// <summary>Whether each segment has the other's ends strictly on both its sides.</summary>
    public static bool Cross(GridPoint a, GridPoint b, GridPoint c, GridPoint d) =>
        Math.Sign(Side(a, b, c)) * Math.Sign(Side(a, b, d)) < 0 && Math.Sign(Side(c, d, a)) * Math.Sign(Side(c, d, b)) < 0;

    public long DistanceSquared(GridPoint other) => (long)(X - other.X) * (X - other.X) + (long)(Y - other.Y) * (Y - other.Y);

    /// <summary>Strictly inside the circle through an anticlockwise triangle.</summary>
    public bool IsInCircle(GridPoint a, GridPoint b, GridPoint c) =>
        (Int128)DistanceSquared(a) * Side(this, b, c) + (Int128)DistanceSquared(b) * Side(this, c, a) + (Int128)DistanceSquared(c) * Side(this, a, b) > 0;

    public int CompareTo(GridPoint other) => (X, Y).CompareTo((other.X, other.Y));
}

internal readonly record struct Segment(GridPoint From, GridPoint To)
{
    public Segment Reversed => new(To, From);

    /// <summary>The same for both directions.</summary>
    public Segment Undirected => From.CompareTo(To) < 0 ? this : Reversed;

    public static IEnumerable<Segment> Round(IReadOnlyList<GridPoint> corners) =>
        corners.Select((corner, i) => new Segment(corner, corners[(i + 1) % corners.Count]));
}
