/*
 * Maps a message code to the proxy that handles it and the class its content decodes to. Proxies
 * register their codes, the parser holds the map as its ICodecOwner, and NetworkManager asks for
 * the proxy's name when it dispatches.
 */
using System.Collections.Concurrent;

namespace Net.Message;

/// <summary>Which model receives a code, and as which class. The first model to claim a code keeps it.</summary>
public sealed class MsgCodeMap : Singleton<MsgCodeMap>, ICodecOwner
{
    private readonly ConcurrentDictionary<int, (string ProxyName, Type RecordType)> _routes = new();

    public void RegisterMsgCode(BaseProxy proxy)
    {
        foreach (var (code, type) in proxy.MsgCodeToProtoDict)
        {
            // TryAdd leaves an existing route untouched, so registering the same proxy again
            // changes nothing.
            _routes.TryAdd(code, (proxy.ProxyName, type));
        }
    }

    /// <summary>
    /// An unclaimed code gives null instead of throwing.
    /// </summary>
    public Type? GetProtoTypeByMsgCode(int msgCode) => _routes.TryGetValue(msgCode, out var route) ? route.RecordType : null;

    public string? GetProxyNameByMsgCode(int msgCode) => _routes.TryGetValue(msgCode, out var route) ? route.ProxyName : null;

    Type? ICodecOwner.RecordTypeOf(int code) => GetProtoTypeByMsgCode(code);

    void ICodecOwner.OnDecodeFault(Exception fault) => Log.Exception(fault);

    void ICodecOwner.OnBytesLeft(int count) => LogManager.LogDebug($"------>>>>>>>>>>还剩余[{count}]字节未处理", "ProtoBufPackageParser.Decode");
}
