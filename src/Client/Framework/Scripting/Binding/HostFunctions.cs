using System.Runtime.InteropServices;
using static LuaLayer.LuaApi;

namespace LuaLayer;

/// <summary>Reads its arguments from the stack, pushes its results and returns how many they are. It may throw.</summary>
internal delegate int HostFunction(LuaStack stack);

/// <summary>
/// The one door from scripts into managed code. No exception passes it: the function returns the failure mark and a text
/// instead, and the prelude's wrapper raises the error once the managed frames are gone.
/// </summary>
internal sealed unsafe class HostFunctions(LuaState state) : IDisposable
{
    private readonly List<GCHandle<Entry>> _entries = [];

    public void Push(LuaStack stack, string name, HostFunction function)
    {
        _entries.Add(new(new Entry(state, name, function)));
        stack.PushNumber(GCHandle<Entry>.ToIntPtr(_entries[^1]));
        lua_pushcclosure(stack.Thread, &Enter, 1);
    }

    /// <summary>Pushes a table of functions.</summary>
    public void PushAll(LuaStack stack, IEnumerable<(string Name, HostFunction Function)> functions, string owner)
    {
        int table = stack.PushTable();
        foreach (var (name, function) in functions)
        {
            stack.PushText(name);
            Push(stack, $"{owner}.{name}", function);
            stack.SetField(table);
        }
    }

    public void Dispose()
    {
        _entries.ForEach(entry => entry.Dispose());
        _entries.Clear();
    }

    [UnmanagedCallersOnly]
    private static int Enter(nint thread)
    {
        var entry = GCHandle<Entry>.FromIntPtr((nint)lua_tonumber(thread, FirstUpvalue)).Target;
        var stack = new LuaStack(entry.State, thread);
        nint outer = entry.State.RunningThread;
        entry.State.RunningThread = thread;
        int results;
        try
        {
            results = entry.Function(stack);
        }
        catch (Exception exception)
        {
            stack.Top = 0;
            stack.PushKept(entry.State.Prelude.Failure);
            stack.PushText($"{entry.Name}: {Explain(exception)}");
            results = 2;
        }

        entry.State.RunningThread = outer;
        return results;
    }

    // A fault of the compiled code is of no use without its place.
    private static string Explain(Exception exception) =>
        exception is NullReferenceException or InvalidCastException or IndexOutOfRangeException ? exception.ToString() : exception.Message;

    private sealed record Entry(LuaState State, string Name, HostFunction Function);
}
