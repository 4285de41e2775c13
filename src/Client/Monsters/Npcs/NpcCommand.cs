/*
 * Receives the NPC notifications and picks the work by their type: placing, talking, removing,
 * clearing or dressing. The command keeps no fields of its own; what must last between two
 * notifications, such as spawning marks, templates and living NPCs, is held by NpcProxy. Removal
 * and dressing are done here, and dressing is reached both by notification and from Register when
 * a statue is placed.
 */
namespace Client.Monsters;

/// <summary>Places and removes NPCs, stages a talk with one, and dresses the statues.</summary>
public sealed partial class NpcCommand : SimpleCommand
{
    private static MetaDataManager Tables => MetaDataManager.Instance;

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "SpawnNpc":
                SpawnNPC(body);
                break;
            case "DespawnNpc":
                DespawnNPC(body);
                break;
            case "ClearNPC":
                ClearNPC();
                break;
            case "NPCInteractionDone":
                NPCInteractionDone();
                break;
            case "StoryCheck":
                Facade.SendNotificationToLua("Story", body, "StoryCheck");
                break;
            // Both types need the same body, an array of three ints, and take the same path.
            case "StoryEnd" or "NPCInteraction":
                NPCInteraction(body);
                break;
            case "UpdateNpcQuestStatus":
                // Leaves under a notification name of its own, no longer as a type, so its
                // handling lies outside this command.
                SendNotification("UpdateNpcQuestStatus", body);
                break;
            case "UpdateNpcAvatar":
                UpdateNpcAvatar(body);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "NpcCommand.Execute");
                break;
        }
    }

    private void DespawnNPC(object? param)
    {
        if (param is not int objID)
        {
            LogManager.LogError("param is not int.");
            return;
        }

        if (ProxyUtil.NpcProxy is not { } npcs)
        {
            return;
        }

        // An NPC still on its way has no body to remove. Taking the mark away is enough: the load
        // runs on, and SpawnNPC stops when it finds the mark gone.
        if (npcs.IsNpcSpawning(objID))
        {
            LogManager.LogAlertDebug($"DespawnNPC failed. The npc is adding now. Remove npc's adding state npcObjID:{objID}");
            npcs.RemoveSpawningNpcObjID(objID);
        }
        else if (objID == npcs.SquareLeaderObjID)
        {
            // The leader's statue was left out for want of a leader, so there is neither a body
            // nor a map entry to take back.
            LogManager.LogDebug($"npcProxy.SquareLeaderObjID == npcObjID. npcObjID:{objID}");
        }
        else if (npcs.GetNpcByObjID(objID) is var npc && Require.That(npc, $"DespawnNPC failed. npc is null. npcObjID:{objID}"))
        {
            MapEntities.Withdraw(objID);
            npcs.RemoveNpc(objID);
            if (npc.Type != (int)NpcType.FUNCTION)
            {
                Facade.SendNotificationToLua(NotiConst.NPC, objID, "NpcDespawned");
            }

            // Comes after the last use of npc.Type: OnDespawned sets MetaID and the stored type to
            // 0.
            ObjectPoolUtil.Despawn(npc.Node, NpcConst.NPC);
            LogManager.LogDebug($"<color=#7FFF00>Despawn npc successfully</color>. npcID:{objID};", "DespawnNPC");
        }
    }

    private void ClearNPC()
    {
        if (ProxyUtil.NpcProxy is { } npcs)
        {
            npcs.ClearNPC();
            npcs.ClearNPCPrefab();
            // Loads still under way then end without a body, because SpawnNPC no longer finds
            // their marks.
            npcs.ClearSpawningNpcObjID();
            npcs.ClearNPCPrefabLoading();
            Facade.SendNotificationToLua(NotiConst.NPC, null, "NpcCleared");
        }
    }

    private void UpdateNpcAvatar(object? param)
    {
        // The order is NPC, row, player. An element of another type becomes null and is caught by
        // the checks of the overload.
        if (param is object?[] and [var npc, var row, var dancer])
        {
            UpdateNpcAvatar(npc as Npc, row as NpcMetaData, dancer as PlayerInfo);
        }
        else
        {
            LogManager.LogError(param is object?[]? "'arguments.Length' is not 3." : "'param' is not 'object[]'.");
        }
    }

    // Only what differs from the statue's present looks is built anew.
    private void UpdateNpcAvatar(Npc? npc, NpcMetaData? npcMetaData, PlayerInfo? dancerInfo)
    {
        if (!Require.That(npc, "npc is null.") || !Require.That(npcMetaData, "npcMetaData is null."))
        {
            return;
        }

        if (dancerInfo?.BasicInfo is not { Job: var job })
        {
            LogManager.LogAlert("dancerInfo is null.");
            return;
        }

        var equipment = dancerInfo.EquipInfo;
        if (!Require.That(equipment, "equipInfo is null."))
        {
            return;
        }

        // An empty slot is skipped, so the statue keeps the piece it has.
        if (equipment.Worn(EquipType.WEAPON) is { itemMetaID: int weapon })
        {
            Dress(ref npc.weaponMetaID, weapon, "SetWeapon", [npc.Node, job, npc.ObjID, weapon, false]);
        }

        // Fashion goes before clothes: with fashion 301 and clothes 101 the statue wears 301, and
        // 101 counts only when no fashion is worn.
        if ((equipment.Worn(EquipType.FASHION) ?? equipment.Worn(EquipType.CLOTHES)) is { itemMetaID: int clothes })
        {
            Dress(ref npc.clothesMetaID, clothes, "SetClothes", [npc.Node, job, npc.ObjID, clothes, false]);
        }

        // Wings go by curAppearance, not by itemMetaID as the other slots do; 0 is skipped.
        if (equipment.Worn(EquipType.WING) is { curAppearance: not 0 and int wing })
        {
            Dress(ref npc.wingMetaID, wing, "SetWing", [npc.Node, npc.ObjID, wing]);
        }

        if (equipment.Worn(EquipType.DRAGON) is { itemMetaID: not 0 and int dragon })
        {
            Dress(ref npc.dragonMetaID, dragon, "SetDragon", [npc.Node, npc.ObjID, dragon]);
        }
    }

    /// <summary>
    /// The reference lets the NPC's own field be updated. With 0 worn and 205 wanted, the
    /// notification goes out and 205 is stored; a second call with 205 sends nothing.
    /// </summary>
    private void Dress(ref int worn, int wanted, string type, object[] args)
    {
        if (worn != wanted)
        {
            SendNotification(NotiConst.AVATAR, args, type);
            worn = wanted;
        }
    }
}
