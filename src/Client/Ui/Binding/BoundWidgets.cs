namespace LuaLayer;

/// <summary>A panel's bound widgets of one kind, by the id of the node or transform that the script named.</summary>
/// <param name="kind">What the log calls them.</param>
/// <param name="removeListeners">Takes every run-time listener off a widget's event.</param>
internal sealed class BoundWidgets<T>(string kind, Action<T> removeListeners) where T : Component
{
    private readonly Dictionary<int, T> _widgets = [];

    public void Register(EngineObject key, T widget)
    {
        if (!_widgets.TryAdd(key.InstanceId, widget))
        {
            LogManager.LogAlertDebug($"The {kind} is already existed. {Describe(key)}");
        }
    }

    public void RemoveListeners(T widget) => removeListeners(widget);

    public void Unregister(EngineObject key)
    {
        if (!_widgets.TryGetValue(key.InstanceId, out var widget))
        {
            LogManager.LogAlertDebug($"The {kind} is not existed. {Describe(key)}");
        }
        else if (!widget.IsAlive())
        {
            LogManager.LogError($"{kind} is null. {Describe(key)}");
        }
        else
        {
            removeListeners(widget);
            _widgets.Remove(key.InstanceId);
        }
    }

    public void Clear(Action<int> reportMissing)
    {
        foreach (var (id, widget) in _widgets)
        {
            if (widget.IsAlive())
            {
                removeListeners(widget);
            }
            else
            {
                reportMissing(id);
            }
        }

        _widgets.Clear();
    }

    private static string Describe(EngineObject key) => $"instanceID:{key.InstanceId}; name:{key.Name}.";
}
