namespace Engine.Interaction;

/// <summary>What events need to know of the things on the screen; the canvases supply it.</summary>
internal interface ISurface
{
    /// <summary>Appends the nodes that take touches at that point, the topmost first.</summary>
    void HitAll(Vector2 point, List<Node> hits);

    /// <summary>Appends the nodes that Tab can reach, in its order.</summary>
    void ListTabStops(List<Node> stops);

    /// <summary>Hidden, or under something that takes its touches: a dialog, say.</summary>
    bool IsCovered(Node node);
}

/// <summary>Asks what of the interface lies under a point of the screen.</summary>
public static class Surface
{
    /// <summary>Whether the mouse or any finger is over a node that takes touches.</summary>
    public static bool IsUnderPointer
    {
        get
        {
            foreach (var touch in Input.Touches)
            {
                if (Hit(touch.Position) is not null)
                {
                    return true;
                }
            }

            return Hit(Input.PointerPosition) is not null;
        }
    }

    /// <summary>The pointer is over a developer tool, which then takes it from the game.</summary>
    internal static bool IsUnderTools
    {
        get => Services.Get<ToolsLid>().IsDown;
        set => Services.Get<ToolsLid>().IsDown = value;
    }

    /// <summary>The topmost node that takes touches there.</summary>
    public static Node? Hit(Vector2 point)
    {
        using var _ = ListPool<Node>.Rent(out var hits);
        HitAll(point, hits);
        return hits.Count > 0 ? hits[0] : null;
    }

    /// <inheritdoc cref="ISurface.IsCovered"/>
    public static bool IsCovered(Node node) => Services.Find<ISurface>()?.IsCovered(node) ?? false;

    /// <inheritdoc cref="ISurface.HitAll"/>
    public static void HitAll(Vector2 point, List<Node> hits)
    {
        if (IsUnderTools)
        {
            hits.Add(Services.Get<ToolsLid>().Node);
        }
        else
        {
            Services.Find<ISurface>()?.HitAll(point, hits);
        }
    }

    /// <summary>Stands for the developer tools among the hits, and hears nothing.</summary>
    private sealed class ToolsLid
    {
        public bool IsDown { get; set; }

        public Node Node { get; } = Node.CreateDormant("Tools");
    }
}
