namespace LuaLayer;

/// <summary>
/// One protected call into the scripts: push the arguments, <see cref="Run"/>, read the results.
/// Disposing it leaves the stack as it was found.
/// </summary>
internal readonly ref struct ScriptCall
{
    private readonly int _top;

    public ScriptCall(LuaStack stack, int function)
    {
        Stack = stack;
        _top = stack.Top;
        stack.PushKept(stack.State.Prelude.Traceback);
        stack.PushKept(function);
    }

    public LuaStack Stack { get; }

    /// <summary>False when the script has failed, which is logged with its traceback.</summary>
    public bool Run(int results = 0)
    {
        if (Stack.State.IsNestedTooDeeply)
        {
            Log.Error("Scripts and compiled code call each other without end; the innermost call is skipped.");
            return false;
        }

        if (LuaApi.lua_pcall(Stack.Thread, Stack.Top - _top - 2, results, _top + 1) == 0)
        {
            return true;
        }

        Log.Error(Stack.ToText(-1) ?? "A script has failed without a message.");
        return false;
    }

    public void Dispose()
    {
        LuaApi.lua_settop(Stack.Thread, _top);
        Stack.State.EndCall();
    }
}
