namespace Engine;

public sealed partial class Node
{
    /// <summary>Its last hooks have begun. It still counts as present and active until all of its tree is through.</summary>
    public bool IsDying { get; private set; }

    public override void DestroyImmediate()
    {
        using var _ = ListPool<Node>.Rent(out var dying);
        RunLastHooks(dying);
        EndLatecomers(dying);
        Bury(dying);
    }

    /// <summary>Parents come first, so a destroy hook can still save a child by moving it elsewhere.</summary>
    internal void RunLastHooks(List<Node> dying)
    {
        if (IsDying)
        {
            return;
        }

        IsDying = true;
        dying.Add(this);
        foreach (var component in _components)
        {
            component.RunLastDisable();
        }

        EndSurvivors(dying);
    }

    /// <summary>Whatever later hooks have added to a node whose own hooks were through goes with it.</summary>
    internal static void EndLatecomers(List<Node> dying)
    {
        while (dying.Find(static node => node.HasSurvivors()) is { } node)
        {
            node.EndSurvivors(dying);
        }
    }

    internal static void Bury(List<Node> dying)
    {
        for (int i = dying.Count - 1; i >= 0; i--)
        {
            dying[i].Bury();
        }
    }

    private bool HasSurvivors()
    {
        foreach (var child in Transform.Children)
        {
            if (!child.Node.IsDying)
            {
                return true;
            }
        }

        return Array.Exists(_components, static component => !component.HasEnded);
    }

    private void EndSurvivors(List<Node> dying)
    {
        // A destroy hook may add further components.
        while (Array.Find(_components, static component => !component.HasEnded) is { } component)
        {
            component.RunLastHooks();
        }

        using var _ = ListPool<Transform>.Rent(out var children);
        children.AddRange(Transform.Children);
        foreach (var child in children)
        {
            if (child.Parent == Transform)
            {
                child.Node.RunLastHooks(dying);
            }
        }
    }

    private void Bury()
    {
        IsDestroyed = true;
        ActiveInHierarchy = false;
        foreach (var component in _components)
        {
            component.MarkDestroyed();
        }

        _components = [];
        _rootLink?.List?.Remove(_rootLink);
        Transform.Bury();
    }
}
