/*
 * Keeps one HookList for each hook flag and offers a new component to them all.
 */
namespace Engine;

internal sealed class HookScheduler
{
    private readonly HookList[] _lists = [.. Enum.GetValues<Hooks>().Skip(1).Select(hook => new HookList(hook))];
    private uint _serial;

    public uint NextSerial() => ++_serial;

    public void Add(Component component)
    {
        foreach (var list in _lists)
        {
            list.AddIfDue(component);
        }
    }

    public bool Any(Hooks hook) => !ListOf(hook).IsEmpty;

    public void Run(Hooks hook) => ListOf(hook).Run();

    /// <summary>Components that start hooks add are started in the same frame, after those.</summary>
    public void RunStarts()
    {
        var starts = ListOf(Hooks.Start);
        // The list empties only as runs drop what is no longer due, so the loop relies on starts
        // leaving Due.
        while (!starts.IsEmpty)
        {
            starts.Run();
        }
    }

    /// <summary>
    /// Takes a single flag: Frame is 4, so Log2 gives 2, its place with None skipped.
    /// </summary>
    private HookList ListOf(Hooks hook) => _lists[BitOperations.Log2((uint)hook)];
}
