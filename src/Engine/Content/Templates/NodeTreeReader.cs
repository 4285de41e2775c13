/*
 * Builds a dormant node tree from parsed data in two passes. Create and Describe make the nodes
 * and apply their keys; a component key only finds or adds the component and queues its values in
 * _toFill. Fill then binds the queued values against the finished tree and, when the file is
 * unchecked, lets components check themselves. A reader serves a single root, because the queue
 * belongs to that root's tree.
 */
namespace Engine.Content;

/// <summary>Reads the node syntax of templates and scenes. Components are filled last, so references may point forward.</summary>
public sealed class NodeTreeReader
{
    /// <summary>
    /// Only for the error message in Apply, which does not consult it: a new key needs a case there
    /// and a mention here.
    /// </summary>
    private const string Keys = "base, name, layer, tag, active, keep, position, rotation, scale, children, change, remove";

    private readonly AssetFile _file;
    private readonly List<(Component Component, DataNode Values)> _toFill = [];

    private NodeTreeReader(AssetFile file) => _file = file;

    /// <summary>The dormant tree that <paramref name="data"/> describes as one node.</summary>
    public static Node ReadNode(AssetFile file, DataNode data, string name)
    {
        var reader = new NodeTreeReader(file);
        return reader.Fill(reader.Create(name, data, parent: null));
    }

    /// <summary>A dormant node whose children <paramref name="data"/> describes.</summary>
    public static Node ReadChildren(AssetFile file, DataNode data, string name)
    {
        var reader = new NodeTreeReader(file);
        var holder = Node.CreateDormant(name);
        reader.AddChildren(holder, data);
        return reader.Fill(holder);
    }

    // "Lamp#2" is a second "Lamp": a map cannot hold a key twice.
    private static (string Name, int Number) Numbered(string key) =>
        key.LastIndexOf('#') is > 0 and var mark && int.TryParse(key.AsSpan(mark + 1), out int number) ? (key[..mark], number) : (key, 1);

    // Descendants that were given another layer on purpose keep it.
    private static void MoveToLayer(Node node, int layer)
    {
        // Taken before the loop, which changes the node's own layer while the filter is still
        // running. With a node on 0 and children on 0 and 5, moving to 3 gives 3, 3 and 5.
        int old = node.Layer;
        foreach (var place in node.GetComponentsInChildren<Transform>(includeInactive: true).Where(place => place.Node.Layer == old))
        {
            place.Node.Layer = layer;
        }
    }

    private static void Remove(Node node, DataNode name)
    {
        // A node wins over a component whose class has the same name.
        EngineObject? part = NodeScope.Below(node, name);
        part ??= node.GetComponents<Component>().Find(component => component.GetType().Name == name.Text);
        (part ?? throw name.Error($"{node.Name} has no node or component \"{name.Text}\".")).DestroyImmediate();
    }

    private static void Check(IChecksItself? component, DataNode values)
    {
        try
        {
            component?.Check(values);
        }
        catch (Exception exception) when (exception is not ContentException)
        {
            // Wrapped so that the message points to the component's values in the file; a
            // ContentException passes through as it is.
            throw values.Error(exception.Message, exception);
        }
    }

    private Node Fill(Node root)
    {
        // Names are looked up from the component's own node first, then from the root.
        foreach (var (component, values) in _toFill)
        {
            new Binder(_file, new NodeScope(component.Node, root)).Fill(component, values);
        }

        // Waits until all components are filled, since a check may look at others.
        if (_file.IsUnchecked)
        {
            _toFill.ForEach(filled => Check(filled.Component as IChecksItself, filled.Values));
        }

        return root;
    }

    private Node Create(string name, DataNode data, Node? parent)
    {
        // With a base, the node starts as a copy of that template's tree, so changes made here
        // leave the template itself alone.
        var node = data["base"] is { } basis ? Copier.CopyTree(_file.Load<Template>(basis).Root) : Node.CreateDormant(name);
        node.Name = name;
        if (parent is not null)
        {
            node.Transform.SetParent(parent.Transform, keepWorldPose: false);
            // Layer 0 counts as not chosen, so the node takes its parent's, while a base on layer
            // 5 keeps 5. This runs before Describe, so a layer written on the node has the last
            // word, even 0.
            if (node.Layer == 0)
            {
                MoveToLayer(node, parent.Layer);
            }
        }

        // Apply knows no "base" and would reject it. Change calls Describe directly, so a "base"
        // written there is an error.
        Describe(node, data.Without("base"));
        return node;
    }

    private void Describe(Node node, DataNode data)
    {
        // Goes first wherever it stands in the file, because children take over their parent's
        // layer as they are created.
        if (data["layer"] is { } layer)
        {
            MoveToLayer(node, layer.Int is >= 0 and <= 31 ? layer.Int : throw layer.Expected("a layer from 0 to 31"));
        }

        foreach (var entry in data.Without("layer").Entries)
        {
            Apply(node, entry);
        }
    }

    private void Apply(Node node, DataEntry entry)
    {
        var (key, value) = entry;
        switch (entry.Key)
        {
            case "name": node.Name = value.Text; break;
            case "tag": node.Tag = value.Text; break;
            case "active": node.SetActive(value.Bool); break;
            case "keep": node.KeepOverSceneLoads = value.Bool; break;
            case "position": node.Transform.LocalPosition = _file.Read<Vector3>(value); break;
            case "rotation": node.Transform.LocalRotation = _file.Read<Quaternion>(value); break;
            case "scale": node.Transform.LocalScale = _file.Read<Vector3>(value); break;
            case "children": AddChildren(node, value); break;
            case "change": Change(node, value); break;
            case "remove": value.Items.ToList().ForEach(name => Remove(node, name)); break;
            // The component exists from here on, but its values wait for Fill, when the nodes they
            // name are there.
            case [>= 'A' and <= 'Z', ..]: _toFill.Add((ComponentFor(node, key), value)); break;
            default: throw key.Error($"A node has no \"{entry.Key}\". It has components, whose names start with a capital, and: {Keys}.");
        }
    }

    private void AddChildren(Node parent, DataNode children)
    {
        foreach (var (key, data) in children.Entries)
        {
            var (name, number) = Numbered(key.Text);
            // "Lamp#2" arrives as "Lamp" and 2 and skips this test, so it becomes another child
            // called "Lamp".
            if (number == 1 && parent.FindChild(name) is not null)
            {
                throw key.Error($"{parent.Name} has a \"{name}\" already: put this under \"change\", or call it \"{name}#2\".");
            }

            Create(name, data, parent);
        }
    }

    private void Change(Node node, DataNode changes)
    {
        foreach (var (name, data) in changes.Entries)
        {
            // Sees the tree as it is at this point, so keys further down the node have not yet
            // taken effect.
            Describe(NodeScope.Below(node, name) ?? throw name.Error($"{node.Name} has no node \"{name.Text}\"."), data);
        }
    }

    private static Component ComponentFor(Node node, DataNode key)
    {
        var (name, number) = Numbered(key.Text);
        var type = ContentTypes.Find(name, typeof(Component), key);
        if (type == typeof(Transform))
        {
            throw key.Error("Write position, rotation and scale on the node itself.");
        }

        // Counts components of exactly this class, not of derived ones. One that came with the
        // base is filled again, not doubled; "Light#2" on a node with a single Light adds another.
        return node.GetComponents<Component>().Where(component => component.GetType() == type).ElementAtOrDefault(number - 1)
            ?? node.AddComponent(type);
    }
}
