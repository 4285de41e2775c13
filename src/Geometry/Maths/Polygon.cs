namespace Geometry;

public static class Polygon
{
    /// <summary>The even-odd rule on the ground plan; heights do not count.</summary>
    public static bool Contains(ReadOnlySpan<Vector3> corners, Vector3 point)
    {
        bool inside = false;
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
        {
            var (a, b) = (corners[i], corners[before]);
            inside ^= (a.Z > point.Z) != (b.Z > point.Z) && point.X < (b.X - a.X) * (point.Z - a.Z) / (b.Z - a.Z) + a.X;
        }

        return inside;
    }
}
