namespace Engine;

/// <summary>Everything that is in the scene now, and the loading of other scenes.</summary>
public static class Scenes
{
    /// <summary>With the old scene's name, after its destroy hooks and before any hook of the new one.</summary>
    public static event Action<string>? Unloaded
    {
        add => Loader.Unloaded += value;
        remove => Loader.Unloaded -= value;
    }

    /// <summary>With the new scene's name, after its creation and enable hooks and before its start hooks.</summary>
    public static event Action<string>? Loaded
    {
        add => Loader.Loaded += value;
        remove => Loader.Loaded -= value;
    }

    /// <summary>The scene last loaded singly; empty before the first.</summary>
    public static string ActiveName => Loader.ActiveName;

    /// <summary>The nodes without a parent, in a stable order. Do not change the scene while walking them.</summary>
    public static IReadOnlyCollection<Node> RootNodes => Roots;

    internal static LinkedList<Node> Roots => Loader.Roots;

    private static SceneLoader Loader => Services.Get<SceneLoader>();

    /// <summary>Makes a name loadable. <paramref name="build"/> returns the dormant roots of a fresh copy.</summary>
    public static void Offer(string name, Func<IReadOnlyList<Node>> build) => Loader.Offered[name] = build;

    /// <summary>Loads that have begun, and the scene if it stands, are not affected.</summary>
    public static void Withdraw(string name) => Loader.Offered.Remove(name);

    /// <summary>Replaces everything that is not kept, inside the call. False for an unknown name.</summary>
    public static bool Load(string name) => Loader.Load(name);

    /// <summary>The old scene lives until the swap on a later frame. Null for an unknown name.</summary>
    public static Operation? LoadAsync(string name, bool additive = false) => Loader.LoadAsync(name, additive);

    /// <summary>The first active node of that exact name that is not about to be destroyed.</summary>
    public static Node? Find(string name)
    {
        foreach (var root in Roots)
        {
            if (Find(root, name) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>All active nodes with that tag, in the order in which they became so.</summary>
    public static List<Node> FindByTag(string tag) => FindByTag(tag, []);

    /// <summary>The same in place of what <paramref name="results"/> held. It allocates nothing.</summary>
    public static List<Node> FindByTag(string tag, List<Node> results)
    {
        results.Clear();
        results.AddRange(TagIndex.Of(tag));
        return results;
    }

    /// <summary>All components of that class, base class or interface.</summary>
    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        List<T> found = [];
        foreach (var root in Roots)
        {
            root.GetComponentsInChildren(found, includeInactive);
        }

        return found;
    }

    private static Node? Find(Node node, string name)
    {
        if (!node.ActiveSelf || node.IsDoomed)
        {
            return null;
        }

        var found = node.Name == name ? node : null;
        var children = node.Transform.Children;
        for (int i = 0; found is null && i < children.Length; i++)
        {
            found = Find(children[i].Node, name);
        }

        return found;
    }
}
