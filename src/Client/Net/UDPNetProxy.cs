using Net.Message;

namespace Client.Net;

/// <summary>Sends requests as datagrams in the packet format, while the TCP session stands. It has a stream key of its own.</summary>
public sealed class UDPNetProxy() : Proxy(NAME)
{
    public new const string NAME = "UDPNetProxy";

    // Only the encoder is used.
    private readonly ProtoBufPackageParser _parser = new(MsgCodeMap.Instance, ProtoBufPackageParser.MIN_PKG_LEN);
    private SimpleUDPClient? _netClient;

    public bool Connected => _netClient is not null && NetProxy is { Connected: true };

    /// <summary>Tests let the system choose.</summary>
    internal int LocalPort { get; set; } = SimpleUDPClient.LocalPort;

    private NetProxy? NetProxy => field ??= ProxyUtil.NetProxy;

    public void Connect(ServerType serverType, string address, int port)
    {
        Close();
        _parser.DisableCrypt();
        _netClient = new SimpleUDPClient(address, port, LocalPort);
        _netClient.OnExceptionOccurred += (_, e) => Log.Information($"TCP server {e} exception occurred, {e.Exception.Message}.");
        _netClient.Connect();
    }

    public void EnableCrypt(int key) => _parser.EnableCrypt(key);

    public void sendMessage(NetMessage netMsg)
    {
        if (Connected)
        {
            SendMsg(netMsg);
        }
    }

    public void SendMsg(NetMessage netMsg)
    {
        byte[] packet = _parser.Encode(netMsg);
        _netClient?.Send(packet);
        NetMsgRecorder.GetInstance().RecordIfStarted(packet);
    }

    internal void Close()
    {
        _netClient?.Slose();
        _netClient = null;
    }
}
