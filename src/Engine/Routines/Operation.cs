namespace Engine;

/// <summary>Work that ends later: a load, a web request, a routine. A routine can wait for it.</summary>
public abstract class Operation
{
    private volatile bool _isDone;

    /// <summary>Readable from any thread.</summary>
    public bool IsDone => _isDone;

    /// <summary>0 to 1.</summary>
    public float Progress { get; protected set; }

    /// <summary>Null unless it has failed.</summary>
    public string? Error { get; private set; }

    /// <summary>Call it last: whoever sees <see cref="IsDone"/> also sees everything written before.</summary>
    protected void Finish(string? error = null)
    {
        Error = error;
        Progress = 1;
        _isDone = true;
    }
}
