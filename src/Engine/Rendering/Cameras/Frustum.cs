using System.Runtime.Intrinsics;

namespace Engine.Rendering;

/// <summary>The six planes around what a projection sees, side by side in vectors so that one box is tested against all at once.</summary>
public readonly struct Frustum
{
    private readonly Vector256<float> _x;
    private readonly Vector256<float> _y;
    private readonly Vector256<float> _z;
    private readonly Vector256<float> _distance;

    public Frustum(in Matrix4x4 viewProjection)
    {
        _x = Planes(viewProjection.X);
        _y = Planes(viewProjection.Y);
        _z = Planes(viewProjection.Z);
        _distance = Planes(viewProjection.W);
    }

    /// <summary>May say yes to a box just beyond a corner; never no to one that is seen.</summary>
    public bool Touches(in Bounds bounds)
    {
        var deepest = _distance
            + Vector256.MaxNative(_x * bounds.Min.X, _x * bounds.Max.X)
            + Vector256.MaxNative(_y * bounds.Min.Y, _y * bounds.Max.Y)
            + Vector256.MaxNative(_z * bounds.Min.Z, _z * bounds.Max.Z);
        return Vector256.GreaterThanOrEqualAll(deepest, Vector256<float>.Zero);
    }

    private static Vector256<float> Planes(Vector4 row) =>
        Vector256.Create(row.W + row.X, row.W - row.X, row.W + row.Y, row.W - row.Y, row.W + row.Z, row.W - row.Z, 0, 0);
}
