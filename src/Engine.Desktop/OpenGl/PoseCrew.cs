namespace Engine.Desktop.OpenGl;

/// <summary>Skins a batch of meshes, a crowd on several cores. The caller works too, so a helper that comes late costs nothing.</summary>
internal sealed class PoseCrew : IThreadPoolWorkItem
{
    // About a fifth of a millisecond of work: for less, waking a thread does not pay.
    private const int VerticesPerHelper = 40_000;

    private readonly List<GpuPose> _batch = [];
    private int _vertices;
    private int _unclaimed;
    private int _unfinished;

    /// <summary>One whose buffer is open.</summary>
    public void Add(GpuPose pose)
    {
        _batch.Add(pose);
        _vertices += pose.VertexCount;
    }

    /// <summary>Fills and closes all that were added.</summary>
    public void Finish()
    {
        _unfinished = _batch.Count;
        Interlocked.Exchange(ref _unclaimed, _batch.Count);
        for (int helpers = Math.Min(_vertices / VerticesPerHelper, Environment.ProcessorCount - 1); helpers > 0; helpers--)
        {
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        }

        Execute();
        var wait = default(SpinWait);
        while (Volatile.Read(ref _unfinished) > 0)
        {
            wait.SpinOnce(sleep1Threshold: -1);
        }

        _batch.ForEach(static pose => pose.Close());
        _batch.Clear();
        _vertices = 0;
    }

    public void Execute()
    {
        while (Interlocked.Decrement(ref _unclaimed) is >= 0 and var index)
        {
            Guard.Run(this, _batch[index], static pose => pose.Fill());
            Interlocked.Decrement(ref _unfinished);
        }
    }
}
