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
