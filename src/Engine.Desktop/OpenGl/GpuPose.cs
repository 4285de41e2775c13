namespace Engine.Desktop.OpenGl;

/// <summary>
/// The moved positions and normals of a skinned mesh, and behind them its indices; all else comes from the mesh's own buffers.
/// </summary>
/// <param name="inPlainMemory">
/// A software renderer's buffer is as cheap to read as to write, and stays open. The triangles are then sifted as it is filled.
/// It may be filled anew at any time: such a renderer has read a draw's vertices when the call returns.
/// </param>
internal sealed unsafe class GpuPose(PosedMesh pose, bool inPlainMemory) : GpuGeometry
{
    private (GpuMesh? Mesh, int Version) _attached;
    private int? _writtenVersion;
    private TriangleSieve _sieve;
    private int[] _passedCounts = [];
    private PosedVertex* _mapped;
    private volatile bool _awaitsFilling;

    public int VertexCount => pose.Mesh.VertexCount;

    public bool AwaitsFilling => _awaitsFilling;

    private int IndexOffset => VertexCount * sizeof(PosedVertex);

    private int Size => IndexOffset + pose.Mesh.Indices.Length * sizeof(int);

    public override (int Offset, int Count) Bind(in DrawItem item, in TriangleSieve? sieve)
    {
        var (offset, count) = base.Bind(item, sieve);
        var parts = pose.Mesh.SubMeshes;
        for (int i = 0; sieve is not null && i < parts.Length; i++)
        {
            count = parts[i].FirstIndex == item.FirstIndex && parts[i].IndexCount == item.IndexCount ? _passedCounts[i] : count;
        }

        return (IndexOffset + offset, count);
    }

    /// <summary>When something has changed, opens the buffer and returns true: <see cref="Fill"/> and <see cref="Close"/> must follow.</summary>
    public bool Open(GpuMesh mesh, in TriangleSieve sieve)
    {
        if (_attached != (mesh, pose.Mesh.Version))
        {
            Attach(mesh);
        }

        if (Version == pose.Version && (_sieve == sieve || !inPlainMemory))
        {
            return false;
        }

        (Version, _sieve) = (pose.Version, sieve);
        if (_mapped is null)
        {
            Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
            _mapped = (PosedVertex*)Gl.MapBufferRange(GlCode.ArrayBuffer, 0, Size, GlCode.MapWrite | GlCode.MapInvalidateBuffer);
        }

        return _awaitsFilling = _mapped is not null;
    }

    /// <summary>Any thread may do this.</summary>
    public void Fill()
    {
        try
        {
            var (parts, indices) = (pose.Mesh.SubMeshes, pose.Mesh.Indices);
            var vertices = new Span<PosedVertex>(_mapped, VertexCount);
            var ordered = new Span<int>(_mapped + VertexCount, indices.Length);
            if (_writtenVersion != Version)
            {
                _writtenVersion = Version;
                pose.Write(vertices);
            }

            if (!inPlainMemory)
            {
                indices.CopyTo(ordered);
                return;
            }

            for (int i = 0; i < parts.Length; i++)
            {
                var (first, count, _) = parts[i];
                _passedCounts[i] = _sieve.Sift(vertices, indices.AsSpan(first, count), ordered.Slice(first, count));
            }
        }
        finally
        {
            _awaitsFilling = false;
        }
    }

    public void Close()
    {
        if (_mapped is not null && !inPlainMemory)
        {
            _mapped = null;
            Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
            Gl.UnmapBuffer(GlCode.ArrayBuffer);
        }
    }

    private void Attach(GpuMesh mesh)
    {
        _attached = (mesh, pose.Mesh.Version);
        _passedCounts = new int[pose.Mesh.SubMeshes.Length];
        Version = _writtenVersion = null;

        // A buffer that can stay open cannot change its size.
        Gl.Free(Gl.DeleteBuffers, Buffer);
        Buffer = Gl.New(Gl.GenBuffers);
        _mapped = null;
        Gl.BindVertexArray(Array);
        mesh.Attach();
        Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
        Gl.BindBuffer(GlCode.ElementArrayBuffer, Buffer);
        if (inPlainMemory)
        {
            _mapped = (PosedVertex*)Gl.OpenForGood(GlCode.ArrayBuffer, Size);
        }
        else
        {
            Gl.BufferData(GlCode.ArrayBuffer, Size, null, GlCode.StreamDraw);
        }

        Point(VertexInput.Position, 3, GlCode.Float, sizeof(PosedVertex), 0);
        Point(VertexInput.Normal, 3, GlCode.Float, sizeof(PosedVertex), sizeof(Vector4));
    }
}
