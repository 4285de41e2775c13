/*
 * Holds a quad mesh's vertices in a buffer of its own, while its indices come from a QuadIndices
 * that other quad geometry can share. The constructor records both buffers in the vertex array.
 * Refresh belongs before a draw: when the mesh's version has moved, it uploads the vertices and
 * sees that the index buffer reaches far enough.
 */
namespace Engine.Desktop.OpenGl;

internal sealed unsafe class GpuQuads : GpuGeometry
{
    private readonly QuadMesh _quads;
    private readonly QuadIndices _indices;

    public GpuQuads(QuadMesh quads, QuadIndices indices)
    {
        (_quads, _indices) = (quads, indices);
        Gl.BindVertexArray(Array);
        Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
        Gl.BindBuffer(GlCode.ElementArrayBuffer, indices.Buffer);
        Point(VertexInput.Position, 3, GlCode.Float, sizeof(Vertex), 0);
        Point(VertexInput.RestPosition, 3, GlCode.Float, sizeof(Vertex), 0);
        Point(VertexInput.Uv, 2, GlCode.Float, sizeof(Vertex), 12);
        Point(VertexInput.Colour, 4, GlCode.UnsignedByte, sizeof(Vertex), 20);
        Gl.VertexAttrib3f((int)VertexInput.Normal, 0, 1, 0);
    }

    public GpuQuads Refresh()
    {
        if (Version != _quads.Version)
        {
            Version = _quads.Version;
            _indices.Reserve(_quads.QuadCount);
            Gl.Upload(GlCode.ArrayBuffer, Buffer, _quads.Vertices, GlCode.StreamDraw);
        }

        return this;
    }
}

/// <summary>The one index buffer that all quads share.</summary>
internal sealed unsafe class QuadIndices : IDisposable
{
    private static readonly int[] Corners = [0, 1, 2, 2, 3, 0];

    private int _capacity;

    public uint Buffer { get; } = Gl.New(Gl.GenBuffers);

    public void Reserve(int quads)
    {
        if (quads > _capacity)
        {
            // Twice the need, so that slow growth does not upload each time: 3000 quads make room
            // for 6000, 10 for 4096.
            _capacity = Math.Max(quads * 2, 4096);
            // Bound as ElementArrayBuffer, it would replace the index buffer of whichever vertex
            // array is bound.
            Gl.Upload<int>(GlCode.ArrayBuffer, Buffer, AllCorners(_capacity), GlCode.StaticDraw);
        }
    }

    public void Dispose() => Gl.Free(Gl.DeleteBuffers, Buffer);

    /// <summary>
    /// Four vertices and six indices a quad: quad 1 gets 4, 5, 6, 6, 7, 4.
    /// </summary>
    private static int[] AllCorners(int quads) => [.. Enumerable.Range(0, quads * 6).Select(i => i / 6 * 4 + Corners[i % 6])];
}
