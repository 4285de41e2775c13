namespace Engine.Desktop.OpenGl;

/// <summary>An index buffer that is filled anew for each draw of a rigid mesh, with those of its triangles that may show.</summary>
internal sealed unsafe class SiftedIndices : IDisposable
{
    private readonly uint _buffer = Gl.New(Gl.GenBuffers);
    private int[] _sifted = [];

    /// <summary>Gives the buffer to the bound vertex array, and returns how many indices it holds.</summary>
    public int Fill(in DrawItem item, in TriangleSieve sieve)
    {
        if (_sifted.Length < item.IndexCount)
        {
            _sifted = new int[item.IndexCount * 2];
        }

        int count = sieve.For(item.Matrix).Sift(item.Mesh!.Positions, item.Mesh.Indices.AsSpan(item.FirstIndex, item.IndexCount), _sifted);
        Gl.Upload<int>(GlCode.ElementArrayBuffer, _buffer, _sifted.AsSpan(0, count), GlCode.StreamDraw);
        return count;
    }

    public void Dispose() => Gl.Free(Gl.DeleteBuffers, _buffer);
}
