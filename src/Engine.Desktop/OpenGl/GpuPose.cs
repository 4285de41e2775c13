namespace Engine.Desktop.OpenGl;

/// <summary>The moved positions and normals of a skinned mesh; all else comes from the mesh's own buffers.</summary>
internal sealed unsafe class GpuPose(PosedMesh pose) : GpuGeometry
{
    private (GpuMesh? Mesh, int Version) _attached;
    private PosedVertex* _mapped;
    private volatile bool _awaitsFilling;

    public int VertexCount => pose.Mesh.VertexCount;

    public bool AwaitsFilling => _awaitsFilling;

    /// <summary>When the pose has changed, opens the buffer and returns true: <see cref="Fill"/> and <see cref="Close"/> must follow.</summary>
    public bool Open(GpuMesh mesh)
    {
        if (_attached != (mesh, pose.Mesh.Version))
        {
            Attach(mesh);
        }

        if (Version == pose.Version)
        {
            return false;
        }

        Version = pose.Version;
        Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
        _mapped = (PosedVertex*)Gl.MapBufferRange(GlCode.ArrayBuffer, 0, VertexCount * sizeof(PosedVertex), GlCode.MapWrite | GlCode.MapInvalidateBuffer);
        return _awaitsFilling = _mapped is not null;
    }

    /// <summary>Any thread may do this.</summary>
    public void Fill()
    {
        try
        {
            pose.Write(new Span<PosedVertex>(_mapped, VertexCount));
        }
        finally
        {
            _awaitsFilling = false;
        }
    }

    public void Close()
    {
        if (_mapped is not null)
        {
            _mapped = null;
            Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
            Gl.UnmapBuffer(GlCode.ArrayBuffer);
        }
    }

    private void Attach(GpuMesh mesh)
    {
        _attached = (mesh, pose.Mesh.Version);
        Version = null;
        Gl.BindVertexArray(Array);
        mesh.Attach();
        Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
        Gl.BufferData(GlCode.ArrayBuffer, VertexCount * sizeof(PosedVertex), null, GlCode.StreamDraw);
        Point(VertexInput.Position, 3, GlCode.Float, sizeof(PosedVertex), 0);
        Point(VertexInput.Normal, 3, GlCode.Float, sizeof(PosedVertex), sizeof(Vector4));
    }
}
