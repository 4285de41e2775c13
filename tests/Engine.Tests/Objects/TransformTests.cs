/*
 * Checks the node tree: world poses computed through ancestors, reparenting that keeps the world
 * pose, and searches by path, name, tag and component. Most expected values follow from plain
 * geometry, while the last tests watch how activity changes what is found and which hooks run. The
 * probe helpers and the Calls record come from the base class.
 */
namespace Engine.Tests.Objects;

public sealed class TransformTests : HookTest
{
    [Fact]
    public void The_world_pose_follows_every_ancestor_also_after_it_was_read()
    {
        var root = new Node().Transform;
        var leaf = new Node("leaf", new Node("middle", root.Node)).Transform;
        leaf.LocalPosition = Vector3.Forward;
        int version = leaf.Version;

        // The leaf is 1 ahead of the root; doubled and turned to the right that is 2 along X, plus
        // 10 makes 12. Backwards, (14 - 10) / 2 = 2 ahead of the root is 1 ahead of the leaf.
        root.SetLocalPose(new Vector3(10, 0, 0), Quaternion.Euler(0, 90, 0), new Vector3(2));
        Assert.True(leaf.Position.IsNear(new Vector3(12, 0, 0)));
        Assert.True(leaf.Forward.IsNear(Vector3.Right));
        Assert.True(leaf.InverseTransformPoint(new Vector3(14, 0, 0)).IsNear(Vector3.Forward));
        Assert.NotEqual(version, leaf.Version);
        Assert.Same(root, leaf.Root);
    }

    [Fact]
    public void Keeping_the_world_pose_under_a_mirrored_bone_gives_a_negative_scale_x()
    {
        var bone = new Node().Transform;
        bone.SetLocalPose(Vector3.One, Quaternion.Euler(10, 20, 30), new Vector3(-2, 2, 2));
        var weapon = new Node().Transform;
        weapon.Position = new Vector3(3, 0, 1);

        weapon.SetParent(bone);
        // A world scale of 1 under a bone of -2, 2, 2 needs 1 / -2 on X and 1 / 2 on the others.
        Assert.Equal(new Vector3(-0.5f, 0.5f, 0.5f), weapon.LocalScale);
        Assert.True(weapon.Position.IsNear(new Vector3(3, 0, 1)));
        Assert.True(weapon.Rotation.IsNear(Quaternion.Identity));
    }

    [Fact]
    public void Under_a_parent_hidden_by_zero_scale_nothing_becomes_NaN()
    {
        var hidden = new Node().Transform;
        hidden.LocalScale = Vector3.Zero;
        var child = new Node().Transform;

        child.SetParent(hidden);
        // Keeping a world pose under zero scale would mean dividing by zero. Only after the parent
        // is back at one can the child's pose show whether it stayed finite.
        hidden.LocalScale = Vector3.One;
        Assert.Equal((Vector3.Zero, Vector3.One), (child.Position, child.WorldScale));
    }

    [Fact]
    public void Looking_nowhere_changes_nothing()
    {
        var transform = new Node().Transform;
        transform.Forward = Vector3.Right;

        // Neither a zero vector nor a target at the own position has a direction, so the yaw of 90
        // set above must remain.
        transform.Forward = Vector3.Zero;
        transform.LookAt(transform.Position);
        Assert.Equal(90, transform.EulerAngles.Y, 0.001f);
    }

    [Fact]
    public void A_node_cannot_become_its_own_descendant()
    {
        var parent = new Node();
        Assert.Throws<ArgumentException>(() => parent.Transform.SetParent(new Node("child", parent).Transform));
    }

    [Fact]
    public void Paths_and_layers_reach_inactive_children_but_searches_by_name_and_tag_do_not()
    {
        var root = new Node("Root");
        var hidden = new Node("Hidden", root);
        var below = new Node("Render Camera", hidden) { Tag = "Player" };
        var probe = Probe("probe", below);
        hidden.SetActive(false);
        // Set after the child was switched off, so the layer has to travel through inactive nodes
        // too.
        root.SetLayerInTree(25);

        Assert.Same(below, root.FindChild("Hidden/Render Camera"));
        Assert.Equal(25, below.Layer);
        Assert.Null(Node.Find("Render Camera"));
        Assert.Empty(Scenes.FindByTag("Player"));
        Assert.Null(root.GetComponentInChildren<HookProbe>());
        Assert.Same(probe, root.GetComponentInChildren<Component>(includeInactive: true));
    }

    [Fact]
    public void A_search_by_tag_follows_activation_retagging_and_destruction()
    {
        Node[] nodes = [.. Enumerable.Range(0, 4).Select(_ => new Node { Tag = "Monster" })];
        nodes[0].SetActive(false);
        nodes[0].SetActive(true);
        nodes[1].Tag = "Player";
        nodes[2].DestroyImmediate();
        Node.CreateDormant("Template").Tag = "Monster";

        // Node 0 comes last, because switching it off and on enters it anew behind node 3. The
        // retagged, the destroyed and the dormant node are missing.
        Assert.Equal([nodes[3], nodes[0]], Scenes.FindByTag("Monster"));
        Assert.Equal([nodes[1]], Scenes.FindByTag("Player"));
    }

    [Fact]
    public void Moving_under_an_inactive_parent_disables_inside_the_call()
    {
        var shelf = new Node();
        shelf.SetActive(false);
        var probe = Probe("probe");
        Calls.Clear();

        probe.Transform.SetParent(shelf.Transform);
        probe.Transform.SetParent(null);
        // No step is run between the moves, so both hooks must have come from within SetParent.
        Expect("probe disable, probe enable");
    }
}
