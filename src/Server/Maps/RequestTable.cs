namespace Server;

/// <summary>Which code answers which request of a player in the game. A request that nobody has claimed is ignored.</summary>
internal sealed class RequestTable
{
    private readonly Dictionary<Type, Action<Player, object>> _handlers = [];

    public IEnumerable<Type> Types => _handlers.Keys;

    /// <summary>Also while the player's scene loads.</summary>
    public void On<TRequest>(Action<Player, TRequest> handler) =>
        _handlers.Add(typeof(TRequest), (player, request) => handler(player, (TRequest)request));

    /// <summary>For what only a body on the map can do. From anybody else it is dropped.</summary>
    public void WhenPresent<TRequest>(Action<Player, TRequest> handler) => On<TRequest>((player, request) =>
    {
        if (player.IsPresent)
        {
            handler(player, request);
        }
    });

    public void Handle(Player player, object request) => _handlers.GetValueOrDefault(request.GetType())?.Invoke(player, request);
}

/// <summary>A player who sends too fast must wait for the next tick: nothing is lost, and nobody else is flooded.</summary>
internal sealed class RequestLimit
{
    // A blow into a crowd reports each victim by itself.
    private const int MostInATick = 32;

    private int _count;
    private TaskCompletionSource? _nextTick;

    /// <summary>Ends when the next request may come.</summary>
    public Task Count() => ++_count < MostInATick ? Task.CompletedTask : (_nextTick ??= new(TaskCreationOptions.RunContinuationsAsynchronously)).Task;

    public void Renew()
    {
        _nextTick?.SetResult();
        (_count, _nextTick) = (0, null);
    }
}
