/*
 * Boots the script half of the binding. Run pushes the host's functions, runs the embedded scripts
 * over one shared table and then refers to what they left there from the registry, so that other
 * classes can push it by an integer key. The keys are 0 until then, so Run must come before the
 * first ScriptCall, as it does in LuaState's constructor. A script that fails to compile or run
 * stops the start with an exception.
 */
namespace LuaLayer;

/// <summary>The binding's own scripts, embedded in the assembly, and the registry keys of what they hand to the host.</summary>
internal sealed class Prelude
{
    /// <summary>
    /// They run in this order over the same table, so a script can use at load what an earlier one
    /// has left.
    /// </summary>
    private static readonly string[] Files = ["Classes", "Values", "Modules", "Looper"];

    public int Failure { get; private set; }

    /// <summary>
    /// Key of the table from slot to handle, in which ObjectHandles.Push looks before it makes a
    /// new handle.
    /// </summary>
    public int Handles { get; private set; }

    /// <summary>
    /// Key of the message handler that ScriptCall puts below the function it calls.
    /// </summary>
    public int Traceback { get; private set; }

    public int DefineClass { get; private set; }

    public int NewInt64 { get; private set; }

    public int NewUInt64 { get; private set; }

    public int IsUnsigned { get; private set; }

    public int CallByName { get; private set; }

    public int DoFile { get; private set; }

    public int OpenModule { get; private set; }

    public int PreloadModule { get; private set; }

    public int DefineModule { get; private set; }

    public int Tick { get; private set; }

    /// <summary>Each file gets the host's functions and a table in which it leaves its own.</summary>
    public void Run(LuaStack stack)
    {
        stack.State.Functions.PushAll(stack, HostSide(stack.State), "host");
        int host = stack.Top;
        int shared = stack.PushTable();
        foreach (string file in Files)
        {
            RunFile(stack, file, host, shared);
        }

        Failure = Keep("failure"u8);
        Handles = Keep("handles"u8);
        Traceback = Keep("traceback"u8);
        DefineClass = Keep("defineClass"u8);
        NewInt64 = Keep("newInt64"u8);
        NewUInt64 = Keep("newUInt64"u8);
        IsUnsigned = Keep("isUnsigned"u8);
        CallByName = Keep("callByName"u8);
        DoFile = Keep("doFile"u8);
        OpenModule = Keep("openModule"u8);
        PreloadModule = Keep("preloadModule"u8);
        DefineModule = Keep("defineModule"u8);
        Tick = Keep("tick"u8);
        stack.State.Shapes.Learn(stack);
        // The registry references keep the values alive from here on. This must follow the last
        // Keep, which reads the shared table by its stack index.
        stack.Top = 0;

        // luaL_ref pops the field that PushField left on top, so the stack is level again after
        // each name.
        int Keep(ReadOnlySpan<byte> name)
        {
            stack.PushField(shared, name);
            return LuaApi.luaL_ref(stack.Thread, LuaApi.Registry);
        }
    }

    private static void RunFile(LuaStack stack, string file, int host, int shared)
    {
        using var source = typeof(Prelude).Assembly.GetManifestResourceStream($"Prelude/{file}.lua")!;
        byte[] code = new byte[source.Length];
        source.ReadExactly(code);
        // The leading @ makes Lua treat the name as a file's, so errors begin with the path and
        // line.
        if (LuaState.Compile(stack, code, $"@Prelude/{file}.lua"))
        {
            LuaApi.lua_pushvalue(stack.Thread, host);
            LuaApi.lua_pushvalue(stack.Thread, shared);
            if (LuaApi.lua_pcall(stack.Thread, 2, 0, 0) == 0)
            {
                return;
            }
        }

        // A failed compile and a failed run both leave the error's text on top.
        throw new InvalidOperationException(stack.ToText(-1));
    }

    /// <summary>
    /// The functions find their arguments from index 1 and return how many results they have
    /// pushed. For isAlive whatever is not the remains of a destroyed object counts as alive, nil
    /// included.
    /// </summary>
    private static (string, HostFunction)[] HostSide(LuaState state) =>
    [
        ("release", state.Handles.Release),
        ("isAlive", stack => Result(stack, stack.ToHandled(1) is not Remains)),
        ("describe", stack => Result(stack, stack.ToHandled(1)?.ToString())),
        ("read", stack => Result(stack, state.Files?.Read(stack.ToText(1) ?? ""))),
        ("inform", stack => Write(stack, Log.Information)),
        ("warn", stack => Write(stack, Log.Warning)),
        ("report", stack => Write(stack, Log.Error)),
    ];

    private static int Result<T>(LuaStack stack, T value)
    {
        stack.Push(value);
        return 1;
    }

    /// <summary>
    /// An argument that is not a string is logged as empty text.
    /// </summary>
    private static int Write(LuaStack stack, Action<string> channel)
    {
        channel(stack.ToText(1) ?? "");
        return 0;
    }
}
