/*
 * Turns a parsed glTF model into a tree of dormant nodes with renderers, in two passes. Build
 * first has AddNodes copy the hierarchy and record each new node in _nodes, then adds renderers to
 * the nodes whose source has a mesh. Skinned meshes look up their joints in _nodes, so the tree
 * must be complete by then. Meshes and materials go into the asset file on first use and are
 * shared afterwards. The dictionaries hold the state of one model, so a builder serves one Build.
 */
using Engine.Content;
using Engine.Rendering;
using Gltf = SharpGLTF.Schema2;

namespace Engine.Models;

/// <summary>Makes the dormant nodes and renderers of one model.</summary>
internal sealed class TreeBuilder(AssetFile file)
{
    private const string MidSuffix = "_Mid";
    private const string FarSuffix = "_Far";

    private readonly Dictionary<Gltf.Node, Node> _nodes = [];
    private readonly Dictionary<(Gltf.Mesh, Gltf.Skin?), (Mesh Mesh, List<string> Slots)> _meshes = [];
    private readonly Dictionary<string, Material> _materials = [];

    public Node Build(Gltf.ModelRoot model)
    {
        var root = Node.CreateDormant(file.Name);
        AddNodes(root, [.. model.DefaultScene?.VisualChildren ?? []]);
        foreach (var (source, node) in _nodes.Where(entry => entry.Key.Mesh is not null))
        {
            var (mesh, slots) = MeshOf(source, []);
            Renderer renderer = source.Skin is null ? new MeshRenderer { Mesh = mesh } : Skinned(source, mesh, slots);
            // Read only after Skinned, which lets the lighter forms add their material names to
            // the same list.
            renderer.SharedMaterials = [.. slots.Select(MaterialOf)];
            renderer.Enabled = !IsHelperShape(node.Name);
            node.Add(renderer);
        }

        return root;
    }

    /// <summary>Nodes without a name get one, by which clips find them too.</summary>
    public static string NameOf(Gltf.Node node) => node.Name ?? $"Node{node.LogicalIndex}";

    // Kept with their meshes for navigation and physics, but never drawn.
    private static bool IsHelperShape(string name) => name == "NavMesh" || name.StartsWith("Collider_", StringComparison.Ordinal);

    /// <summary>
    /// For the suffix "_Mid", "Body_Mid" is a lighter form of "Body" when both use the same skin.
    /// </summary>
    private static bool IsLighterForm(Gltf.Node node, Gltf.Node of, string suffix) =>
        node is { Skin: not null, Mesh: not null } && of.Skin == node.Skin && node.Name == of.Name + suffix;

    private void AddNodes(Node parent, List<Gltf.Node> sources)
    {
        // A lighter form beside its full form gets no node; its mesh comes in through Skinned.
        bool IsLighter(Gltf.Node source) => source.Skin is not null
            && sources.Exists(full => IsLighterForm(source, full, MidSuffix) || IsLighterForm(source, full, FarSuffix));

        foreach (var source in sources.Where(source => !IsLighter(source)))
        {
            var node = _nodes[source] = new Node(NameOf(source), parent);
            var pose = source.LocalTransform.GetDecomposed();
            // The scale needs no mirroring: negating x before and after it cancels out.
            node.Transform.SetLocalPose(Mirror.Of(pose.Translation), Mirror.Of(pose.Rotation), pose.Scale);
            AddNodes(node, [.. source.VisualChildren]);
        }
    }

    private SkinnedRenderer Skinned(Gltf.Node source, Mesh mesh, List<string> slots)
    {
        Mesh? Lighter(string suffix) => source.LogicalParent.LogicalNodes
            .Where(other => IsLighterForm(other, source, suffix))
            .Select(form => MeshOf(form, slots).Mesh)
            .FirstOrDefault();

        // A joint that got no node leaves a null, so that the other bones keep the places of their
        // joints.
        Transform?[] bones = [.. source.Skin.Joints.Select(joint => _nodes.GetValueOrDefault(joint)?.Transform)];
        // The root is the first bone whose parent is not a bone itself: of Hips and its child
        // Spine, it is Hips.
        return new SkinnedRenderer
        {
            Mesh = mesh,
            MidMesh = Lighter(MidSuffix),
            FarMesh = Lighter(FarSuffix),
            Bones = bones,
            RootBone = Array.Find(bones, bone => bone is not null && !bones.Contains(bone.Parent)),
        };
    }

    /// <param name="slots">The names of the materials; lighter forms go on with the list of the full mesh.</param>
    private (Mesh Mesh, List<string> Slots) MeshOf(Gltf.Node source, List<string> slots)
    {
        // The skin is part of the key. On a hit the given list is ignored and the one from the
        // first build returned, so no name is added twice.
        if (!_meshes.TryGetValue((source.Mesh, source.Skin), out var made))
        {
            _meshes[(source.Mesh, source.Skin)] = made = (file.Add(MeshBuilder.Build(source, slots)), slots);
        }

        return made;
    }

    // A material's name is all that it says: the shader of that name knows how to draw it.
    private Material MaterialOf(string name)
    {
        if (!_materials.TryGetValue(name, out var material))
        {
            string shader = $"Kit/{name}";
            file.Expect<Shader>(new DataNode(file.Path, 0, shader));
            _materials[name] = material = file.Add(new Material(shader) { Name = name });
        }

        return material;
    }
}
