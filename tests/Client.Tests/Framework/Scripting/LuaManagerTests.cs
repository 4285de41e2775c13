/*
 * Runs the script manager inside a test client and checks what scripts and C# code see of each
 * other: loading from bundles, error reports, notifications, timers, frame events and shutdown. A
 * test hands its Lua text to Start, which writes it to a bundle through Pack and then boots the
 * manager, so further bundles have to be packed before that call. The host then steps through
 * frames, and the test reads the outcome from the client's log, its notifications and the host's
 * list of problems.
 */
using Engine.Content;

namespace Client.Tests.Framework;

public sealed class LuaManagerTests : IDisposable
{
    /// <summary>
    /// xUnit builds the test class anew for each test, so no script state or log carries over from
    /// one test to the next.
    /// </summary>
    private readonly TestClient _client = new TestClient { RunsScripts = true }.WithTimers().With(typeof(LuaManager));

    private static LuaManager Lua => ManagerUtil.LuaManager!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Scripts_come_from_one_bundle_a_folder_whatever_the_case_of_its_file()
    {
        // The capitals in the bundle's name matter: the module path Logic.Net.Network must lead to
        // lua_logic_net.upk whatever its case, with the last part, Network, naming the script
        // inside.
        Pack("Lua_Logic_Net.upk", "Network", "print 'from the bundle'");
        Start("function Main() require 'Logic.Net.Network' end");

        Assert.True(Lua.Inited);
        _client.AssertLogged("from the bundle");
        Assert.Empty(_client.Host.Problems);
    }

    [Fact]
    public void What_is_missing_or_broken_is_reported_and_stops_nothing()
    {
        // This has to come before Start, while no script has been loaded. The call must end in a
        // report that names 'Too.Early', not in an exception.
        Lua.CallFunction("Too.Early", 1);
        // The leading line break puts the syntax error on the second line, which is what
        // "Logic/Game.lua:2:" checks.
        Pack("lua_logic.upk", "Game", "\nlocal = 1");
        // An empty entry script defines no Main function, hence the expected report about 'Main'.
        Start("");
        Lua.DoFile("Logic/Game");
        Lua.DoFile("Logic/Nothing");

        Assert.True(Lua.Inited);
        Assert.All(["'Too.Early'", "'Main'", "Logic/Game.lua:2:", "'Logic/Nothing'", "'sproto.core'"], _client.AssertLogged);
    }

    [Fact]
    public void A_script_hears_a_notification_and_waits_across_frames()
    {
        // The first routine is stopped before its next frame and must never print. The second
        // fails in that same frame, and the third must outlive this failure and answer after its
        // wait.
        Start("""
            function Main() end
            Game = {}
            function Game.OnNotificationHandle(name, seconds)
              Routine.Stop(Routine.Start(function() Routine.NextFrame() print "stopped too late" end))
              Routine.Start(function() Routine.NextFrame() error "a neighbour fails" end)
              Routine.Start(function() Routine.Wait(seconds) Util.SendNotification(name .. "Done") end)
            end
            """);

        _client.Facade.SendNotificationToLua("Rest", 1);
        // With a wait of 1 second, nothing may have arrived after 0.9 seconds, and the answer must
        // be there after 1.1.
        _client.Host.Run(0.9f);
        Assert.DoesNotContain(_client.Notifications, sent => sent.Name == "RestDone");
        _client.Host.Run(0.2f);

        Assert.Single(_client.Notifications, sent => sent.Name == "RestDone");
        Faults.AssertSingle("a neighbour fails");
        Assert.DoesNotContain("stopped too late", _client.Log);
    }

    [Fact]
    public void Each_argument_of_a_call_by_name_arrives_as_one()
    {
        // The answer holds the number of arguments and the type of the first. select("#", ...)
        // counts nil too, so 1, nil, 3 gives "3 number", and the extra brackets in type((...)) cut
        // the list to its first value.
        Start("""
            function Main() end
            Count = { Of = function(...) Util.SendNotification("Counted", select("#", ...) .. " " .. type((...))) end }
            Util.CallLuaMethod("Count", "Of", "text")
            Util.CallLuaMethod("Count", "Of", { 1, 2 })
            Util.CallLuaMethod("Count", "Of", 1, nil, 3)
            """);
        // A string array converts to an object array, so a params list could take it apart into
        // two strings. "1 table" shows that it arrived whole.
        Util.CallLuaMethod("Count", "Of", new[] { "a", "b" });
        Lua.CallFunction("Count.Of", new[] { "a", "b" });

        Assert.Equal(["1 string", "1 table", "3 number", "1 table", "1 table"], _client.Notifications.Where(sent => sent.Name == "Counted").Select(sent => sent.Body));
    }

    [Fact]
    public void Scripts_set_a_lists_padding_but_not_the_resource_mode()
    {
        Start("function Main() end");
        var layout = Node.CreateDormant("List").AddComponent<Client.Ui.LoopLayout>();
        // Top is 0 on a new layout, so Left becomes 7 only if the write through the nested padding
        // reaches the layout itself. The pcall turns the refused assignment into false, which the
        // assert expects.
        LuaManager.State!.DoString("""
            function Pad(layout)
              layout.padding.Left = layout.padding.Top + 7
              assert(not pcall(function() AppConst.RES_MODE = AppResMode.ASSET_DATABASE end))
            end
            """);

        Lua.CallFunction("Pad", layout);

        Assert.Equal(7, layout.padding.Left);
    }

    [Fact]
    public void A_script_starts_a_timer_and_removes_it()
    {
        // The callback that stores the index is set before the request is sent, because tick needs
        // the index to remove its own timer. Box.Int is needed since a plain Lua number arrives as
        // a double, which RemoveTimer refuses.
        Start("""
            function Main()
              local index
              local function tick() print "tick" Util.SendNotification("Timer", Box.Int(index), "RemoveTimer") end
              local request = TimerParam(0.25, tick, -1, true, false)
              request.AddTimerCB = function(added) index = added end
              Util.SendNotification("Timer", request, "AddTimer")
            end
            """);
        // Two seconds leave room for several ticks of 0.25 seconds, so a single "tick" proves the
        // removal.
        _client.Host.Run(2);

        Assert.Single(_client.Log, "tick");
        Assert.Empty(_client.Host.Problems);
    }

    [Fact]
    public void The_looper_raises_its_events_in_the_order_of_the_frame()
    {
        // The handlers are added in another order than the expected one, so the log can't be right
        // by registration order. Each removes itself when called and so prints once, however many
        // frames run.
        Start("""
            function Main()
              for _, name in ipairs { "LateFrame", "Frame", "FixedStep" } do
                local function once() print(name) Looper[name]:Remove(once) end
                Looper[name]:Add(once)
              end
            end
            """);
        // The log is compared as a whole below, so lines from the start have to go first.
        _client.Host.ClearLog();
        _client.Host.Run(0.2f);

        Assert.Equal(["FixedStep", "Frame", "LateFrame"], _client.Log);
    }

    [Fact]
    public void Closing_from_inside_a_script_ends_the_state_after_that_call()
    {
        Start("function Main() end");
        var holder = new Specimen();
        LuaManager.State!.Bind(ScriptExports.Describe());
        var function = (LuaFunction)LuaManager.State.DoString("return function(s) s:Move() print 'still here' end")!;
        // Move raises this event while the script function is still running, so Close is called
        // from within the state that it is to end. The print after s:Move() must still work.
        holder.Moved += (_, _) => Lua.Close();

        function.Call(holder);
        // A call by name after closing must neither throw nor log, as "still here" has to remain
        // the last line.
        Util.CallLuaMethod("Game", "Anything");
        _client.Host.Step();

        Assert.False(Lua.Inited || function.IsAlive);
        Assert.Equal("still here", _client.Log.Last());
    }

    [Fact]
    public void The_last_destroy_hook_of_a_quitting_program_reaches_the_scripts()
    {
        Start("function Main() end Panel = { OnDestroy = function() print 'farewell' end }");
        new Node("Last") { KeepOverSceneLoads = true }.Add(new LastWords(Lua));

        _client.Host.Dispose();

        _client.AssertLogged("farewell");
    }

    private static void Start(string main)
    {
        Pack("lua.upk", "Main", main);
        Lua.InitStart();
    }

    /// <summary>
    /// Writes a bundle with one script, replacing a bundle of the same name. "Game" becomes the
    /// entry Game.lua.bytes. The folder is joined by plain concatenation, so PersistentDataPath has
    /// to end with a separator.
    /// </summary>
    private static void Pack(string bundle, string script, string code)
    {
        string name = script + ".lua.bytes";
        var archive = new BundleArchive("lua/" + bundle, [], [new(name, new ContentFile(name, System.Text.Encoding.UTF8.GetBytes(code)), [])]);
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(Util.PersistentDataPath + "lua").FullName, bundle), archive.ToBytes());
    }

    private sealed class LastWords(LuaManager lua) : Component
    {
        protected override void OnDestroy()
        {
            // Close comes before the call, so the test passes only if closing during the quit
            // leaves the scripts reachable for this last hook.
            lua.Close();
            Util.CallLuaMethod("Panel", "OnDestroy");
        }
    }
}
