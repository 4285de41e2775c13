namespace Engine.Pooling;

/// <summary>What a pool knows of one node that it made.</summary>
internal sealed class PooledInstance(Node node, TemplatePool home)
{
    public Node Node { get; } = node;

    public TemplatePool Home { get; } = home;

    public bool InUse { get; set; }

    public int Serial { get; set; }

    /// <summary>Scaled seconds until the pending despawn, if there is one.</summary>
    public float? DespawnIn { get; set; }

    public int AskedInFrame { get; set; }

    /// <summary>Anybody may have destroyed it behind the pool's back.</summary>
    public bool IsUsable => Node is { IsDestroyed: false, IsDoomed: false, IsDying: false };

    /// <summary>Stops early when a hook has sent the instance the other way.</summary>
    public void Tell(Action<IPoolListener> hook)
    {
        var (serial, inUse) = (Serial, InUse);
        using var _ = ListPool<Component>.Rent(out var listeners);
        CollectListeners(Node, listeners);
        foreach (var listener in listeners)
        {
            if (listener is { IsDoomed: false, IsDestroyed: false } && Serial == serial && InUse == inUse)
            {
                Guard.Run(listener, (IPoolListener)listener, hook);
            }
        }
    }

    private static void CollectListeners(Node node, List<Component> listeners)
    {
        foreach (var component in node.Components)
        {
            if (component is IPoolListener && component.IsCreated)
            {
                listeners.Add(component);
            }
        }

        foreach (var child in node.Transform.Children)
        {
            CollectListeners(child.Node, listeners);
        }
    }
}
