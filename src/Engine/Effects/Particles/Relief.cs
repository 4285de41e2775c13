using Engine.Physics;

namespace Engine.Effects;

/// <summary>The heights of a square of ground, taken once: rays are too dear for every frame.</summary>
internal sealed class Relief
{
    /// <summary>Squares along each side.</summary>
    public const int Cells = 8;

    private const float RayLength = 5;
    private const float LeastRise = 0.05f;

    private readonly float[] _heights = new float[(Cells + 1) * (Cells + 1)];
    private Vector3 _corner;
    private float _side;

    public bool IsLevel { get; private set; }

    public void Take(Vector3 centre, float side, int layer)
    {
        (_corner, _side) = (centre - new Vector3(side / 2, 0, side / 2), side);
        var (height, lowest, highest) = (centre.Y, float.PositiveInfinity, float.NegativeInfinity);
        for (int i = 0; i < _heights.Length; i++)
        {
            // Where there is no ground, it goes on as it was beside that place.
            var above = _corner + new Vector3(i % (Cells + 1), 0, i / (Cells + 1)) * (side / Cells) + Vector3.Up * RayLength / 2;
            height = PhysicsWorld.Raycast(new Ray(above, -Vector3.Up), RayLength, 1 << layer)?.Point.Y ?? height;
            (_heights[i], lowest, highest) = (height, MathF.Min(lowest, height), MathF.Max(highest, height));
        }

        IsLevel = highest - lowest < LeastRise;
    }

    public float HeightAt(Vector3 point)
    {
        var at = Vector3.Clamp((point - _corner) * Cells / _side, Vector3.Zero, new(Cells - 0.001f));
        var (column, row) = ((int)at.X, (int)at.Z);
        int first = row * (Cells + 1) + column;
        return float.Lerp(
            float.Lerp(_heights[first], _heights[first + 1], at.X - column),
            float.Lerp(_heights[first + Cells + 1], _heights[first + Cells + 2], at.X - column),
            at.Z - row);
    }
}
