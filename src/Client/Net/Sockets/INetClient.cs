namespace SimpleNetwork;

/// <summary>One connection that moves raw bytes.</summary>
public interface INetClient
{
    event EventHandler<ConnectedEventArgs>? OnConnected;

    event EventHandler<DisconnectedEventArgs>? OnDisconnected;

    event EventHandler<ExceptionOccurredEventArgs>? OnExceptionOccurred;

    event EventHandler<DataReceivedEventArgs<byte[]>>? OnDataReceived;

    bool Connected { get; }

    void Connect();

    void Send(byte[]? data);

    void Close();
}

/// <summary>Makes the client's connections. A test in lockstep sets a subclass as the service.</summary>
public class Dialer
{
    public virtual INetClient Create(string address, int port) => new SimpleAsynClient(address, port);
}
