namespace Client.Players;

/// <summary>All that is kept of one other player, from its announcement to its removal.</summary>
internal sealed class PlayerEntry
{
    public PlayerInfo? Info { get; set; }

    public Player? Body { get; set; }

    public PlayerControl? Control { get; set; }

    /// <summary>It still waits for its body, which will be built from <see cref="Info"/>.</summary>
    public bool IsAdding { get; set; }

    /// <summary>Where it was going while it waited, by a report from that time.</summary>
    public (Vector3 To, float Time)? Walk { get; set; }

    /// <summary>In the visible budget.</summary>
    public bool HasPlace { get; set; }
}
