namespace Engine.Rendering;

/// <summary>A skinned mesh in the pose of its bones, in world space. The vertices are worked out only when a device asks for them.</summary>
public sealed class PosedMesh
{
    private Matrix4x4[] _ownPalette = [];
    private Matrix4x4[] _palette = [];

    internal PosedMesh(Mesh mesh) => Mesh = mesh;

    public Mesh Mesh { get; }

    /// <summary>Changes with the pose.</summary>
    public int Version { get; private set; }

    /// <summary>It fills much of the picture in this frame, so that the steps of a shadow would show on it.</summary>
    public bool IsCloseUp { get; internal set; }

    /// <summary>Fills one entry for each vertex of the mesh. Any thread may call it while the scene stands still.</summary>
    public void Write(Span<PosedVertex> vertices) => Mesh.Skin.Pose(_palette, vertices);

    /// <summary>What hangs on an empty slot stays as it was modelled, at <paramref name="owner"/>.</summary>
    /// <param name="like">Another mesh that has just followed the same bones.</param>
    internal void Follow(ReadOnlySpan<Transform?> bones, Transform owner, PosedMesh? like)
    {
        _palette = like?.Mesh.BindPoses == Mesh.BindPoses ? like._palette : PaletteOf(bones, owner);
        Version++;
    }

    private Matrix4x4[] PaletteOf(ReadOnlySpan<Transform?> bones, Transform owner)
    {
        var bindPoses = Mesh.BindPoses;
        var palette = _ownPalette.Length == bindPoses.Length ? _ownPalette : _ownPalette = new Matrix4x4[bindPoses.Length];
        for (int i = 0; i < palette.Length; i++)
        {
            palette[i] = i < bones.Length && bones[i] is { IsDestroyed: false } bone ? bindPoses[i] * bone.LocalToWorld : owner.LocalToWorld;
        }

        return palette;
    }
}
