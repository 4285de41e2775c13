namespace Server;

/// <summary>An account's stay at the gateway. In play it outlives its link for a while, so that the client can reconnect.</summary>
internal sealed class Session(Account account, string key)
{
    public Account Account => account;

    public string Key => key;

    /// <summary>Null while the client is away.</summary>
    public Link? Link { get; set; }

    public DateTimeOffset LinkLostAt { get; set; }

    /// <summary>No longer in the queue.</summary>
    public bool IsAdmitted { get; set; }

    /// <summary>From the entry into the game until the return to the list of characters.</summary>
    public Player? Player { get; set; }

    /// <summary>The hero that waits in the game for a client that has been started anew, as it would for the end of a lost link.</summary>
    public Player? Waiting { get; set; }

    /// <summary>The client asks for the time again after each time message, so a second unasked one would double its requests.</summary>
    public bool KnowsTheTime { get; set; }
}
