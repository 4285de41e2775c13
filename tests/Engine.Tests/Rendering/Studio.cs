using Engine.Rendering;

namespace Engine.Tests.Rendering;

/// <summary>A run with a camera at the origin that looks along +z, and a device that remembers the last frame.</summary>
public abstract class Studio : IDisposable
{
    protected Studio()
    {
        Services.Set<IGraphicsDevice>(Device);
        Camera = new Node("Camera") { KeepOverSceneLoads = true }.AddComponent<Camera>();
    }

    protected HeadlessHost Host { get; } = new();

    protected Recorder Device { get; } = new();

    protected Camera Camera { get; }

    public void Dispose()
    {
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(Host.Problems);
    }

    protected static void AssertNear(Vector3 expected, Vector3 actual, float within = 0.001f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"Expected {expected}, but it is {actual}.");

    protected static Shader ShaderOf(string name, string header = "") => Shader.Parse($"shader {name}\n{header}\n---\n");

    /// <summary>A ball one metre across, whose mesh bears the name.</summary>
    protected static MeshRenderer Ball(string name, Vector3 at, Material? material = null)
    {
        var ball = new Node(name).Add(new MeshRenderer { Mesh = Shapes.Sphere(8, 4), SharedMaterial = material });
        (ball.Mesh!.Name, ball.Transform.Position) = (name, at);
        return ball;
    }

    /// <summary>An upright strip two metres high. Its foot hangs on the first bone, its top on the second, and its middle on both.</summary>
    protected static SkinnedRenderer Figure(Vector3 at)
    {
        var root = new Node("Figure");
        var (hip, head) = (new Node("Hip", root).Transform, new Node("Head", root).Transform);
        head.LocalPosition = Vector3.Up * 2;
        root.Transform.Position = at;
        return root.Add(new SkinnedRenderer { Mesh = Strip("Full"), MidMesh = Strip("Mid"), FarMesh = Strip("Far"), Bones = [hip, head], RootBone = hip });
    }

    protected static PosedVertex[] VerticesOf(DrawItem item)
    {
        var vertices = new PosedVertex[item.Mesh!.VertexCount];
        item.Pose!.Write(vertices);
        return vertices;
    }

    /// <summary>Runs a frame and returns the names of the meshes in the order of drawing.</summary>
    protected string Shoot()
    {
        Host.Step();
        return string.Join(' ', Device.Drawn.Select(item => item.Mesh?.Name ?? "Quads"));
    }

    private static Mesh Strip(string name) => new()
    {
        Name = name,
        Positions = [Vector3.Zero, new(0.1f, 1, 0), new(0, 2, 0)],
        Normals = [Vector3.Forward, Vector3.Forward, Vector3.Forward],
        Indices = [0, 2, 1],
        BoneWeights = [new(0, 0, 0, 0, Vector4.UnitX), new(0, 0, 0, 1, new(0.25f, 0.125f, 0.125f, 0.5f)), new(1, 0, 0, 0, Vector4.UnitX)],
        BindPoses = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, -2, 0)],
    };

    protected sealed class Recorder : HeadlessDevice
    {
        public List<DrawItem> Drawn { get; } = [];

        public List<DrawItem> Outlined { get; } = [];

        /// <summary>Cameras by name, immediate draws and the cover.</summary>
        public List<string> Calls { get; } = [];

        public override void BeginFrame()
        {
            Drawn.Clear();
            Outlined.Clear();
            Calls.Clear();
        }

        public override void Draw(DrawList list)
        {
            Calls.Add(list.Camera!.Name);
            Copy(list, Drawn);
        }

        public override void DrawOutlines(DrawList casters, RenderTexture into) => Copy(casters, Outlined);

        public override void DrawNow(in DrawItem item) => Calls.Add("now");

        public override void Cover(Color color) => Calls.Add($"cover {color.A:0.0}");

        private static void Copy(DrawList list, List<DrawItem> into)
        {
            for (int i = 0; i < list.Count; i++)
            {
                into.Add(list[i]);
            }
        }
    }
}
