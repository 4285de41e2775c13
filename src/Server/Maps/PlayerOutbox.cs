using System.Runtime.InteropServices;

namespace Server;

/// <summary>
/// What a player is to hear, in order, as one write a tick. It keeps the rule of output commit: whatever was said in a
/// tick that changed the hero waits until that change is on the disk, so nothing is confirmed that a crash could take back.
/// </summary>
internal sealed class PlayerOutbox
{
    private readonly List<byte[]> _bodies = [];
    private readonly Queue<(int Count, long Commit)> _batches = new();
    private int _sealed;
    private long _awaitedCommit;

    public bool IsWaiting => _batches.Count > 0;

    public void Add(byte[] body) => _bodies.Add(body);

    public void WaitFor(long commit) => _awaitedCommit = Math.Max(_awaitedCommit, commit);

    public void Flush(Link link, long lastCommit)
    {
        if (_bodies.Count > _sealed)
        {
            _batches.Enqueue((_bodies.Count - _sealed, _awaitedCommit));
            _sealed = _bodies.Count;
        }

        int due = 0;
        while (_batches.TryPeek(out var batch) && batch.Commit <= lastCommit)
        {
            due += _batches.Dequeue().Count;
        }

        if (due > 0)
        {
            link.SendBodies(CollectionsMarshal.AsSpan(_bodies)[..due]);
            _bodies.RemoveRange(0, due);
            _sealed -= due;
        }
    }

    public void Clear()
    {
        _bodies.Clear();
        _batches.Clear();
        _sealed = 0;
    }
}
