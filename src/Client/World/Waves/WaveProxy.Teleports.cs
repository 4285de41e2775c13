/*
 * Keeps the teleports that the server has open and has their effects shown or taken away. An
 * announcement passes from HandleMessage to AddTeleportation, which records it and then hands it
 * to TransferPointModule. The module reads the record back, to drop what the server has withdrawn
 * meanwhile and to find the object id for the trigger.
 */
using message;
using Message;
using Net.Message;

namespace Client.World;

/// <summary>A transfer point that the server has opened. <paramref name="metaID"/> is the copy to which it leads.</summary>
public sealed record TeleportationInfo(int objID, int metaID, Vector3 pos, float heading);

// The teleports that the server has announced, by the copy to which they lead.
public sealed partial class WaveProxy
{
    /// <summary>
    /// Holds one teleport for each copy; the server's object ids have to be searched for among the
    /// values.
    /// </summary>
    private readonly OrderedDictionary<int, TeleportationInfo> _teleports = [];

    public override void HandleMessage(int msgCode, object? msgData)
    {
        if (msgCode == MessageCode.S2C_AddTeleportation)
        {
            Handle<S2C_AddTeleportation>(msgData, AddTeleportation);
        }
        else
        {
            LogManager.LogError("invalid msgCode:" + msgCode);
        }
    }

    public void AddTeleportation(S2C_AddTeleportation message)
    {
        if (message.teleportInfo is not { } told)
        {
            return;
        }

        Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AddTeleportation</color>. objID:{told.objectId}; metaID:{told.teleportMetaId}.");
        var info = new TeleportationInfo(told.objectId, told.teleportMetaId, new Vector3(told.posX, told.posY, told.posZ), told.heading);

        // After a reconnect the server announces those that stand again.
        bool stands = GetTeleportationInfo(info.metaID)?.objID == info.objID;
        // Recorded before the effect is requested, because the module asks for this record when
        // the prefab arrives and drops the effect if it finds none.
        AddTeleportationInfo(info.metaID, info);
        // The comparison was made before recording; made after it, a new teleport would match
        // itself and never be shown.
        if (!stands)
        {
            _transferPoints.SpawnTransferPoint(info);
        }
    }

    public void AddTeleportationInfo(int metaID, TeleportationInfo info)
    {
        // An entry that is already there stays as it was.
        if (!_teleports.TryAdd(metaID, info))
        {
            LogManager.LogAlertDebug("The teleportationInfo is already existed. metaID:" + metaID);
        }
    }

    /// <summary>
    /// Null for a copy to which no open teleport leads; the module takes that as no longer wanted.
    /// </summary>
    public TeleportationInfo? GetTeleportationInfo(int metaID) => _teleports.GetValueOrDefault(metaID);

    /// <summary>0 for an unknown object.</summary>
    public int GetTeleportationMetaIDByObjID(int objID) => _teleports.Values.FirstOrDefault(info => info.objID == objID)?.metaID ?? 0;

    /// <summary>
    /// Drops the record alone; RemoveTeleportation also takes the effect away.
    /// </summary>
    public void RemoveTeleportationInfo(int metaID)
    {
        if (!_teleports.Remove(metaID))
        {
            LogManager.LogError("The teleportationInfo is not existed. metaID:" + metaID);
        }
    }

    public void RemoveTeleportationByObjID(int objID)
    {
        // The search gives 0 for not found, so the pattern excludes 0 and binds any other id.
        if (GetTeleportationMetaIDByObjID(objID) is not 0 and var metaID)
        {
            RemoveTeleportation(metaID);
        }
        else
        {
            LogManager.LogError("RemoveTeleportationByObjID. metaID is 0. objID:" + objID);
        }
    }

    public void RemoveTeleportation(int metaID)
    {
        // With the record gone, an effect that is still loading is dropped on arrival, and a
        // postponed one is skipped in the queue.
        RemoveTeleportationInfo(metaID);
        _transferPoints.DespawnTransferPoint(metaID);
    }

    public void ClearTeleportation()
    {
        // Despawning changes only the module's entries, so the keys can be walked safely; the
        // records go afterwards in one step.
        foreach (int metaID in _teleports.Keys)
        {
            _transferPoints.DespawnTransferPoint(metaID);
        }

        _teleports.Clear();
    }

    /// <summary>
    /// Expects the object id of the announcement, not the id of the copy.
    /// </summary>
    public void SendTeleportTrigger(int objID)
    {
        Trace($"<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_TeleportTrigger</color>. teleportationObjID:{objID}.");
        SendPocket(new NetMessage(MessageCode.C2S_TeleportTrigger, new C2S_TeleportTrigger { teleportId = objID }));
    }

    protected override void InitMsgCodeToProtoMap() => RegisterProto(MessageCode.S2C_AddTeleportation, typeof(S2C_AddTeleportation));
}
