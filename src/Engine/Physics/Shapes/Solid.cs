/*
 * Describes boxes, spheres and capsules by one formula, a core box plus a radius, and answers
 * overlap and ray questions about them. Overlap tests hand Outline and Triangle to Jitter's narrow
 * phase, which asks them for their farthest point in a direction. Rays are solved directly in the
 * solid's own space.
 */
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>A box, a sphere or an upright capsule in world space: a core of that half size, padded by a radius.</summary>
public readonly record struct Solid(Vector3 Center, Quaternion Rotation, Vector3 HalfSize, float Radius)
{
    public Bounds Bounds
    {
        get
        {
            // The core is symmetric about zero, so the rotated box's maximum is also its half
            // size. A core of (0, 0.5, 0) with radius 0.5, turned 90 degrees about z, gives (1,
            // 0.5, 0.5).
            var core = Bounds.Around(Vector3.Zero, HalfSize).Transformed(Matrix4x4.CreateFromQuaternion(Rotation));
            return Bounds.Around(Center, core.Max + new Vector3(Radius));
        }
    }

    public bool Overlaps(in Solid other)
    {
        // Everything is expressed in this solid's space, because the first shape has no pose of
        // its own.
        var toLocal = Quaternion.Conjugate(Rotation);
        return NarrowPhase.Overlap(
            new Outline(HalfSize, Radius), new Outline(other.HalfSize, other.Radius), toLocal * other.Rotation, toLocal * (other.Center - Center));
    }

    /// <summary>Points on the outside, enough to stand for the whole when their hull is taken.</summary>
    public IEnumerable<Vector3> OuterPoints()
    {
        var (solid, outline) = (this, new Outline(HalfSize, Radius));
        // The small heights are not zero, so that both ends of a capsule get points near its side.
        // For a box the 32 points fall on its 8 corners.
        return from height in (float[])[-100, -0.01f, 0.01f, 100]
               from step in Enumerable.Range(0, 8)
               let direction = Quaternion.Euler(0, 22.5f + 45 * step, 0) * new Vector3(0, height, 1)
               select solid.Center + solid.Rotation * outline.Farthest(direction);
    }

    internal bool Overlaps(Vector3 a, Vector3 b, Vector3 c) =>
        NarrowPhase.Overlap(new Triangle(a - Center, b - Center, c - Center), new Outline(HalfSize, Radius), Rotation, JVector.Zero);

    internal float DistanceAlong(Ray ray)
    {
        var toLocal = Quaternion.Conjugate(Rotation);
        var (origin, direction) = (toLocal * (ray.Origin - Center), toLocal * ray.Direction);
        // A ray that starts inside or on the surface does not hit this solid.
        if (Vector3.Distance(origin, Vector3.Clamp(origin, -HalfSize, HalfSize)) <= Radius)
        {
            return float.PositiveInfinity;
        }

        if (Radius == 0)
        {
            return Rays.IntoBox(origin, Vector3.One / direction, Bounds.Around(Vector3.Zero, HalfSize));
        }

        // Tries the side as an endless cylinder first. A hit above or below the core, or a miss,
        // leaves it to the two end spheres.
        float side = Rays.IntoSphere(origin.Flat, direction.Flat, Radius);
        return MathF.Abs(origin.Y + direction.Y * side) <= HalfSize.Y
            ? side
            : MathF.Min(Rays.IntoSphere(origin - HalfSize, direction, Radius), Rays.IntoSphere(origin + HalfSize, direction, Radius));
    }

    private readonly struct Outline(Vector3 halfSize, float radius) : ISupportMappable
    {
        /// <summary>
        /// The direction's signs choose the core's corner, and the radius is added along the
        /// direction. The lower limit keeps a zero direction from dividing by zero.
        /// </summary>
        public Vector3 Farthest(Vector3 direction) =>
            Vector3.CopySign(halfSize, direction) + direction * (radius / MathF.Max(direction.Length(), 1e-20f));

        public void SupportMap(in JVector direction, out JVector result) => result = Farthest(direction);

        public void GetCenter(out JVector point) => point = JVector.Zero;
    }

    private readonly struct Triangle(Vector3 a, Vector3 b, Vector3 c) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result)
        {
            // On a tie the later corner wins; either is equally far.
            var farther = Vector3.Dot(a - b, direction) > 0 ? a : b;
            result = Vector3.Dot(farther - c, direction) > 0 ? farther : c;
        }

        public void GetCenter(out JVector point) => point = (a + b + c) / 3;
    }
}
