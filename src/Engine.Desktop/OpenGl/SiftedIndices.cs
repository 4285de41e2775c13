namespace Engine.Desktop.OpenGl;

/// <summary>
/// The index buffer of a software renderer that is filled anew for each draw of a rigid mesh, with those of its triangles that may show.
/// It stays open, like that of a <see cref="GpuPose"/>.
/// </summary>
internal sealed unsafe class SiftedIndices : IDisposable
{
    private uint _buffer;
    private int* _mapped;
    private int _capacity;

    /// <summary>Gives the buffer to the bound vertex array, and returns how many indices it holds.</summary>
    public int Fill(in DrawItem item, in TriangleSieve sieve)
    {
        if (_capacity < item.IndexCount)
        {
            Gl.Free(Gl.DeleteBuffers, _buffer);
            (_buffer, _capacity) = (Gl.New(Gl.GenBuffers), item.IndexCount * 2);
            Gl.BindBuffer(GlCode.ElementArrayBuffer, _buffer);
            _mapped = (int*)Gl.OpenForGood(GlCode.ElementArrayBuffer, _capacity * sizeof(int));
        }

        Gl.BindBuffer(GlCode.ElementArrayBuffer, _buffer);
        var indices = item.Mesh!.Indices.AsSpan(item.FirstIndex, item.IndexCount);
        return sieve.For(item.Matrix).Sift(item.Mesh.Positions, indices, new Span<int>(_mapped, indices.Length));
    }

    public void Dispose() => Gl.Free(Gl.DeleteBuffers, _buffer);
}
