/*
 * Plays a network client over an in-memory wire: Connect dials and subscribes, the wire's events
 * are passed on as the client's, and a held wire means connected.
 */
using System.Net.Sockets;
using SimpleNetwork;

namespace Fixtures;

/// <summary>The real client's end of a <see cref="Wire"/>, in place of its socket.</summary>
internal sealed class WireClient(Func<Wire?> dial, string address, int port) : INetClient
{
    private Wire? _wire;

    public event EventHandler<ConnectedEventArgs>? OnConnected;

    public event EventHandler<DisconnectedEventArgs>? OnDisconnected;

    public event EventHandler<ExceptionOccurredEventArgs>? OnExceptionOccurred;

    public event EventHandler<DataReceivedEventArgs<byte[]>>? OnDataReceived;

    public bool Connected => _wire is not null;

    public void Connect()
    {
        if (dial() is not { } wire)
        {
            // A refused dial is reported through the event, not thrown, and leaves _wire as it
            // was.
            OnExceptionOccurred?.Invoke(this, new(address, port, new SocketException((int)SocketError.ConnectionRefused)));
            return;
        }

        _wire = wire;
        wire.Received += bytes => OnDataReceived?.Invoke(this, new(null!, bytes));
        wire.Ended += Close;
        OnConnected?.Invoke(this, new(address, port));
    }

    /// <summary>
    /// Without a wire the bytes are dropped silently; null goes out as an empty array.
    /// </summary>
    public void Send(byte[]? data) => _wire?.SendFromClient(data ?? []);

    public void Close()
    {
        if (_wire is { } wire)
        {
            // Cleared before closing, so if that raises Ended, the nested Close finds null and
            // OnDisconnected comes once.
            _wire = null;
            wire.Close();
            OnDisconnected?.Invoke(this, new(address, port));
        }
    }
}
