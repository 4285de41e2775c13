namespace Engine.Desktop.OpenGl;

/// <summary>All geometry and textures on the card, brought up to date when they are asked for.</summary>
internal sealed class GpuStore : IDisposable
{
    private readonly QuadIndices _quadIndices = new();
    private readonly GpuCache<Mesh, GpuMesh> _meshes = new(mesh => new(mesh));
    private readonly GpuCache<PosedMesh, GpuPose> _poses = new(pose => new(pose));
    private readonly GpuCache<Texture, GpuTexture> _textures = new(texture => new(texture), mustStay: texture => texture is RenderTexture);
    private readonly GpuCache<QuadMesh, GpuQuads> _quads;
    private readonly PoseCrew _crew = new();

    public GpuStore() => _quads = new(quads => new(quads, _quadIndices));

    public GpuTexture Of(Texture texture) => _textures[texture].Refresh();

    /// <summary>A pose must have been through <see cref="UploadPoses"/>.</summary>
    public GpuGeometry GeometryOf(in DrawItem item) =>
        item.Pose is { } pose ? _poses[pose] : item.Quads is { } quads ? _quads[quads].Refresh() : _meshes[item.Mesh!].Refresh();

    /// <summary>Skins the list's meshes straight into their buffers.</summary>
    public void UploadPoses(DrawList list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].Pose is { } pose && _poses[pose] is var copy && copy.Open(_meshes[pose.Mesh].Refresh()))
            {
                _crew.Add(copy);
            }
        }

        _crew.Finish();
    }

    /// <summary>Once a frame.</summary>
    public void Sweep()
    {
        _poses.Sweep();
        _meshes.Sweep();
        _quads.Sweep();
        _textures.Sweep();
    }

    public void Dispose() => Array.ForEach<IDisposable>([_poses, _meshes, _quads, _quadIndices, _textures], part => part.Dispose());
}
