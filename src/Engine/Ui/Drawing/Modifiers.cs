using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Puts a copy of the graphic in one colour behind it.</summary>
public class Shadow : MeshModifier
{
    public Color Color { get; set => Change(ref field, value); } = new(0, 0, 0, 0.5f);

    public Vector2 Offset { get; set => Change(ref field, value); } = new(1, -1);

    /// <summary>Where the copies go, in multiples of the offset.</summary>
    private protected virtual ReadOnlySpan<float> Directions => [1, 1];

    public sealed override void ModifyMesh(UiMesh mesh)
    {
        using var _ = ListPool<Vertex>.Rent(out var original);
        original.AddRange(mesh.Vertices);
        mesh.Clear();
        for (var rest = Directions; !rest.IsEmpty; rest = rest[2..])
        {
            var shift = new Vector3(Offset * new Vector2(rest), 0);
            foreach (var vertex in original)
            {
                mesh.Add(new Vertex(vertex.Position + shift, vertex.Uv, Color.WithAlpha(Color.A * (vertex.Color >> 24) / 255).Pack()));
            }
        }

        mesh.Add(CollectionsMarshal.AsSpan(original));
    }
}

/// <summary>An edge all round, as wide as the offset.</summary>
public sealed class Outline : Shadow
{
    private const float Slant = 0.7071f;

    public Outline() => Color = Color.Black;

    private protected override ReadOnlySpan<float> Directions =>
        [1, 0, Slant, Slant, 0, 1, -Slant, Slant, -1, 0, -Slant, -Slant, 0, -1, Slant, -Slant];
}

/// <summary>Tints the graphic from its top to its bottom.</summary>
public sealed class Gradient : MeshModifier
{
    public Color Top { get; set => Change(ref field, value); } = Color.White;

    public Color Bottom { get; set => Change(ref field, value); } = Color.Black;

    public override void ModifyMesh(UiMesh mesh)
    {
        float low = float.MaxValue, high = float.MinValue;
        foreach (var vertex in mesh.Vertices)
        {
            (low, high) = (MathF.Min(low, vertex.Position.Y), MathF.Max(high, vertex.Position.Y));
        }

        foreach (ref var vertex in mesh.Vertices)
        {
            vertex.Color = (Color.Unpack(vertex.Color) * Color.Mix(Bottom, Top, Maths.InverseMix(low, high, vertex.Position.Y))).Pack();
        }
    }
}
