namespace Engine.Content;

/// <summary>The root nodes of a scene, held under one dormant node so that references between them survive copying.</summary>
public sealed class SceneAsset(Node holder) : Asset
{
    public const string Extension = ".scene";

    /// <summary>Its children are the scene's roots.</summary>
    public Node Holder => holder;

    /// <summary>Fresh dormant roots, as <see cref="Scenes.Offer"/> wants them.</summary>
    public IReadOnlyList<Node> Build()
    {
        var roots = Copier.CopyTree(holder).Transform.Children.ToArray();
        foreach (var root in roots)
        {
            root.SetParent(null, keepWorldPose: false);
        }

        return [.. roots.Select(root => root.Node)];
    }

    protected override void OnDestroy() => holder.DestroyImmediate();
}
