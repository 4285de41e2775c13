namespace Engine.Rendering;

/// <summary>A corner of a quad. <paramref name="Color"/> is sRGB, as <see cref="Engine.Color.Pack"/> gives it.</summary>
public record struct Vertex(Vector3 Position, Vector2 Uv, uint Color);

/// <summary>
/// Textured, coloured quads that their owner keeps and refills: text and images, particles, trails.
/// Four corners in turn make the triangles 0 1 2 and 2 3 0. The graphics card gets them anew only after a change.
/// </summary>
public sealed class QuadMesh
{
    private Vertex[] _vertices = [];

    public int QuadCount { get; private set; }

    public int Version { get; private set; }

    public ReadOnlySpan<Vertex> Vertices => _vertices.AsSpan(0, QuadCount * 4);

    public void Clear()
    {
        QuadCount = 0;
        Version++;
    }

    public void AddQuad(in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        var corners = Append(1);
        (corners[0], corners[1], corners[2], corners[3]) = (a, b, c, d);
    }

    /// <summary>Makes room for that many more quads and returns their corners, to be filled.</summary>
    public Span<Vertex> Append(int quads)
    {
        int first = QuadCount;
        QuadCount += quads;
        if (QuadCount * 4 > _vertices.Length)
        {
            Array.Resize(ref _vertices, Math.Max(QuadCount * 4, _vertices.Length * 2));
        }

        return Edit(first, quads);
    }

    /// <summary>The corners of some quads, to be changed in place.</summary>
    public Span<Vertex> Edit(int firstQuad, int quads)
    {
        Version++;
        return _vertices.AsSpan(0, QuadCount * 4).Slice(firstQuad * 4, quads * 4);
    }
}
