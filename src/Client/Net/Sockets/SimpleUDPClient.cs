/*
 * Wraps one UDP socket: it is bound on construction, aimed at the server by Connect and released
 * by Slose. A failed Connect is raised as an event, while a failed Send throws.
 */
using System.Net.Sockets;

namespace SimpleNetwork;

/// <summary>Sends datagrams to one server and never receives.</summary>
public sealed class SimpleUDPClient(string address, int port, int localPort = SimpleUDPClient.LocalPort)
{
    public const int LocalPort = 8080;

    /// <summary>
    /// Binds at once, so a local port already in use makes the constructor throw before a handler
    /// can be attached.
    /// </summary>
    private readonly UdpClient _udpClient = new(localPort);

    public event EventHandler<DisconnectedEventArgs>? OnDisconnected;

    public event EventHandler<ExceptionOccurredEventArgs>? OnExceptionOccurred;

    public void Connect()
    {
        try
        {
            _udpClient.Connect(address, port);
        }
        catch (Exception fault)
        {
            OnExceptionOccurred?.Invoke(this, new ExceptionOccurredEventArgs(address, port, fault));
        }
    }

    /// <summary>Blocks; an error goes to the caller.</summary>
    public void Send(byte[] data) => _udpClient.Send(data);

    public void Slose()
    {
        _udpClient.Close();
        OnDisconnected?.Invoke(this, new DisconnectedEventArgs(address, port));
    }
}
