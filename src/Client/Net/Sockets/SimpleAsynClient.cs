using System.Net.Sockets;

namespace SimpleNetwork;

/// <summary>
/// One TCP connection that moves raw bytes. It is driven from the main thread and raises its events on the runtime's
/// I/O threads, except the disconnect event of an explicit <see cref="Close"/>. A closed client is not used again.
/// </summary>
public sealed class SimpleAsynClient(string address, int port) : INetClient, IDisposable
{
    private const int ReceiveSize = 65535;
    private const int SendSize = 16384;
    private const int TimeoutMilliseconds = 500;

    private readonly byte[] _recvBuf = new byte[ReceiveSize];
    private readonly Lock _replacing = new();
    private volatile TcpClient? _tcpClient;
    private volatile bool _closed;
    private string? _retryAddress;
    private Task _lastWrite = Task.CompletedTask;

    public event EventHandler<ConnectedEventArgs>? OnConnected;

    public event EventHandler<DisconnectedEventArgs>? OnDisconnected;

    public event EventHandler<ExceptionOccurredEventArgs>? OnExceptionOccurred;

    /// <summary>The next read starts only when the handler has returned.</summary>
    public event EventHandler<DataReceivedEventArgs<byte[]>>? OnDataReceived;

    public bool Connected => !_closed && _tcpClient is { Connected: true };

    /// <summary>Returns at once. After a failure over IPv4 there is one more attempt, over IPv6.</summary>
    public void Connect() => _ = RunAsync();

    /// <summary>Returns at once; the arrays reach the wire in the order of the calls, on which the stream key depends.</summary>
    public void Send(byte[]? data)
    {
        if (data is not null && Connected)
        {
            _lastWrite = WriteAfterAsync(_lastWrite, _tcpClient!, data);
        }
    }

    public void Close()
    {
        lock (_replacing)
        {
            if (_tcpClient is null)
            {
                return;
            }

            _closed = true;
            _tcpClient.Dispose();
        }

        Raise(OnDisconnected, new DisconnectedEventArgs(address, port));
    }

    public void Dispose()
    {
        Close();
        _tcpClient = null;
    }

    private async Task RunAsync()
    {
        try
        {
            var tcp = await DialAsync().ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
            Raise(OnConnected, new ConnectedEventArgs(address, port));
            while (await ReadAsync(tcp).ConfigureAwait(false) is > 0 and int count)
            {
                Raise(OnDataReceived, new DataReceivedEventArgs<byte[]>(tcp, _recvBuf[..count]));
            }

            if (!_closed)
            {
                Close();
            }
        }
        catch (Exception fault)
        {
            ReportUnlessClosed(fault);
        }
    }

    private async Task<TcpClient> DialAsync()
    {
        bool isIpv6 = NetworkUtility.isIPv6(address);
        try
        {
            return await DialAsync(isIpv6 ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork, address).ConfigureAwait(false);
        }
        catch (SocketException) when (!isIpv6 && !NetworkUtility.IsLoopback(address))
        {
            // Some networks reach IPv4 servers only through NAT64. No gateway leads back to this machine's loopback.
            _retryAddress = NetworkUtility.mapToIPv6(address) ?? address;
            return await DialAsync(AddressFamily.InterNetworkV6, _retryAddress).ConfigureAwait(false);
        }
    }

    private async Task<TcpClient> DialAsync(AddressFamily family, string host)
    {
        TcpClient tcp;
        lock (_replacing)
        {
            ObjectDisposedException.ThrowIf(_closed, this);
            _tcpClient?.Dispose();
            _tcpClient = tcp = new TcpClient(family)
            {
                ReceiveTimeout = TimeoutMilliseconds,
                ReceiveBufferSize = ReceiveSize,
                NoDelay = true,
                SendTimeout = TimeoutMilliseconds,
                SendBufferSize = SendSize,
            };
        }

        await tcp.ConnectAsync(host, port).ConfigureAwait(false);
        return tcp;
    }

    /// <summary>0 when the link has ended, however it did.</summary>
    private async ValueTask<int> ReadAsync(TcpClient tcp)
    {
        try
        {
            return await tcp.GetStream().ReadAsync(_recvBuf).ConfigureAwait(false);
        }
        catch (Exception fault) when (fault is IOException or InvalidOperationException)
        {
            return 0;
        }
    }

    private async Task WriteAfterAsync(Task previous, TcpClient tcp, byte[] data)
    {
        await previous.ConfigureAwait(false);
        try
        {
            await tcp.GetStream().WriteAsync(data).ConfigureAwait(false);
        }
        catch (Exception fault)
        {
            ReportUnlessClosed(fault);
        }
    }

    private void Raise<T>(EventHandler<T>? handlers, T arguments)
    {
        try
        {
            handlers?.Invoke(this, arguments);
        }
        catch (Exception fault)
        {
            Report(fault);
        }
    }

    // Closing aborts whatever is under way, and that is no news.
    private void ReportUnlessClosed(Exception fault)
    {
        if (!_closed)
        {
            Report(fault);
        }
    }

    private void Report(Exception fault) =>
        OnExceptionOccurred?.Invoke(this, new ExceptionOccurredEventArgs(_retryAddress ?? address, port, fault));
}
