using System.Diagnostics.CodeAnalysis;

namespace Engine;

public sealed partial class Node
{
    // Replaced on every change and never edited, so that hooks may add and remove while somebody walks it.
    private Component[] _components = [];

    /// <summary>In the order of adding, without the transform; doomed ones are still among them.</summary>
    public ReadOnlySpan<Component> Components => _components;

    /// <summary>On an active node the creation and enable hooks have run when it returns.</summary>
    public T AddComponent<T>() where T : Component, new() => Add(new T());

    public Component AddComponent(Type type) => Add((Component)Activator.CreateInstance(type, nonPublic: true)!);

    /// <summary>Adds a component that the caller has made and filled: its creation hook sees the values.</summary>
    public T Add<T>(T component) where T : Component
    {
        Attach(component);
        component.RunDueHooks();
        return component;
    }

    /// <summary>The first component of that class, base class or interface.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found && !component.IsDoomed)
            {
                return found;
            }
        }

        return typeof(T) == typeof(Transform) && !IsDestroyed ? Transform as T : null;
    }

    public Component? GetComponent(Type type) => type == typeof(Transform)
        ? Transform.Alive()
        : Array.Find(_components, component => !component.IsDoomed && type.IsInstanceOfType(component));

    public bool TryGetComponent<T>([NotNullWhen(true)] out T? component) where T : class => (component = GetComponent<T>()) is not null;

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public List<T> GetComponents<T>() where T : class => GetComponents(new List<T>());

    /// <summary>Appends to <paramref name="results"/> and returns it.</summary>
    public List<T> GetComponents<T>(List<T> results) where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found && !component.IsDoomed)
            {
                results.Add(found);
            }
        }

        if (typeof(T) == typeof(Transform) && !IsDestroyed)
        {
            results.Add((Transform as T)!);
        }

        return results;
    }

    /// <summary>On this node or the nearest ancestor that has one.</summary>
    public T? GetComponentInParent<T>() where T : class => GetComponent<T>() ?? Parent?.GetComponentInParent<T>();

    /// <summary>This node first, then depth first. "Active" goes by the nodes' own flags, so templates can be searched too.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveSelf)
        {
            return null;
        }

        var found = GetComponent<T>();
        var children = Transform.Children;
        for (int i = 0; found is null && i < children.Length; i++)
        {
            found = children[i].Node.GetComponentInChildren<T>(includeInactive);
        }

        return found;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class =>
        GetComponentsInChildren(new List<T>(), includeInactive);

    /// <summary>Appends to <paramref name="results"/> and returns it.</summary>
    public List<T> GetComponentsInChildren<T>(List<T> results, bool includeInactive = false) where T : class
    {
        if (includeInactive || ActiveSelf)
        {
            GetComponents(results);
            foreach (var child in Transform.Children)
            {
                child.Node.GetComponentsInChildren(results, includeInactive);
            }
        }

        return results;
    }

    /// <summary>Destroys every component that is of none of these classes or their subclasses.</summary>
    public void DestroyComponentsExcept(params Type[] kept)
    {
        foreach (var component in _components.Where(component => !kept.Any(type => type.IsInstanceOfType(component))))
        {
            component.Destroy();
        }
    }

    /// <summary>
    /// Calls a hook of a listener interface on every created component here that has it, disabled ones too,
    /// in component order and each guarded singly. Returns whether anybody listened.
    /// </summary>
    public bool Send<TListener, TArgument>(TArgument argument, Action<TListener, TArgument> hook) where TListener : class
    {
        bool heard = false;
        foreach (var component in _components)
        {
            if (component is TListener listener && component is { IsCreated: true, IsDoomed: false, IsDestroyed: false })
            {
                heard = true;
                Guard.Run(component, listener, argument, hook);
            }
        }

        return heard;
    }

    /// <summary>Adds without running a hook.</summary>
    internal void Attach(Component component)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        component.Attach(this);
        _components = [.. _components, component];
    }

    internal void Remove(Component component) => _components = Array.FindAll(_components, other => other != component);
}
