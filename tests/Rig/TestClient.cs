using Client.Resources;
using Engine.Platform;

namespace Fixtures;

/// <summary>A notification as it was sent.</summary>
public sealed record Sent(string Name, object? Body, string? Type);

/// <summary>A headless run with a facade, the root nodes of the first scene and a folder of its own. It records what is sent.</summary>
public sealed class TestClient : IDisposable
{
    public TestClient()
    {
        Services.Set<Controller>(new RecordingController(Notifications));
        Services.Set<ScriptNotifier>(new RecordingScripts(this));
        _ = new Node(Framwork.Patterns.Facade.RootName) { KeepOverSceneLoads = true };
        _ = new Node("[MISC]");
    }

    public HeadlessHost Host { get; } = new();

    public AppFacade Facade => AppFacade.Instance;

    /// <summary>Empty at first, and deleted with the client.</summary>
    public string Folder { get; } = Directory.CreateTempSubdirectory("lantern-river-").FullName;

    public List<Sent> Notifications { get; } = [];

    public List<Sent> ToLua { get; } = [];

    /// <summary>Whether what is sent to the scripts also reaches them.</summary>
    public bool RunsScripts { get; set; }

    /// <summary>Everything logged so far, without colour marks.</summary>
    public IEnumerable<string> Log => Host.Logged.Select(entry => entry.PlainText);

    /// <summary>Registers these proxies, commands and managers as start-up does, and in its order.</summary>
    public TestClient With(params Type[] classes)
    {
        StartUpLists.Entry[][] lists = [StartUpLists.Proxies, StartUpLists.Commands, StartUpLists.Managers];
        Assert.Empty(classes.Except(lists.SelectMany(list => list).Select(entry => entry.Class)));
        foreach (var list in lists)
        {
            StartUpLists.Register(list.Where(entry => classes.Contains(entry.Class)), Facade);
        }

        return this;
    }

    public TestClient WithTimers() => With(typeof(TimerCommand), typeof(TimerManager));

    /// <summary>Has the resource manager serve that package, as after start-up.</summary>
    public TestClient Serve(string package)
    {
        Folders.Data = package;
        var resources = ManagerUtil.ResourceManager!;
        foreach (var file in FileList.Read(DataFolder.Packaged(GameConst.FILES_NAME)).Files)
        {
            resources.AddStreamAsset(file.Name, file);
            if (file.IsCopiedOut)
            {
                DataFolder.CopyOut(file.Name);
            }
        }

        resources.Initialize(AppConst.STREAMING_ASSETS_DIR, null);
        Assert.True(Host.RunUntil(resources.IsInited));
        return this;
    }

    public void Send(string name, string? type, object? body = null) => Facade.SendNotification(name, body, type);

    /// <summary>On any channel. An error with this text is then expected.</summary>
    public void AssertLogged(string text)
    {
        Assert.Contains(Log, line => line.Contains(text, StringComparison.Ordinal));
        Faults.Expect(text);
    }

    public void Dispose()
    {
        Host.Dispose();
        if (Directory.Exists(Folder))
        {
            Directory.Delete(Folder, recursive: true);
        }
    }

    private sealed class RecordingController(List<Sent> sent) : Controller
    {
        public override void ExecuteCommand(INotification notification)
        {
            lock (sent)
            {
                sent.Add(new(notification.Name, notification.Body, notification.Type));
            }

            base.ExecuteCommand(notification);
        }
    }

    private sealed class RecordingScripts(TestClient client) : ScriptNotifier
    {
        public override void Send(params object?[] arguments)
        {
            client.ToLua.Add(new((string)arguments[0]!, arguments.ElementAtOrDefault(1), (string?)arguments.ElementAtOrDefault(2)));
            if (client.RunsScripts)
            {
                base.Send(arguments);
            }
        }
    }
}
