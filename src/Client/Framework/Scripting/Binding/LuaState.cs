using System.Collections.Concurrent;
using static LuaLayer.LuaApi;

namespace LuaLayer;

/// <summary>Where a state finds its script files.</summary>
public interface IScriptFiles
{
    /// <summary>The script at a path such as "Logic/Game" or "Main.lua"; null when there is none.</summary>
    byte[]? Read(string path);
}

/// <summary>A LuaJIT state with the binding in it. Main thread only. Script errors are logged and never thrown.</summary>
public sealed class LuaState : IDisposable
{
    // LuaJIT sets no limit of its own, and the machine's stack has one.
    private const int DeepestCall = 100;

    private readonly ConcurrentQueue<int> _abandoned = new();
    private volatile bool _anyAbandoned;
    private nint _mainThread;
    private int _depth;

    public LuaState(IScriptFiles? files = null)
    {
        Load();
        Files = files;
        Functions = new(this);
        RunningThread = _mainThread = luaL_newstate();
        luaL_openlibs(_mainThread);
        Prelude.Run(Stack);
        Classes.Define(this, typeof(object));
    }

    public bool IsOpen { get; private set; } = true;

    /// <summary>Until a file or a chunk has run, there is no script that could hear anything.</summary>
    public bool HasScripts { get; private set; }

    public int Kilobytes => IsOpen ? lua_gc(RunningThread, CountKilobytes, 0) : 0;

    internal IScriptFiles? Files { get; }

    internal Prelude Prelude { get; } = new();

    internal ObjectHandles Handles { get; } = new();

    internal ClassRegistry Classes { get; } = new();

    internal ValueShapes Shapes { get; } = new();

    internal DelegateCache Delegates { get; } = new();

    internal HostFunctions Functions { get; }

    /// <summary>The coroutine that has called the host, else the main thread: calls back into the scripts run on it.</summary>
    internal nint RunningThread { get; set; }

    internal LuaStack Stack => new(this, RunningThread);

    internal bool IsNestedTooDeeply => _depth > DeepestCall;

    public void DoFile(string path)
    {
        HasScripts = true;
        Call(Prelude.DoFile, path);
    }

    /// <summary>The compiler's complaint as "line: text", or null when the code is sound. Nothing of it runs.</summary>
    public string? FindSyntaxError(ReadOnlySpan<byte> code)
    {
        string? error = Compile(Stack, code, "=") ? null : $"{Stack.ToObject(-1)}".TrimStart(':');
        Stack.Pop();
        return error;
    }

    /// <summary>Runs a piece of code and returns its first result.</summary>
    public object? DoString(string code, string name = "chunk")
    {
        if (!IsOpen)
        {
            return null;
        }

        HasScripts = true;
        bool compiled = Compile(Stack, System.Text.Encoding.UTF8.GetBytes(code), $"@{name}");
        object? result = Stack.ToObject(-1);
        Stack.Pop();
        if (!compiled)
        {
            Log.Error($"{result}");
            return null;
        }

        using var function = (LuaFunction)result!;
        return function.Invoke();
    }

    /// <summary>Calls a global function by its dotted name. A missing one is reported.</summary>
    public void CallByName(string name, params ReadOnlySpan<object?> arguments)
    {
        if (!IsOpen)
        {
            return;
        }

        using var call = BeginCall(Prelude.CallByName);
        call.Stack.PushText(name);
        foreach (object? argument in arguments)
        {
            call.Stack.Push(argument);
        }

        call.Run();
    }

    /// <summary>Loads a C module now. One that is not installed costs a line in the log.</summary>
    public void OpenModule(string name) => Call(Prelude.OpenModule, name);

    /// <summary>Lets <c>require</c> find a C module without a search.</summary>
    public void PreloadModule(string name) => Call(Prelude.PreloadModule, name);

    public void CollectGarbage()
    {
        if (IsOpen)
        {
            Handles.ForgetDestroyed();
            ReleaseAbandoned();
            lua_gc(RunningThread, Collect, 0);
        }
    }

    /// <summary>From inside a script's call, the state ends when that call has returned.</summary>
    public void Dispose()
    {
        IsOpen = false;
        if (_depth == 0 && _mainThread != 0)
        {
            lua_close(_mainThread);
            _mainThread = 0;
            Functions.Dispose();
        }
    }

    /// <summary>Pushes the code as a function, or else the error's text.</summary>
    internal static unsafe bool Compile(LuaStack stack, ReadOnlySpan<byte> code, string name)
    {
        fixed (byte* start = code)
        {
            return luaL_loadbuffer(stack.Thread, start, code.Length, name) == 0;
        }
    }

    internal void Bind(IReadOnlyList<ExportedClass> classes) => Classes.Bind(this, classes);

    /// <summary>Offers host functions to <c>require</c>.</summary>
    internal void DefineModule(string name, IEnumerable<(string, HostFunction)> functions)
    {
        using var call = BeginCall(Prelude.DefineModule);
        call.Stack.PushText(name);
        Functions.PushAll(call.Stack, functions, name);
        call.Run();
    }

    internal ScriptCall BeginCall(int function)
    {
        if (_anyAbandoned)
        {
            ReleaseAbandoned();
        }

        _depth++;
        return new(Stack, function);
    }

    internal void EndCall()
    {
        if (--_depth == 0 && !IsOpen)
        {
            Dispose();
        }
    }

    internal void Release(int key)
    {
        if (IsOpen)
        {
            luaL_unref(RunningThread, Registry, key);
        }
    }

    /// <summary>From the finalizer thread: a reference that nobody has released.</summary>
    internal void Abandon(int key)
    {
        _abandoned.Enqueue(key);
        _anyAbandoned = true;
    }

    private void ReleaseAbandoned()
    {
        _anyAbandoned = false;
        while (_abandoned.TryDequeue(out int key))
        {
            Release(key);
        }
    }

    private void Call(int function, string argument)
    {
        if (IsOpen)
        {
            using var call = BeginCall(function);
            call.Stack.PushText(argument);
            call.Run();
        }
    }
}
