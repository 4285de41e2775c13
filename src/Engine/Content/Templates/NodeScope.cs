namespace Engine.Content;

/// <summary>Where a file's names of nodes are looked up: from the node that is being described, within the file's tree.</summary>
internal sealed class NodeScope(Node here, Node root)
{
    /// <summary>A path below <paramref name="from"/>, or the name that one of its descendants has alone.</summary>
    public static Node? Below(Node from, DataNode name) => Walk(from, name.Text) ?? Named(from, name);

    /// <summary>A path from here, a path from the root, or a name that is unique below here or else in the whole tree.</summary>
    public Node? Find(DataNode name) => name.Text is ['/', .. var fromRoot]
        ? Walk(root, fromRoot)
        : Walk(here, name.Text) ?? Walk(root, name.Text) ?? Named(here, name) ?? Named(root, name);

    private static Node? Walk(Node? node, string path)
    {
        foreach (string step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            node = step switch
            {
                "." => node,
                ".." => node?.Parent,
                _ => node?.FindChild(step),
            };
        }

        return node;
    }

    private static Node? Named(Node top, DataNode name) =>
        top.GetComponentsInChildren<Transform>(includeInactive: true).FindAll(place => place.Name == name.Text) switch
        {
            [] => null,
            [var only] => only.Node,
            var several => throw name.Error($"\"{name.Text}\" may mean {string.Join(" or ", several.Select(place => place.Node.Path))}."),
        };
}
