namespace Engine.Desktop.OpenGl;

/// <summary>A mark among the calls to OpenGL, so that one can wait for those before it without waiting for all.</summary>
internal sealed unsafe class Fence : IDisposable
{
    private nint _sync;

    /// <summary>Moves the mark behind the last call.</summary>
    public void Set()
    {
        Dispose();
        _sync = Gl.FenceSync(GlCode.SyncCommandsComplete, 0);
    }

    public void Await()
    {
        if (_sync != 0)
        {
            Gl.ClientWaitSync(_sync, GlCode.SyncFlushBit, ulong.MaxValue);
            Dispose();
        }
    }

    public void Dispose()
    {
        Gl.DeleteSync(_sync);
        _sync = 0;
    }
}
