using System.Collections.Concurrent;
using static System.Threading.Tasks.TaskCreationOptions;

namespace Server;

/// <summary>
/// One line of one map. Whatever happens in it happens in its own tick, beside the ticks of other rooms;
/// the lobby reaches it only through its inbox.
/// </summary>
internal sealed class Room : IDisposable
{
    // Of one player. Honest clients send a few a second.
    private const int MostRequestsInATick = 16;

    private static readonly TimeSpan TickLength = TimeSpan.FromMilliseconds(50);

    private readonly ConcurrentQueue<Action> _inbox = new();
    private readonly Audience _audience = new();
    private readonly PeriodicTimer _ticks;
    private readonly Action<string> _report;

    public Room(int mapId, ServerOptions options)
    {
        MapId = mapId;
        _report = options.Report;
        _ticks = new PeriodicTimer(TickLength, options.Clock);
        _ = RunAsync();
    }

    public int MapId { get; }

    /// <summary>Players who are here or on their way. Belongs to the lobby's thread.</summary>
    public int Seats { get; set; }

    public static int MapIdOf(int copyId, int line) => (copyId << 16) + line;

    /// <summary>A player who sends too fast must wait for the tick: nothing is lost, and nobody else is flooded.</summary>
    public Task PostAsync(Player player, Link link, object request)
    {
        var taken = player.CountRequest(1) >= MostRequestsInATick ? new TaskCompletionSource(RunContinuationsAsynchronously) : null;
        _inbox.Enqueue(() =>
        {
            player.CountRequest(-1);
            taken?.SetResult();
            Handle(player, link, request);
        });
        return taken?.Task ?? Task.CompletedTask;
    }

    /// <summary>The character stays where it is, in case its client comes back.</summary>
    public void Disconnect(Player player) => _inbox.Enqueue(() => _audience.Mute(player));

    public void Remove(Player player) => _inbox.Enqueue(() =>
    {
        if (_audience.Remove(player))
        {
            _audience.TellOthers(player, new S2C_RemoveObject { objectID = (uint)player.ObjectId });
        }
    });

    public void Dispose() => _ticks.Dispose();

    private async Task RunAsync()
    {
        // One more tick after the end frees whoever still waits for it.
        for (bool isOpen = true; isOpen;)
        {
            isOpen = await _ticks.WaitForNextTickAsync().ConfigureAwait(false);
            try
            {
                Tick();
            }
            catch (Exception fault)
            {
                _report($"A tick of map {MapId} has failed: {fault}");
            }
        }
    }

    private void Tick()
    {
        for (int left = _inbox.Count; left > 0 && _inbox.TryDequeue(out var work); left--)
        {
            work();
        }

        _audience.Flush();
    }

    private void Handle(Player player, Link link, object request)
    {
        switch (request)
        {
            case C2S_EnterScene:
                EnterScene(player, link);
                break;
            case C2S_SyncPos step when _audience.Contains(player):
                Move(player, Movement.Apply(player, step));
                break;
            case C2S_SyncMoveStop stop when _audience.Contains(player):
                Move(player, Movement.Apply(player, stop));
                break;
        }
    }

    // After a reconnect the client has removed everybody else, so it is told the whole scene each time.
    private void EnterScene(Player player, Link link)
    {
        if (_audience.Add(player, link))
        {
            _audience.TellOthers(player, CharacterRecords.Visible(player));
        }

        foreach (var other in _audience.Players.Where(other => other != player))
        {
            _audience.Tell(player, CharacterRecords.Visible(other));
        }
    }

    private void Move(Player player, object? news)
    {
        if (news is not null)
        {
            _audience.TellOthers(player, news);
        }
    }
}
