using System.Net;
using SimpleNetwork;

namespace Server;

/// <summary>One client's connection, whatever carries its bytes. Pings are answered here, not in the lobby.</summary>
internal abstract class Link(LocalServer server)
{
    private static readonly TimeSpan TimeToLogIn = TimeSpan.FromSeconds(30);

    // A client sends nothing while its player chooses a character.
    private static readonly TimeSpan LongestSilence = TimeSpan.FromHours(1);

    // In play it pings every few seconds, also while it loads another map, and a line that has gone dead tells nobody.
    private static readonly TimeSpan LongestSilenceInPlay = TimeSpan.FromSeconds(30);

    // On a new link it only begins to once its scene stands.
    private static readonly TimeSpan LongestLoad = TimeSpan.FromMinutes(3);

    // A client that loses its link before it has left play dials again by itself.
    private static readonly TimeSpan TimeToLeave = TimeSpan.FromSeconds(10);

    private long _since = server.Options.Clock.GetTimestamp();
    private volatile bool _pings;

    /// <summary>The address under which the client has reached this machine.</summary>
    public abstract IPAddress LocalAddress { get; }

    public virtual IPAddress RemoteAddress => IPAddress.Loopback;

    /// <summary>It has been closed at either end, although its reader may not have noticed yet.</summary>
    public virtual bool IsGone => false;

    /// <summary>Belongs to the lobby's thread.</summary>
    public Session? Session { get; set; }

    /// <summary>The link has served its purpose: its requests are ignored, and it is closed unless the client does that soon.</summary>
    public bool IsRetired { get; private set; }

    /// <summary>Of a link with a session: the time since its last request. A client in play pings every few seconds.</summary>
    public TimeSpan Silence => Clock.GetElapsedTime(_since);

    public bool IsOverdue => Silence > (IsRetired ? TimeToLeave : Session switch
    {
        null => TimeToLogIn,
        { Player: null } => LongestSilence,
        _ => _pings ? LongestSilenceInPlay : LongestLoad,
    });

    protected LocalServer Server => server;

    private TimeProvider Clock => server.Options.Clock;

    /// <summary>From any thread, like <see cref="SendBodies"/> and <see cref="Close"/>.</summary>
    public abstract void Send(object record);

    /// <summary>Plain bodies that were encoded once for many links; they leave in one write.</summary>
    public abstract void SendBodies(ReadOnlySpan<byte[]> bodies);

    public abstract void Close();

    public void Retire()
    {
        (IsRetired, Session) = (true, null);
        _since = Clock.GetTimestamp();
    }

    protected static Type? RequestTypeOf(int code) => MessageCatalog.TypeOf(code) is { Name: ['C', '2', 'S', ..] } type ? type : null;

    protected void Welcome(ServerType type, int key) =>
        Send(new S2C_WelcomeConnect { serverType = (int)type, key = key, isDebug = server.Options.IsDebug ? 1 : 0 });

    /// <summary>The next request of this link must wait for the task.</summary>
    protected Task HandleAsync(ILinkService service, object? request)
    {
        if (request is null)
        {
            return Task.CompletedTask;
        }

        server.Switches.NoteReceived(request);
        if (Session is not null)
        {
            _since = Clock.GetTimestamp();
        }

        switch (request)
        {
            case C2S_Ping when server.Switches.SwallowPongs:
                return Task.CompletedTask;
            case C2S_Ping:
                _pings = true;
                Send(new S2C_Pong { serverTime = Clock.GetUtcNow().ToUnixTimeMilliseconds() });
                return Task.CompletedTask;
            default:
                return server.Lobby.RunAsync(() => IsRetired ? Task.CompletedTask : service.HandleAsync(this, request));
        }
    }
}
