/*
 * Turns a spawn request into a registered NPC. SpawnNPC(param) unpacks the record, and Request
 * marks the object ID as spawning and chooses the row that gives the body. Then it places the NPC
 * from a stored template, joins a load under way, or starts one that ends in LoadNPCPrefabDone.
 * The longer SpawnNPC takes the body from the pool and hands it to Register. The mark in NpcProxy
 * ties the steps together: if it is withdrawn during a load, no body is placed.
 */
using Engine.Content;
using Engine.Navigation;
using message;

namespace Client.Monsters;

// From the server's record to a body. Each template is loaded once, however many wait for it.
public sealed partial class NpcCommand
{
    private const float SnapRadius = 500;
    /// <summary>
    /// Serves both as the key of the leader's statue in mobaiNPCID and as the leader's index among
    /// the square dancers.
    /// </summary>
    private const int LeaderIndex = 0;

    /// <summary>
    /// "town/guard" gives the group "town" and the name "guard"; further parts are ignored. A
    /// missing model or one without a slash leaves both empty, which counts as failure.
    /// </summary>
    private static bool SplitModel(NpcMetaData row, out string group, out string name)
    {
        (group, name) = row.model?.Split('/') is [var first, var second, ..] ? (first, second) : ("", "");
        if (name == "")
        {
            LogManager.LogError($"The npc's model is not 'group/name'. npcID:{row.npcID}");
        }

        return name != "";
    }

    // The row that lends the leader's statue its body; 0 for any other NPC, and null for one that can't be placed.
    private static int? StatueVariant(NpcProxy npcs, Dictionary<int, int>? statues, int metaID, int objID)
    {
        // This check comes before the comparison of IDs, so a table without the leader's entry
        // stops ordinary NPCs too.
        if (statues is null || !statues.TryGetValue(LeaderIndex, out int leaderStatue))
        {
            LogManager.LogError(statues is { Count: > 0 } ? $"mobaiNPCIDDict does not contain the dancerType: {LeaderIndex}" : "mobaiNPCIDDict.Count == 0");
            return null;
        }

        if (metaID != leaderStatue)
        {
            return 0;
        }

        if (npcs.GetSquareDancer(LeaderIndex)?.BasicInfo is not { } leader)
        {
            // The body depends on the leader's job, so without a leader the statue is left out.
            // Its object ID is remembered, and DespawnNPC then knows that there is no body to
            // remove.
            npcs.SquareLeaderObjID = objID;
            return null;
        }

        // The same table maps a job to a row. With entries 0 to 900 and 2 to 902, a request for
        // 900 under a leader of job 2 returns 902, and a request for 500 has already returned 0.
        if (!statues.TryGetValue(leader.Job, out int variant))
        {
            LogManager.LogError($"mobaiNPCIDDict does not contain the job: {leader.Job}");
            return null;
        }

        return variant;
    }

    private void SpawnNPC(object? param)
    {
        switch (param)
        {
            case NPCPoint point:
                // A map point brings no object ID, so 0 is passed.
                Request(point.npcDataId, 0, point.position.ToVector3(), point.heading);
                break;
            case XNpcInfo info:
                Request(info.npcMetaId, info.objectId, new(info.posX, info.posY, info.posZ), info.heading);
                break;
            default:
                LogManager.LogError("SpawnNPC failed. invalid param.");
                break;
        }
    }

    private void Request(int metaID, int objID, Vector3 position, float heading)
    {
        if (ProxyUtil.NpcProxy is not { } npcs)
        {
            return;
        }

        if (npcs.IsNpcSpawning(objID) || npcs.ContainsNpc(objID))
        {
            LogManager.LogError(npcs.IsNpcSpawning(objID)
                ? $"The npc is spawning. Do not spawn it again. npcObjID:{objID}" : $"The npc is already existed. npcObjID:{objID}");
            return;
        }

        // Set before any load starts, so a second request for the same ID is refused and a despawn
        // can still call off this one.
        npcs.AddSpawningNpcObjID(objID);
        if (Tables.GetGlobalParamMetaData() is not { } globals)
        {
            return;
        }

        if (StatueVariant(npcs, globals.mobaiNPCID, metaID, objID) is not { } variant)
        {
            npcs.RemoveSpawningNpcObjID(objID);
            return;
        }

        // The row says who the NPC is: its type, name and function. The looks say which model it
        // gets. They differ only for the leader's statue.
        if (Tables.GetNpcMetaData(metaID) is not { } row || (variant == 0 ? row : Tables.GetNpcMetaData(variant)) is not { } looks)
        {
            return;
        }

        // An empty playerPos is turned into null so that one check covers both cases; the heading
        // below reads its first number.
        if (variant != 0 && !Require.That(looks.playerPos is [] ? null : looks.playerPos, $"playerPos is empty. npcID:{variant}")
            || !SplitModel(looks, out string group, out string name))
        {
            npcs.RemoveSpawningNpcObjID(objID);
            return;
        }

        heading = variant == 0 ? heading : looks.playerPos![0];
        if (npcs.GetNpcPrefab(name, out var template))
        {
            SpawnNPC(metaID, objID, row, position, heading, template);
        }
        else if (npcs.GetNPCPrefabLoadingCallBacks(name, out var waiting))
        {
            // The request is kept whole in the closure, since position, heading and row differ for
            // each one that waits.
            waiting.Add(arrived => SpawnNPC(metaID, objID, row, position, heading, arrived));
        }
        else
        {
            // The empty list tells later requests that a load is under way. This first request is
            // not in it, but travels in the arguments of the load.
            npcs.AddNPCPrefabLoadingCallBacks(name, []);
            ResUtil.LoadPrefab(NpcConst.NPC, group, name, [variant, objID, row, position, heading], LoadNPCPrefabDone);
        }
    }

    private void LoadNPCPrefabDone(Asset? obj, object?[]? args)
    {
        // The order and types must match the array that Request passes to LoadPrefab.
        if (args is not [int variant, int objID, NpcMetaData row, Vector3 position, float heading])
        {
            LogManager.LogError(args switch
            {
                null => "LoadNPCPrefabDone failed. args is null.",
                { Length: not 5 } => "LoadNPCPrefabDone failed. args.Length is not 5.",
                [not int, ..] => "LoadNPCPrefabDone failed. args[0] is not int.",
                [_, not int, ..] => "LoadNPCPrefabDone failed. args[1] is not int.",
                [_, _, not NpcMetaData, ..] => "LoadNPCPrefabDone failed. npcMetaData is null.",
                [.., not Vector3, _] => "LoadNPCPrefabDone failed. args[3] is not Vector3.",
                _ => "LoadNPCPrefabDone failed. args[4] is not float.",
            });
            return;
        }

        var template = obj as Template;
        // Only the variant came along, so the row of the looks is fetched again. Its model name is
        // the key for both the stored template and the waiting list.
        if (!Require.That(template, $"Load npc failed. npcPrefab is null. npcID:{row.npcID}")
            || (variant == 0 ? row : Tables.GetNpcMetaData(variant)) is not { } looks
            || !SplitModel(looks, out string group, out string name) || ProxyUtil.NpcProxy is not { } npcs)
        {
            return;
        }

        // After a clear, a second load of the same template can be under way.
        if (!npcs.GetNpcPrefab(name, out _))
        {
            npcs.AddNpcPrefab(name, template);
        }

        SendNotification(NotiConst.RESOURCE, $"{group}/{name}", "UnloadAssetBundle");
        // The request that started the load is served first, then the waiting ones in the order
        // they came.
        SpawnNPC(row.npcID, objID, row, position, heading, template);
        if (npcs.GetNPCPrefabLoadingCallBacks(name, out var waiting))
        {
            foreach (var (i, place) in waiting.Index())
            {
                if (Require.That(place, $"callBack is null. i:{i}"))
                {
                    place(template);
                }
            }

            npcs.RemoveNPCPrefabLoadingCallBacks(name);
        }
    }

    private void SpawnNPC(int npcMetaID, int npcObjID, NpcMetaData? npcMetaData, Vector3 spawnPos, float heading, Template? npcPrefab)
    {
        if (!Require.That(npcMetaData, "npcMetaData is null.") || !Require.That(npcPrefab, "npcPrefab is null."))
        {
            return;
        }

        // A statue stands on its pedestal.
        var onMesh = npcMetaData.npcType == (int)NpcType.WORSHIP ? null : Navigator.Nearest(spawnPos, SnapRadius);
        Require.Hoped(onMesh, $"The npc is not spawned on NavMesh. npcMetaID:{npcMetaID}; npcObjID:{npcObjID}.");
        if (ProxyUtil.NpcProxy is not { } npcs)
        {
            return;
        }

        // Time may have passed in loading. A DespawnNpc or ClearNPC in between has taken the mark
        // away, and the NPC must not appear any more.
        if (!npcs.IsNpcSpawning(npcObjID))
        {
            LogManager.LogAlertDebug($"Spawn npc stopped. The npc is not spawning now. npcObjID:{npcObjID}");
            return;
        }

        // For a statue, or where no mesh point was found, the requested position is used as it is.
        if (ObjectPoolUtil.Spawn(npcPrefab, onMesh ?? spawnPos, Quaternion.Euler(0, heading, 0), NpcConst.NPC) is not { } body)
        {
            return;
        }

        body.SetLayerInChildren(Layers.NPC);
        body.Name = $"{npcPrefab.Name}_{npcMetaData.npcName}_{npcMetaID}_{npcObjID}";
        // A body from the pool may already carry the component. Both IDs are set before Register,
        // because InitMaterials needs MetaID and AddNpc is given ObjID.
        var npc = body.GetOrAddComponent<Npc>();
        (npc.ObjID, npc.MetaID) = (npcObjID, npcMetaID);
        Register(npcs, npc, npcMetaData);
        if (npcObjID != 0)
        {
            MapEntities.Announce(EntityType.NPC, npcObjID);
        }
        else
        {
            LogManager.LogError($"npcObjID is 0. npc:{body.Name}");
        }

        LogManager.LogDebug($"<color=#7FFF00>Add npc successfully</color>. npcObjID:{npcObjID}; npcGO:{body.Name}.");
        // Withdrawn only after AddNpc, so that in between the ID counts as spawning or existing
        // and Request refuses a duplicate.
        npcs.RemoveSpawningNpcObjID(npcObjID);
        // DespawnNPC leaves out the same type, so the scripts hear of a removal only for kinds
        // whose arrival they were told. Keep the two conditions in step.
        if (npc.Type != (int)NpcType.FUNCTION)
        {
            Facade.SendNotificationToLua(NotiConst.NPC, $"{npcMetaID}|{npcObjID}", "NpcSpawned");
        }
    }

    private void Register(NpcProxy npcs, Npc npc, NpcMetaData row)
    {
        var type = (NpcType)row.npcType;
        if (type != NpcType.DECORATE)
        {
            npc.InitMaterials();
        }

        npcs.AddNpc(npc.ObjID, npc);
        if (type == NpcType.WORSHIP)
        {
            // For a statue, functionID is the index of the player it shows. Without such a player
            // the plate falls back to the name in the table.
            var dancer = npcs.GetSquareDancer(row.functionID);
            UpdateNpcAvatar(npc, row, dancer);
            AddHealthBar(npc, row.npcTitle, dancer?.BasicInfo?.Name is { } name ? NamePlates.Plain(name) : row.npcName);
        }
        else if (type != NpcType.DECORATE)
        {
            AddHealthBar(npc, row.npcTitle, row.npcName);
        }
    }

    private void AddHealthBar(Entity entity, string? npcTitle, string? npcName) => SendNotification(
        "AddHealthBar", new HealthBarInfo { entityType = EntityType.NPC, entity = entity, targetName = npcName, targetTitleName = npcTitle });
}
