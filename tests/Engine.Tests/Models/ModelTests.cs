/*
 * Loads figures, a map and animation clips from the repository's content folder and checks what
 * the import makes of them: meshes, bones, handedness, helper shapes and clip data. Tests that
 * only read use a template's Root, while those that bake or animate work on an instance. The host
 * lives as long as one test and is stepped only where a clip has to play.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Rendering;

namespace Engine.Tests.Models;

public sealed class ModelTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly ContentFolder _content = new(Repository.Content);

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_figure_has_one_renderer_for_its_three_meshes_and_the_modelled_shape_at_rest()
    {
        var figure = _content.Load<Template>("art/figures/YuLong.glb").Instantiate();

        var body = Assert.Single(figure.GetComponentsInChildren<SkinnedRenderer>());
        // Three levels of detail sit in one renderer, and each must have fewer triangles than the
        // nearer one.
        Assert.True(body.Mesh!.TriangleCount > body.MidMesh!.TriangleCount && body.MidMesh.TriangleCount > body.FarMesh!.TriangleCount);
        Assert.Equal("Palette", Assert.Single(body.SharedMaterials)!.Name);
        Assert.Single(body.Mesh.SubMeshes);
        Assert.Equal("Root", body.RootBone!.Name);
        Assert.All(body.Bones, bone => Assert.True(bone!.IsChildOf(figure.Transform)));

        var baked = new Mesh();
        body.Bake(baked);
        // No clip has touched the bones, so skinning must give back the modelled positions to
        // within a thousandth. Positions are compared pair by pair, which relies on Bake keeping
        // the order of the vertices.
        Assert.True(baked.Positions.Zip(body.Mesh.Positions, Vector3.Distance).Max() < 1e-3f);
    }

    [Fact]
    public void Mirroring_keeps_right_hands_right_and_faces_outwards()
    {
        var figure = _content.Load<Template>("art/figures/YuLong.glb").Root;
        var body = figure.GetComponentInChildren<SkinnedRenderer>()!;
        var mesh = body.Mesh!;

        // A mirror along the wrong axis, or one applied to the mesh but not to the bones, would
        // put this hand at a negative X.
        Assert.True(body.Bones.Single(bone => bone!.Name == "Hand_R")!.Position.X > 0.1f);
        // A triangle faces outwards when the cross product of its two edges from the first corner
        // points the same way as that corner's normal. Mirroring turns the winding round, so
        // indices left unswapped would make nearly all of them fail.
        int outwards = mesh.Indices.Chunk(3).Count(corners => 0 < Vector3.Dot(mesh.Normals[corners[0]], Vector3.Cross(
            mesh.Positions[corners[1]] - mesh.Positions[corners[0]], mesh.Positions[corners[2]] - mesh.Positions[corners[0]])));
        Assert.True(outwards > 0.95f * mesh.TriangleCount);
    }

    [Fact]
    public void A_map_shares_the_meshes_of_its_parts_and_does_not_draw_its_helper_shapes()
    {
        var map = _content.Load<Template>("art/world/SkyArena.glb").Root;
        MeshRenderer Part(string name) => map.FindChild(name)!.GetComponent<MeshRenderer>()!;

        Assert.Same(Part("Balustrade_01").Mesh, Part("Balustrade_02").Mesh);
        Assert.True(Part("Balustrade_01").Enabled);
        // The helpers are switched off but keep their triangles, because the navigation tests read
        // the ground from the mesh of NavMesh.
        Assert.All(["NavMesh", "Collider_Peak_01"], name => Assert.True(Part(name) is { Enabled: false, Mesh.TriangleCount: > 0 }));
        var start = map.FindChild("Start_01")!.Transform;
        Assert.Equal(new Vector3(-191, 0, 200), start.Position);
        Assert.Equal(270, start.EulerAngles.Y, 0.01f);
    }

    [Fact]
    public void Clips_bring_their_side_data_and_move_another_file_s_body_by_the_names_of_its_bones()
    {
        // The part after # picks one clip out of the file.
        var move = _content.Load<AnimationClip>("art/motion/YuLong.glb#Move");
        var attack = _content.Load<AnimationClip>("art/motion/YuLong.glb#Attack1");
        Assert.Equal((true, 5f), (move.Loops, move.GaitSpeed));
        Assert.Equal((false, 19, 0.333f), (attack.Loops, attack.FrameCount, attack.Strikes.Single()));

        // The body is HuSha's and the clip YuLong's, so the foot can move only if tracks are
        // matched to bones by name.
        var figure = _content.Load<Template>("art/figures/HuSha.glb").Instantiate();
        var foot = figure.GetComponentsInChildren<Transform>().Single(bone => bone.Name == "Foot_L");
        figure.Add(new ClipPlayer { Clip = move });
        List<float> ahead = [];
        for (int frame = 0; frame < 20; frame++)
        {
            _host.Step();
            ahead.Add(foot.Position.Z);
        }

        // The figure stands at the origin, so a stride must carry the foot both well ahead of it
        // and well behind.
        Assert.True(ahead.Max() > 0.2f && ahead.Min() < -0.2f);
    }

    [Fact]
    public void A_file_that_is_no_model_is_named()
    {
        // A folder can be made of names and texts in memory, which spares a broken file on disk.
        var folder = new ContentFolder(("broken.glb", "not a model at all"));
        var error = Assert.Throws<ContentException>(() => folder.Load<Template>("broken.glb"));

        Assert.Equal("broken.glb", error.File);
    }
}
