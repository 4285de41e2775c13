namespace Geometry;

/// <summary>A Catmull-Rom spline: a smooth way through given points.</summary>
public static class Spline
{
    /// <summary>From the first point at 0 to the last at 1, with an equal share between each two.</summary>
    public static Vector3 At(ReadOnlySpan<Vector3> points, float share)
    {
        if (points.Length == 1)
        {
            return points[0];
        }

        float place = share * (points.Length - 1);
        int leg = Math.Clamp((int)place, 0, points.Length - 2);
        var (from, to) = (points[leg], points[leg + 1]);
        var leaving = leg > 0 ? (to - points[leg - 1]) / 2 : to - from;
        var arriving = leg + 2 < points.Length ? (points[leg + 2] - from) / 2 : to - from;
        float t = place - leg;
        return from + t * (leaving + t * (3 * (to - from) - 2 * leaving - arriving + t * (2 * (from - to) + leaving + arriving)));
    }
}
