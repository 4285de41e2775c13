namespace Framwork.Patterns;

// The managers' registry. It has no lock: only the main thread uses it.
public partial class Facade
{
    public const string RootName = "[GameMain]";

    private readonly Dictionary<string, object> _managers = [];

    /// <summary>The node under which all managers live. It outlives scene loads from its first use on.</summary>
    public Node? GameMainGO => field = field.Alive() ?? FindRoot();

    /// <summary>The developers' overlay on the root node, if it is shown.</summary>
    public AppView? AppView => field = field.Alive() is { IsDoomed: false } shown ? shown : FindAppView();

    /// <summary>A key that is taken keeps its manager.</summary>
    public void AddManager(string key, object manager) => _managers.TryAdd(key, manager);

    /// <summary>The manager of that key; an absent one is made on a node of its own, and its creation hook runs inside the call.</summary>
    public T AddManager<T>(string key) where T : Component, new()
    {
        if (_managers.GetValueOrDefault(key).Alive() is { } known)
        {
            return (T)known;
        }

        var node = GameMainGO is { } root ? new Node(key, root) : new Node(key) { KeepOverSceneLoads = true };

        // Registered first, so that whatever the creation hook sets off finds this manager and makes no second one.
        var manager = new T();
        _managers[key] = manager;
        return node.Add(manager);
    }

    /// <summary>Null when there is none, or one of another class.</summary>
    public T? GetManager<T>(string key) where T : class
    {
        if (!_managers.TryGetValue(key, out object? manager) && AppFacade.Instance.IsRunning)
        {
            LogManager.LogError("manager is null. typeName:" + key);
        }

        return manager.Alive() as T;
    }

    public void RemoveManager(string key)
    {
        if (_managers.Remove(key, out object? manager) && manager is Component component)
        {
            component.Node?.Destroy();
        }
    }

    public void ClearAllManager() => Array.ForEach([.. _managers.Keys], RemoveManager);

    private AppView? FindAppView()
    {
        var view = GameMainGO?.GetComponent<AppView>();
        if (view is null && GameMainGO is { } root)
        {
            LogManager.LogAlertNoharmDebug("_AppView is null. GameMainGO:" + root.Name);
        }

        return view;
    }

    private static Node? FindRoot()
    {
        if (Node.Find(RootName) is not { } root)
        {
            LogManager.LogError("Can not find [GameMain]");
            return null;
        }

        root.KeepOverSceneLoads = true;
        return root;
    }
}
