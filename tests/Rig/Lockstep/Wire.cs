/*
 * Joins a client's end to a listener of the server through two queues of timed packets. What the
 * client sends waits until DeliverToServer decodes it and hands the requests to the listener's
 * service. What the server sends is encoded, held back while the key is being agreed, and raised
 * as Received by DeliverToClient. LockstepServer.Exchange calls the first before the server's tick
 * and the second after it, so nothing moves between steps.
 */
using System.Net;
using Net.Message;
using Server;

namespace Fixtures;

/// <summary>A connection in memory, which is also the server's link. It carries the real packets, and only when the test steps.</summary>
internal sealed class Wire : Link, ICodecOwner
{
    private readonly Listener _listener;
    private readonly ProtoBufPackageParser _codec;
    private readonly Queue<(long Due, byte[] Bytes)> _up = new();
    private readonly Queue<(long Due, byte[] Bytes)> _down = new();
    private readonly Queue<byte[]> _held = new();
    private readonly List<NetMessage> _decoded = [];
    private readonly Queue<object?> _requests = new();
    private Task _handling = Task.CompletedTask;
    private bool _isEndKnown;

    public Wire(LocalServer server, Listener listener) : base(server)
    {
        _listener = listener;
        _codec = new(this, capacity: 256 * 1024);
        int key = ProtoBufPackageParser.NewKey();
        Welcome(listener.Type, key);
        // The client learns the key from the welcome, so that goes out before the key is offered.
        _codec.OfferKey(key);
    }

    /// <summary>At the client's end.</summary>
    public event Action<byte[]>? Received;

    public event Action? Ended;

    /// <summary>Each way.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>Whatever is sent either way is lost, and neither end is told, nor when the other gives up.</summary>
    public bool IsSilent { get; set; }

    public bool IsOpen { get; private set; } = true;

    public override IPAddress LocalAddress => IPAddress.Loopback;

    private long Now => Server.Options.Clock.GetTimestamp();

    public void SendFromClient(byte[] packet) => Put(_up, packet);

    public override void Send(object record) => SendBodies([Broadcaster.Encode(record)]);

    public override void SendBodies(ReadOnlySpan<byte[]> bodies)
    {
        foreach (byte[] body in bodies)
        {
            _held.Enqueue(_codec.EncodeImpl(body));
        }

        ReleaseHeld();
    }

    /// <summary>What is under way is lost.</summary>
    public override void Close() => IsOpen = false;

    public void DeliverToServer()
    {
        while (TakeDue(_up) is { } bytes)
        {
            _decoded.Clear();
            _codec.Decode(bytes, _decoded);
            _decoded.ForEach(packet => _requests.Enqueue(packet.Content));
            // The packet just decoded may be the first keyed one, which frees the answers held so
            // far.
            ReleaseHeld();
        }

        // Requests are handled one at a time and in order: while one is unfinished, the rest wait
        // for a later step.
        while (_handling.IsCompleted && _requests.TryDequeue(out object? request))
        {
            // The task is complete, so this doesn't block; it throws the fault of the request
            // before, which would be lost with the next assignment.
            _handling.GetAwaiter().GetResult();
            _handling = HandleAsync(_listener.Service, request);
        }

        if (_handling.IsFaulted)
        {
            _handling.GetAwaiter().GetResult();
        }
    }

    /// <returns>False when both ends know that it has ended.</returns>
    public bool DeliverToClient()
    {
        while (TakeDue(_down) is { } bytes)
        {
            Received?.Invoke(bytes);
        }

        if (!IsOpen && !_isEndKnown)
        {
            // Set before the service is told, so that OnClosed runs once per wire. A silent wire
            // tells the service too, but not the client.
            _isEndKnown = true;
            Server.Lobby.RunAsync(() => _listener.Service.OnClosed(this)).Wait();
            if (!IsSilent)
            {
                Ended?.Invoke();
            }
        }

        return IsOpen;
    }

    Type? ICodecOwner.RecordTypeOf(int code) => RequestTypeOf(code);

    void ICodecOwner.OnDecodeFault(Exception fault) => throw fault;

    private void ReleaseHeld()
    {
        while (!_codec.AwaitsFirstKeyedPacket && _held.TryDequeue(out byte[]? packet))
        {
            Put(_down, packet);
        }
    }

    private void Put(Queue<(long, byte[])> way, byte[] packet)
    {
        if (!IsSilent)
        {
            // Ticks are added to the timestamp as they are, so the clock has to count in units of
            // 100 ns.
            way.Enqueue((Now + Delay.Ticks, packet));
        }
    }

    /// <summary>
    /// Only the head of the queue is looked at, so a packet sent later with a shorter delay can't
    /// overtake. Once the wire is closed nothing more comes out.
    /// </summary>
    private byte[]? TakeDue(Queue<(long Due, byte[] Bytes)> way) =>
        IsOpen && way.TryPeek(out var first) && first.Due <= Now ? way.Dequeue().Bytes : null;
}
