/*
 * Checks two kinds of shadow: the picture of a figure that a Projector lays on the ground, and the
 * map that follows the camera for the sun. For the first, ProjectorFor joins target, texture and
 * projector on one node, and Ground supplies the surface that receives the patch. Device.Outlined
 * then tells what was drawn into the picture, and the item with Quads is the patch itself. The map
 * tests call ShadowArea directly and need no frame.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class ShadowTests : Studio
{
    [Fact]
    public void A_projected_shadow_has_the_pose_follows_its_figure_and_falls_on_the_next_map_too()
    {
        var figure = Figure(Vector3.Forward * 5);
        var projector = ProjectorFor(figure);
        // Both must outlive the scene load below. The ground is not kept, so the patch has to
        // vanish until a new ground names the projector.
        figure.Node.KeepOverSceneLoads = projector.Node.KeepOverSceneLoads = true;
        Ground(projector, height: 0);
        figure.Transform.Position = new Vector3(3, 0, 9);
        figure.Bones[1]!.Position += Vector3.Right;
        Host.Step();
        // The third vertex hangs on the head alone: 3 + 1 to the right, 2 up and 9 ahead.
        AssertNear(new Vector3(4, 2, 9), VerticesOf(Assert.Single(Device.Outlined))[2].Position.AsVector3());
        AssertShadowAround(new Vector3(3, 0, 9));

        Scenes.Offer("Next", () => []);
        Scenes.Load("Next");
        Assert.DoesNotContain("Quads", Shoot());
        Ground(projector, height: -1);
        figure.Transform.Position = new Vector3(-4, -1, 12);
        Host.Step();
        AssertShadowAround(figure.Transform.Position);

        // Seen from straight above, the picture's middle lies at the feet, and it spans four metres.
        void AssertShadowAround(Vector3 feet)
        {
            var patch = Device.Drawn.Single(item => item.Quads is not null);
            Assert.Same(projector.GetComponent<ShadowTextureRenderer>()!.Texture, patch.Texture);
            Assert.All(patch.Quads!.Vertices.ToArray(), corner =>
                AssertNear(feet + new Vector3(corner.Uv.X - 0.5f, 0, corner.Uv.Y - 0.5f) * 4, corner.Position));
        }
    }

    [Fact]
    public void New_parts_cast_once_they_are_announced_and_hidden_or_destroyed_ones_do_not()
    {
        var figure = Figure(Vector3.Forward * 5);
        var projector = ProjectorFor(figure);
        Assert.Equal("Far", Casters());

        var hat = Ball("Hat", figure.Bones[1]!.Position);
        hat.Transform.SetParent(figure.Bones[1]);
        // A part added later has to be announced, since the target's list of casters is refreshed
        // on this call.
        projector.GetComponent<ShadowDrawTarget>()!.MarkCommandsDirty();
        Assert.Equal("Far Hat", Casters());

        (figure.Node.Layer, Camera.CullingMask) = (23, ~(1 << 23));
        // The figure's layer is now hidden from the camera, but the hat is a node of its own with
        // its own layer and still casts.
        Assert.Equal("Hat", Casters());
        // The hat hangs below the figure's head, so it goes as well.
        figure.Node.Destroy();
        Assert.Empty(Casters());

        // Fetched beforehand, because switching the node off must destroy the texture.
        var texture = projector.GetComponent<ShadowTextureRenderer>()!.Texture!;
        projector.Node.SetActive(false);
        Assert.False(texture.IsAlive());

        string Casters()
        {
            Host.Step();
            return string.Join(' ', Device.Outlined.Select(item => item.Mesh!.Name));
        }
    }

    [Fact]
    public void The_suns_map_stays_for_small_steps_and_then_moves_by_whole_texels()
    {
        new Node().AddComponent<Atmosphere>();
        // There is no earlier area to keep yet. Later calls pass in the previous result, which is
        // how the map can stay where it was.
        var first = Follow(default);
        Camera.Transform.Position = new Vector3(3, 0, 4);
        Assert.Equal(first, Follow(first));

        Camera.Transform.Position = new Vector3(9.13f, 0.7f, 4.21f);
        var second = Follow(first);
        // Map coordinates run from 0 to 1, so 1024 turns the shift into texels; depth is left out.
        // A shift by part of a texel would make shadow edges crawl as the camera moves.
        var shift = (second.ToMap.Translation - first.ToMap.Translation) with { Z = 0 } * 1024;
        Assert.True(shift.Length() > 50);
        AssertNear(Vector3.Round(shift), shift, within: 0.01f);

        ShadowArea Follow(ShadowArea area) => area.Following(Camera, Lighting.For(Camera), 1024);
    }

    [Fact]
    public void The_texels_under_a_box_hold_all_of_it_and_end_with_the_map()
    {
        var area = new ShadowArea(Vector3.Zero, Vector3.Up, 20, 100);
        // The box is given in fractions of the map. 0.205 * 100 = 20.5 rounds out to 20 and 40.5
        // to 41, and one more texel on either side gives 19 and 42. From -1 to 2 it overshoots the
        // map and is cut to 0 and 100.
        Assert.Equal(Rect.FromCorners(new(19, 0), new(42, 100)), area.TexelsUnder(new Bounds(new(0.205f, -1, 0), new(0.405f, 2, 1))));
    }

    private static Projector ProjectorFor(Component figure)
    {
        var node = new Node("Projector");
        // Turned to look straight down, which the check of the patch's corners relies on.
        node.Transform.EulerAngles = new Vector3(90, 0, 0);
        node.Add(new ShadowDrawTarget { Target = figure.Transform });
        node.AddComponent<ShadowTextureRenderer>();
        return node.AddComponent<Projector>();
    }

    private static void Ground(Projector projector, float height)
    {
        var ground = new Node("Ground").Transform;
        ground.SetLocalPose(Vector3.Up * height, Quaternion.Identity, new Vector3(40));
        // The receiver holds only the floor's triangles and draws no floor, so the patch is the
        // sole item with Quads.
        new Node("Receiver").Add(new MeshShadowReceiver { MeshTree = new MeshTree(Shapes.Floor()), MeshNode = ground, Projector = projector });
    }
}
