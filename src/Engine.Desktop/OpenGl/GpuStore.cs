namespace Engine.Desktop.OpenGl;

/// <summary>All geometry and textures on the card, brought up to date when they are asked for.</summary>
internal sealed class GpuStore : IDisposable
{
    private readonly QuadIndices _quadIndices = new();
    private readonly SiftedIndices _siftedIndices = new();
    private readonly GpuCache<Mesh, GpuMesh> _meshes;
    private readonly GpuCache<PosedMesh, GpuPose> _poses;
    private readonly GpuCache<Texture, GpuTexture> _textures = new(texture => new(texture), mustStay: texture => texture is RenderTexture);
    private readonly GpuCache<QuadMesh, GpuQuads> _quads;
    private readonly SkinningJobs _skinning = new();
    private readonly DriverClock _clock;
    private readonly bool _inPlainMemory;
    private TriangleSieve? _sieve;

    public GpuStore(DriverClock clock, bool hasGraphicsCard)
    {
        _clock = clock;
        _inPlainMemory = !hasGraphicsCard && string.CompareOrdinal(Gl.Text(GlCode.Version), "4.4") >= 0;
        _meshes = new(mesh => new(mesh, _siftedIndices));
        _poses = new(pose => new(pose, _inPlainMemory));
        _quads = new(quads => new(quads, _quadIndices));
    }

    public GpuTexture Of(Texture texture) => _textures[texture].Refresh();

    /// <summary>Binds the item's geometry, and returns which of its indices are to be drawn. A pose must be of the prepared list.</summary>
    /// <param name="mayBeSifted">It goes into the prepared picture, and shows only its front.</param>
    public (int Offset, int Count) Bind(in DrawItem item, bool mayBeSifted)
    {
        GpuGeometry geometry = item.Pose is { } pose ? Posed(pose) : item.Quads is { } quads ? _quads[quads].Refresh() : _meshes[item.Mesh!].Refresh();
        if (!mayBeSifted || _sieve is null)
        {
            return geometry.Bind(item, sieve: null);
        }

        using var _ = _clock.Exempt();
        return geometry.Bind(item, _sieve);
    }

    /// <summary>Before a list is drawn into a picture of that many pixels: begins to skin its meshes straight into their buffers.</summary>
    public void Prepare(DrawList list, Vector2 pixels)
    {
        _skinning.Finish();

        // A software renderer lights every corner, on the main thread, before it finds out which triangles show.
        var sieve = new TriangleSieve(list.ViewProjection, pixels);
        _sieve = _inPlainMemory ? sieve : null;
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].Pose is { } pose && _poses[pose] is var copy && copy.Open(_meshes[pose.Mesh].Refresh(), sieve))
            {
                _skinning.Add(copy);
            }
        }

        _skinning.Start();
    }

    /// <summary>Once a frame.</summary>
    public void Sweep()
    {
        _skinning.Finish();
        _poses.Sweep();
        _meshes.Sweep();
        _quads.Sweep();
        _textures.Sweep();
    }

    public void Dispose()
    {
        _skinning.Finish();
        Array.ForEach<IDisposable>([_poses, _meshes, _quads, _quadIndices, _siftedIndices, _textures], part => part.Dispose());
    }

    private GpuPose Posed(PosedMesh pose)
    {
        using var _ = _clock.Exempt();
        var copy = _poses[pose];
        _skinning.Await(copy);
        return copy;
    }
}
