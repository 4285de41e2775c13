namespace Engine.Rendering;

/// <summary>Draws those triangles of the ground that lie in a projector's box once more, taking the sun off them where its shadow falls.</summary>
public sealed class MeshShadowReceiver : Renderer
{
    private static readonly PropertyId DepthPlane = "_DepthPlane";
    private static readonly Bounds Cube = Bounds.Around(Vector3.Zero, Vector3.One);

    private readonly List<(Vector3 A, Vector3 B, Vector3 C)> _triangles = [];
    private readonly QuadMesh _patch = new();
    private readonly PropertyBlock _values = new();

    public MeshTree? MeshTree { get; set; }

    /// <summary>Where the tree's mesh stands; without one, at the origin.</summary>
    public Transform? MeshNode { get; set; }

    public Projector? Projector { get; set; }

    protected override void Submit(DrawList list)
    {
        if (MeshTree.Alive() is not { } tree || Projector.Alive()?.GetComponent<ShadowTextureRenderer>()?.Texture is not { } shadow)
        {
            return;
        }

        var toCube = Projector!.ViewProjection;
        Cut(tree, MeshNode.Alive()?.LocalToWorld ?? Matrix4x4.Identity, toCube);
        _values.SetVector(DepthPlane, Matrix4x4.Transpose(toCube).Z);
        list.Add(new QuadDraw(_patch, Services.Get<ShaderLibrary>().ProjectedShadow) { Layer = Node.Layer, Texture = shadow, Block = _values });
    }

    private void Cut(MeshTree tree, in Matrix4x4 toWorld, in Matrix4x4 toCube)
    {
        _patch.Clear();
        _triangles.Clear();
        if (Matrix4x4.Invert(toWorld * toCube, out var cubeToMesh))
        {
            tree.Triangles.Gather(Cube.Transformed(cubeToMesh), _triangles);
        }

        foreach (var (a, b, c) in _triangles)
        {
            var last = Corner(c, toWorld, toCube);
            _patch.AddQuad(Corner(a, toWorld, toCube), Corner(b, toWorld, toCube), last, last);
        }
    }

    private static Vertex Corner(Vector3 point, in Matrix4x4 toWorld, in Matrix4x4 toCube)
    {
        var inWorld = Vector3.Transform(point, toWorld);
        var inCube = Vector3.Transform(inWorld, toCube);
        return new Vertex(inWorld, (new Vector2(inCube.X, inCube.Y) + Vector2.One) / 2, uint.MaxValue);
    }
}
