namespace Engine;

/// <summary>
/// A node, a component or an asset: something that can be destroyed while references to it remain.
/// Ask <see cref="Liveness.Alive"/> before using one that was kept longer than a frame.
/// </summary>
public abstract class EngineObject
{
    private static int _lastId;

    /// <summary>Unique in the process and never used again.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref _lastId);

    public abstract string Name { get; set; }

    public bool IsDestroyed { get; private protected set; }

    /// <summary>Destruction has been asked for and comes near the end of this frame.</summary>
    public bool IsDoomed { get; private set; }

    /// <summary>Destroys it after this frame's late hooks.</summary>
    public void Destroy()
    {
        if (IsDoomed || IsDestroyed)
        {
            return;
        }

        IsDoomed = true;
        OnDoomed();
        Services.Get<FrameLoop>().DestroyLater(this);
    }

    /// <summary>Destroys it inside the call, hooks included.</summary>
    public abstract void DestroyImmediate();

    public override string ToString() => $"{Name} ({GetType().Name})";

    private protected virtual void OnDoomed()
    {
    }
}
