using Engine.Graphs;
using message;
using Message;
using Net.Message;

namespace Client.World;

/// <summary>Where an escort's cart must go. The place and its tolerance are whole metres.</summary>
public sealed class EscortDestination
{
    public int QuestID { get; set; }

    public int CopyMetaID { get; set; }

    public int PosX { get; set; }

    public int PosZ { get; set; }

    public int ErrorRadius { get; set; }
}

/// <summary>The local player's escort: its cart, its route, and the messages that begin and end it.</summary>
[Exported]
public sealed class EscortProxy() : BaseProxy(NAME)
{
    public new const string NAME = "EscortProxy";
    public const int MAX_RETRY_TIMES = 5;
    public const float DELAY_RETRY_ESCROT = 3;

    private const float AskPositionDelay = 0.5f;

    /// <summary>The copy in which the server saw the cart last.</summary>
    public int CurEscortCopyMetaID { get; set; }

    public EscortDestination? EscortDst { get; set; }

    /// <summary>The player's own cart; 0 without one.</summary>
    public int EscortObjID { get; set; }

    public Graph? EscortAIFsmTemplate { get; set; }

    /// <summary>The copies through which the route leads, in order.</summary>
    public List<int> EscortCopyList { get; set; } = [];

    public int QuestQuality { get; set; }

    /// <summary>How often the server has refused the end since the escort began.</summary>
    public int EscortRetryTimes { get; set; }

    private static AppFacade Facade => AppFacade.Instance;

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_StartEscort:
                Handle<S2C_StartEscort>(msgData, OnStartEscort);
                break;
            case MessageCode.S2C_EscortPosition:
                Handle<S2C_EscortPosition>(msgData, OnEscortPosition);
                break;
            case MessageCode.S2C_EndEscort:
                OnEndEscort(msgData as S2C_EndEscort);
                break;
        }
    }

    public void SendEndEscortMsg()
    {
        SendPocket(new NetMessage(MessageCode.C2S_EndEscort, new C2S_EndEscort()));
        Trace("<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_EndEscort</color>.");
    }

    /// <summary>The answer sets auto-play on the cart's trail.</summary>
    public void SendEscortPositionMsg()
    {
        SendPocket(new NetMessage(MessageCode.C2S_EscortPosition, new C2S_EscortPosition()));
        Trace("<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_EscortPosition</color>");
    }

    public int GetCopyCount()
    {
        if (EscortCopyList.Count == 0)
        {
            LogManager.LogError("_escortCopyList.Count is 0.");
        }

        return EscortCopyList.Count;
    }

    /// <summary>-1 for a copy that is not on the route.</summary>
    public int GetCopyIndex(int copyMetaID) => GetCopyCount() == 0 ? -1 : EscortCopyList.IndexOf(copyMetaID);

    public int GetCopyMetaID(int index)
    {
        if (index < 0 || index >= EscortCopyList.Count)
        {
            LogManager.LogError("invalid index:" + index);
            return 0;
        }

        return EscortCopyList[index];
    }

    public override void OnClear()
    {
        (EscortDst, EscortObjID, EscortAIFsmTemplate) = (null, 0, null);
        EscortCopyList.Clear();
    }

    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_StartEscort, typeof(S2C_StartEscort));
        RegisterProto(MessageCode.S2C_EscortPosition, typeof(S2C_EscortPosition));
        RegisterProto(MessageCode.S2C_EndEscort, typeof(S2C_EndEscort));
    }

    private void OnStartEscort(S2C_StartEscort start)
    {
        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_StartEscort</color>.");
        if (start.error is { id: not 0 } error)
        {
            LogManager.LogAlert("S2C_StartEscort.errorID:" + error.id);
            return;
        }

        (EscortObjID, EscortRetryTimes) = (start.escortId, 0);
        TimerUtil.Once(AskPositionDelay, (_, _) => SendEscortPositionMsg());
        Trace($"escortObjID:{EscortObjID}");
    }

    private void OnEscortPosition(S2C_EscortPosition cart)
    {
        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_EscortPosition</color>.");
        if (cart.error is { id: not 0 } error)
        {
            LogManager.LogAlert("S2C_EscortPosition.errorID:" + error.id);
            return;
        }

        var (copyMetaID, line) = (MapUtil.GetCopyMetaID(cart.mapId), MapUtil.GetLine(cart.mapId));
        Trace($"escortObjID:{cart.escortId}; mapID:{cart.mapId}; copyMetaID:{copyMetaID}; line:{line}; posX:{cart.posX.ToText()}; posY:{cart.posY.ToText()}; posZ:{cart.posZ.ToText()}; heading:{cart.heading.ToText()}.");
        CurEscortCopyMetaID = copyMetaID;
        if (ProxyUtil.MasterProxy?.Player.Alive() is not { } player || ProxyUtil.MapProxy is not { } map)
        {
            return;
        }

        var position = new Vector3(cart.posX, cart.posY, cart.posZ);
        if (copyMetaID == map.CopyMetaID && line == map.MapLine)
        {
            player.TrackPosition = position;
        }
        else if (ProxyUtil.AIProxy is { } autoPlay)
        {
            autoPlay.EscortTargetAcrossMap = new TrackTargetAcrossMap { trarckPos = position, copyMetaID = copyMetaID, line = line };
        }
        else
        {
            return;
        }

        Facade.SendNotification(NotiConst.AI, MasterAIType.ESCORT, "StartMasterAI");
    }

    // Its graph finds itself at the goal and asks again, or sets out for the next one. It still runs if the cart has come into sight anew.
    private void RestartCart()
    {
        // By now the hero may have left the game.
        var cart = EscortObjID == 0 ? null : ProxyUtil.MonsterProxy?.GetMonster(EscortObjID, false);
        cart?.SetAI(false);
        cart?.SetAI(true);
    }

    private void OnEndEscort(S2C_EndEscort? end)
    {
        if (end is null)
        {
            LogManager.LogError("OnEndEscort failed. msgData is null.");
        }
        else if (end.error is { id: not 0 } error)
        {
            Trace($"OnEndEscort failed. errorID:{error.id}");
            if (++EscortRetryTimes <= MAX_RETRY_TIMES)
            {
                TimerUtil.Once(DELAY_RETRY_ESCROT, (_, _) => RestartCart());
            }
        }
        else
        {
            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");
        }
    }
}
