/*
 * Calls one hook on the components whose Due has its bit. AddIfDue queues a component and marks it
 * in Listed, which keeps it from being queued twice. Run merges the queue into the sorted list,
 * calls the hook and then drops those no longer due.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The components that want one hook, in calling order. Newcomers wait for the next run and leavers are dropped when
/// a run meets them, so hooks may change anything, and switching off and on again costs nothing here.
/// </summary>
internal sealed class HookList(Hooks hook)
{
    private readonly List<Component> _sorted = [];
    private readonly List<Component> _newcomers = [];

    public bool IsEmpty => _sorted.Count + _newcomers.Count == 0;

    public void AddIfDue(Component component)
    {
        if ((component.Due & ~component.Listed & hook) != 0)
        {
            component.Listed |= hook;
            _newcomers.Add(component);
        }
    }

    public void Run()
    {
        if (_newcomers.Count > 0)
        {
            MergeNewcomers();
        }

        // The span needs _sorted to keep its length until the loop ends; what a hook adds goes to
        // _newcomers only.
        var components = CollectionsMarshal.AsSpan(_sorted);
        bool anyLeft = false;
        foreach (var component in components)
        {
            if ((component.Due & hook) == 0)
            {
                anyLeft = true;
                continue;
            }

            try
            {
                component.Run(hook);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }

        if (anyLeft)
        {
            DropLeavers();
        }
    }

    private void MergeNewcomers()
    {
        _newcomers.Sort(static (a, b) => a.SortKey.CompareTo(b.SortKey));
        int old = _sorted.Count - 1;
        int newcomer = _newcomers.Count - 1;
        _sorted.AddRange(_newcomers);
        // Fills from the back, so nothing is overwritten before it has moved: with keys 1 and 4
        // and a newcomer 2, the 4 goes to place 2, then the 2 to place 1. On equal keys the
        // newcomer comes after.
        for (int place = _sorted.Count - 1; newcomer >= 0; place--)
        {
            _sorted[place] = old >= 0 && _sorted[old].SortKey > _newcomers[newcomer].SortKey ? _sorted[old--] : _newcomers[newcomer--];
        }

        _newcomers.Clear();
    }

    private void DropLeavers()
    {
        int kept = 0;
        for (int i = 0; i < _sorted.Count; i++)
        {
            var component = _sorted[i];
            if ((component.Due & hook) != 0)
            {
                _sorted[kept++] = component;
            }
            else
            {
                // With the bit still set, AddIfDue would refuse the component when it is due
                // again.
                component.Listed &= ~hook;
            }
        }

        _sorted.RemoveRange(kept, _sorted.Count - kept);
    }
}
