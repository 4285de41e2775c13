using message;
using Message;
using Net.Message;

namespace Client.Net;

public sealed partial class NetProxy
{
    private const string BrokenLink = "Connect is broken, connecting ...";

    private readonly Queue<BlockMessage> _heldBack = new();

    /// <summary>Whether any request is held back.</summary>
    public bool IsNeedReconnect => _heldBack.Count > 0;

    /// <summary>A ping is on its way, and held-back requests wait for its answer.</summary>
    internal bool AwaitsPong => _keepAlive.AwaitsPong;

    private GameStateManager? States => field.Alive() ?? (field = ManagerUtil.GameStateManager);

    /// <summary>A request whose content is a record. Without a link it is dropped, unless its code is one that is held back.</summary>
    public void SendMessage(NetMessage netMsg)
    {
        bool mustNotBeLost = IsHeldBack(netMsg.Code);
        if (!Connected)
        {
            LogManager.Log(BrokenLink, "NetProxy.SendMessage");
        }
        else if (!mustNotBeLost)
        {
            SendMsg(netMsg);
        }
        else if (_keepAlive.BeginRoundTrip())
        {
            SendMsg(Ping());
        }

        // One that still waits brings the whole scene, and a second would bring it twice.
        if (mustNotBeLost && !(netMsg.Content is C2S_EnterScene { reconnectFlag: true } && _heldBack.Any(held => held.Message.Content is C2S_EnterScene)))
        {
            _heldBack.Enqueue(new BlockMessage(netMsg, IsCompiled: true));
        }
    }

    /// <summary>A request that a script has encoded. It keeps its place behind held-back ones, except the login that frees them.</summary>
    public void SendMessageForLua(NetMessage netMsg)
    {
        if (!Connected)
        {
            LogManager.Log(BrokenLink, "NetProxy.SendMessageForLua");
        }
        else if (!IsNeedReconnect || netMsg.Code == MessageCode.C2S_ConnectGateway)
        {
            SendMsgForLua(netMsg);
        }
        else
        {
            _heldBack.Enqueue(new BlockMessage(netMsg, IsCompiled: false));
        }
    }

    public void SendMsg(NetMessage netMsg) => Transmit(_parser.Encode(netMsg));

    public void SendMsgForLua(NetMessage netMsg) => Transmit(_parser.EncodeForLua(netMsg));

    /// <summary>Releases at most one held-back request, once a pong has proved the link and the gateway knows the client.</summary>
    public void OnUpdate()
    {
        if (!IsNeedReconnect || !Connected || AwaitsPong || States is not { } states
            || (states.getCurStateSection() == GameStateSection.ReconnectSection && !states.HasReconnectOver))
        {
            return;
        }

        // Taken off first: a request that the codec refuses must not block those behind it for ever.
        var (request, isCompiled) = _heldBack.Dequeue();
        Transmit(isCompiled ? _parser.Encode(request) : _parser.EncodeForLua(request));
        if (isCompiled && AppConst.DEBUG_MODE)
        {
            LogManager.LogDebug($"send message.{request.Code}", "NetProxy.OnUpdate");
        }
    }

    /// <summary>The keep-alive step: a ping 3 s after the last ping or pong, and the end of the link after three in vain.</summary>
    public void CheckNetwork()
    {
        switch (_keepAlive.Check())
        {
            case KeepAlive.Verdict.SendPing:
                SendMessage(Ping());
                break;
            case KeepAlive.Verdict.LinkIsDead when !_isDebug:
                Close();
                break;
        }
    }

    public override void OnClear() => _heldBack.Clear();

    private static bool IsHeldBack(short code) => code
        is MessageCode.C2S_EnterScene
        or MessageCode.C2S_NextWave
        or MessageCode.C2S_CopyEnd
        or MessageCode.C2S_WaveEnd
        or MessageCode.C2S_LeaveCopy
        or MessageCode.C2S_FollowTeam;

    private static NetMessage Ping() => new(MessageCode.C2S_Ping, new C2S_Ping { serverTime = ServerDateTime.GetTimeMillis() });

    private void Transmit(byte[] packet)
    {
        _netClient?.Send(packet);
        NetMsgRecorder.GetInstance().RecordIfStarted(packet);
    }

    private readonly record struct BlockMessage(NetMessage Message, bool IsCompiled);
}
