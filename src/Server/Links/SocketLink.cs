using System.Net;
using System.Net.Sockets;
using Net.Message;
using SimpleNetwork;

namespace Server;

/// <summary>A link over TCP. It reads and decodes on the runtime's I/O threads.</summary>
internal sealed class SocketLink : Link, ICodecOwner
{
    private const int ReadSize = 4096;

    // No request is longer, so a link costs little memory whatever its peer claims.
    private const int LongestBody = ProtoBufPackageParser.COMPRESS_LEN;

    private readonly Socket _socket;
    private readonly ProtoBufPackageParser _codec;
    private readonly Outbox _outbox;
    private readonly ByteBudget _budget = new();
    private volatile bool _isDamaged;

    public SocketLink(Socket socket, LocalServer server) : base(server)
    {
        _socket = socket;
        socket.NoDelay = true;
        LocalAddress = ((IPEndPoint)socket.LocalEndPoint!).Address;
        RemoteAddress = ((IPEndPoint)socket.RemoteEndPoint!).Address;
        _codec = new(this, LongestBody + ProtoBufPackageParser.MIN_PKG_LEN + ReadSize) { LongestPlainBody = LongestBody };
        _outbox = new Outbox(socket, _codec, server.Switches);
    }

    public override IPAddress LocalAddress { get; }

    public override IPAddress RemoteAddress { get; }

    /// <summary>It has asked to be let in, which an idle link never does.</summary>
    public bool HasSpoken { get; private set; }

    public override bool IsGone
    {
        get
        {
            try
            {
                return _socket.Poll(0, SelectMode.SelectRead) && _socket.Available == 0;
            }
            catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
            {
                return true;
            }
        }
    }

    public override void Send(object record) => _outbox.Add(record);

    public override void SendBodies(ReadOnlySpan<byte[]> bodies) => _outbox.AddBodies(bodies);

    public override void Close() => _socket.Dispose();

    public async Task ServeAsync(ServerType type, ILinkService service)
    {
        try
        {
            OfferKey(type);
            await ReadAsync(service).ConfigureAwait(false);
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // One of the ordinary ways for a link to end.
        }
        catch (Exception fault)
        {
            Server.Options.Report($"A link was closed after a fault: {fault}");
        }

        Close();
        await Server.Lobby.RunAsync(() => service.OnClosed(this)).ConfigureAwait(false);
    }

    Type? ICodecOwner.RecordTypeOf(int code) => RequestTypeOf(code);

    void ICodecOwner.OnDecodeFault(Exception fault)
    {
        _isDamaged = true;

        // No bytes of a client's can cause these: code could not be loaded, or memory has run out.
        if (fault.GetBaseException() is FileNotFoundException or FileLoadException or OutOfMemoryException || fault is TypeInitializationException)
        {
            Server.Options.Report($"A request could not be decoded through a fault of the server: {fault}");
        }
    }

    private void OfferKey(ServerType type)
    {
        int key = ProtoBufPackageParser.NewKey();
        Welcome(type, key);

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
            // One that was sent away may still have had steps on their way, and is closed soon in any case.
            if (Session is null && !IsRetired && !_budget.AllowsStranger(count))
            {
                return;
            }

            received.Clear();
            _codec.Decode(chunk.AsSpan(0, count), received);
            _outbox.IsHeld = _codec.AwaitsFirstKeyedPacket;
            foreach (var packet in received)
            {
                HasSpoken |= packet.Content is C2S_ConnectGateway;
                await HandleAsync(service, packet.Content).ConfigureAwait(false);
            }

            // A socket that always has more never lets go of its thread by itself.
            if (count == chunk.Length)
            {
                await Task.Yield();
            }

            await _budget.Spend(count, isRetired: IsRetired).ConfigureAwait(false);
        }
    }
}
