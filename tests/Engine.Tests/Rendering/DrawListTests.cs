/*
 * Checks which renderers get into a draw list and in what order. Most tests place named balls
 * before Studio's camera and compare the names that Shoot returns after running a frame, so one
 * string shows both choice and order. Shadow casters are collected straight into a DrawList
 * instead, without a frame. Failing stands for a renderer that throws while it submits.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class DrawListTests : Studio
{
    private static readonly Vector3 Ahead = Vector3.Forward * 10;

    public static TheoryData<string> WaysToHide => ["layer", "disabled", "inactive", "no size", "mesh destroyed", "destroyed"];

    // Ten metres away the camera sees 10.26 to each side and 5.77 upwards.
    [Theory]
    [InlineData(0, 0, 10, true)]
    [InlineData(10.6f, 0, 10, true)]
    [InlineData(-11.5f, 0, 10, false)]
    [InlineData(0, 6.2f, 10, true)]
    [InlineData(0, 6.8f, 10, false)]
    [InlineData(0, 0, -1, false)]
    [InlineData(0, 0, 0, true)]
    [InlineData(0, 0, 1010, false)]
    public void What_reaches_into_the_picture_is_drawn(float x, float y, float z, bool drawn)
    {
        // Starting out of sight and moving afterwards shows that the test for visibility uses the
        // present place, not the one at creation.
        var ball = Ball("Ball", Vector3.Up * 100);
        Assert.Empty(Shoot());

        // What counts is the distance square to the side of the view: at x = 10.6 the middle is
        // about 0.24 metres outside, less than the radius of 0.5, but at -11.5 it is about 0.87.
        // At z = 0 the front half still reaches into view.
        ball.Transform.Position = new Vector3(x, y, z);
        Assert.Equal(drawn ? "Ball" : "", Shoot());
    }

    [Theory]
    [MemberData(nameof(WaysToHide))]
    public void Hiding_one_leaves_the_others(string way)
    {
        var (hidden, _, _) = (Ball("Hidden", Ahead), Ball("Near", Ahead * 2), Ball("Far", Ahead * 3));
        Camera.CullingMask = ~(1 << 31);
        Assert.Equal("Hidden Near Far", Shoot());

        // Each ball has a mesh of its own, so destroying this one must not touch the others. The
        // last arm serves "destroyed".
        Action hide = way switch
        {
            "layer" => () => hidden.Node.Layer = 31,
            "disabled" => () => hidden.Enabled = false,
            "inactive" => () => hidden.Node.SetActive(false),
            "no size" => () => hidden.Transform.LocalScale = Vector3.Zero,
            "mesh destroyed" => hidden.Mesh!.DestroyImmediate,
            _ => hidden.Node.Destroy,
        };
        hide();
        Assert.Equal("Near Far", Shoot());
    }

    [Fact]
    public void Opaque_things_go_by_shader_and_from_near_to_far_and_the_rest_by_order_then_queue_then_from_far_to_near()
    {
        // Lamp is the nearest opaque ball, yet it follows both stones because its shader differs.
        // Lowered precedes the farther FarGlass because order outranks distance, and Raised
        // follows Overlay because order outranks the queue too.
        var glass = new Material(ShaderOf("Glass", "queue transparent"));
        Ball("Raised", Ahead * 9, glass).SortingOrder = 1;
        Ball("Overlay", Ahead * 8, new Material(glass) { QueueOverride = DrawQueue.Overlay });
        Ball("NearGlass", Ahead, glass);
        Ball("FarGlass", Ahead * 5, glass);
        Ball("Lowered", Ahead, glass).SortingOrder = -1;
        Ball("FarStone", Ahead * 4);
        Ball("NearStone", Ahead * 2);
        Ball("Lamp", Ahead, new Material(ShaderOf("Glow")));

        Assert.Equal("NearStone FarStone Lamp Lowered FarGlass NearGlass Overlay Raised", Shoot());
    }

    [Fact]
    public void Only_opaque_meshes_that_want_to_cast_shadows_and_what_has_moved_counts_as_still_after_a_while()
    {
        var stone = Ball("Stone", Ahead);
        Ball("Glass", Ahead, new Material(ShaderOf("Glass", "queue transparent")));
        Ball("Excused", Ahead).CastsShadows = false;
        new Node().Add(new LineRenderer { Points = [Ahead, Ahead + Vector3.Up] });
        Assert.Equal(("Stone", true), Caster());

        stone.Transform.Rotate(new Vector3(0, 10, 0));
        Assert.Equal(("Stone", false), Caster());

        Host.Run(11);
        Assert.Equal(("Stone", true), Caster());

        (string, bool) Caster()
        {
            // No frame runs in here, so a rotation made just before the call already counts as
            // movement.
            var casters = new DrawList();
            casters.CollectCasters(new ShadowArea(Ahead, Vector3.Up, 20, 512).ViewProjection, -1);
            Assert.Equal(1, casters.Count);
            return (casters[0].Mesh!.Name, casters[0].IsStill);
        }
    }

    [Fact]
    public void A_passing_mesh_shows_for_one_frame_to_the_cameras_of_its_layer()
    {
        // This camera's mask holds layer 0 alone. Were it to take the mesh of layer 14 as well,
        // the result would be "Quad Quad", since the device gathers the items of all cameras.
        new Node().AddComponent<Camera>().CullingMask = 1;
        Drawing.DrawMesh(Shapes.Quad(), Matrix4x4.CreateTranslation(Ahead), Material.Fallback, layer: 14);

        Assert.Equal("Quad", Shoot());
        Assert.Empty(Shoot());
    }

    [Fact]
    public void A_failing_renderer_is_reported_and_the_others_are_drawn()
    {
        new Node().AddComponent<Failing>();
        Ball("Ball", Ahead);

        Assert.Equal("Ball", Shoot());
        Faults.AssertSingle("Out of paint");
        // Studio's Dispose demands that no problems are left, so the expected fault has to be
        // cleared here.
        Host.ClearLog();
    }

    private sealed class Failing : Renderer
    {
        protected override void Submit(DrawList list) => throw new InvalidOperationException("Out of paint");
    }
}
