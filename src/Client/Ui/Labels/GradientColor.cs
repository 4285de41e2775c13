/*
 * Multiplies each vertex colour by two blends, bottom to top and left to right, measured within a
 * box. ModifyMesh copies the mesh into a pooled list, cuts it into boxes, has Tint recolour each
 * in place and writes the list back. A box is the whole graphic, or one quad when
 * splitTextGradient is set.
 */
using System.Runtime.InteropServices;
using Engine.Rendering;
using Engine.Ui;

namespace Client.Ui;

/// <summary>Tints a graphic with a vertical and a horizontal gradient, as a whole or character by character.</summary>
[Exported]
public sealed class GradientColor : MeshModifier
{
    private const int ONE_TEXT_VERTEX = UiMesh.StreamVerticesPerQuad;

    public Color colorTop { get; set => Change(ref field, value); } = Color.White;

    public Color colorBottom { get; set => Change(ref field, value); } = Color.White;

    public Color colorLeft { get; set => Change(ref field, value); } = Color.White;

    public Color colorRight { get; set => Change(ref field, value); } = Color.White;

    /// <summary>
    /// Added to the vertex's share of the box's height: at 0.25, a vertex halfway up is blended as
    /// if at 0.75.
    /// </summary>
    public float gradientOffsetVertical { get; set => Change(ref field, Math.Clamp(value, -1, 1)); }

    public float gradientOffsetHorizontal { get; set => Change(ref field, Math.Clamp(value, -1, 1)); }

    public bool splitTextGradient { get; set => Change(ref field, value); }

    public override void ModifyMesh(UiMesh mesh)
    {
        if (!IsActiveAndEnabled)
        {
            return;
        }

        using var _ = ListPool<Vertex>.Rent(out var stream);
        mesh.ReadStream(stream);
        // Slice needs full boxes, so with splitting on, the stream must hold a whole number of
        // quads. An empty stream skips the loop, so Tint can rely on box[0].
        int perBox = splitTextGradient ? ONE_TEXT_VERTEX : stream.Count;
        for (int first = 0; first < stream.Count; first += perBox)
        {
            Tint(CollectionsMarshal.AsSpan(stream).Slice(first, perBox));
        }

        // Without this, the tinted vertices would be added to the untinted ones.
        mesh.Clear();
        mesh.AddStream(stream);
    }

    private void Tint(Span<Vertex> box)
    {
        var (min, max) = (box[0].Position, box[0].Position);
        foreach (var vertex in box)
        {
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        }

        foreach (ref var vertex in box)
        {
            var tint = Color.Mix(colorBottom, colorTop, Maths.InverseMix(min.Y, max.Y, vertex.Position.Y) + gradientOffsetVertical)
                * Color.Mix(colorLeft, colorRight, Maths.InverseMix(min.X, max.X, vertex.Position.X) + gradientOffsetHorizontal);

            // Channels are cut off, not rounded; the small addition keeps a white tint from costing one step.
            var own = Vector4.Round(Color.Unpack(vertex.Color).ToVector() * byte.MaxValue);
            // Under a tint of 0.5, a channel of 255 becomes 127.501 and is stored as 127; alpha is
            // scaled likewise.
            vertex.Color = Color.FromVector(Vector4.Truncate(own * tint.ToVector() + new Vector4(1e-3f)) / byte.MaxValue).Pack();
        }
    }
}
