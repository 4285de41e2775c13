/*
 * Stores the players that the server names for the statues and brings the statues up to date.
 * SyncSquareDancer enters each player under its index and calls UpdateWorshipNpc, which either has
 * the statue dressed anew or, when the leader's job has changed, lets Rebuild remove and place it
 * again. Both ways go through notifications to NpcCommand, which reads the stored players back
 * through GetSquareDancer.
 */
using message;

namespace Client.Monsters;

// The town's statues show players, the "square dancers". The one of index 0 leads them, and lends the statue even its body.
public sealed partial class NpcProxy
{
    private readonly Dictionary<int, PlayerInfo> _squareDancers = [];

    /// <summary>The leader's statue, if it was left out because no leader was known.</summary>
    public int SquareLeaderObjID { get; set; }

    /// <summary>
    /// Null when no player is stored under the index; callers have to allow for it.
    /// </summary>
    public PlayerInfo? GetSquareDancer(int dancerType)
    {
        var dancer = _squareDancers.GetValueOrDefault(dancerType);
        Require.Hoped(dancer, $"'playerInfo' is null. dancerType: {dancerType}");
        return dancer;
    }

    public void SyncSquareDancer(S2C_BroadcastSquareDancer? msgData)
    {
        if (!Require.That(msgData, "msgData is null."))
        {
            return;
        }

        LogManager.LogDebug("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_BroadcastSquareDancer</color>.");
        if (msgData.godInfos.Count < msgData.idxs.Count)
        {
            LogManager.LogError($"SyncSquareDancer. godInfos is shorter than idxs. godInfos:{msgData.godInfos.Count}; idxs:{msgData.idxs.Count}.");
        }

        // Zip stops at the shorter list: three indices with two players give two pairs, and the
        // third index is left alone.
        foreach (var (index, player) in msgData.idxs.Zip(msgData.godInfos))
        {
            if (player is null || PlayerUtil.GetBasicInfo(player, false) is not { } basicInfo)
            {
                continue;
            }

            var equipment = PlayerUtil.GetEquipInfo(player.equipInfo);
            if (!Require.That(player.attrInfo, "msgAttributeInfoList is null."))
            {
                return;
            }

            var previous = _squareDancers.GetValueOrDefault(index);
            var dancer = new PlayerInfo(basicInfo, PlayerUtil.GetAttributeInfo(basicInfo.Job, player.attrInfo), null, equipment);
            // The previous player is read before this line because the jobs are compared later.
            // The new one is stored before the update, since a rebuilt statue takes its body from
            // the stored leader.
            _squareDancers[index] = dancer;
            UpdateWorshipNpc(previous, dancer, index);
        }
    }

    /// <summary>Outside the town nothing happens: a statue takes the stored player when it is placed.</summary>
    public void UpdateWorshipNpc(PlayerInfo? oldDancerInfo, PlayerInfo dancerInfo, int dancerType)
    {
        if (ProxyUtil.MapProxy is not { IsCopyStart: true, IsMainCity: true } map)
        {
            LogManager.LogAlertDebug("'not in mainCity.", "NPCProxy.UpdateWorshipNpc");
            return;
        }

        var tables = MetaDataManager.Instance;
        if (tables.GetGlobalParamMetaData()?.mobaiNPCID is not { } statues || !statues.TryGetValue(dancerType, out int npcID))
        {
            LogManager.LogError($"mobaiNPCIDDict does not contain the dancerType: {dancerType}");
            return;
        }

        var statue = GetNpcByMetaID(npcID);
        if (tables.GetNpcMetaData(npcID) is not { functionID: >= 0 } row || !Require.Hoped(statue, $"'npc' is null. npcID: {npcID}"))
        {
            return;
        }

        // Only the leader's statue takes its body from the job. For functionID 0, a change from
        // job 1 to job 2 means a rebuild; the same job, another index or a first player needs only
        // new equipment.
        if (row.functionID == 0 && oldDancerInfo is not null && oldDancerInfo.BasicInfo?.Job != dancerInfo.BasicInfo?.Job)
        {
            Rebuild(statue.ObjID, npcID, map);
        }
        else
        {
            AppFacade.Instance.SendNotification(NotiConst.NPC, new object[] { statue, row, dancerInfo }, "UpdateNpcAvatar");
        }
    }

    private void Rebuild(int objID, int npcID, MapProxy map)
    {
        // Has to come first, as Request refuses an object ID that still exists.
        AppFacade.Instance.SendNotification(NotiConst.NPC, objID, "DespawnNpc");
        if (Require.That(map.Wave, "wave is null.") && map.Wave.npcPoints?.FirstOrDefault(point => point.npcDataId == npcID) is { } place)
        {
            var (at, heading) = (place.position, place.heading);
            // Sent as XNpcInfo because that carries the object ID, so the new statue keeps the old
            // one's. An NPCPoint would be requested with 0.
            AppFacade.Instance.SendNotification(NotiConst.NPC, new XNpcInfo { objectId = objID, npcMetaId = npcID, posX = at.x, posY = at.y, posZ = at.z, heading = heading }, "SpawnNpc");
        }
    }
}
