namespace Engine.Rendering;

/// <summary>Something other than a renderer that has quads to draw: a canvas. See <see cref="Drawing.Add"/>.</summary>
public interface IDrawSource
{
    /// <summary>Called for each camera; what lies on a layer that it does not draw is dropped.</summary>
    void Submit(DrawList list);
}

/// <summary>Quads to be drawn with one material.</summary>
public readonly record struct QuadDraw(QuadMesh Mesh, Material Material)
{
    public int FirstQuad { get; init; }

    /// <summary>Without one: all that follow the first.</summary>
    public int? QuadCount { get; init; }

    /// <summary>From the mesh's space to the world.</summary>
    public Matrix4x4 Matrix { get; init; } = Matrix4x4.Identity;

    /// <summary>Takes the place of the material's "_MainTex".</summary>
    public Texture? Texture { get; init; }

    public PropertyBlock? Block { get; init; }

    public int Layer { get; init; }

    public int SortingOrder { get; init; }

    /// <summary>Nothing is drawn outside this rectangle of the mesh's xy plane (on the screen: outside the upright box around it).</summary>
    public Rect? Clip { get; init; }

    /// <summary>A point of the world to sort by within the sorting order. Without one: last, in the order of adding.</summary>
    public Vector3? Center { get; init; }
}

/// <summary>One call to the graphics card: a run of the indices of <see cref="Mesh"/> or of <see cref="Quads"/>.</summary>
public struct DrawItem
{
    private static readonly PropertyId SourceBlend = "_SrcBlend";
    private static readonly PropertyId DestinationBlend = "_DstBlend";
    private static readonly PropertyId DepthWrite = "_ZWrite";

    public Mesh? Mesh;

    /// <summary>Replaces the mesh's positions and normals.</summary>
    public PosedMesh? Pose;
    public QuadMesh? Quads;
    public int FirstIndex;
    public int IndexCount;
    public Matrix4x4 Matrix;
    public Material Material;
    public PropertyBlock? Block;
    public Texture? Texture;

    /// <summary>In pixels of the camera's screen or target.</summary>
    public Rect? Clip;

    /// <summary>It has not moved for a while.</summary>
    public bool IsStill;

    /// <summary>In world space; only a renderer's mesh has them.</summary>
    public Bounds Bounds;

    public readonly DrawState State
    {
        get
        {
            var shader = Material.Shader;
            var state = shader.State;
            return state with
            {
                Source = (BlendFactor)Number(shader, SourceBlend, (int)state.Source),
                Destination = (BlendFactor)Number(shader, DestinationBlend, (int)state.Destination),
                WritesDepth = Number(shader, DepthWrite, state.WritesDepth ? 1 : 0) != 0,
            };
        }
    }

    public readonly Vector4 ValueOf(PropertyId id) => Block?.FindVector(id) ?? Material.GetVector(id);

    public readonly Vector4 TilingOf(PropertyId id) => Block?.FindVector(id.Tiling) ?? Material.GetTiling(id);

    public readonly Texture? TextureOf(PropertyId id) =>
        (id == PropertyId.MainTexture ? Texture.Alive() : null) ?? Block?.GetTexture(id) ?? Material.GetTexture(id);

    private readonly int Number(Shader shader, PropertyId id, int otherwise) => shader.FindProperty(id) is null ? otherwise : (int)ValueOf(id).X;
}
