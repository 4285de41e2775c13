namespace Engine.Rendering;

/// <summary>Draws those triangles of the ground that lie in a projector's box once more, taking the sun off them where its shadow falls.</summary>
public sealed class MeshShadowReceiver : Renderer
{
    // Four sides make at most seven of three; the rest is room for rounding.
    private const int MostCorners = 16;

    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY];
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

        Span<Vector3> polygon = stackalloc Vector3[MostCorners];
        foreach (var (a, b, c) in _triangles)
        {
            (polygon[0], polygon[1], polygon[2]) = (Vector3.Transform(a, toWorld), Vector3.Transform(b, toWorld), Vector3.Transform(c, toWorld));
            int count = 3;
            foreach (var side in Sides)
            {
                count = Clip(polygon, count, side, toCube);
            }

            for (int i = 2; i < count; i++)
            {
                var last = Corner(polygon[i], toCube);
                patch.AddQuad(Corner(polygon[0], toCube), Corner(polygon[i - 1], toCube), last, last);
            }
        }
    }

    // Sutherland-Hodgman, for one side of the box. The ground's triangles are far larger than the shadow, and filling them is dear.
    private static int Clip(Span<Vector3> polygon, int count, Vector3 side, in Matrix4x4 toCube)
    {
        Span<Vector3> kept = stackalloc Vector3[MostCorners];
        int keptCount = 0;
        for (int i = 0; i < count; i++)
        {
            var (from, to) = (polygon[i], polygon[(i + 1) % count]);
            float fromBeyond = Vector3.Dot(Vector3.Transform(from, toCube), side) - 1;
            float toBeyond = Vector3.Dot(Vector3.Transform(to, toCube), side) - 1;
            if (fromBeyond <= 0)
            {
                kept[keptCount++] = from;
            }

            if (fromBeyond * toBeyond < 0)
            {
                kept[keptCount++] = Vector3.Lerp(from, to, fromBeyond / (fromBeyond - toBeyond));
            }
        }

        kept[..keptCount].CopyTo(polygon);
        return keptCount;
    }

    private static Vertex Corner(Vector3 inWorld, in Matrix4x4 toCube)
    {
        var inCube = Vector3.Transform(inWorld, toCube);
        return new Vertex(inWorld, (new Vector2(inCube.X, inCube.Y) + Vector2.One) / 2, uint.MaxValue);
    }
}
