using Message;
using Net.Message;

namespace Client.Net;

/// <summary>The client's one TCP session, first with the login server and then with the gateway.</summary>
public sealed partial class NetProxy() : Proxy(NAME)
{
    public new const string NAME = "NetProxy";

    private readonly ProtoBufPackageParser _parser = new(MsgCodeMap.Instance);
    private readonly NetMessageQueue _received = NetMessageQueue.Instance;
    private readonly KeepAlive _keepAlive = new();

    // Held while a chunk is decoded, so that the last read of an old socket cannot run into the stream of a new one.
    private readonly Lock _receiving = new();
    private INetClient? _netClient;
    private ServerType _serverType;
    private bool _isDebug;
    private volatile object? _failedClient;

    /// <summary>May be raised on a socket's thread.</summary>
    public event EventHandler<ServerConnectedEventArgs>? onServerConnected;

    /// <inheritdoc cref="onServerConnected"/>
    public event EventHandler<ServerConnectedEventArgs>? onServerDisconnected;

    public string RemoteAddress { get; private set; } = "127.0.0.1";

    public int RemotePort { get; private set; } = 8080;

    public bool Connected => _netClient is { Connected: true };

    /// <summary>The last <see cref="Connect"/> has ended in an error, so there is no use in waiting for it.</summary>
    public bool HasFailed => _netClient is { Connected: false } client && client == _failedClient;

    /// <summary>The server may be standing at a breakpoint: unanswered pings do not close the link.</summary>
    public bool IsDebug
    {
        set
        {
            _isDebug = value;
            LogManager.LogDebug(value ? "服务器处于Debug模式。" : "服务器不处于Debug模式。", "NetProxy.IsDebug");
        }
    }

    /// <summary>Starts afresh in any state; only the held-back requests stay.</summary>
    public void Connect(ServerType serverType, string address, int port)
    {
        Close();
        (_serverType, RemoteAddress, RemotePort) = (serverType, address, port);
        _keepAlive.Reset();
        _parser.DisableCrypt();

        var server = new ServerConnectedEventArgs(serverType, address, port);
        _netClient = Services.Get<Dialer>().Create(address, port);
        _netClient.OnExceptionOccurred += OnExceptionOccurred;
        _netClient.OnConnected += (_, _) => OnConnected(server);
        _netClient.OnDisconnected += (_, _) => OnDisconnected(server);
        _netClient.OnDataReceived += OnMessageReceived;
        _netClient.Connect();
        AppFacade.Instance.SendNotification(NotiConst.DEVICE_INFO, address, "InitPing");
    }

    public void Close()
    {
        if (_netClient is not { } client)
        {
            return;
        }

        lock (_receiving)
        {
            _netClient = null;
            _parser.DisableCrypt();
            _parser.ClearDataPackage();

            // Handled late, an old welcome would put its key on the next link, and the end of old data would start play without one.
            _received.Clear();
        }

        client.Close();
    }

    /// <summary>Dials the last server again, unless the link stands.</summary>
    public void TryReconnect()
    {
        if (!Connected)
        {
            Connect(_serverType, RemoteAddress, RemotePort);
        }
    }

    public void EnableCrypt(int key) => _parser.EnableCrypt(key);

    private void OnExceptionOccurred(object? sender, ExceptionOccurredEventArgs e)
    {
        LogManager.LogError($"TCP server {e} exception occurred, {e.Exception.Message} --> {e.Exception.StackTrace}");
        _failedClient = sender;
    }

    private void OnConnected(ServerConnectedEventArgs server)
    {
        LogManager.Log($"Socket连接成功。 address:{server.ServerAddr} port:{server.ServerPort}", "NetProxy.OnConnected");
        onServerConnected?.Invoke(this, server);
    }

    private void OnDisconnected(ServerConnectedEventArgs server)
    {
        LogManager.Log("成功关闭Socket连接。");
        onServerDisconnected?.Invoke(this, server);
    }

    private void OnMessageReceived(object? sender, DataReceivedEventArgs<byte[]> e)
    {
        lock (_receiving)
        {
            if (sender == _netClient)
            {
                List<NetMessage> messages = [];
                _parser.Decode(e.Data, messages);
                messages.ForEach(Accept);
            }
        }
    }

    private void Accept(NetMessage received)
    {
        if (received.Code == MessageCode.S2C_Pong)
        {
            _keepAlive.OnPong();
        }
        else
        {
            _received.EnQueue(received);
        }
    }
}
