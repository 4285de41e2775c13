/*
 * Carries the data of the connection events; those about an endpoint share a base for address and
 * port, the others derive from EventArgs directly.
 */
using System.Net.Sockets;

namespace SimpleNetwork;

public abstract class EndPointEventArgs(string address, int port) : EventArgs
{
    public string Address { get; } = address;

    public int Port { get; } = port;

    /// <summary>
    /// The invariant culture formats the port, so a host "game" with port 80 gives "game:80" under
    /// any locale.
    /// </summary>
    public override string ToString() => FormattableString.Invariant($"{Address}:{Port}");
}

public sealed class ConnectedEventArgs(string address, int port) : EndPointEventArgs(address, port);

public sealed class DisconnectedEventArgs(string address, int port) : EndPointEventArgs(address, port);

/// <summary>
/// After SimpleAsynClient has fallen back to IPv6, the address here is the one it retried, not the
/// one it was given.
/// </summary>
public sealed class ExceptionOccurredEventArgs(string address, int port, Exception exception) : EndPointEventArgs(address, port)
{
    public Exception Exception { get; } = exception;
}

public sealed class DataReceivedEventArgs<T>(TcpClient tcpClient, T data) : EventArgs
{
    public TcpClient TcpClient { get; } = tcpClient;

    public T Data { get; } = data;
}

public sealed class ServerConnectedEventArgs(ServerType serverType, string serverAddr, int serverPort) : EventArgs
{
    public ServerType ServerType { get; } = serverType;

    public string ServerAddr { get; } = serverAddr;

    public int ServerPort { get; } = serverPort;
}
