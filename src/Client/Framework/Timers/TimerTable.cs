/*
 * Schedules timers in two tables, so that callbacks can change them while Tick walks the running
 * ones. Add fills the pending table; Tick moves its entries over, advances each timer and finally
 * drops those that are over.
 */
namespace LuaLayer;

/// <summary>Timers by index. Callbacks may add and remove timers: additions wait for the next tick.</summary>
public sealed class TimerTable
{
    private readonly OrderedDictionary<int, TimerEvent> _running = [];
    private readonly OrderedDictionary<int, TimerEvent> _pending = [];
    private readonly List<int> _over = [];
    private int _lastIndex;

    internal int Add(TimerParam request)
    {
        _pending.Add(++_lastIndex, new TimerEvent(request));
        return _lastIndex;
    }

    internal void Remove(int index)
    {
        // Only flagged, since Tick may be enumerating. The entry goes when Advance next returns
        // true, and Contains stays true until then.
        Running(index)?.ForceRemove = true;
        _pending.Remove(index);
    }

    internal bool Contains(int index) => _running.ContainsKey(index) || _pending.ContainsKey(index);

    internal TimerEvent? Running(int index) => _running.GetValueOrDefault(index);

    internal void Tick(float seconds)
    {
        foreach (var (index, timer) in _pending)
        {
            _running.Add(index, timer);
        }

        _pending.Clear();
        foreach (var (index, timer) in _running)
        {
            if (timer.Advance(seconds))
            {
                // Removing here would invalidate the enumeration.
                _over.Add(index);
            }
        }

        foreach (int index in _over)
        {
            _running.Remove(index);
        }

        _over.Clear();
    }
}
