using System.Net;

namespace Server;

/// <summary>
/// Rations password hashes, which are slow on purpose. Addresses take turns, each with its newest login first, and a link that
/// has closed meanwhile gets none: so a rush of logins holds up nobody who comes after it. For the lobby's thread.
/// </summary>
internal sealed class HashQueue(LobbyThread lobby, int mostAtOnce)
{
    private readonly OrderedDictionary<IPAddress, Stack<TaskCompletionSource>> _waiting = [];
    private int _running;

    /// <summary>Null when the link has gone before its turn.</summary>
    public async Task<T?> RunAsync<T>(Link link, Func<T?> hash) where T : class
    {
        if (_running < mostAtOnce)
        {
            _running++;
        }
        else
        {
            await Enqueue(link.RemoteAddress);
        }

        try
        {
            return link.IsGone ? null : await lobby.RunAside(hash);
        }
        finally
        {
            PassTurn();
        }
    }

    private Task Enqueue(IPAddress address)
    {
        var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        _waiting.TryAdd(address, []);
        _waiting[address].Push(turn);
        return turn.Task;
    }

    private void PassTurn()
    {
        if (_waiting.Count == 0)
        {
            _running--;
            return;
        }

        var (address, turns) = _waiting.GetAt(0);
        _waiting.RemoveAt(0);
        turns.Pop().SetResult();
        if (turns.Count > 0)
        {
            _waiting.Add(address, turns);
        }
    }
}
