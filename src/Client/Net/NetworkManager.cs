using System.Buffers.Binary;
using Net.Message;
using ProtoBuf;

namespace LuaLayer;

/// <summary>Hands received messages to the models and the scripts once a frame, and is the scripts' way to the network.</summary>
[Exported]
public sealed partial class NetworkManager : Manager
{
    private const string ScriptModule = "Network";

    // Far more than an honest server has to say; a flood must not hold up the picture.
    private const int MostInAFrame = 10_000;

    private NetProxy? NetProxy => field ??= ProxyUtil.NetProxy;

    private UDPNetProxy? UDPNetProxy => field ??= ProxyUtil.UDPNetProxy;

    /// <inheritdoc cref="NetProxy.HasFailed"/>
    public bool ConnectHasFailed => NetProxy?.HasFailed == true;

    public static byte[] SetMessage<T>(T obj)
    {
        using var stream = new MemoryStream();
        Serializer.Serialize(stream, obj);
        return stream.ToArray();
    }

    public static T GetMessage<T>(ByteBuffer buffer) => GetMessage<T>(buffer.ReadBytes());

    public static T GetMessage<T>(byte[] data) => Serializer.Deserialize<T>(new ReadOnlyMemory<byte>(data));

    /// <summary>The scripts are running.</summary>
    public void Init() => Util.CallLuaMethod(ScriptModule, "Start");

    public void Unload() => Util.CallLuaMethod(ScriptModule, "Unload");

    public void ConnectNet(int serverType, string gatewayHost, int gatewayPort) =>
        NetProxy?.Connect((ServerType)serverType, gatewayHost, gatewayPort);

    public void ConnectUDPNet(int serverType, string gatewayHost, int gatewayPort) =>
        UDPNetProxy?.Connect((ServerType)serverType, gatewayHost, gatewayPort);

    public void CloseNet() => NetProxy?.Close();

    /// <summary>The script has written its encoded record into the buffer with one <see cref="ByteBuffer.WriteBuffer"/>.</summary>
    public void SendMessage(short msgCode, ByteBuffer buffer)
    {
        byte[] record = new ByteBuffer(buffer.ToBytes()).ReadBytes();
        NetProxy?.SendMessageForLua(new NetMessage(msgCode, new MemoryStream(record)));
    }

    public void EnableCrypt(int key) => NetProxy?.EnableCrypt(key);

    public void SetServerDebug(bool isDebug) => NetProxy?.IsDebug = isDebug;

    /// <summary>Gives the scripts the bytes of a record, to be read with one <see cref="ByteBuffer.ReadBuffer"/>.</summary>
    public void HandleMessage(short msgCode, byte[] data)
    {
        // Framed by hand: this runs for every step of every player in sight.
        byte[] framed = new byte[sizeof(int) + data.Length];
        BinaryPrimitives.WriteInt32LittleEndian(framed, data.Length);
        data.CopyTo(framed, sizeof(int));
        Util.CallLuaMethod(ScriptModule, "HandleMessage", msgCode, new ByteBuffer(framed));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        NetProxy?.onServerConnected += (_, server) =>
            LogLink(server, "-->与登录服务器[{0}:{1}]连接成功!!!", "-->与网关服务器[{0}:{1}]连接成功!!!", "ServerConnected");
        NetProxy?.onServerDisconnected += (_, server) =>
            LogLink(server, "-->与登录服务器[{0}:{1}]断开连接!!!", "-->与网关服务器[{0}:{1}]断开连接!!!");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        NetProxy?.OnUpdate();
        var queue = NetMessageQueue.Instance;
        if (queue.Count == 0)
        {
            NetProxy?.CheckNetwork();
        }

        for (int handled = 0; handled < MostInAFrame && queue.Count > 0; handled++)
        {
            Dispatch(queue.DeQueue());
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CloseNet();
        if (AppFacade.Instance.HasProxy(UDPNetProxy.NAME))
        {
            UDPNetProxy?.Close();
        }

        LogManager.LogDebug("~NetworkManager was destroy", "OnDestroy");
    }

    private static void LogLink(ServerConnectedEventArgs server, string forLogin, string forGateway, string tag = "")
    {
        if (server.ServerType is ServerType.LOGIN_TYPE or ServerType.GATEWAY_TYPE)
        {
            string text = server.ServerType == ServerType.LOGIN_TYPE ? forLogin : forGateway;
            LogManager.LogDebug(string.Format(text, server.ServerAddr, server.ServerPort), tag);
        }
    }

    // A model that fails keeps the message neither from the scripts nor the next one from its own model.
    private void Dispatch(NetMessage received)
    {
        if (received.Content is not null && MsgCodeMap.Instance.GetProxyNameByMsgCode(received.Code) is { } name
            && AppFacade.Instance.RetrieveProxy(name) is BaseProxy model)
        {
            Guard.Run(name, model, received, static (model, received) => model.HandleMessage(received.Code, received.Content));
        }

        if (received.LuaContent is byte[] record)
        {
            HandleMessage(received.Code, record);
        }
    }
}
