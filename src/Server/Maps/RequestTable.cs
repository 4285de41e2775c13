namespace Server;

/// <summary>Which code answers which request of a player in the game. A request that nobody has claimed is ignored.</summary>
internal sealed class RequestTable
{
    private readonly Dictionary<Type, Action<Player, object>> _handlers = [];

    public IEnumerable<Type> Types => _handlers.Keys;

    /// <summary>Whose request is being handled: what others are told meanwhile, they hear because of this player.</summary>
    public Player? Speaker { get; private set; }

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

    public void Handle(Player player, object request)
    {
        var outer = Speaker;
        Speaker = player;
        try
        {
            _handlers.GetValueOrDefault(request.GetType())?.Invoke(player, request);
        }
        finally
        {
            Speaker = outer;
        }
    }
}

/// <summary>A player who sends too fast, or of whom others hear too much, must wait: nothing is lost, and nobody else is flooded.</summary>
internal sealed class RequestLimit
{
    // A blow into a crowd reports each victim by itself.
    private const int MostInATick = 32;

    // For each who listens. A fight against fifteen needs a fifth of it, and ten players who use it up leave a thin line room.
    private const float BytesInATick = 600;
    private const float MostBytes = 20 * BytesInATick;

    private int _count;
    private float _bytes;
    private TaskCompletionSource? _pause;

    /// <summary>What others were told because of the player, divided by their number.</summary>
    public void NoteHeard(float bytes) => _bytes += bytes;

    /// <summary>Ends when the next request may come.</summary>
    public Task Count() => ++_count < MostInATick && _bytes < MostBytes
        ? Task.CompletedTask
        : (_pause ??= new(TaskCreationOptions.RunContinuationsAsynchronously)).Task;

    /// <summary>With every tick.</summary>
    public void Renew()
    {
        _bytes = Math.Max(0, _bytes - BytesInATick);
        if (_bytes < MostBytes)
        {
            Release();
        }
    }

    public void Release()
    {
        _pause?.SetResult();
        (_count, _pause) = (0, null);
    }
}
