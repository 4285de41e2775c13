/*
 * Checks how templates and scenes are read from text, built on one another and copied into live
 * nodes. Folder puts the text under test into a.template beside figure.template and note.txt, and
 * Load returns the template read from it. Holder carries the references whose targets are checked.
 * Ending records what its creation hook sees, which shows whether components are filled before
 * their hooks run.
 */
using Engine.Content;

namespace Engine.Tests.Content;

public sealed class TemplateTests : IDisposable
{
    /// <summary>
    /// Holder names its target Hand before the children are listed, so references can be resolved
    /// only after the nodes below have been read.
    /// </summary>
    private const string Figure = """
        tag: Player
        Holder: { numbers: [1, 2], target: Hand, note: ./note.txt }
        children:
          Arm:
            children:
              Hand: { position: [0, 1, 0] }
          Marker: { layer: 25, active: false }
          Hat:
        """;

    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Inner_references_point_into_the_copy_and_outer_ones_stay_shared()
    {
        var template = Load(Figure);
        var original = template.Root.GetComponent<Holder>()!;

        var copy = template.Instantiate();
        var holder = copy.GetComponent<Holder>()!;

        Assert.Same(copy.FindChild("Arm/Hand")!.Transform, holder.Target);
        Assert.Same(original.Note, holder.Note);
        // The list is copied too, so a change to the numbers of one copy does not reach the
        // template.
        Assert.NotSame(original.Numbers, holder.Numbers);
        Assert.Equal([1, 2], holder.Numbers);
        // The root is named after its file, a.template. Creation hooks run for the copy but not
        // for the template.
        Assert.Equal(("a", "Player", true, false), (copy.Name, copy.Tag, holder.IsCreated, original.IsCreated));
    }

    [Fact]
    public void A_nested_effect_sees_the_filled_outer_one_in_its_creation_hook_and_removes_itself()
    {
        var copy = Load("Ending: { title: outer }\nchildren:\n  Spark:\n    Ending: { title: inner }").Instantiate();

        var outer = Assert.Single(copy.GetComponentsInChildren<Ending>());
        // The inner effect found the outer title already set, so the whole copy is filled before
        // the first hook runs. Only the outer one is left, because the inner one destroyed itself
        // in that hook.
        Assert.Equal(["inner under outer"], outer.Heard);
        Assert.Empty(_host.Problems);
    }

    [Fact]
    public void A_node_changes_what_its_base_brings_and_leaves_the_base_alone()
    {
        // The second Holder names Sword, which exists only once the change below has added it to
        // Hand.
        var folder = Folder("""
            base: figure.template
            layer: 10
            Holder: { numbers: [3] }
            Holder#2: { target: Sword }
            change:
              Hand:
                children:
                  Sword: { base: figure.template, scale: 2 }
            remove: [Hat]
            """);

        var root = folder.Load<Template>("a.template").Root;

        var (first, second) = (root.GetComponents<Holder>()[0], root.GetComponents<Holder>()[1]);
        // The list [3] replaces the [1, 2] of the base and is not appended to it. The target that
        // the first Holder inherits now points to the Hand of this tree.
        Assert.Equal((3, "a/Arm/Hand"), (first.Numbers.Single(), first.Target!.Node.Path));
        // Layer 10 of the root reaches the added Sword, while Marker below keeps the 25 that it
        // sets itself.
        Assert.Equal((10, new Vector3(2)), (second.Target!.Node.Layer, second.Target.LocalScale));
        Assert.Equal((25, null), (root.FindChild("Marker")!.Layer, root.FindChild("Hat")));
        // Sword was added to a copy of Hand, so the Hand of the base still has no children.
        Assert.Equal(0, folder.Load<Template>("figure.template").Root.FindChild("Arm/Hand")!.Transform.ChildCount);
    }

    /// <summary>
    /// Each row gives a template and how its message must start. Faults in a line name that line; a
    /// template that refers to itself, or leaves the folder, is reported with the file alone.
    /// </summary>
    [Theory]
    [InlineData("tag: x\nHodler:", "a.template:2: There is no Component class")]
    [InlineData("\npositon: 1", "a.template:2: A node has no")]
    [InlineData("Holder:\n  target: Foot", "a.template:2: There is no node")]
    [InlineData("Holder:\n  note: ./gone.txt", "a.template:2: There is no file")]
    [InlineData("Holder:\n  note: figure.template", "a.template:2: \"figure.template\" holds no TextAsset")]
    [InlineData("base: figure.template\nchildren:\n  Arm:", "a.template:3: a has a \"Arm\" already")]
    [InlineData("base: figure.template\nchange:\n  Leg:", "a.template:3: a has no node")]
    [InlineData("base: a.template", "a.template: It refers to itself")]
    [InlineData("base: ../a.template", "a.template: \"../a.template\" leaves the content folder")]
    [InlineData("Twin:", "a.template:1: \"Twin\" may mean")]
    public void A_faulty_template_is_refused(string text, string start) =>
        Assert.StartsWith(start, Assert.Throws<ContentException>(() => Load(text)).Message);

    [Fact]
    public void A_longer_name_tells_two_classes_apart() => Assert.NotNull(Load("Holder.Twin:").Root.GetComponent<Holder.Twin>());

    [Fact]
    public void A_copied_component_is_filled_before_its_creation_hook()
    {
        var outer = new Node().Add(new Ending { Title = "outer" });

        // The source has no parent, so its own hook did nothing. The copy is made below the outer
        // node, and its hook reports "copy" only if the title was set before.
        Copier.CopyComponent(new Node().Add(new Ending { Title = "copy" }), new Node("Child", outer.Node));

        Assert.Equal(["copy under outer"], outer.Heard);
    }

    [Fact]
    public void References_between_the_roots_of_a_scene_hold_in_every_load()
    {
        // One refers to Two, which comes after it and is another root, so references must be
        // resolved across the whole scene and not root by root.
        var scene = new ContentFolder(("a.scene", "One:\n  Holder: { target: Two }\nTwo: { keep: true }")).Load<SceneAsset>("a.scene");
        Scenes.Offer("a", scene.Build);

        Scenes.Load("a");

        Assert.Same(Node.Find("Two")!.Transform, Node.Find("One")!.GetComponent<Holder>()!.Target);
        Assert.True(Node.Find("Two") is { KeepOverSceneLoads: true, Parent: null });
    }

    private static ContentFolder Folder(string text) => new(("a.template", text), ("figure.template", Figure), ("note.txt", "hello"));

    private static Template Load(string text) => Folder(text).Load<Template>("a.template");

    /// <summary>
    /// Shares its short name with Holder.Twin, which makes "Twin" ambiguous in a template.
    /// </summary>
    public sealed class Twin : Component;

    public sealed class Holder : Component
    {
        public List<int> Numbers = [];
        public Transform? Target;
        public TextAsset? Note;

        public sealed class Twin : Component;
    }

    public sealed class Ending : Component
    {
        public string Title = "";

        public List<string> Heard { get; } = [];

        protected override void OnCreate()
        {
            // The search starts at the parent, because a search from the node itself would find
            // this very component.
            if (Node.Parent?.GetComponentInParent<Ending>() is { } outer)
            {
                outer.Heard.Add($"{Title} under {outer.Title}");
                DestroyImmediate();
            }
        }
    }
}
