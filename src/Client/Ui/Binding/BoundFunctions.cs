/*
 * Keeps script functions by the widget's InstanceId and the kind of event, and disposes them when
 * they are replaced, removed or cleared. CacheLuaFunc adds one, Remove gives up a single one, and
 * Clear ends them together. Once handed over, a function belongs to this class.
 */
namespace LuaLayer;

/// <summary>Owns a panel's script functions, one for each widget and event. One that leaves is released.</summary>
internal sealed class BoundFunctions
{
    private readonly Dictionary<int, Dictionary<LuaBehaviourType, LuaFunction>> _byWidget = [];

    /// <summary>Returns whether it has replaced an earlier one.</summary>
    public bool CacheLuaFunc(EngineObject widget, LuaFunction luaFunc, LuaBehaviourType type)
    {
        if (!_byWidget.TryGetValue(widget.InstanceId, out var functions))
        {
            _byWidget[widget.InstanceId] = functions = [];
        }

        bool replaces = functions.Remove(type, out var earlier);
        if (replaces)
        {
            LogManager.LogAlertDebug(
                $"orgLuaFunc is already existed. go:{widget.Name}({widget.InstanceId}). luaBehaviourType:{type}. new luaFunc will overwrite the org luaFunc");
        }

        // The same function may be bound again; disposing it here would store a dead one.
        if (earlier != luaFunc)
        {
            earlier?.Dispose();
        }

        functions[type] = luaFunc;
        return replaces;
    }

    /// <summary>
    /// An unknown widget or event is only logged. A widget's inner dictionary stays even when its
    /// last function is gone.
    /// </summary>
    public void Remove(EngineObject widget, LuaBehaviourType type)
    {
        if (!_byWidget.TryGetValue(widget.InstanceId, out var functions))
        {
            LogManager.LogAlertDebug($"Can not find the luaFuncDict. go:{widget.Name}. goInstanceID:{widget.InstanceId}.");
        }
        else if (functions.Remove(type, out var luaFunc))
        {
            luaFunc.Dispose();
        }
        else
        {
            LogManager.LogAlertDebug(
                $"Can not find the luaFunc. go:{widget.Name}. goInstanceID:{widget.InstanceId}. luaBehaviourType:{type}");
        }
    }

    public void Clear()
    {
        foreach (var luaFunc in _byWidget.Values.SelectMany(functions => functions.Values))
        {
            luaFunc.Dispose();
        }

        // Disposed functions must not be found again, so the table is emptied as well.
        _byWidget.Clear();
    }
}
