using Engine.Rendering;

namespace Engine.Effects;

/// <summary>A streak behind a moving node that always faces the camera.</summary>
public sealed class Trail : Ribbon
{
    private const float ShortestPiece = 0.01f;

    /// <summary>From the head at 0 to the tail at 1; it scales with the node.</summary>
    public Curve Width { get; set; } = new(new CurveKey(0, 0.2f), new CurveKey(1, 0));

    private protected override void Follow()
    {
        var position = Transform.Position;
        if (Rungs is not [.., var last] || Vector3.Distance(last.Outer, position) >= ShortestPiece)
        {
            Rungs.Add(new Rung(position, position, Time.Now));
        }
    }

    private protected override (Vector3 Inner, Vector3 Outer) Edges(int index, float age, Camera camera)
    {
        var point = Rungs[index].Outer;
        var along = Rungs[Math.Min(index + 1, Rungs.Count - 1)].Outer - Rungs[Math.Max(index - 1, 0)].Outer;
        var side = Vector3.Cross(camera.Transform.Forward, along).Normalized * Width.Evaluate(age) * MathF.Abs(Transform.WorldScale.X) / 2;
        return (point - side, point + side);
    }
}
