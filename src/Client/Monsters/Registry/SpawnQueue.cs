namespace Client.Monsters;

/// <summary>
/// Time-slices creation: lets one record out at each tick of a timer, which runs only while something waits.
/// Beside it stands the adding list: the ids that have been accepted and have no body yet.
/// </summary>
internal sealed class SpawnQueue(float interval, Action<MonsterBasicInfo> create, string strayTickError)
{
    private readonly Queue<MonsterBasicInfo> _waiting = new();
    private readonly Dictionary<int, int> _addingSince = [];
    private int _generation;
    private int _timer = TimerManager.NoTimer;

    public bool IsAdding(int id) => _addingSince.ContainsKey(id);

    /// <summary>Like <see cref="IsAdding"/>, but not for an id that a clear has left behind: the server may announce that again.</summary>
    public bool IsUnderWay(int id) => _addingSince.TryGetValue(id, out int generation) && generation == _generation;

    public void StartAdding(int id) => _addingSince[id] = _generation;

    public void StopAdding(int id) => _addingSince.Remove(id);

    public void Enqueue(MonsterBasicInfo record)
    {
        _waiting.Enqueue(record);
        if (_timer == TimerManager.NoTimer)
        {
            _timer = TimerUtil.Every(interval, Tick);
        }
    }

    /// <summary>What waits stays, until the next record starts the timer again.</summary>
    public void Pause() => TimerUtil.Remove(ref _timer);

    /// <summary>Empties the adding list too.</summary>
    public void Reset()
    {
        _addingSince.Clear();
        Clear();
    }

    public void Clear()
    {
        _waiting.Clear();
        _generation++;
        Pause();
    }

    private void Tick(object? param, float passedTime)
    {
        if (_timer == TimerManager.NoTimer)
        {
            LogManager.LogError(strayTickError);
        }
        else if (_waiting.TryDequeue(out var record))
        {
            create(record);
        }
        else
        {
            Pause();
        }
    }
}
