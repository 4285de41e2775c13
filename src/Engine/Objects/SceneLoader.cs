/*
 * Swaps scenes in and out, using builders offered under names whose case does not matter. Load
 * swaps inside the call, while LoadAsync queues a request that the loading phase of a later frame
 * takes up, oldest first. Both end in Swap, which builds the new roots, destroys the old ones
 * unless the load is additive, places the new roots and only then runs their hooks.
 */
namespace Engine;

internal sealed class SceneLoader
{
    private readonly Queue<PendingLoad> _pending = new();

    public SceneLoader() => Frame.On(FramePhase.Loading, FinishDueLoads);

    public event Action<string>? Unloaded;

    public event Action<string>? Loaded;

    public LinkedList<Node> Roots { get; } = new();

    public Dictionary<string, Func<IReadOnlyList<Node>>> Offered { get; } = new(StringComparer.OrdinalIgnoreCase);

    public string ActiveName { get; private set; } = "";

    /// <summary>
    /// False also when the builder throws, since Swap then returns the error text.
    /// </summary>
    public bool Load(string name) => Offered.TryGetValue(name, out var build) && Swap(name, build, additive: false) is null;

    public Operation? LoadAsync(string name, bool additive)
    {
        if (!Offered.TryGetValue(name, out var build))
        {
            return null;
        }

        var load = new PendingLoad(name, build, additive, Time.FrameCount);
        _pending.Enqueue(load);
        return load;
    }

    /// <summary>All hooks run before anything is gone, and nodes that those hooks make die too.</summary>
    public void DestroyRoots(bool keptToo)
    {
        List<Node> dying = [];
        // The roots are gathered anew in each pass, because hooks may have added some.
        // RunLastHooks marks a root as dying, which keeps it out of the next pass, so the loop
        // ends once hooks add no more.
        while (RootsToDestroy(keptToo) is [_, ..] roots)
        {
            // An earlier root's hooks may have moved a later one under a kept node.
            foreach (var root in roots.Where(root => root.Parent is null))
            {
                root.RunLastHooks(dying);
            }

            Node.EndLatecomers(dying);
        }

        Node.Bury(dying);
    }

    // The kept ones last: the others' destroy hooks may still need them.
    private List<Node> RootsToDestroy(bool keptToo) =>
        [.. Roots.Where(root => !root.IsDying && (keptToo || !root.KeepOverSceneLoads)).OrderBy(root => root.KeepOverSceneLoads)];

    private void FinishDueLoads()
    {
        // A load asked for in frame 10 is due from frame 11 on. One that a hook queues during this
        // loop bears the current frame and waits, so the loop cannot feed itself.
        while (_pending.TryPeek(out var load) && load.AskedInFrame < Time.FrameCount)
        {
            _pending.Dequeue();
            load.End(Swap(load.Name, load.Build, load.Additive));
        }
    }

    // Returns the error, if any. A scene that cannot be built leaves the old one standing.
    private string? Swap(string name, Func<IReadOnlyList<Node>> build, bool additive)
    {
        IReadOnlyList<Node> roots;
        try
        {
            roots = build();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"scene {name}");
            return exception.Message;
        }

        if (!additive)
        {
            string old = ActiveName;
            DestroyRoots(keptToo: false);
            // Before the first single load the name is empty, and there is no scene to report as
            // unloaded.
            if (old.Length > 0)
            {
                Guard.Raise(Unloaded, old);
            }

            ActiveName = name;
            Time.MarkSceneLoad();
        }

        foreach (var root in roots)
        {
            root.Place();
        }

        foreach (var root in roots)
        {
            root.RunDueHooks();
        }

        Guard.Raise(Loaded, name);
        return null;
    }

    private sealed class PendingLoad(string name, Func<IReadOnlyList<Node>> build, bool additive, int askedInFrame) : Operation
    {
        public string Name => name;

        public Func<IReadOnlyList<Node>> Build => build;

        public bool Additive => additive;

        public int AskedInFrame => askedInFrame;

        public void End(string? error) => Finish(error);
    }
}
