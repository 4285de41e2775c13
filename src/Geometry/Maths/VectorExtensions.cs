namespace Geometry;

/// <summary>
/// The engine's conventions on the runtime's vectors: left-handed, y up, heading 0 = +z, 90 = +x.
/// Use <c>Normalized</c> and <c>IsNear</c>; <c>Vector3.Normalize</c> gives NaN for zero and <c>==</c> is exact.
/// </summary>
public static class VectorExtensions
{
    private const float TinySquared = 1e-10f;

    extension(Vector3 v)
    {
        public static Vector3 Right => Vector3.UnitX;

        public static Vector3 Up => Vector3.UnitY;

        public static Vector3 Down => -Vector3.UnitY;

        public static Vector3 Forward => Vector3.UnitZ;

        /// <summary>Zero stays zero.</summary>
        public Vector3 Normalized => v.LengthSquared() > TinySquared ? v / v.Length() : Vector3.Zero;

        /// <summary>With y = 0.</summary>
        public Vector3 Flat => new(v.X, 0, v.Z);

        public bool IsNear(Vector3 other) => Vector3.DistanceSquared(v, other) < TinySquared;

        /// <summary>0 to 180; 0 when either is zero.</summary>
        public float AngleTo(Vector3 other)
        {
            var (a, b) = (v.Normalized, other.Normalized);
            return a == Vector3.Zero || b == Vector3.Zero
                ? 0
                : MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b)) * Maths.RadiansToDegrees;
        }

        /// <summary>Positive when <paramref name="other"/> lies to the right, seen from above.</summary>
        public float SignedAngleTo(Vector3 other) => Vector3.Cross(v, other).Y < 0 ? -v.AngleTo(other) : v.AngleTo(other);

        public Vector3 MovedTowards(Vector3 target, float atMost)
        {
            float distance = Vector3.Distance(v, target);
            return distance <= atMost || distance == 0 ? target : v + (target - v) / distance * atMost;
        }

        /// <summary>Turned by at most that angle, its length kept. Opposite directions turn about the up axis.</summary>
        public Vector3 TurnedTowards(Vector3 target, float atMostRadians) =>
            Quaternion.AngleAxis(MathF.Min(v.AngleTo(target), atMostRadians * Maths.RadiansToDegrees), TurningAxis(v, target)) * v;

        /// <summary>Direction along the arc, length straight; <paramref name="t"/> is clamped.</summary>
        public static Vector3 Slerp(Vector3 from, Vector3 to, float t)
        {
            t = Maths.Clamp01(t);
            float length = float.Lerp(from.Length(), to.Length(), t);
            return from.IsNear(Vector3.Zero) || to.IsNear(Vector3.Zero)
                ? Vector3.Lerp(from, to, t)
                : Quaternion.AngleAxis(from.AngleTo(to) * t, TurningAxis(from, to)) * from.Normalized * length;
        }
    }

    extension(Vector2 v)
    {
        /// <summary>Zero stays zero.</summary>
        public Vector2 Normalized => v.LengthSquared() > TinySquared ? v / v.Length() : Vector2.Zero;

        public bool IsNear(Vector2 other) => Vector2.DistanceSquared(v, other) < TinySquared;
    }

    /// <summary>The axis of the shortest turn; where there is no single one, the one nearest to up.</summary>
    internal static Vector3 TurningAxis(Vector3 from, Vector3 to)
    {
        from = from.Normalized;
        var axis = Vector3.Cross(from, to.Normalized).Normalized;
        axis = axis != Vector3.Zero ? axis : (Vector3.Up - from * from.Y).Normalized;
        return axis != Vector3.Zero ? axis : Vector3.Right;
    }
}
