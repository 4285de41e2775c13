namespace Client.Net;

/// <summary>Counts pings and pongs on the server clock. Pongs come in on the socket's thread.</summary>
internal sealed class KeepAlive
{
    private const int IntervalMilliseconds = 3000;
    private const int UnansweredLimit = 3;

    private readonly Lock _gate = new();
    private long? _lastActivity;
    private volatile int _unanswered;

    public enum Verdict
    {
        Nothing,
        SendPing,
        LinkIsDead,
    }

    public bool AwaitsPong => _unanswered > 0;

    /// <summary>Idle until the first ping or pong.</summary>
    public void Reset() => Restart(null);

    public void OnPong() => Restart(ServerDateTime.GetTimeMillis());

    /// <summary>Counts a ping unless one is on its way already. True when the caller must send it.</summary>
    public bool BeginRoundTrip()
    {
        lock (_gate)
        {
            bool isFirst = !AwaitsPong;
            if (isFirst)
            {
                CountPing();
            }

            return isFirst;
        }
    }

    public Verdict Check()
    {
        lock (_gate)
        {
            if (_lastActivity is not { } last)
            {
                return Verdict.Nothing;
            }

            if (_unanswered >= UnansweredLimit)
            {
                _lastActivity = null;
                return Verdict.LinkIsDead;
            }

            if (ServerDateTime.GetTimeMillis() - last < IntervalMilliseconds)
            {
                return Verdict.Nothing;
            }

            CountPing();
            return Verdict.SendPing;
        }
    }

    // Before the ping is sent: on a fast link the pong would otherwise overtake its own count.
    private void CountPing()
    {
        _unanswered++;
        _lastActivity = ServerDateTime.GetTimeMillis();
    }

    private void Restart(long? lastActivity)
    {
        lock (_gate)
        {
            _unanswered = 0;
            _lastActivity = lastActivity;
        }
    }
}
