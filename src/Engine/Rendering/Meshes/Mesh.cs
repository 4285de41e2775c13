namespace Engine.Rendering;

/// <summary>A run of a mesh's indices that is drawn with the renderer's material of that slot.</summary>
public readonly record struct SubMesh(int FirstIndex, int IndexCount, int MaterialSlot);

/// <summary>The up to four bones that move a vertex. The weights add up to 1.</summary>
public readonly record struct BoneWeight(byte Bone0, byte Bone1, byte Bone2, byte Bone3, Vector4 Weights);

/// <summary>
/// Triangles, clockwise seen from the front. Each array is empty or has one entry per position.
/// Assigning one is noticed; after writing into one call <see cref="MarkChanged"/>.
/// </summary>
public sealed class Mesh : Asset
{
    private SubMesh[] _subMeshes = [];
    private SubMesh[]? _whole;
    private Bounds? _bounds;
    private Skin? _skin;

    public Vector3[] Positions { get; set => Change(out field, value); } = [];

    public Vector3[] Normals { get; set => Change(out field, value); } = [];

    /// <summary>Linear RGB and opacity; white without any.</summary>
    public Vector4[] Colors { get; set => Change(out field, value); } = [];

    public Vector2[] Uvs { get; set => Change(out field, value); } = [];

    public int[] Indices { get; set => Change(out field, value); } = [];

    /// <summary>Without any, all triangles are one part with the first material.</summary>
    public SubMesh[] SubMeshes
    {
        get => _subMeshes.Length > 0 ? _subMeshes : _whole ??= [new SubMesh(0, Indices.Length, 0)];
        set => Change(out _subMeshes, value);
    }

    public BoneWeight[] BoneWeights { get; set => Change(out field, value); } = [];

    /// <summary>For each bone: from the mesh's space to the bone's, in the pose that the mesh was modelled in.</summary>
    public Matrix4x4[] BindPoses { get; set => Change(out field, value); } = [];

    public int VertexCount => Positions.Length;

    public int TriangleCount => Indices.Length / 3;

    public Bounds Bounds => _bounds ??= Measure();

    public int Version { get; private set; }

    internal Skin Skin => _skin ??= new Skin(this);

    public void MarkChanged()
    {
        Version++;
        _bounds = null;
        _skin = null;
        if (_whole?[0].IndexCount != Indices.Length)
        {
            _whole = null;
        }
    }

    private void Change<T>(out T[] array, T[] value)
    {
        array = value;
        MarkChanged();
    }

    private Bounds Measure()
    {
        var bounds = Positions.Length > 0 ? Bounds.Empty : default;
        foreach (var position in Positions)
        {
            bounds = bounds.Including(position);
        }

        return bounds;
    }
}
