namespace LuaLayer;

/// <summary>Turns a script function into a typed handler. An overload that takes a <see cref="LuaFunction"/> always wins over it.</summary>
internal sealed class DelegateMarshaller<T>(Func<LuaFunction, T> adapt) : Marshaller<T>("function") where T : Delegate
{
    private const int WorseThanAnyScriptForm = 8 * Fit.Loose;

    public override int Distance(LuaStack stack, int index, LuaType type) =>
        type == LuaType.Function ? WorseThanAnyScriptForm : stack.ToHandled(index) is T ? Fit.Exact : Fit.None;

    public override T Read(LuaStack stack, int index) => stack.ToHandled(index) as T ?? stack.State.Delegates.Get(stack, index, adapt);
}

/// <summary>One function gives one handler for as long as that is in use, so that a script can remove what it has added.</summary>
internal sealed class DelegateCache
{
    private const int SmallestSweep = 64;

    private readonly Dictionary<(nint Function, Type Type), WeakReference<Delegate>> _handlers = [];
    private int _sweepAt = SmallestSweep;

    public T Get<T>(LuaStack stack, int index, Func<LuaFunction, T> adapt) where T : Delegate
    {
        // A living handler keeps its function alive, so the address can't have passed to another.
        var key = (stack.AddressOf(index), typeof(T));
        if (_handlers.TryGetValue(key, out var known) && known.TryGetTarget(out var handler))
        {
            return (T)handler;
        }

        Sweep();
        var made = adapt(new LuaFunction(stack, index));
        _handlers[key] = new(made);
        return made;
    }

    private void Sweep()
    {
        if (_handlers.Count < _sweepAt)
        {
            return;
        }

        foreach (var (key, handler) in _handlers)
        {
            if (!handler.TryGetTarget(out _))
            {
                _handlers.Remove(key);
            }
        }

        _sweepAt = Math.Max(SmallestSweep, 2 * _handlers.Count);
    }
}
