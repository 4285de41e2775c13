namespace Server;

/// <summary>
/// What the server believes of a client's scene. The client says "my scene stands" after a load, after a warp and after
/// a reconnect, and never names the map; so only one order to move is ever under way, and a further one waits here.
/// </summary>
internal sealed class Journey
{
    private const double LongestEcho = 3;

    private double _warpedAt = double.NegativeInfinity;

    /// <summary>The order that waits for the present one to end.</summary>
    public Action? Next { get; set; }

    /// <summary>The last order to move was given while there was no link.</summary>
    public bool IsOrderLost { get; set; }

    /// <summary>What was sent before this time has reached the client, as far as one can know.</summary>
    public double LastHeardAt { get; set; }

    /// <summary>When the last link carried its last word.</summary>
    public double CutAt { get; set; }

    /// <summary>Each reconnect lets the client ask once for all that is in sight.</summary>
    public int OpenReconnects { get; set; }

    /// <summary>The link is back, and the client is about to clear its scene: until it says that the scene stands, it is shown nothing.</summary>
    public bool IsReturning { get; set; }

    /// <summary>The player has closed the game, in a copy. The hero waits there for a client that is started anew.</summary>
    public bool IsOver { get; set; }

    public void NoteWarp(double now) => _warpedAt = now;

    public bool AwaitsEcho(double now) => now - _warpedAt < LongestEcho;

    public void NoteEcho() => _warpedAt = double.NegativeInfinity;
}
