namespace Geometry;

/// <summary>Rotations: positive is clockwise seen from the axis' tip; Euler angles turn about z, then x, then y.</summary>
public static class RotationExtensions
{
    extension(Quaternion q)
    {
        /// <summary>A rotation of all zeros counts as none.</summary>
        public Quaternion Normalized => q.LengthSquared() > 1e-12f ? Quaternion.Normalize(q) : Quaternion.Identity;

        /// <summary>Each in [0, 360).</summary>
        public Vector3 EulerAngles
        {
            get
            {
                var (forward, right) = (q * Vector3.Forward, q * Vector3.Right);
                float level = forward.Flat.Length();
                float pitch = MathF.Atan2(-forward.Y, level);

                // Looking straight up or down, heading and roll are one turn: it is counted as heading.
                var radians = level < 1e-4f
                    ? new Vector3(pitch, MathF.Atan2(-right.Z, right.X), 0)
                    : new Vector3(pitch, MathF.Atan2(forward.X, forward.Z), MathF.Atan2(right.Y, (q * Vector3.Up).Y));
                return new Vector3(Wrap(radians.X), Wrap(radians.Y), Wrap(radians.Z));
            }
        }

        public static Vector3 operator *(Quaternion rotation, Vector3 vector) => Vector3.Transform(vector, rotation);

        public static Quaternion Euler(float x, float y, float z) =>
            Quaternion.CreateFromYawPitchRoll(y * Maths.DegreesToRadians, x * Maths.DegreesToRadians, z * Maths.DegreesToRadians);

        public static Quaternion Euler(Vector3 degrees) => Quaternion.Euler(degrees.X, degrees.Y, degrees.Z);

        public static Quaternion AngleAxis(float degrees, Vector3 axis) =>
            axis.IsNear(Vector3.Zero)
                ? Quaternion.Identity
                : Quaternion.CreateFromAxisAngle(axis.Normalized, degrees * Maths.DegreesToRadians);

        public static Quaternion FromTo(Vector3 from, Vector3 to) =>
            Quaternion.AngleAxis(from.AngleTo(to), VectorExtensions.TurningAxis(from, to));

        /// <summary>Turns +z to <paramref name="forward"/>; zero gives the identity.</summary>
        public static Quaternion LookRotation(Vector3 forward, Vector3? up = null)
        {
            var z = forward.Normalized;
            var x = Vector3.Cross((up ?? Vector3.Up).Normalized, z).Normalized;
            if (x == Vector3.Zero)
            {
                return Quaternion.FromTo(Vector3.Forward, z);
            }

            var y = Vector3.Cross(z, x);
            return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
        }

        /// <summary>The same orientation, give or take rounding.</summary>
        public bool IsNear(Quaternion other) => MathF.Abs(Quaternion.Dot(q, other)) > 1 - 1e-6f;

        /// <summary>0 to 180.</summary>
        public float AngleTo(Quaternion other)
        {
            var turn = Quaternion.Conjugate(q) * other;
            return 2 * MathF.Atan2(new Vector3(turn.X, turn.Y, turn.Z).Length(), MathF.Abs(turn.W)) * Maths.RadiansToDegrees;
        }

        public Quaternion TurnedTowards(Quaternion target, float atMostDegrees)
        {
            float angle = q.AngleTo(target);
            return angle <= atMostDegrees || angle == 0 ? target : Quaternion.Slerp(q, target, atMostDegrees / angle);
        }
    }

    extension(Matrix4x4)
    {
        /// <summary>Scales, turns, then moves a row vector.</summary>
        public static Matrix4x4 FromPose(Vector3 position, Quaternion rotation, Vector3 scale)
        {
            // Row by row: the runtime's own conversion writes single numbers, and reading those back as rows stalls the processor.
            var (x, y, z, w) = (rotation.X, rotation.Y, rotation.Z, rotation.W);
            return Matrix4x4.Create(
                Vector4.Create(0.5f - y * y - z * z, x * y + z * w, x * z - y * w, 0) * (2 * scale.X),
                Vector4.Create(x * y - z * w, 0.5f - x * x - z * z, y * z + x * w, 0) * (2 * scale.Y),
                Vector4.Create(x * z + y * w, y * z - x * w, 0.5f - x * x - y * y, 0) * (2 * scale.Z),
                Vector4.Create(position, 1));
        }
    }

    // Rounding must not read back as 359.99997.
    private static float Wrap(float radians) => MathF.Abs(radians) < 1e-6f ? 0 : Maths.Repeat(radians * Maths.RadiansToDegrees, 360);
}
