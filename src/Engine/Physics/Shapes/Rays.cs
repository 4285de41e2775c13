namespace Engine.Physics;

/// <summary>How many times its direction a ray travels until it meets a shape; infinity when it never does.</summary>
internal static class Rays
{
    private const float Miss = float.PositiveInfinity;

    /// <summary>0 from inside. <paramref name="inverse"/> is one over the direction.</summary>
    public static float IntoBox(Vector3 origin, Vector3 inverse, in Bounds box)
    {
        var (low, high) = ((box.Min - origin) * inverse, (box.Max - origin) * inverse);

        // A ray that runs in a face's plane gives NaN on that axis, which then sets no limit.
        var (entering, leaving) = (Vector3.Min(low, high), Vector3.Max(low, high));
        float enters = float.MaxNumber(float.MaxNumber(entering.X, entering.Y), float.MaxNumber(entering.Z, 0));
        return enters <= float.MinNumber(float.MinNumber(leaving.X, leaving.Y), leaving.Z) ? enters : Miss;
    }

    /// <summary>A sphere round the origin of the space.</summary>
    public static float IntoSphere(Vector3 origin, Vector3 direction, float radius)
    {
        float nearest = -Vector3.Dot(origin, direction) / direction.LengthSquared();
        float enters = nearest - MathF.Sqrt((radius * radius - (origin + direction * nearest).LengthSquared()) / direction.LengthSquared());
        return enters >= 0 ? enters : Miss;
    }

    public static float IntoTriangle(Vector3 origin, Vector3 direction, Vector3 a, Vector3 b, Vector3 c)
    {
        // A little wider than the triangle, so that no ray slips through between two.
        const float Slack = 1e-5f;
        var across = Vector3.Cross(direction, c - a);
        var along = Vector3.Cross(origin - a, b - a);
        var (u, v, distance) = (Vector3.Dot(origin - a, across), Vector3.Dot(direction, along), Vector3.Dot(c - a, along));
        float scale = 1 / Vector3.Dot(b - a, across);
        return u * scale >= -Slack && v * scale >= -Slack && (u + v) * scale <= 1 + Slack && distance * scale >= 0 ? distance * scale : Miss;
    }
}
