using System.Net;
using System.Net.Sockets;
using Net.Message;
using SimpleNetwork;

namespace Server;

/// <summary>One client's connection. Any thread may send on it or close it; pings are answered here, not in the lobby.</summary>
internal sealed class Link : ICodecOwner
{
    private const int ReadSize = 4096;

    // No request is longer, so a link costs little memory whatever its peer claims.
    private const int LongestBody = ProtoBufPackageParser.COMPRESS_LEN;

    private static readonly TimeSpan TimeToLogIn = TimeSpan.FromMinutes(2);

    // A client sends nothing while its player chooses a character.
    private static readonly TimeSpan LongestSilence = TimeSpan.FromHours(1);

    // A client that loses its link before it has left play dials again by itself.
    private static readonly TimeSpan TimeToLeave = TimeSpan.FromSeconds(10);

    private readonly Socket _socket;
    private readonly LocalServer _server;
    private readonly ProtoBufPackageParser _codec;
    private readonly Outbox _outbox;
    private long _since;
    private volatile bool _isDamaged;

    public Link(Socket socket, LocalServer server)
    {
        (_socket, _server) = (socket, server);
        socket.NoDelay = true;
        LocalAddress = ((IPEndPoint)socket.LocalEndPoint!).Address;
        _codec = new(this, LongestBody + ProtoBufPackageParser.MIN_PKG_LEN + ReadSize) { LongestPlainBody = LongestBody };
        _outbox = new Outbox(socket, _codec, server.Switches);
        _since = Clock.GetTimestamp();
    }

    /// <summary>The address under which the client has reached this machine.</summary>
    public IPAddress LocalAddress { get; }

    /// <summary>Belongs to the lobby's thread.</summary>
    public Session? Session { get; set; }

    /// <summary>The link has served its purpose: its requests are ignored, and it is closed unless the client does that soon.</summary>
    public bool IsRetired { get; private set; }

    public bool IsOverdue => Clock.GetElapsedTime(_since) > (IsRetired ? TimeToLeave : Session is null ? TimeToLogIn : LongestSilence);

    private TimeProvider Clock => _server.Options.Clock;

    public void Send(object record) => _outbox.Add(record);

    /// <summary>Plain bodies that were encoded once for many links; they leave in one write.</summary>
    public void SendBodies(ReadOnlySpan<byte[]> bodies) => _outbox.AddBodies(bodies);

    public void Retire()
    {
        (IsRetired, Session) = (true, null);
        _since = Clock.GetTimestamp();
    }

    public void Close() => _socket.Dispose();

    public async Task ServeAsync(ServerType type, ILinkService service)
    {
        try
        {
            Welcome(type);
            await ReadAsync(service).ConfigureAwait(false);
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // One of the ordinary ways for a link to end.
        }
        catch (Exception fault)
        {
            _server.Options.Report($"A link was closed after a fault: {fault}");
        }

        Close();
        await _server.Lobby.RunAsync(() => service.OnClosed(this)).ConfigureAwait(false);
    }

    Type? ICodecOwner.RecordTypeOf(int code) => MessageCatalog.TypeOf(code) is { Name: ['C', '2', 'S', ..] } type ? type : null;

    void ICodecOwner.OnDecodeFault(Exception fault) => _isDamaged = true;

    private void Welcome(ServerType type)
    {
        int key = ProtoBufPackageParser.NewKey();
        Send(new S2C_WelcomeConnect { serverType = (int)type, key = key, isDebug = _server.Options.IsDebug ? 1 : 0 });

        // The client switches its key on a frame or more later; keyed bytes before that would fail its checksum.
        _outbox.IsHeld = true;
        _codec.OfferKey(key);
    }

    private async Task ReadAsync(ILinkService service)
    {
        var chunk = new byte[ReadSize];
        List<NetMessage> received = [];
        while (!_isDamaged && await _socket.ReceiveAsync(chunk.AsMemory()).ConfigureAwait(false) is > 0 and int count)
        {
            received.Clear();
            _codec.Decode(chunk.AsSpan(0, count), received);
            _outbox.IsHeld = _codec.AwaitsFirstKeyedPacket;
            foreach (var packet in received)
            {
                await HandleAsync(service, packet.Content).ConfigureAwait(false);
            }
        }
    }

    private Task HandleAsync(ILinkService service, object? request)
    {
        if (request is null)
        {
            return Task.CompletedTask;
        }

        _server.Switches.NoteReceived(request);
        if (Session is not null)
        {
            _since = Clock.GetTimestamp();
        }

        switch (request)
        {
            case C2S_Ping when _server.Switches.SwallowPongs:
                return Task.CompletedTask;
            case C2S_Ping:
                Send(new S2C_Pong { serverTime = Clock.GetUtcNow().ToUnixTimeMilliseconds() });
                return Task.CompletedTask;
            default:
                return _server.Lobby.RunAsync(() => IsRetired ? Task.CompletedTask : service.HandleAsync(this, request));
        }
    }
}
