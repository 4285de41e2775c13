using Net.Message;

namespace Framwork.Patterns;

/// <summary>A model that exchanges messages with the game server.</summary>
public class BaseProxy : Proxy
{
    public new const string NAME = "BaseProxy";

    private readonly Dictionary<int, Type> _recordTypes = [];

    public BaseProxy(string name = NAME) : base(name) => InitMsgCodeToProtoMap();

    /// <summary>The codes that this proxy receives, each with the class of its record.</summary>
    public IReadOnlyDictionary<int, Type> MsgCodeToProtoDict => _recordTypes;

    /// <summary>Kept once it is found: the transport's proxies are never removed.</summary>
    public NetProxy? NetProxy => field ??= ProxyUtil.NetProxy;

    public UDPNetProxy? UDPNetProxy => field ??= ProxyUtil.UDPNetProxy;

    public NetProxy? NetProxyForLua => NetProxy;

    public UDPNetProxy? UDPNetProxyForLua => UDPNetProxy;

    /// <summary>The request is sent, held back, or without a link dropped. A level test sends nothing.</summary>
    public void SendPocket(NetMessage message)
    {
        if (!GameToolUtil.GameToolMode)
        {
            NetProxy?.SendMessage(message);
        }
    }

    public void SendPocketForLua(NetMessage message) => NetProxyForLua?.SendMessageForLua(message);

    public void SendUDPPocket(NetMessage message) => UDPNetProxy?.sendMessage(message);

    /// <summary>On the main thread, for each received message of a registered code.</summary>
    public virtual void HandleMessage(int msgCode, object? msgData)
    {
    }

    public void RegisterProto(int msgCode, Type recordType)
    {
        if (!_recordTypes.TryAdd(msgCode, recordType))
        {
            LogManager.LogAlert($"Msg({msgCode}) has already registered.", "BaseProxy.RegisterProto");
        }
    }

    /// <summary>One <see cref="RegisterProto"/> for each received message. It runs before the subclass' own constructor.</summary>
    protected virtual void InitMsgCodeToProtoMap()
    {
    }

    /// <summary>Hands the record to its handler, or logs that it is missing.</summary>
    protected static void Handle<T>(object? msgData, Action<T> handler)
    {
        if (msgData is T record)
        {
            handler(record);
        }
        else
        {
            LogManager.LogError("msgData is null.");
        }
    }

    /// <summary>A line of the traffic trace, in debug mode only.</summary>
    protected static void Trace(string text, string tag = "")
    {
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogDebug(text, tag);
        }
    }
}
