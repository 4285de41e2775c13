using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Desktop.OpenGl;

/// <summary>
/// The graphics card's copies of things. A copy is freed when its source is destroyed or has not been drawn for a while,
/// so that nothing has to tell the device; it is made again when it is needed again.
/// </summary>
internal sealed class GpuCache<TSource, TCopy>(Func<TSource, TCopy> make, Func<TSource, bool>? mustStay = null) : IDisposable
    where TSource : class
    where TCopy : class, IDisposable
{
    private const int IdleFrames = 600;

    private readonly Dictionary<TSource, (TCopy Copy, int UsedAt)> _entries = new(ReferenceEqualityComparer.Instance);
    private int _frame;

    public TCopy this[TSource source]
    {
        get
        {
            ref var entry = ref CollectionsMarshal.GetValueRefOrNullRef(_entries, source);
            if (Unsafe.IsNullRef(ref entry))
            {
                return (_entries[source] = (Copy: make(source), UsedAt: _frame)).Copy;
            }

            entry.UsedAt = _frame;
            return entry.Copy;
        }
    }

    /// <summary>Once a frame.</summary>
    public void Sweep()
    {
        _frame++;
        foreach (var (source, (copy, usedAt)) in _entries)
        {
            if (!source.IsAlive() || (_frame - usedAt > IdleFrames && mustStay?.Invoke(source) != true))
            {
                copy.Dispose();
                _entries.Remove(source);
            }
        }
    }

    public void Dispose()
    {
        foreach (var (copy, _) in _entries.Values)
        {
            copy.Dispose();
        }

        _entries.Clear();
    }
}
