using ContentBuilder;
using Engine.Content;
using Engine.Interaction;
using Engine.Ui;

namespace Fixtures;

/// <summary>A player's hands and eyes: pointer and keys, and what is written on the screen.</summary>
internal sealed partial class Game
{
    private static readonly Dictionary<string, string> English =
        Json.Read<Dictionary<string, string>>(File.ReadAllText(Path.Combine(Repository.Content, "locales/en_US.json")))!;

    public static string Sentence(string key, string value = "") => English[key].Replace("{0}", value);

    /// <summary>By the panel's name and the path from its node "Content".</summary>
    public static Node Widget(string panel, string path) =>
        Node.Find(panel + "Panel")?.FindChild("Content/" + path) ?? throw new InvalidOperationException($"No {path} in {panel}: {Screen()}");

    public static bool Shows(string panel) => Node.Find(panel) is not null && Node.Find("LoadingPanel") is null;

    public static bool Reads(string text) => Texts().Any(shown => shown.Contains(text));

    public static string Screen() => $"The screen reads: {string.Join(" | ", Texts().Where(text => text.Length > 0))}";

    public void Click(string panel, string path) => Click(Widget(panel, path));

    public void Click(Node widget)
    {
        var area = UiRect.Of(widget);
        InputFeed.Click(area.LocalToScreen(area.Rect.Center));
        Glance();
    }

    /// <summary>Clicks where that point of the world is on the screen.</summary>
    public void Tap(Vector3 point)
    {
        var onScreen = ManagerUtil.CameraManager!.MainCamera!.WorldToScreen(point);
        InputFeed.Click(new(onScreen.X, onScreen.Y));
        Glance();
    }

    /// <summary>Together, and lets go.</summary>
    public void Press(params ReadOnlySpan<Key> keys)
    {
        InputFeed.Strike(keys);
        Glance();
    }

    public void Hold(Key key, float seconds)
    {
        InputFeed.SetKey(key, true);
        Run(seconds);
        InputFeed.SetKey(key, false);
        Step();
    }

    /// <summary>Replaces what the field holds.</summary>
    public void Fill(string panel, string path, string text)
    {
        Click(panel, path);
        Press(Key.Control, Key.A);
        InputFeed.Type(text);
        Glance();
    }

    public void LogIn(string account, string password)
    {
        Fill("Account", "Window/Account", account);
        Press(Key.Tab);
        Press(Key.Control, Key.A);
        InputFeed.Type(password);
        Press(Key.Enter);
    }

    public void WaitFor(string panel)
    {
        RunUntil(() => Shows(panel), what: panel);
        Settle();
    }

    public void WaitToRead(string key, string value = "")
    {
        RunUntil(() => Reads(Sentence(key, value)), what: key);
        Settle();
    }

    /// <summary>Long enough for a window to load and open, or to close.</summary>
    public void Settle() => Run(0.5f);

    private static IEnumerable<string> Texts() =>
        ManagerUtil.PanelManager?.RootCanvasTF?.Node.GetComponentsInChildren<Text>().Select(text => text.Value) ?? [];

    // A press and its release come in frames of their own.
    private void Glance()
    {
        for (int frame = 0; frame < 4; frame++)
        {
            Frame(0.001f);
        }
    }
}
