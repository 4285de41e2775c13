using System.Collections.Concurrent;
using Client.Net;
using Client.Entities;
using Client.Resources;
using Client.World;
using message;
using Net.Message;
using Protocol;
using Server;

namespace Play.Tests.Wire;

/// <summary>The client's transport and states against the real server, both on the test's clock.</summary>
internal sealed class PlaySession : IDisposable
{
    public const float FrameLength = 0.1f;

    private readonly DoorProxy _door = new();

    public PlaySession(bool serverIsDebug = false)
    {
        Client.WithTimers().With(
            typeof(NetProxy), typeof(GameMainProxy), typeof(GameMainCommand), typeof(NetworkManager), typeof(GameStateManager));
        Client.Facade.RegisterProxy(_door);
        Client.With(typeof(MapProxy), typeof(MasterProxy));
        MetaDataManager.Instance.SetLocale("zh_CN", new()
        {
            ["网络似乎不给力呢，再试一次吧。"] = "Try again?",
            ["与游戏断开连接，请重新登陆哟。"] = "Log in again.",
        });
        StartServer(ServerOptions.ForTests(Client.Folder) with
        {
            ContentFolder = ContentBuilder.Repository.Package,
            HasTutorial = false,
            Clock = Client.Host.Clock,
            IsDebug = serverIsDebug,
        });
    }

    public TestClient Client { get; } = new();

    public LocalServer Server { get; private set; } = null!;

    /// <summary>What has reached the server, in order.</summary>
    public ConcurrentQueue<object> Arrived { get; } = new();

    public NetProxy Link => ProxyUtil.NetProxy!;

    public int Section => ManagerUtil.GameStateManager!.getCurStateSection();

    public XPlayerBasicInfo Character => _door.Character!.basicInfo!;

    /// <summary>Each connect points the latency probe at its server.</summary>
    public int Dials => Client.Notifications.Count(sent => sent.Type == "InitPing");

    /// <summary>Logs in, makes a character if there is none, and does what the hub does when it has loaded.</summary>
    public PlaySession EnterPlay()
    {
        _door.LogIn(Server.LoginPort);
        Await(() => Section == GameStateSection.SceneChangeSection);
        Arrived.Clear();
        DoorProxy.ChangeSection(GameStateSection.GameSceneSection);
        ProxyUtil.GameMainProxy!.SendEnterSceneMessage(false);
        Await(() => Arrived.OfType<C2S_EnterScene>().Any());
        Arrived.Clear();
        Client.Notifications.Clear();
        return this;
    }

    public void RestartServer()
    {
        var options = Server.Options with { GatewayPort = Server.GatewayPort };
        Server.Dispose();
        StartServer(options);
    }

    public void Request(object record) => Link.SendMessage(new NetMessage(MessageCatalog.CodeOf(record.GetType()), record));

    public void Await(Func<bool> condition) => Assert.True(Client.Host.Await(condition), string.Join('\n', Client.Log.TakeLast(10)));

    /// <summary>Simulated time in which every pong comes before the next frame.</summary>
    public void Play(float seconds)
    {
        for (int frames = (int)MathF.Round(seconds / FrameLength); frames > 0; frames--)
        {
            Client.Host.Step(FrameLength);
            Await(() => !Link.AwaitsPong);
        }
    }

    /// <summary>How long it takes, to a frame; a minute at most.</summary>
    public float SecondsUntil(Func<bool> condition)
    {
        float start = Time.UnscaledNow;
        Assert.True(Client.Host.RunUntil(condition, 60, FrameLength));
        return MathF.Round(Time.UnscaledNow - start, 1);
    }

    /// <summary>Lets the client's next try happen, and waits for its outcome.</summary>
    public void AwaitRedial(int section)
    {
        int before = Dials;
        SecondsUntil(() => Dials > before);
        Await(() => Section == section);
    }

    public bool WasPrompted(string text, string kind) => Client.ToLua.Contains(new Sent("Prompt", text, kind));

    public void Dispose()
    {
        Server.Dispose();
        Client.Dispose();
    }

    private void StartServer(ServerOptions options)
    {
        Server = new LocalServer(options);
        Server.Switches.Received += Arrived.Enqueue;
    }
}
