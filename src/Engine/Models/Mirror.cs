namespace Engine.Models;

/// <summary>From glTF's right-handed space to the engine's left-handed one: x is negated.</summary>
internal static class Mirror
{
    private static readonly Matrix4x4 Flip = Matrix4x4.CreateScale(-1, 1, 1);

    public static Vector3 Of(Vector3 vector) => vector with { X = -vector.X };

    public static Quaternion Of(Quaternion turn) => new(turn.X, -turn.Y, -turn.Z, turn.W);

    public static Matrix4x4 Of(Matrix4x4 matrix) => Flip * matrix * Flip;
}
