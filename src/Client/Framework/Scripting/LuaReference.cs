namespace LuaLayer;

/// <summary>
/// Keeps a script value alive for compiled code. Every crossing makes a reference of its own, so whoever is handed one may
/// dispose of it; one that is merely dropped is released after the runtime has collected it.
/// </summary>
public class LuaReference : IDisposable
{
    internal LuaReference(LuaStack stack, int index)
    {
        State = stack.State;
        Key = stack.Keep(index);
    }

    ~LuaReference() => State.Abandon(Key);

    /// <summary>False once it is released or its state is closed.</summary>
    public bool IsAlive => Key != 0 && State.IsOpen;

    internal LuaState State { get; }

    internal int Key { get; private set; }

    public void Dispose()
    {
        if (Key != 0)
        {
            State.Release(Key);
            Key = 0;
        }

        GC.SuppressFinalize(this);
    }
}
