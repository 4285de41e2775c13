namespace Engine.Desktop.OpenGl;

/// <summary>
/// Skins a batch of meshes on other cores, ahead of the thread that draws them.
/// That one lends a hand when it needs a mesh that is not ready, so a helper that comes late costs nothing.
/// </summary>
internal sealed class SkinningJobs : IThreadPoolWorkItem
{
    // About a tenth of a millisecond of work: for less, waking a thread does not pay.
    private const int VerticesPerHelper = 15_000;
    private const int MostHelpers = 3;

    private readonly List<GpuPose> _batch = [];
    private int _vertices;
    private int _unclaimed;

    /// <summary>Those whose buffers are open, in the order in which they will be needed.</summary>
    public void Add(GpuPose pose)
    {
        _batch.Add(pose);
        _vertices += pose.VertexCount;
    }

    /// <summary>Nothing may be added from now until <see cref="Finish"/>.</summary>
    public void Start()
    {
        Interlocked.Exchange(ref _unclaimed, _batch.Count);
        for (int helpers = Math.Min(_vertices / VerticesPerHelper, MostHelpers); helpers > 0; helpers--)
        {
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        }
    }

    /// <summary>Returns when that one can be drawn.</summary>
    public void Await(GpuPose pose)
    {
        for (var wait = default(SpinWait); pose.AwaitsFilling;)
        {
            if (!FillNext())
            {
                wait.SpinOnce(sleep1Threshold: -1);
            }
        }

        pose.Close();
    }

    /// <summary>Ends the batch, also what has not been drawn of it.</summary>
    public void Finish()
    {
        foreach (var pose in _batch)
        {
            Await(pose);
        }

        _batch.Clear();
        _vertices = 0;
    }

    void IThreadPoolWorkItem.Execute()
    {
        while (FillNext())
        {
        }
    }

    private bool FillNext()
    {
        int left = Interlocked.Decrement(ref _unclaimed);
        if (left >= 0)
        {
            Guard.Run(this, _batch[^(left + 1)], static pose => pose.Fill());
        }

        return left >= 0;
    }
}
