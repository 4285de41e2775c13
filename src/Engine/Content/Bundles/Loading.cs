namespace Engine.Content;

public enum LoadPriority
{
    /// <summary>Loads take a few milliseconds of a frame.</summary>
    Normal,

    /// <summary>Behind a loading screen: loads take most of a frame.</summary>
    High,
}

/// <summary>A load that ends in a later frame.</summary>
public sealed class Load<T> : Operation
{
    /// <summary>Absent until it is done, and when it has failed.</summary>
    public T? Result { get; private set; }

    internal void Run(Func<T> work)
    {
        try
        {
            Result = work();
            Finish();
        }
        catch (Exception exception)
        {
            Finish(exception.Message);
            if (!Loading.IsReadFailure(exception))
            {
                throw;
            }
        }
    }
}

/// <summary>Loads run on the main thread, in the order of asking, within a share of each frame.</summary>
public static class Loading
{
    public static LoadPriority Priority
    {
        get => Current.Priority;
        set => Current.Priority = value;
    }

    private static Queue Current => Services.Get<Queue>();

    /// <summary>In a later frame, destroys the loaded assets that nothing refers to any more. An open bundle can read them again.</summary>
    public static Operation UnloadUnused() => Current.Sweep is { IsDone: false } pending ? pending : Current.Sweep = Start(() =>
    {
        Services.Get<AssetCollector>().Collect();
        return true;
    });

    internal static Load<T> Start<T>(Func<T> work)
    {
        var load = new Load<T>();
        Current.Pending.Enqueue((Time.FrameCount, () => load.Run(work)));
        return load;
    }

    internal static bool IsReadFailure(Exception exception) =>
        exception is IOException or InvalidDataException or UnauthorizedAccessException;

    private sealed class Queue
    {
        public Queue() => Frame.On(FramePhase.Loading, RunDue);

        public Queue<(int AskedInFrame, Action Work)> Pending { get; } = new();

        public LoadPriority Priority { get; set; }

        public Operation? Sweep { get; set; }

        private void RunDue()
        {
            float end = Time.RealSinceStart + (Priority == LoadPriority.High ? 0.05f : 0.01f);
            while (Pending.TryPeek(out var next) && next.AskedInFrame < Time.FrameCount && Time.RealSinceStart <= end)
            {
                Guard.Run(this, Pending.Dequeue().Work);
            }
        }
    }
}
