/*
 * Checks skinned figures: how bones move the vertices, when a figure counts as visible, which of
 * its three meshes is chosen and what baking keeps. Each test starts from the strip that Studio's
 * Figure builds five metres ahead, moves bones or the node, draws a frame and reads the posed
 * vertices from the recorded item.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class SkinningTests : Studio
{
    private static readonly Vector3 Place = Vector3.Forward * 5;

    private readonly SkinnedRenderer _figure;

    public SkinningTests() => _figure = Figure(Place);

    private Transform Head => _figure.Bones[1]!;

    [Fact]
    public void Vertices_follow_their_bones_by_weight_and_normals_only_turn()
    {
        Head.SetLocalPose(new Vector3(2, 2, 0), Quaternion.Euler(0, 90, 0), Vector3.One);
        Host.Step();

        var vertices = VerticesOf(Assert.Single(Device.Drawn));
        AssertNear(Place, vertices[0].Position.AsVector3());
        // The middle vertex is half on each bone. The hip leaves it at (0.1, 1, 0); the head takes
        // it to (2, 1, -0.1) after the quarter turn; the mean is (1.05, 1, -0.05).
        AssertNear(Place + new Vector3(1.05f, 1, -0.05f), vertices[1].Position.AsVector3());
        AssertNear(Place + new Vector3(2, 2, 0), vertices[2].Position.AsVector3());
        AssertNear(Vector3.Right, vertices[2].Normal.AsVector3());
    }

    [Fact]
    public void It_is_seen_where_its_bones_are_also_on_another_body_and_an_empty_slot_stays_with_its_node()
    {
        var clothes = Figure(-Place);
        _figure.Enabled = false;
        Assert.Empty(Shoot());

        // The clothes' node stays behind the camera, so they can be seen only if visibility
        // follows the borrowed head. The empty slot keeps the foot at -Place.
        clothes.Bones = [null, Head];
        Assert.Equal("Full", Shoot());
        AssertNear(-Place, VerticesOf(Device.Drawn[0])[0].Position.AsVector3());
        AssertNear(Head.Position, VerticesOf(Device.Drawn[0])[2].Position.AsVector3());
    }

    [Theory]
    [InlineData(4, 45, "Full", "Full")]
    [InlineData(7, 45, "Full", "Far")]
    [InlineData(15, 45, "Mid", "Far")]
    [InlineData(30, 45, "Far", "Far")]
    [InlineData(30, 10, "Full", "Far")]
    public void The_smaller_it_looks_the_lighter_its_mesh_and_its_shadow(float distance, float fieldOfView, string mesh, string caster)
    {
        (_figure.Transform.Position, Camera.FieldOfView) = (Vector3.Forward * distance, fieldOfView);
        // Two metres fill about 60 percent of the picture's height at 4 metres, 34 at 7, 16 at 15
        // and 8 at 30, but 38 at 30 with the narrow view. The shadow turns to the lighter mesh
        // sooner.
        Assert.Equal(mesh, Shoot());

        var casters = new DrawList();
        casters.CollectCasters(new ShadowArea(_figure.Transform.Position, Vector3.Up, 20, 512).ViewProjection, -1);
        Assert.Equal(caster, casters[0].Mesh!.Name);
    }

    [Fact]
    public void An_after_image_keeps_the_pose_that_it_was_baked_in()
    {
        var image = new Mesh();
        _figure.Transform.SetLocalPose(Place, Quaternion.Euler(0, 90, 0), new Vector3(1.5f));
        Head.LocalPosition += Vector3.Right;
        // The pose has scale 1 because the baked positions already contain the 1.5; drawing with
        // the node's full matrix would scale them twice.
        var (then, headThen) = (Matrix4x4.FromPose(Place, _figure.Transform.Rotation, Vector3.One), Head.Position);
        _figure.Bake(image);

        Head.LocalPosition -= Vector3.Right * 2;
        Drawing.DrawMesh(image, then, Material.Fallback, layer: 0);
        Host.Step();
        AssertNear(Head.Position, VerticesOf(Device.Drawn.Single(item => item.Mesh != image))[2].Position.AsVector3());
        AssertNear(headThen, Vector3.Transform(image.Positions[2], Device.Drawn.Single(item => item.Mesh == image).Matrix));

        var (positions, version) = (image.Positions, image.Version);
        _figure.Bake(image);
        // Baking again refills the same array, so positions read earlier change with it; the new
        // version is the sign that the content did.
        Assert.Same(positions, image.Positions);
        Assert.NotEqual(version, image.Version);
    }
}
