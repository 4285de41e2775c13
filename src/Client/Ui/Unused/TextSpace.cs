using Engine.Ui;

namespace TextSpace;

/// <summary>Widens the gaps between the characters of each line of a label. It counts on one quad a character, so on no marks.</summary>
public sealed class TextSpace : MeshModifier
{
    private const int CornersPerQuad = 4;

    /// <summary>Added between two neighbours, in the label's units.</summary>
    public float textSpace { get; set => Change(ref field, value); } = 1;

    public override void ModifyMesh(UiMesh vh)
    {
        if (!IsActiveAndEnabled || vh.QuadCount == 0)
        {
            return;
        }

        if (GetComponent<Text>() is not { } label)
        {
            Log.Error("Missing Text component");
            return;
        }

        int start = 0;
        foreach (var range in label.Value.AsSpan().Split('\n'))
        {
            // A line's break has a quad too; the first line always counts one.
            var (offset, length) = range.GetOffsetAndLength(label.Value.Length);
            var line = new Line(start, offset == 0 || offset + length < label.Value.Length ? length + 1 : length);
            Spread(vh, line);
            start = line.EndVertexIndex + 1;
        }
    }

    private void Spread(UiMesh vh, Line line)
    {
        int first = line.StartVertexIndex / UiMesh.StreamVerticesPerQuad;
        int characters = Math.Min(line.VertexCount / UiMesh.StreamVerticesPerQuad, vh.QuadCount - first);
        for (int k = 1; k < characters; k++)
        {
            foreach (ref var corner in vh.Vertices.Slice((first + k) * CornersPerQuad, CornersPerQuad))
            {
                corner.Position += new Vector3(textSpace * k, 0, 0);
            }
        }
    }
}

/// <summary>The vertices that a line of that many characters has in the triangle stream.</summary>
public readonly struct Line(int startVertexIndex, int length)
{
    public int StartVertexIndex => startVertexIndex;

    public int EndVertexIndex => StartVertexIndex + VertexCount - 1;

    public int VertexCount => length * UiMesh.StreamVerticesPerQuad;
}
