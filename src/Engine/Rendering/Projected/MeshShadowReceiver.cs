namespace Engine.Rendering;

/// <summary>Draws those triangles of the ground that lie in a projector's box once more, taking the sun off them where its shadow falls.</summary>
public sealed class MeshShadowReceiver : Renderer
{
    private static readonly PropertyId DepthPlane = "_DepthPlane";
    private static readonly Bounds Cube = Bounds.Around(Vector3.Zero, Vector3.One);

    private readonly List<(Vector3 A, Vector3 B, Vector3 C)> _triangles = [];
    private readonly List<(QuadMesh Quads, PropertyBlock Values)> _patches = [];

    public MeshTree? MeshTree { get; set; }

    /// <summary>Where the tree's mesh stands; without one, at the origin.</summary>
    public Transform? MeshNode { get; set; }

    /// <summary>One that draws no picture of its own stands for all the scene's projectors that do.</summary>
    public Projector? Projector { get; set; }

    protected override void Submit(DrawList list)
    {
        if (MeshTree.Alive() is not { } tree || Projector.Alive() is not { } wanted)
        {
            return;
        }

        var own = wanted.GetComponent<ShadowTextureRenderer>();
        int used = 0;
        foreach (var shadow in Services.Get<RenderWorld>().ProjectedShadows)
        {
            if ((own ?? shadow) != shadow || shadow.Texture is null || shadow.GetComponent<Projector>() is not { } projector)
            {
                continue;
            }

            if (used == _patches.Count)
            {
                _patches.Add((new(), new()));
            }

            var (patch, values) = _patches[used++];
            var toCube = projector.ViewProjection;
            Cut(patch, tree, MeshNode.Alive()?.LocalToWorld ?? Matrix4x4.Identity, toCube);
            values.SetVector(DepthPlane, Matrix4x4.Transpose(toCube).Z);
            list.Add(new QuadDraw(patch, Services.Get<ShaderLibrary>().ProjectedShadow) { Layer = Node.Layer, Texture = shadow.Texture, Block = values });
        }
    }

    private void Cut(QuadMesh patch, MeshTree tree, in Matrix4x4 toWorld, in Matrix4x4 toCube)
    {
        patch.Clear();
        _triangles.Clear();
        if (Matrix4x4.Invert(toWorld * toCube, out var cubeToMesh))
        {
            tree.Triangles.Gather(Cube.Transformed(cubeToMesh), _triangles);
        }

        foreach (var (a, b, c) in _triangles)
        {
            var last = Corner(c, toWorld, toCube);
            patch.AddQuad(Corner(a, toWorld, toCube), Corner(b, toWorld, toCube), last, last);
        }
    }

    private static Vertex Corner(Vector3 point, in Matrix4x4 toWorld, in Matrix4x4 toCube)
    {
        var inWorld = Vector3.Transform(point, toWorld);
        var inCube = Vector3.Transform(inWorld, toCube);
        return new Vertex(inWorld, (new Vector2(inCube.X, inCube.Y) + Vector2.One) / 2, uint.MaxValue);
    }
}
