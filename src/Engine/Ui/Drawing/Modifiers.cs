/*
 * Rewrites the quads a graphic has just built, each time its refresh sends the mesh to the
 * modifiers on its node. A shadow puts tinted copies ahead of the original quads, so that they are
 * drawn first and end up behind; an outline replaces only the step that adds the copies. A
 * gradient recolours the vertices in place. Component order matters: a gradient after a shadow
 * tints the copies too.
 */
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Puts a copy of the graphic in one colour behind it.</summary>
public class Shadow : MeshModifier
{
    public Color Color { get; set => Change(ref field, value); } = new(0, 0, 0, 0.5f);

    public Vector2 Offset { get; set => Change(ref field, value); } = new(1, -1);

    public sealed override void ModifyMesh(UiMesh mesh)
    {
        // The vertices are a view of the mesh's own list, so they must be copied out before it is
        // cleared.
        using var _ = ListPool<Vertex>.Rent(out var original);
        original.AddRange(mesh.Vertices);
        mesh.Clear();
        AddBehind(mesh, CollectionsMarshal.AsSpan(original));
        mesh.Add(CollectionsMarshal.AsSpan(original));
    }

    private protected virtual void AddBehind(UiMesh mesh, ReadOnlySpan<Vertex> original) => AddCopy(mesh, original, Offset);

    private protected void AddCopy(UiMesh mesh, ReadOnlySpan<Vertex> original, Vector2 shift)
    {
        foreach (var vertex in original)
        {
            mesh.Add(new Vertex(vertex.Position + new Vector3(shift, 0), vertex.Uv, ColorBehind(vertex)));
        }
    }

    /// <summary>
    /// The vertex's alpha, its top byte, scales the shadow's: 0.5 over a vertex alpha of 51 gives
    /// 0.1, so a faded graphic keeps a faded shadow.
    /// </summary>
    private protected uint ColorBehind(in Vertex vertex) => Color.WithAlpha(Color.A * (vertex.Color >> 24) / 255).Pack();
}

/// <summary>An edge all round, as wide as the offset.</summary>
public sealed class Outline : Shadow
{
    public Outline() => Color = Color.Black;

    private protected override void AddBehind(UiMesh mesh, ReadOnlySpan<Vertex> original)
    {
        if (Graphic is not Text text)
        {
            foreach (var direction in GlyphEdge.Directions)
            {
                AddCopy(mesh, original, Offset * direction);
            }

            return;
        }

        // Eight copies of each letter would be most of what an interface draws.
        for (; !original.IsEmpty; original = original[4..])
        {
            // Takes one letter's four corners at a time, so the vertex count must be a multiple of
            // four.
            text.AddEdge(mesh, original[..4], Vector2.Abs(Offset), ColorBehind(original[0]));
        }
    }
}

/// <summary>Tints the graphic from its top to its bottom.</summary>
public sealed class Gradient : MeshModifier
{
    public Color Top { get; set => Change(ref field, value); } = Color.White;

    public Color Bottom { get; set => Change(ref field, value); } = Color.Black;

    public override void ModifyMesh(UiMesh mesh)
    {
        // The range spans the whole mesh, not each quad, so it must be complete before any vertex
        // is tinted.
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
