using System.Globalization;

namespace Engine;

/// <summary>One run of the engine: it starts from nothing, steps frames and ends everything. A process has one at a time, and <see cref="Services.Exchange"/> lets several take turns.</summary>
public abstract class Host : IDisposable
{
    private bool _disposed;

    protected Host(TimeProvider clock)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        Services.Reset();
        Services.Set(new Clocks(clock));
    }

    /// <summary>Quit hooks, then destroy hooks with the kept nodes last, and only then the services.</summary>
    public void Dispose()
    {
        if (_disposed)
        {
            return;
        }

        _disposed = true;
        Application.RunQuitHooks();
        Services.Get<SceneLoader>().DestroyRoots(keptToo: true);
        Services.Reset();
        OnEnded();
        GC.SuppressFinalize(this);
    }

    protected static void RunFrame(float seconds) => Services.Get<FrameLoop>().Step(seconds);

    /// <summary>Everything is gone: the moment to close a window.</summary>
    protected virtual void OnEnded()
    {
    }
}
