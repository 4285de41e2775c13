/*
 * Runs small Lua scripts against the exported host types and checks values, error texts and
 * lifetimes in both directions. The LuaManager brought by the TestClient owns the state, the
 * constructor binds the exports to it, and DoString returns what a script returns. An error that a
 * script does not catch goes to the host's problems or to Faults and does not come out of DoString
 * as an exception. The lifetime tests at the end depend on the order in which the two garbage
 * collectors run.
 */
using System.Runtime.CompilerServices;

namespace Client.Tests.Framework;

public sealed class BindingTests : IDisposable
{
    private readonly TestClient _client = new TestClient().With(typeof(LuaManager));
    /// <summary>
    /// Field initialisers run from top to bottom, so the client that brings the LuaManager has to
    /// stand above this line.
    /// </summary>
    private readonly LuaState _lua = LuaManager.State!;

    public BindingTests() => _lua.Bind(ScriptExports.Describe());

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// The rows with Pick show how an overload is chosen from the Lua value alone: 1 is an int, 1.5
    /// a float, 1ULL an id. Others cover default arguments skipped with nil, a second result (9
    /// halves to 4 and is not even), and 64-bit numbers that a double cannot hold, such as
    /// -9007199254740993. Types that are not exported come back as nil.
    /// </summary>
    [Theory]
    [InlineData("return Specimen.Pick(1)", "int")]
    [InlineData("return Specimen.Pick(1.5)", "float")]
    [InlineData("return Specimen.Pick(1ULL)", "id")]
    [InlineData("return Specimen.Pick('1')", "text")]
    [InlineData("return Specimen.Pick(print)", "function")]
    [InlineData("return Specimen.Pick(Node('a'))", "node")]
    [InlineData("return Specimen.Pick(Vector3(1, 2, 3))", "vector")]
    [InlineData("return Specimen.Pick { 1, 2 }", "list")]
    [InlineData("return Specimen.Greet('灯河')", "灯河 1.5 Wild")]
    [InlineData("return Specimen.Greet('a', nil, Mood.Calm, '!')", "a 1.5 Calm!")]
    [InlineData("local even, half = Specimen.Halve(9) return tostring(even) .. half", "false4")]
    [InlineData("return Specimen.Legs .. Specimen().Name .. Specimen.New('b').Name", "4plainb")]
    [InlineData("local s = Specimen() s.Mood = Mood.Wild return s.Mood", "7")]
    [InlineData("return table.concat(Specimen.Squares { 2, 3 }.all, ' ')", "4 9")]
    [InlineData("return Specimen.Next(0xFFFFFFFFFFFFFFFEULL)", "18446744073709551615")]
    [InlineData("return Int64.Text(Int64.Parse '-9007199254740993')", "-9007199254740993")]
    [InlineData("local s = Specimen() s.Rule = function(n) return n * 2 end return s:Apply(21)", "42")]
    [InlineData("local t = Node().Transform t.Position = t.Position + Vector3(1, 2, 3) * 2 return tostring(t.Position)", "(2, 4, 6)")]
    [InlineData("local s = Specimen() s.Held = Color.Parse '#FF000080' return s.Held.r", "1")]
    [InlineData("local n = Node() return n:GetComponent(Transform) == n.Transform and n.Transform.Node == n", "True")]
    [InlineData("return LuaHelper.GetType 'Engine.Node' == Node and LuaHelper.GetType 'System.IO.File' == nil", "True")]
    [InlineData("return pcall(require, 'ffi')", "False")]
    [InlineData("return require 'cjson.safe'.decode '[5]'[1] .. require 'mime.core'.b64 'a' .. require 'lpeg'.P 'a':match 'a'", "5YQ==2")]
    [InlineData("return coroutine.wrap(function() return Specimen.Call(function() return Specimen.Pick(1) end) end)()", "int")]
    public void Scripts_use_exported_members(string code, string expected)
    {
        // Formatting happens on the host's side, so a Lua true reads "True" here, while rows that
        // use tostring inside the script give "false".
        Assert.Equal(expected, $"{_lua.DoString(code)}");
        Assert.Empty(_client.Host.Problems);
    }

    [Theory]
    [InlineData("Specimen.Halve(1.5)", "Specimen.Halve: takes (whole number (Int32)), got (number 1.5)")]
    [InlineData("Specimen.Next(2^60)", "Specimen.Next: takes (64-bit integer)")]
    [InlineData("Specimen.Greet(nil)", "takes (string, [number], [Mood], [string]), got (nil)")]
    [InlineData("Specimen().Move()", "needs a Specimen to work on, got nil (call it with a colon)")]
    [InlineData("Specimen().Move(io.stdout)", "got userdata")]
    [InlineData("Specimen.Generic(1)", "Specimen has no member 'Generic'")]
    [InlineData("Specimen.Legs = 5", "Specimen has no member 'Legs' that can be set")]
    [InlineData("Specimen().Name = 5", "Specimen.Name: takes (string), got (number 5)")]
    [InlineData("local n = Node() n:DestroyImmediate() print(n.Name)", "got destroyed Node")]
    [InlineData("Util.Int('many')", "Util.Int: The input string 'many'")]
    public void A_wrong_call_is_reported_with_its_file_and_line(string code, string expected)
    {
        Faults.Expect("Wrong.lua:2: ");
        _lua.DoString("\n" + code, "Wrong.lua");

        string problem = Assert.Single(_client.Host.Problems);
        Assert.StartsWith("Wrong.lua:2: ", problem);
        Assert.Contains(expected, problem);
    }

    /// <summary>
    /// A round counts only if pcall reports failure and the text holds the message. The last
    /// argument of find switches patterns off, as the brackets in the text would otherwise be read
    /// as one. Lua numbers arrive as doubles, hence 10_000d.
    /// </summary>
    [Fact]
    public void Ten_thousand_exceptions_arrive_as_texts() => Assert.Equal(10_000d, _lua.DoString("""
        local heard = 0
        for _ = 1, 10000 do
          local ok, text = pcall(Util.MD5file, "/no/such/file")
          heard = heard + (not ok and text:find("md5file() fail, error:", 1, true) and 1 or 0)
        end
        return heard
        """));

    [Fact]
    public void An_error_in_a_callback_ends_that_callback_only()
    {
        // The error is reported at the border to the host and not passed on, so the script that
        // made the call runs on to its return.
        Assert.Equal("went on", _lua.DoString("Specimen.Call(function() error 'inner' end) return 'went on'"));
        Faults.AssertSingle("inner");
    }

    [Fact]
    public void Endless_recursion_through_the_host_is_cut_off()
    {
        // Each round goes from Lua into the host and back, using up the host's stack as well. An
        // overflow there would end the process, so the depth has to be cut off and reported once.
        _lua.DoString("local function again() Specimen.Call(again) end again()");
        Faults.AssertSingle("without end");
    }

    /// <summary>
    /// Held is never reset by the script; it reads as nil because a destroyed node is handed to Lua
    /// as nothing.
    /// </summary>
    [Fact]
    public void A_destroyed_node_counts_as_absent() => Assert.Equal("true false nil", _lua.DoString("""
        local node, holder = Node(), Specimen()
        holder.Held = node
        local before = alive(node)
        node:DestroyImmediate()
        return ("%s %s %s"):format(before, alive(node), holder.Held)
        """));

    /// <summary>
    /// Remove has to recognise the function that Add was given, although it crosses the border a
    /// second time. If it did not, the second Move would give "plain2plain2".
    /// </summary>
    [Fact]
    public void A_script_removes_the_handler_that_it_has_added() => Assert.Equal("plain2", _lua.DoString("""
        local specimen, heard = Specimen(), ""
        local function hear(name, place) heard = heard .. name .. place.y end
        specimen.Moved:Add(hear)
        specimen:Move()
        specimen.Moved:Remove(hear)
        specimen:Move()
        return heard
        """));

    [Fact]
    public void Bodies_arrive_as_doubles_unless_they_are_boxed()
    {
        _lua.DoString("Util.SendNotification('A', { 1, 'two', Box.Int(3), Box.Ints { 4 }, -5LL, Rect(0, 0, 6, 7) }, 'T')");

        var body = Assert.IsType<LuaTable>(Assert.Single(_client.Notifications).Body);
        // Plain Lua numbers become doubles, so 1 is 1d. A receiver that needs an int or an int
        // array gets it only through Box, while -5LL arrives as a long.
        Assert.Equal([1d, "two", 3, new[] { 4 }, -5L, new Rect(0, 0, 6, 7)], body.ToArray());
    }

    [Fact]
    public void A_function_may_be_released_during_its_own_call()
    {
        // holder and calls are globals on purpose: the function made by the next chunk and the
        // final query have to reach them.
        var holder = (Specimen)_lua.DoString("holder, calls = Specimen(), 0 return holder")!;
        var function = (LuaFunction)_lua.DoString("return function() holder:Move() collectgarbage() calls = calls + 1 end")!;
        // Disposes of the function while its own call to Move is still running. The rest of the
        // body, including a full collection, must still finish, which brings calls to 1; the
        // second Call then does nothing.
        holder.Moved += (_, _) => function.Dispose();

        function.Call();
        function.Call();

        Assert.False(function.IsAlive);
        Assert.Equal(1d, _lua.DoString("return calls"));
    }

    [Fact]
    public void What_neither_side_holds_is_collected_on_both()
    {
        DropReferencesBothWays();
        // Each script function holds an object of the host and is itself referred to from there.
        // The host's references have to be finalised first, because until then Lua must keep the
        // functions and what they capture.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        _lua.CollectGarbage();
        _lua.CollectGarbage();

        Assert.Equal(0, _lua.Handles.Count);
    }

    [Fact]
    public void A_destroyed_widget_and_the_listener_that_holds_it_are_collected()
    {
        // The panel holds the button, the button its listener, and the listener the panel again: a
        // ring through both heaps that neither collector sees whole. Destroying the node has to
        // break it. The table has weak values, so it reports survivors without keeping them alive.
        _lua.DoString("""
            survivors = setmetatable({}, { __mode = "v" })
            for i = 1, 10 do
              local panel = { button = Node():AddComponent(Button) }
              panel.button.Clicked:Add(function() return panel end)
              panel.button.Node:DestroyImmediate()
              survivors[i] = panel
            end
            """);
        _client.Host.Run(0.1f);
        _lua.CollectGarbage();
        _lua.CollectGarbage();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        _lua.CollectGarbage();

        Assert.Equal(true, _lua.DoString("return next(survivors) == nil"));
    }

    /// <summary>
    /// Kept out of the caller's frame, where a leftover local could keep an object alive through
    /// the collection and spoil the count.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void DropReferencesBothWays()
    {
        _lua.DoString("for i = 1, 500 do local held = Specimen() Specimen.Pick(function() return held end) end");
        _lua.CollectGarbage();
    }
}
