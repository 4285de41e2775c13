/*
 * Times calls between C# and Lua in both directions, then weighs both heaps around a million calls
 * each way. Each direction is also timed through the bare Lua API, but that figure only appears in
 * the label: the limit applies to the bound call. The steps share one LuaState, and each runs only
 * when the caller asks for the next figure.
 */
using System.Runtime.InteropServices;
using LuaLayer;
using static LuaLayer.LuaApi;

namespace Bench;

[Exported]
internal static class Abacus
{
    public static double Add(double a, double b) => a + b;
}

internal sealed class ScriptBenchmark : IBenchmark
{
    /// <summary>
    /// The loop runs inside the script, so the cost of entering it is spread over this many calls;
    /// the times are divided by it afterwards.
    /// </summary>
    private const int Batch = 1000;

    public string Name => "script";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        using var lua = new LuaState();
        lua.Bind(ScriptExports.Describe());
        DefineBareAdd(lua.RunningThread);
        var sink = (LuaFunction)lua.DoString("return function(a, b, c) last = a + b end")!;
        var bound = (LuaFunction)lua.DoString($"return function() for i = 1, {Batch} do Abacus.Add(i, 2) end end")!;
        var bare = (LuaFunction)lua.DoString($"return function() for i = 1, {Batch} do bareAdd(i, 2) end end")!;

        double bareInward = Measure.Microseconds(50_000, () => CallBare(lua.RunningThread, sink.Key));
        double inward = Measure.Microseconds(50_000, () => sink.Call(1, 2.5, "three"));
        yield return Figure.AtMost($"into a script, three arguments (bare: {bareInward:0.###})", inward, 1, "µs");

        double bareOutward = Measure.Microseconds(50, bare.Call) / Batch;
        double outward = Measure.Microseconds(50, bound.Call) / Batch;
        yield return Figure.AtMost($"from a script, two numbers (bare: {bareOutward:0.###})", outward, 0.3, "µs");

        // Weighed after the timings, so that what the first calls set up once does not count as
        // growth.
        var before = Memory(lua);
        for (int i = 0; i < 1_000_000; i++)
        {
            sink.Call(i, 2.5, "three");
            // True 1000 times in the million, and each run makes 1000 calls outward, which gives a
            // million that way too.
            if (i % Batch == 0)
            {
                bound.Call();
            }
        }

        var after = Memory(lua);
        yield return Figure.AtMost("a million calls each way: growth of the script state", after.Script - before.Script, 16, "KB");
        yield return Figure.AtMost("and of the runtime's heap", after.Runtime - before.Runtime, 16, "KB");
    }

    private static (double Script, double Runtime) Memory(LuaState lua)
    {
        // Both heaps are collected before they are read, or garbage would pass for growth.
        double runtime = GC.GetTotalMemory(forceFullCollection: true) / 1024d;
        lua.CollectGarbage();
        return (lua.Kilobytes, runtime);
    }

    /// <summary>
    /// The function goes onto the stack before its three arguments, as lua_pcall expects. The call
    /// takes all four off and asks for no results, so the stack does not grow from call to call.
    /// </summary>
    private static unsafe void CallBare(nint thread, int function)
    {
        lua_rawgeti(thread, Registry, function);
        lua_pushnumber(thread, 1);
        lua_pushnumber(thread, 2.5);
        fixed (byte* text = "three"u8)
        {
            lua_pushlstring(thread, text, 5);
        }

        lua_pcall(thread, 3, 0, 0);
    }

    /// <summary>
    /// The name must be pushed before the closure: lua_rawset takes the value from the top and the
    /// key from beneath it, and pops both.
    /// </summary>
    private static unsafe void DefineBareAdd(nint thread)
    {
        fixed (byte* name = "bareAdd"u8)
        {
            lua_pushlstring(thread, name, 7);
        }

        lua_pushcclosure(thread, &BareAdd, 0);
        lua_rawset(thread, Globals);
    }

    /// <summary>
    /// The attribute allows its address to be handed to Lua as a plain function pointer. The
    /// returned 1 tells Lua how many results lie on the stack.
    /// </summary>
    [UnmanagedCallersOnly]
    private static int BareAdd(nint thread)
    {
        lua_pushnumber(thread, lua_tonumber(thread, 1) + lua_tonumber(thread, 2));
        return 1;
    }
}
