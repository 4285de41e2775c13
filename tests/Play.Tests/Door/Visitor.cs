using Client.Framework;
using ContentBuilder;
using Engine.Content;
using Engine.Interaction;
using Engine.Platform;
using Engine.Ui;
using LuaLayer;

namespace Play.Tests.Door;

/// <summary>Plays the real client with the real content as a player does: by pointer and keys, and by what is written on the screen.</summary>
internal sealed class Visitor : IDisposable
{
    private static readonly Dictionary<string, string> English =
        Json.Read<Dictionary<string, string>>(File.ReadAllText(Path.Combine(Repository.Content, "locales/en_US.json")))!;

    public Visitor(string home)
    {
        Device.Current.Language = "en-US";
        Assert.True(Launch.Start(Repository.Package, home));
        Assert.True(Host.RunUntil(() => Shows("AccountPanel")), Screen());
        Settle();
    }

    public HeadlessHost Host { get; } = new();

    public int Section => ManagerUtil.GameStateManager!.getCurStateSection();

    /// <summary>Without the facts that only a telephone can give, and without connections that were refused.</summary>
    public IEnumerable<string> Problems => Host.Problems.Where(text => !text.Contains("TCP server"));

    public static string Sentence(string key, string value = "") => English[key].Replace("{0}", value);

    /// <summary>By the panel's name and the path from its node "Content".</summary>
    public static Node Widget(string panel, string path) =>
        Node.Find(panel + "Panel")?.FindChild("Content/" + path) ?? throw new InvalidOperationException($"No {path} in {panel}: {Screen()}");

    public static bool Shows(string panel) => Node.Find(panel) is not null && Node.Find("LoadingPanel") is null;

    public static bool Reads(string text) => Texts().Any(shown => shown.Contains(text));

    public void Click(string panel, string path)
    {
        var area = UiRect.Of(Widget(panel, path));
        InputFeed.Click(area.LocalToScreen(area.Rect.Center));
        Glance();
    }

    public void Press(params ReadOnlySpan<Key> keys)
    {
        InputFeed.Strike(keys);
        Glance();
    }

    /// <summary>Replaces what the field holds.</summary>
    public void Fill(string panel, string path, string text)
    {
        Click(panel, path);
        Press(Key.Control, Key.A);
        InputFeed.Type(text);
        Glance();
    }

    public void ChooseServer(int port)
    {
        Click("Account", "Window/Server");
        WaitFor("ServerPanel");
        Fill("Server", "Window/Address", $"127.0.0.1:{port}");
        Press(Key.Enter);
        Settle();
    }

    public void LogIn(string account, string password)
    {
        Fill("Account", "Window/Account", account);
        Press(Key.Tab);
        InputFeed.Type(password);
        Press(Key.Enter);
    }

    public void Create(int characterType, string name)
    {
        Click("Creation", $"Card{characterType}");
        Fill("Creation", "Bar/Name", name);
        Press(Key.Enter);
    }

    public void WaitFor(string panel) => WaitUntil(() => Shows(panel));

    public void WaitToRead(string key, string value = "") => WaitUntil(() => Reads(Sentence(key, value)));

    /// <summary>The game's time creeps, so that none of its limits overtakes the server's threads on a busy machine.</summary>
    public void WaitUntil(Func<bool> condition)
    {
        float spent = 0;
        Assert.True(Host.Await(Holds), Screen());
        Settle();

        bool Holds()
        {
            float step = spent < 8 ? HeadlessHost.DefaultFrame : 0;
            spent += step;
            Host.Step(step);
            return condition();
        }
    }

    /// <summary>Long enough for a window to load and open, or to close.</summary>
    public void Settle() => Host.Run(0.5f);

    public void Dispose() => Host.Dispose();

    private static IEnumerable<string> Texts() =>
        ManagerUtil.PanelManager!.RootCanvasTF!.Node.GetComponentsInChildren<Text>().Select(text => text.Value);

    private static string Screen() => $"The screen reads: {string.Join(" | ", Texts())}";

    private void Glance() => Host.Run(0.004f, 0.001f);
}
