using System.Text;

namespace Server;

/// <summary>Makes the server misbehave as real ones do. Only code in its process reaches these; each call waits.</summary>
public sealed class TestSwitches
{
    private readonly LocalServer _server;
    private int _spoilChecksum;

    internal TestSwitches(LocalServer server) => _server = server;

    /// <summary>Every request that arrives, pings included, on its link's thread and before it is handled.</summary>
    public event Action<object>? Received;

    public bool SwallowPongs { get; set; }

    public bool RefuseLogin { get; set; }

    /// <summary>Writes every byte by itself.</summary>
    public bool SplitBytewise { get; set; }

    /// <summary>0 sends everybody into the queue; raising it lets them in.</summary>
    public int Capacity
    {
        set => InLobby(() => _server.Sessions.Capacity = value);
    }

    /// <summary>The database refuses every write, as on a full disk.</summary>
    public bool IsDiskFull
    {
        set => InLobby(() => _server.World.Database.IsReadOnly = value);
    }

    public void ForgetSessions() => _server.Lobby.RunAsync(_server.Sessions.EndAllAsync).Wait();

    public void Kick(string account) => InLobby(() => _server.Sessions.Dismiss(SessionOf(account), LogoutReason.Kicked));

    /// <summary>Any message of the schema, unasked.</summary>
    public void Send(string account, object record) => InLobby(() => SessionOf(account).Link?.Send(record));

    /// <summary>Client data whose guide keys are that many characters long; above 65,535 the packet is compressed.</summary>
    public void SendLongBody(string account, int length) => Send(account, new S2C_CharacterClientInfo
    {
        datas = Encoding.UTF8.GetBytes($$"""{"completedGuideKeys":"{{new string('k', length)}}"}"""),
    });

    public void SpoilNextChecksum() => _spoilChecksum = 1;

    /// <summary>Looks at the time limits now, for a test that has moved the clock.</summary>
    public void Sweep() => InLobby(_server.Sweep);

    internal bool TakeSpoiledChecksum() => _spoilChecksum != 0 && Interlocked.Exchange(ref _spoilChecksum, 0) != 0;

    internal void NoteReceived(object request) => Received?.Invoke(request);

    private Session SessionOf(string account) =>
        _server.Sessions.Find(account) ?? throw new InvalidOperationException($"{account} has no session.");

    private void InLobby(Action work) => _server.Lobby.RunAsync(work).Wait();
}
