namespace Engine.Desktop.OpenGl;

/// <summary>All geometry and textures on the card, brought up to date when they are asked for.</summary>
internal sealed unsafe class GpuStore : IDisposable
{
    private readonly QuadIndices _quadIndices = new();
    private readonly GpuCache<Mesh, GpuMesh> _meshes = new(mesh => new(mesh));
    private readonly GpuCache<PosedMesh, GpuPose> _poses;
    private readonly GpuCache<Texture, GpuTexture> _textures = new(texture => new(texture), mustStay: texture => texture is RenderTexture);
    private readonly GpuCache<QuadMesh, GpuQuads> _quads;
    private readonly PoseCrew _crew = new();
    private readonly DriverClock _clock;
    private readonly bool _inPlainMemory;

    public GpuStore(DriverClock clock, bool hasGraphicsCard)
    {
        _clock = clock;
        _inPlainMemory = !hasGraphicsCard && string.CompareOrdinal(Gl.Text(GlCode.Version), "4.4") >= 0;
        _poses = new(pose => new(pose, _inPlainMemory));
        _quads = new(quads => new(quads, _quadIndices));
    }

    public GpuTexture Of(Texture texture) => _textures[texture].Refresh();

    /// <summary>A pose must have been through <see cref="UploadPoses"/>.</summary>
    public GpuGeometry GeometryOf(in DrawItem item) =>
        item.Pose is { } pose ? Posed(pose) : item.Quads is { } quads ? _quads[quads].Refresh() : _meshes[item.Mesh!].Refresh();

    /// <summary>Begins to skin the list's meshes straight into their buffers.</summary>
    public void UploadPoses(DrawList list)
    {
        _crew.Finish();
        var viewpoint = Viewpoint.Of(list.ViewProjection);
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].Pose is { } pose && _poses[pose] is var copy && copy.Open(_meshes[pose.Mesh].Refresh(), viewpoint))
            {
                _crew.Add(copy);
            }
        }

        // The driver does not know when an open buffer is written to.
        if (_inPlainMemory && _crew.HasWork)
        {
            using var _ = _clock.Measure();
            Gl.Finish();
        }

        _crew.Start();
    }

    /// <summary>Once a frame.</summary>
    public void Sweep()
    {
        _crew.Finish();
        _poses.Sweep();
        _meshes.Sweep();
        _quads.Sweep();
        _textures.Sweep();
    }

    public void Dispose()
    {
        _crew.Finish();
        Array.ForEach<IDisposable>([_poses, _meshes, _quads, _quadIndices, _textures], part => part.Dispose());
    }

    private GpuPose Posed(PosedMesh pose)
    {
        using var _ = _clock.Exempt();
        var copy = _poses[pose];
        _crew.Await(copy);
        return copy;
    }
}
