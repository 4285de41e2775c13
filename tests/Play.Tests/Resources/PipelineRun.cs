/*
 * Runs the resource pipeline without a screen, with only part of the client's classes, and plays
 * the user. The constructor sets folders and device, listens for notifications and then registers
 * the classes; frames pass only when Host is stepped. OnNotification gathers what would be shown,
 * and Run steps until the scripts report or a prompt opens. Folders, device and facade are static,
 * so runs in one process must not overlap.
 */
using Client.Net;
using Client.Resources;
using Engine.Platform;

namespace Play.Tests.Resources;

/// <summary>One start of the resource pipeline. It stands in for the loading panel and the prompt, and notes what they show.</summary>
internal sealed class PipelineRun : IView, IDisposable
{
    private static readonly Type[] Needed =
    [
        typeof(NetProxy), typeof(MaterialProxy), typeof(ShaderProxy), typeof(TimerCommand), typeof(TimerManager), typeof(LuaManager),
        typeof(NetworkManager), typeof(ResourceManager), typeof(ThreadManager), typeof(GameManager),
    ];

    /// <summary>
    /// Text and progress come in separate notifications; this keeps the latest text for the next
    /// progress report.
    /// </summary>
    private string _text = "";
    /// <summary>
    /// The text, then the action for yes and, if there is a choice, the action for no.
    /// </summary>
    private object[]? _prompt;

    public PipelineRun(string data, string home, PlatformKind platform = PlatformKind.Desktop)
    {
        (Folders.Data, Folders.Persistent) = (data, home);
        (Device.Current.Platform, Device.Current.Language) = (platform, "en-GB");
        _ = new Node(GameManager.GAME_MAIN) { KeepOverSceneLoads = true };
        Base.RegisterNotification(this, [NotiConst.LOADING, NotiConst.PROMPT, "UpdateLoadingContent", "UpdateLoadingProgress", "Reached"]);
        // This object takes the panel manager's name, as no such manager is among the needed
        // classes.
        AppFacade.Instance.AddManager(ManagerName.PANEL, this);
        StartUpLists.Entry[][] lists = [StartUpLists.Proxies, StartUpLists.Commands, StartUpLists.Managers];
        // Filtering keeps the order of the start-up lists, so the order within Needed has no
        // effect.
        Array.ForEach(lists, list => StartUpLists.Register(list.Where(entry => Needed.Contains(entry.Class)), AppFacade.Instance));
    }

    /// <summary>
    /// Raised after the report has been added, so a handler can go by Shown.Count.
    /// </summary>
    public event Action? Progressed;

    public HeadlessHost Host { get; } = new();

    public List<(string Text, float Progress, int Frame)> Shown { get; } = [];

    /// <summary>The text of the open prompt.</summary>
    public string? Prompt => (string?)_prompt?[0];

    /// <summary>What the scripts have said when they were asked for the tables.</summary>
    public string? Reached { get; private set; }

    /// <summary>Until the scripts are asked for the tables, or a prompt opens.</summary>
    public PipelineRun Run()
    {
        Host.Step(GameManager.StartDelay + 0.1f);
        Assert.True(Host.Await(() => Reached is not null || Prompt is not null), string.Join('\n', Host.Problems));
        return this;
    }

    /// <summary>To the end, agreeing to a download.</summary>
    public PipelineRun Finish()
    {
        // Three parts mean a question, which is agreed to. A prompt with a single answer stays
        // open and fails the assertion below.
        if (Run()._prompt is [_, _, _])
        {
            Answer(yes: true).Run();
        }

        Assert.Null(Prompt);
        return this;
    }

    public PipelineRun Answer(bool yes)
    {
        var action = (Action)_prompt![yes ? 1 : 2];
        // Cleared before the action runs, since that may open the next prompt, which would
        // otherwise be lost.
        _prompt = null;
        action();
        return this;
    }

    public void AssertStoppedAt(int text, string code)
    {
        Assert.Equal(StartUpScreen.Text(text) + code, Prompt);
        Assert.Equal(2, _prompt?.Length);
        Answer(yes: true);
        Host.Run(1);
        Assert.True(Application.QuitRequested);
        Assert.Null(Reached);
    }

    public string? LoadNote()
    {
        string? note = null;
        ManagerUtil.ResourceManager!.LoadText("UI/Note", "Note", asset => note = asset.Text);
        Host.Run(1);
        return note;
    }

    public void OnNotification(INotification notification)
    {
        switch (notification.Name, notification.Body)
        {
            case (NotiConst.LOADING, Action<Node> onShown):
                // An empty node serves as the panel. Tests find it by this name and destroy it to
                // end the loading screen.
                onShown(new Node("LoadingPanel"));
                break;
            case (NotiConst.PROMPT, object[] prompt):
                _prompt = prompt;
                break;
            case ("UpdateLoadingContent", string text):
                _text = text;
                break;
            case ("UpdateLoadingProgress", var progress):
                Shown.Add((_text, Convert.ToSingle(progress), Time.FrameCount));
                Progressed?.Invoke();
                break;
            case ("Reached", string word):
                Reached = word;
                break;
        }
    }

    public void Dispose() => Host.Dispose();
}
