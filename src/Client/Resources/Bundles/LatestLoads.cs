namespace Client.Resources;

/// <summary>Loads that overtake each other: of those for one key, only the one that was begun last arrives.</summary>
internal sealed class LatestLoads<TKey> where TKey : notnull
{
    private readonly Dictionary<TKey, object> _tickets = [];

    /// <summary>Gives the callback for the load. It does nothing once a later load has begun or this one was cancelled.</summary>
    public Action<T> Begin<T>(TKey key, Action<T> done)
    {
        object ticket = _tickets[key] = new();
        return loaded =>
        {
            if (_tickets.GetValueOrDefault(key) == ticket && Cancel(key))
            {
                done(loaded);
            }
        };
    }

    /// <summary>False when none was on its way.</summary>
    public bool Cancel(TKey key) => _tickets.Remove(key);

    public void CancelAll() => _tickets.Clear();
}
