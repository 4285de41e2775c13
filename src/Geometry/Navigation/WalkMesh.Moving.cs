namespace Geometry;

public sealed partial class WalkMesh
{
    /// <summary>Short enough that a slide cannot get round the smallest obstacle.</summary>
    private const float LongestStride = 0.5f;
    private const int MostStrides = 2000;

    /// <summary>Walks straight over the mesh. True when an edge is in the way; <paramref name="end"/> is where the walk stops.</summary>
    public bool Raycast(Vector3 from, Vector3 to, out Vector3 end)
    {
        if (Reach(from) is not { } start)
        {
            end = from;
            return true;
        }

        var (origin, way) = (Plan.Of(start.Point), Plan.Of(to - start.Point));
        int polygon = start.Polygon;
        float leaving = 0;
        for (int crossed = 0; crossed <= PolygonCount; crossed++)
        {
            (leaving, int beyond) = Exit(polygon, origin, way);
            if (leaving >= 1 || beyond == NoPolygon)
            {
                break;
            }

            polygon = beyond;
        }

        end = PlaceAt(polygon, origin + way * Maths.Clamp01(leaving)).Point;
        return leaving < 1;
    }

    /// <summary>Moves over the mesh, sliding along the edges that it meets.</summary>
    internal MeshPoint Slide(MeshPoint from, Vector2 way)
    {
        var (polygon, spot) = (from.Polygon, Plan.Of(from.Point));
        int strides = float.IsFinite(way.Length()) ? (int)MathF.Min(MathF.Ceiling(way.Length() / LongestStride), MostStrides) : 0;
        for (int stride = 0; stride < strides; stride++)
        {
            (polygon, spot) = Stride(polygon, spot, spot + way / strides);
        }

        return PlaceAt(polygon, spot);
    }

    // The share of the way at which it leaves the polygon, and what lies beyond. At a corner an opening wins over a wall.
    private (float At, int Beyond) Exit(int polygon, Vector2 origin, Vector2 way)
    {
        var exit = (At: float.MaxValue, Beyond: NoPolygon);
        foreach (ref readonly var edge in EdgesOf(polygon))
        {
            var along = edge.To - edge.From;
            float outwards = Plan.Cross(way, along);
            if (outwards > 0)
            {
                float inside = Plan.Cross(along, origin - edge.From) + (edge.Beyond == NoPolygon ? Touch * along.Length() : 0);
                float at = inside / outwards;

                // Of several edges in one line, only one is really crossed.
                float onEdge = Vector2.Dot(origin + way * at - edge.From, along) / along.LengthSquared();
                at += onEdge is < 0 or > 1 ? 2 * Touch * along.Length() / outwards : 0;
                exit = at < exit.At ? (at, edge.Beyond) : exit;
            }
        }

        return exit;
    }

    // The point nearest to the target among the polygons that open towards this stride.
    private (int Polygon, Vector2 Spot) Stride(int start, Vector2 from, Vector2 to)
    {
        var middle = (from + to) / 2;
        float reach = Vector2.Distance(from, middle) + 2 * Touch;
        var nearest = new NearestSpot(to) { Polygon = start, Spot = from };
        Span<int> seen = stackalloc int[64];
        seen[0] = start;
        for (int next = 0, count = 1; next < count; next++)
        {
            int polygon = seen[next];
            if (Contains(polygon, to))
            {
                return (polygon, to);
            }

            Offer(polygon, ref nearest);
            foreach (ref readonly var edge in EdgesOf(polygon))
            {
                if (edge.Beyond != NoPolygon && count < seen.Length && !seen[..count].Contains(edge.Beyond)
                    && Vector2.DistanceSquared(Plan.NearestOnSegment(edge.From, edge.To, middle), middle) <= reach * reach)
                {
                    seen[count++] = edge.Beyond;
                }
            }
        }

        return (nearest.Polygon, nearest.Spot);
    }
}
