/*
 * Takes in the server's messages about single objects and sends the client's own reports of
 * position and stop. HandleMessage chooses a handler by message code, and the handler chooses a
 * proxy or a notification by the kind of the object's id. The handlers are static and keep no
 * state, so whatever lasts is held by the proxies and the flashes. Proxies are reached through
 * null checks, so a message for one that is absent is dropped without a log. A kind that a handler
 * does not serve ends in the error log.
 */
using message;
using Message;
using Net.Message;

namespace Client.Entities;

/// <summary>Routes the server's messages about one object to the model of its kind, and reports where characters are.</summary>
public sealed partial class EntityProxy() : BaseProxy(NAME)
{
    public new const string NAME = "EntityProxy";

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>
    /// Inactive objects are included, so that a clear also reaches the flashes on hidden bodies.
    /// </summary>
    private static List<HitFlash> Flashes => Scenes.FindAll<HitFlash>(includeInactive: true);

    /// <summary>
    /// The type given to Handle has to be the one registered for the same code in
    /// InitMsgCodeToProtoMap. A code without a case here is logged as an error.
    /// </summary>
    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_RemoveObject:
                Handle<S2C_RemoveObject>(msgData, RemoveObject);
                break;
            case MessageCode.S2C_SyncPos:
                Handle<S2C_SyncPos>(msgData, SyncPos);
                break;
            case MessageCode.S2C_SyncMoveStop:
                Handle<S2C_SyncMoveStop>(msgData, SyncMoveStop);
                break;
            case MessageCode.S2C_SyncAnimator:
                Handle<S2C_SyncAnimator>(msgData, SyncAnimator);
                break;
            case MessageCode.S2C_RoleHPChange:
                Handle<S2C_RoleHPChange>(msgData, RoleHPChange);
                break;
            case MessageCode.S2C_CreatureDie:
                Handle<S2C_CreatureDie>(msgData, CreatureDie);
                break;
            case MessageCode.S2C_Relive:
                Handle<S2C_Relive>(msgData, Relive);
                break;
            case MessageCode.S2C_SyncVisibleAttr:
                Handle<S2C_SyncVisibleAttr>(msgData, SyncVisibleAttr);
                break;
            default:
                LogManager.LogError("Invalid msgCode " + msgCode);
                break;
        }
    }

    /// <param name="objID">0 for the local player.</param>
    public void SendSyncPosMsg(int objID, Vector3 curPos, Vector3 curForward)
    {
        // The values are rounded once and used for both the current and the target place, so the
        // report tells of a place and not of a way still to go.
        var (x, y, z, heading) = Rounded(curPos, curForward);
        var report = new C2S_SyncPos { objectID = objID };
        (report.curX, report.curY, report.curZ, report.curHeading) = (x, y, z, heading);
        (report.toX, report.toY, report.toZ, report.toHeading) = (x, y, z, heading);
        SendPocket(new NetMessage(MessageCode.C2S_SyncPos, report));
    }

    /// <inheritdoc cref="SendSyncPosMsg"/>
    public void SendSyncMoveStopMsg(int objID, Vector3 curPos, Vector3 curForward)
    {
        // Unlike the position report, this one fills in no target. Its id field is unsigned, hence
        // the cast.
        var report = new C2S_SyncMoveStop { objectID = (uint)objID };
        (report.curX, report.curY, report.curZ, report.curHeading) = Rounded(curPos, curForward);
        SendPocket(new NetMessage(MessageCode.C2S_SyncMoveStop, report));
    }

    /// <summary>
    /// Serves only the master and the players; the result is null for other kinds and when the
    /// proxy in question is absent.
    /// </summary>
    public Node? GetPlayerGO(int objID) => EntityUtil.KeptAs(objID) switch
    {
        EntityType.MASTER => ProxyUtil.MasterProxy?.MasterGO,
        EntityType.PLAYER => ProxyUtil.PlayerProxy?.GetPlayerGO(objID),
        _ => null,
    };

    public override void OnClear() => Flashes.ForEach(flash => flash.Forget());

    /// <summary>
    /// A new message needs an entry here and a case in HandleMessage, both with the same type.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_RemoveObject, typeof(S2C_RemoveObject));
        RegisterProto(MessageCode.S2C_SyncPos, typeof(S2C_SyncPos));
        RegisterProto(MessageCode.S2C_SyncMoveStop, typeof(S2C_SyncMoveStop));
        RegisterProto(MessageCode.S2C_SyncAnimator, typeof(S2C_SyncAnimator));
        RegisterProto(MessageCode.S2C_RoleHPChange, typeof(S2C_RoleHPChange));
        RegisterProto(MessageCode.S2C_CreatureDie, typeof(S2C_CreatureDie));
        RegisterProto(MessageCode.S2C_Relive, typeof(S2C_Relive));
        RegisterProto(MessageCode.S2C_SyncVisibleAttr, typeof(S2C_SyncVisibleAttr));
    }

    /// <summary>
    /// Turns a position and a direction into the four numbers that both reports carry. The heading
    /// is calculated from the forward vector first and rounded afterwards, like the coordinates, to
    /// FLOAT_DIGITS places.
    /// </summary>
    private static (float X, float Y, float Z, float Heading) Rounded(Vector3 position, Vector3 forward)
    {
        return (Round(position.X), Round(position.Y), Round(position.Z), Round(NavMeshUtil.CalcHeading(forward)));

        // Math.Round works on double, so a float is widened and then narrowed again. A value
        // exactly halfway goes to the even digit.
        static float Round(double value) => (float)Math.Round(value, MathUtil.FLOAT_DIGITS);
    }

    private static void RemoveObject(S2C_RemoveObject message)
    {
        int objID = (int)message.objectID;
        // Traced before the removal is passed on, as the name is looked up by an id that the
        // removal may make unknown.
        TraceRemoval(objID);
        // Chosen by KindOf and not by KeptAs, with cases for NPCs, mirror players and
        // teleportations, which the switches on KeptAs do not have.
        switch (EntityUtil.KindOf(objID))
        {
            case EntityType.NPC:
                Facade.SendNotification(NotiConst.NPC, objID, "DespawnNpc");
                break;
            case EntityType.MONSTER:
                TellMonsters(objID, "RemoveMonsterInSingleMode", "RemoveMonsterInNetMode");
                break;
            // A mirror player leaves by the same way as a player. The scripts are told by a
            // notification of their own, after the one for the client's code.
            case EntityType.PLAYER or EntityType.MIRROR_PLAYER:
                Facade.SendNotification(NotiConst.PLAYER, objID, "RemovePlayer");
                Facade.SendNotificationToLua(NotiConst.PLAYER, objID, "RemovePlayer");
                break;
            case EntityType.TELEPORTATION:
                ProxyUtil.WaveProxy?.RemoveTeleportationByObjID(objID);
                break;
            case var kind:
                LogManager.LogError("Invalid entityType: " + kind);
                break;
        }
    }

    private static void SyncPos(S2C_SyncPos message)
    {
        if (EntityUtil.IsMonster(message.objectID))
        {
            ProxyUtil.MonsterProxy?.SyncMove(message);
        }
        else if (EntityUtil.IsPlayer(message.objectID))
        {
            // Mind the order in the call: the target and its heading come first, the start last.
            // The message's curHeading is not handed on.
            var (from, to) = (new Vector3(message.curX, message.curY, message.curZ), new Vector3(message.toX, message.toY, message.toZ));
            ProxyUtil.PlayerProxy?.SyncMove(message.objectID, to, message.toHeading, from);
        }
        else
        {
            LogInvalidKind(message.objectID);
        }
    }

    private static void SyncMoveStop(S2C_SyncMoveStop message)
    {
        // The id is unsigned in this message, while the lookups and proxies take an int.
        int objID = (int)message.objectID;
        var position = new Vector3(message.curX, message.curY, message.curZ);
        if (EntityUtil.IsMonster(objID))
        {
            ProxyUtil.MonsterProxy?.SyncStop(objID, position, message.curHeading);
        }
        else if (EntityUtil.IsPlayer(objID))
        {
            ProxyUtil.PlayerProxy?.SyncStop(objID, position, message.curHeading);
        }
        else
        {
            LogInvalidKind(objID);
        }
    }

    private static void SyncAnimator(S2C_SyncAnimator message)
    {
        // Only monsters are served; the id of a player is logged as an invalid kind.
        if (EntityUtil.IsMonster((int)message.objectID))
        {
            ProxyUtil.MonsterProxy?.SyncAnimator(message);
        }
        else
        {
            LogInvalidKind((int)message.objectID);
        }
    }

    private static void SyncVisibleAttr(S2C_SyncVisibleAttr message)
    {
        int objID = message.objectId;
        // A check for debug mode that stops nothing: it reports a player whose info exists without
        // BasicInfo, and the switch below runs all the same. If there is no info at all, it stays
        // silent.
        if (AppConst.DEBUG_MODE && EntityUtil.IsPlayer(objID) && EntityUtil.GetPlayerInfo(objID) is { BasicInfo: null })
        {
            LogManager.LogError("SyncVisibleAttrLog failed. playerBasicInfo is null. objID:" + objID);
        }

        switch (EntityUtil.KeptAs(objID))
        {
            case EntityType.MASTER:
                ProxyUtil.MasterProxy?.HandleAttributeChange(objID, message.attrInfo);
                break;
            case EntityType.MONSTER:
                ProxyUtil.MonsterProxy?.HandleAttributeChange(objID, message.attrInfo);
                break;
            case EntityType.PLAYER:
                ProxyUtil.PlayerProxy?.HandleAttributeChange(objID, message.attrInfo);
                break;
            case var kind:
                LogManager.LogError("Invalid entity type " + kind);
                break;
        }
    }

    // In a single-player copy the device drives the monsters, and keeps them in a registry of their own.
    private static void TellMonsters(object body, string inSingleCopy, string elsewhere)
    {
        // Without a map proxy it is not known which kind of copy this is, so nothing is sent.
        // Otherwise exactly one notice goes out: a removal is sent as RemoveMonsterInSingleMode in
        // a single copy and as RemoveMonsterInNetMode elsewhere.
        if (ProxyUtil.MapProxy is { } map)
        {
            Facade.SendNotification(NotiConst.MONSTER, body, map.IsSingleCopy ? inSingleCopy : elsewhere);
        }
    }

    private static void LogInvalidKind(int objID) => LogManager.LogError($"invalid entityType:{EntityUtil.KindOf(objID)}; objID:{objID}.");

    private static void TraceRemoval(int objID)
    {
        // Leaving here spares the name lookup when not debugging.
        if (!AppConst.DEBUG_MODE)
        {
            return;
        }

        if (EntityUtil.GetEntityNameByObjID(objID) is { } name)
        {
            Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_RemoveObject</color>. objID:{objID}; entityName:{name}.", "EntityProxy.RemoveObject");
        }
        else
        {
            LogManager.LogAlertDebug($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_RemoveObject</color>. entityName is null. objID:{objID}");
        }
    }
}
