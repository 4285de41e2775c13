namespace Engine.Tests;

/// <summary>Writes "label hook" into a shared list for each hook, and lets a test act inside one.</summary>
internal sealed class HookProbe(string label, List<string> calls, int order = 0) : Component
{
    private readonly Dictionary<string, Action<HookProbe>> _acts = [];

    protected override int HookOrder => order;

    public HookProbe On(string hook, Action<HookProbe> act)
    {
        _acts[hook] = act;
        return this;
    }

    protected override void OnCreate() => Note("create");

    protected override void OnEnable() => Note("enable");

    protected override void OnStart() => Note("start");

    protected override void OnFixedStep() => Note("fixed");

    protected override void OnFrame() => Note("frame");

    protected override void OnLateFrame() => Note("late");

    protected override void OnDisable() => Note("disable");

    protected override void OnDestroy() => Note("destroy");

    protected override void OnPause(bool paused) => Note(paused ? "pause" : "resume");

    protected override void OnQuit() => Note("quit");

    private void Note(string hook)
    {
        calls.Add($"{label} {hook}");
        _acts.GetValueOrDefault(hook)?.Invoke(this);
    }
}

/// <summary>A run, and the hooks that its probes have had.</summary>
public abstract class HookTest : IDisposable
{
    /// <summary>So short that no fixed step falls into the few frames of a test.</summary>
    protected const float Instant = 0.001f;

    protected HeadlessHost Host { get; } = new();

    protected List<string> Calls { get; } = [];

    public void Dispose()
    {
        Host.Dispose();
        GC.SuppressFinalize(this);
    }

    private protected HookProbe Probe(string label, Node? on = null, int order = 0) =>
        (on ?? new Node(label)).Add(new HookProbe(label, Calls, order));

    /// <summary>The calls since the last look.</summary>
    protected void Expect(string calls)
    {
        Assert.Equal(calls, string.Join(", ", Calls));
        Calls.Clear();
    }
}
