namespace Engine.Content;

/// <summary>A dormant tree of nodes to make copies of. It runs no hooks, but can be read like any other tree.</summary>
public class Template : Asset
{
    /// <summary>Takes the tree over, and its root's name.</summary>
    public Template(Node root)
    {
        Root = root.IsDormant ? root : throw new ArgumentException("The root of a template must be dormant.", nameof(root));
        Name = root.Name;
    }

    public Node Root { get; }

    /// <summary>A copy at the scene's root. It is built and filled first; its hooks then run inside the call.</summary>
    public Node Instantiate() => Root.Instantiate();

    /// <summary>A copy under <paramref name="parent"/> with the template's local pose; its hooks already see the parent.</summary>
    public Node Instantiate(Node parent) => Root.Instantiate(parent);

    /// <summary>A copy whose hooks already see it in its place.</summary>
    public Node Instantiate(Vector3 position, Quaternion rotation) => Root.Instantiate(position, rotation);

    protected override void OnDestroy() => Root.DestroyImmediate();
}
