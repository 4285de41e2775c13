/*
 * Checks how the facade passes notifications to commands or views and how it keeps proxies and
 * managers. Small helper classes note each call in _heard, so most tests compare one list for both
 * content and order. RunBody runs an action sent as the notification's body, which lets a test act
 * from inside a command. Errors and warnings are read from the log or the host's problems, and
 * some must be announced beforehand.
 */
using System.Runtime.CompilerServices;
using Client.Net;
using Net.Message;

namespace Client.Tests.Framework;

public sealed class FacadeTests : IDisposable
{
    private readonly TestClient _client = new();
    private readonly List<string> _heard = [];

    private AppFacade Facade => _client.Facade;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void A_name_with_a_command_runs_a_new_command_each_time_and_never_reaches_views()
    {
        List<object> commands = [];
        Listen("view", "Run");
        // A type that is no command runs nothing, but the name now belongs to a command, so the
        // view is passed over. The next registration replaces it.
        Facade.RegisterCommand("Run", typeof(object));
        Facade.SendNotification("Run");
        Facade.RegisterCommand("Run", typeof(RunBody));

        // The body receives the command that runs it, so the list ends up with one instance for
        // each sending.
        Facade.SendNotification("Run", (Action<RunBody>)commands.Add);
        Facade.SendNotification("Run", (Action<RunBody>)commands.Add);
        Assert.Equal(2, commands.Distinct().Count());
        Assert.Empty(_heard);
    }

    [Fact]
    public void A_command_may_register_a_view_and_send_again_even_through_another_thread()
    {
        Facade.RegisterCommand("Run", typeof(RunBody));
        Facade.SendNotification("Run", (RunBody command) =>
        {
            // If the facade held a lock while a command ran, this thread would block. Join then
            // returns false after the waiting time instead of hanging, and a background thread
            // does not keep the process alive.
            var other = new Thread(() => Listen("view", "Inner")) { IsBackground = true };
            other.Start();
            Assert.True(other.Join(HeadlessHost.Patience));
            // Runs to its end before the next line, so the view's entry comes first.
            command.SendNotification("Inner");
            _heard.Add("outer goes on");
        });

        Assert.Equal(["view Inner", "outer goes on"], _heard);
    }

    [Fact]
    public void Views_hear_once_in_the_order_of_their_first_registration()
    {
        // The doubled a counts as two entries but is heard once. Registering b again adds nothing,
        // as it is already there. Removing a and b once each therefore leaves one a and no b. For
        // c, first comes before second although it asked later, because the order is that of the
        // views' first registration.
        var first = Listen("first", "a", "a", "b");
        Listen("second", "a", "c");
        Base.RegisterNotification(first, ["b", "c"]);
        Base.RemoveNotification(first, ["a", "b"]);

        Array.ForEach(["a", "b", "c", "nobody's"], Facade.SendNotification);
        Assert.Equal(["first a", "second a", "first c", "second c"], _heard);
        Assert.Empty(_client.Log);
    }

    [Fact]
    public void A_destroyed_view_hears_nothing_and_is_let_go()
    {
        var view = ListenAndDie();

        Facade.SendNotification("a");
        GC.Collect();
        Assert.Empty(_heard);
        Assert.False(view.IsAlive);

        // Kept out of line so that no local of the test still refers to the listener when the
        // collection runs; otherwise the weak reference could stay alive for that reason alone.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference ListenAndDie()
        {
            var listener = new Node().Add(new Listener("view", _heard));
            Base.RegisterNotification(listener, ["a"]);
            listener.DestroyImmediate();
            return new WeakReference(listener);
        }
    }

    [Fact]
    public void The_first_proxy_of_a_name_stays_until_it_is_removed()
    {
        // Announces the two errors that RetrieveProxy raises further down.
        Faults.Expect("Can not find the proxy: Map.", "proxy is null. proxyName:Map");
        var first = new Noting("Map", _heard);
        Facade.RegisterProxy(first);
        Facade.RegisterProxy(new Noting("Map", _heard));
        _client.AssertLogged("[Alert] [NetworkManager:RegisterProxy] Map has already been registered.");

        Assert.Same(first, Facade.RemoveProxy("Map"));
        Assert.Null(Facade.RemoveProxy("Map"));
        // Removing an absent proxy returns null without a report, whereas retrieving one returns
        // null and reports two problems. The check has to stand between the two.
        Assert.Empty(_client.Host.Problems);
        Assert.Null(Facade.RetrieveProxy("Map"));
        Assert.Equal(["register Map", "remove Map"], _heard);
        Assert.Collection(
            _client.Host.Problems,
            line => Assert.Contains("Can not find the proxy: Map.", line),
            line => Assert.Contains("proxy is null. proxyName:Map", line));
    }

    [Fact]
    public void Registering_routes_a_proxys_messages_to_it_and_warns_only_of_one_that_is_no_part_of_the_network()
    {
        _client.With(typeof(NetProxy), typeof(UDPNetProxy));
        var map = new BaseProxy("Map");
        map.RegisterProto(3073, typeof(message.S2C_TransferMap));
        // The second type for the same code is refused with a warning, so the first stays in the
        // map.
        map.RegisterProto(3073, typeof(message.S2C_WaveEnd));
        Facade.RegisterProxy(map);
        Facade.RegisterProxy(new Proxy());

        Assert.Equal("Map", MsgCodeMap.Instance.GetProxyNameByMsgCode(3073));
        Assert.Equal(typeof(message.S2C_TransferMap), MsgCodeMap.Instance.GetProtoTypeByMsgCode(3073));
        // Exactly two lines are allowed, so NetProxy and UDPNetProxy must have been registered
        // without a warning.
        Assert.Collection(
            _client.Log,
            line => Assert.Contains("Msg(3073) has already registered.", line),
            line => Assert.Contains("proxy(Proxy) is not 'BaseProxy'", line));
    }

    [Fact]
    public void A_missing_manager_is_an_error_once_the_client_runs()
    {
        // Without its command, starting up creates no managers, so the timer manager is missing in
        // a running client.
        Facade.RemoveCommand("StartUp");
        Facade.StartUp();

        Assert.Null(ManagerUtil.TimerManager);
        Faults.AssertSingle("manager is null. typeName:TimerManager");
    }

    [Fact]
    public void Returning_to_the_login_clears_all_proxies_but_materials_and_shaders()
    {
        Array.ForEach(["MaterialProxy", "Map", "Bag", "ShaderProxy"], name => Facade.RegisterProxy(new Noting(name, _heard)));
        // Drops the entries made by registering. What follows is then the clearing alone, in the
        // order of registration; a cleared proxy stays registered.
        _heard.Clear();

        _client.Send("StartUp", "Dispose");
        Assert.Equal(["clear Map", "clear Bag"], _heard);
        Assert.True(Facade.HasProxy("Map"));
    }

    [Fact]
    public void A_manager_is_made_once_under_the_root_and_is_known_to_its_own_creation_hook()
    {
        var manager = Facade.AddManager<SelfSeeking>("Input");

        Assert.Same(manager, Facade.AddManager<SelfSeeking>("Input"));
        // The manager looks itself up while it is being created, so the facade has to enter it
        // under its name before the hook runs; otherwise Found would be null.
        Assert.Same(manager, manager.Found);
        Assert.Equal("[GameMain]/Input", manager.Node.Path);
        Facade.RemoveManager("Input");
        // The removed manager's node is gone after a step, not at once. The lookup afterwards
        // gives null without a problem, as StartUp has not run here.
        _client.Host.Step();
        Assert.False(manager.IsAlive());
        Assert.Null(Facade.GetManager<SelfSeeking>("Input"));
        Assert.Empty(_client.Host.Problems);
    }

    private Listener Listen(string label, params string[] names)
    {
        var view = new Listener(label, _heard);
        Base.RegisterNotification(view, names);
        return view;
    }

    private sealed class RunBody : SimpleCommand
    {
        /// <summary>
        /// The body must be an Action&lt;RunBody&gt;; another type fails at the cast and null at
        /// the call.
        /// </summary>
        public override void Execute(INotification notification) => ((Action<RunBody>)notification.Body!)(this);
    }

    private sealed class Listener(string label, List<string> heard) : View
    {
        public override void OnNotification(INotification notification) => heard.Add($"{label} {notification.Name}");
    }

    private sealed class Noting(string name, List<string> heard) : BaseProxy(name)
    {
        public override void OnRegister() => heard.Add("register " + ProxyName);

        public override void OnRemove() => heard.Add("remove " + ProxyName);

        public override void OnClear() => heard.Add("clear " + ProxyName);
    }

    private sealed class SelfSeeking : Manager
    {
        public SelfSeeking? Found { get; private set; }

        /// <summary>
        /// The name has to match the one under which the test adds the manager.
        /// </summary>
        protected override void OnCreate() => Found = AppFacade.Instance.GetManager<SelfSeeking>("Input");
    }
}
