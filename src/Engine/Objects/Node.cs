namespace Engine;

/// <summary>
/// A scene object: a name, a transform and components. A <em>dormant</em> node belongs to no scene and runs no hooks;
/// templates stay dormant, and copies are built that way before they <see cref="Enter"/> the scene.
/// </summary>
public sealed partial class Node : EngineObject
{
    private LinkedListNode<Node>? _rootLink;

    /// <summary>An empty, active node at the origin of the scene.</summary>
    public Node(string name = "Node") : this(name, dormant: false)
    {
    }

    /// <summary>An empty, active node at the origin of <paramref name="parent"/>, on its layer.</summary>
    public Node(string name, Node parent) : this(name, dormant: true)
    {
        Layer = parent.Layer;
        Transform.SetParent(parent.Transform, keepWorldPose: false);
    }

    private Node(string name, bool dormant)
    {
        Name = name;
        Transform = new Transform();
        Transform.Attach(this);
        IsDormant = true;
        if (!dormant)
        {
            Enter();
        }
    }

    public override string Name { get; set; }

    public string Tag
    {
        get;
        set
        {
            if (ActiveInHierarchy && value != field)
            {
                TagIndex.Remove(field, this);
                TagIndex.Add(value, this);
            }

            field = value;
        }
    } = "";

    /// <summary>0 to 31: decides which cameras draw it and what it collides with.</summary>
    public int Layer
    {
        get;
        set
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)value, 31u, nameof(value));
            field = value;
        }
    }

    public Transform Transform { get; }

    public Node? Parent => Transform.Parent?.Node;

    public bool ActiveSelf { get; private set; } = true;

    public bool ActiveInHierarchy
    {
        get;
        private set
        {
            if (value && !field)
            {
                TagIndex.Add(Tag, this);
            }
            else if (field && !value)
            {
                TagIndex.Remove(Tag, this);
            }

            field = value;
        }
    }

    /// <summary>How often it has become active in the hierarchy; disabled components get no hook that would tell them.</summary>
    internal int Activations { get; private set; }

    public bool IsDormant { get; private set; }

    /// <summary>On a root: the whole tree survives scene loads.</summary>
    public bool KeepOverSceneLoads { get; set; }

    /// <summary>The names from the root down, joined by "/".</summary>
    public string Path => Parent is { } parent ? $"{parent.Path}/{Name}" : Name;

    public static Node CreateDormant(string name) => new(name, dormant: true);

    /// <summary>The first active node of that exact name, kept nodes included.</summary>
    public static Node? Find(string name) => Scenes.Find(name);

    /// <summary>A descendant by name or "/" path, inactive ones included.</summary>
    public Node? FindChild(string path) => Transform.Find(path)?.Node;

    /// <summary>Puts a dormant root into the scene. The creation and enable hooks of its tree run inside the call.</summary>
    public void Enter()
    {
        if (IsDormant && Parent is null && !IsDestroyed)
        {
            Place();
            RunDueHooks();
        }
    }

    public void SetActive(bool active)
    {
        if (active == ActiveSelf || IsDestroyed)
        {
            return;
        }

        ActiveSelf = active;
        if (Propagate())
        {
            RunDueHooks();
        }
    }

    /// <summary>Sets the layer of this node and of all descendants, inactive ones included.</summary>
    public void SetLayerInTree(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children)
        {
            child.Node.SetLayerInTree(layer);
        }
    }

    /// <summary>Enters the scene without running hooks, so that all roots of a scene exist before the first hook does.</summary>
    internal void Place()
    {
        Scenes.Roots.AddLast(_rootLink ??= new(this));
        IsDormant = false;
        Propagate(force: true);
    }

    internal void OnReparented()
    {
        _rootLink?.List?.Remove(_rootLink);
        if (Parent is null && !IsDormant)
        {
            Scenes.Roots.AddLast(_rootLink ??= new(this));
        }

        if (Propagate())
        {
            RunDueHooks();
        }
    }

    /// <summary>Creates, enables or disables whatever in this tree is behind its node's state.</summary>
    internal void RunDueHooks()
    {
        using var _ = ListPool<Component>.Rent(out var components);
        GetComponentsInChildren(components, includeInactive: true);
        foreach (var component in components)
        {
            component.RunDueHooks();
        }
    }

    // The whole tree has its new state before the first hook runs.
    private bool Propagate(bool force = false)
    {
        var parent = Parent;
        bool dormant = parent?.IsDormant ?? IsDormant;
        bool active = ActiveSelf && !dormant && (parent?.ActiveInHierarchy ?? true);
        if (!force && dormant == IsDormant && active == ActiveInHierarchy)
        {
            return false;
        }

        IsDormant = dormant;
        Activations += active && !ActiveInHierarchy ? 1 : 0;
        ActiveInHierarchy = active;
        foreach (var child in Transform.Children)
        {
            child.Node.Propagate();
        }

        return true;
    }
}
