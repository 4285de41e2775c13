/*
 * Lends lists from a stack of each thread's own, to which disposing the lease returns them.
 */
namespace Engine;

/// <summary>Scratch lists: <c>using var _ = ListPool&lt;T&gt;.Rent(out var list);</c></summary>
public static class ListPool<T>
{
    [ThreadStatic]
    private static Stack<List<T>>? _idle;

    public static Lease Rent(out List<T> list)
    {
        list = _idle is { Count: > 0 } ? _idle.Pop() : [];
        return new Lease(list);
    }

    public readonly struct Lease(List<T> list) : IDisposable
    {
        /// <summary>
        /// The list must not be used afterwards, as the next Rent may hand it out.
        /// </summary>
        public void Dispose()
        {
            list.Clear();
            (_idle ??= []).Push(list);
        }
    }
}
