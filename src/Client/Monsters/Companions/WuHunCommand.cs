/*
 * Receives notifications and picks the handler by their Type, while Body carries the argument in a
 * form that differs from case to case. Equipping and removing change two things that must agree:
 * the WU_HUN slot in the player's equipment record, and the body registered in WuHunProxy.
 * Removing clears the slot and then the body; equipping fills the slot first and builds a body
 * only if the local player has one to follow. TryDespawn is the common way to take a companion
 * away, and it also cancels a load that is still running for that owner.
 */
namespace Client.Monsters;

/// <summary>Equips, replaces and removes companions, and lets the local player's join in a fight.</summary>
public sealed partial class WuHunCommand : SimpleCommand
{
    /// <summary>
    /// A roll is compared with skillRate on this scale: a rate of 2500 lets about one blow in four
    /// through.
    /// </summary>
    private const int RollRange = 10_000;

    private static MetaDataManager Tables => MetaDataManager.Instance;

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "CreateWuHunInstance":
                CreateWuHunInstance(body, replace: false);
                break;
            case "ModifyWuHunInstance":
                CreateWuHunInstance(body, replace: true);
                break;
            case "RemoveWuHun":
                // Convert.ToInt32 accepts other boxed numbers too, such as 12.0 for 12, and turns
                // a null body into 0; a body that it cannot convert throws.
                RemoveWuHun(Convert.ToInt32(body));
                break;
            case "ClearWuHun":
                ClearWuHun();
                break;
            case "MasterEquipWuHun":
                MasterEquipWuHun(Convert.ToInt32(body));
                break;
            case "CreateSelectCharacterWuHun":
                CreateSelectCharacterWuHun(body as string);
                break;
            case "DespawnSelectCharacterWuHun":
                DespawnSelectCharacterWuHun(body);
                break;

            // Nothing here sends these yet.
            case "MasterGenerateDamage":
                MasterGenerateDamage(body);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "WuHunCommand.Execute");
                break;
        }
    }

    private static void ClearWuHun()
    {
        if (ProxyUtil.WuHunProxy is { } companions)
        {
            companions.ClearWuHun();
            companions.ClearWuHunPrefab();
        }
    }

    /// <summary>
    /// The slot is cleared where a record exists, but a missing record does not keep the body from
    /// being removed.
    /// </summary>
    private static void RemoveWuHun(int ownerID)
    {
        LogManager.LogDebug($"RemoveWuHun. playerObjID:{ownerID}");
        if (EntityUtil.IsMaster(ownerID))
        {
            MasterEquipment()?.RemoveEquipItemInfo((int)EquipType.WU_HUN);
        }
        else if (ProxyUtil.PlayerProxy?.GetPlayerInfo(ownerID) is { } owner && Require.That(owner.EquipInfo, $"playerEquipInfo is null. playerObjID:{ownerID}"))
        {
            owner.EquipInfo.RemoveEquipItemInfo((int)EquipType.WU_HUN);
        }

        DespawnWuHun(ownerID);
    }

    /// <summary>
    /// For callers that expect a companion to be there: finding neither a body nor a pending load
    /// is logged as an error.
    /// </summary>
    private static void DespawnWuHun(int ownerID)
    {
        var companions = ProxyUtil.WuHunProxy;
        if (Require.That(companions, "wuHunProxy is null.") && !TryDespawn(companions, ownerID))
        {
            LogManager.LogError($"wuHun is null. playerObjID:{ownerID}");
        }
    }

    /// <summary>
    /// True if there was something to take away, be it a registered companion or a load still under
    /// way. Callers for whom an empty place is normal ignore the result.
    /// </summary>
    private static bool TryDespawn(WuHunProxy companions, int ownerID)
    {
        // Cancelled first and in either case, else a template that arrives later could still bring
        // a companion for this owner.
        bool wasAwaited = companions.Loads.Cancel(ownerID);
        if (!companions.GetWuHun(ownerID, out var companion))
        {
            return wasAwaited;
        }

        if (companion.IsAlive())
        {
            // The body may have been hidden along with its owner. It is shown again before
            // pooling, so that its next user does not inherit the hidden renderers and animator.
            companion.IsVisible = true;
            ObjectPoolUtil.Despawn(companion.Node, WuHunConst.WU_HUN);
        }

        // Also done when the body is no longer alive, since a stale entry would make AddWuHun
        // refuse the next companion.
        companions.RemoveWuHun(ownerID);
        return true;
    }

    private static EntityEquipInfo? MasterEquipment() =>
        ProxyUtil.MasterProxy is { } master && Require.That(master.PlayerInfo, "masterInfo is null.")
        && Require.That(master.PlayerInfo.EquipInfo, "masterEquipInfo is null.") ? master.PlayerInfo.EquipInfo : null;

    /// <summary>
    /// Plays the companion's blow if the attacker is the local player, a companion is registered
    /// and the roll succeeds. No damage is computed here.
    /// </summary>
    private static void MasterGenerateDamage(object? param)
    {
        if (param is not int attackerID)
        {
            LogManager.LogError("param is not int.");
            return;
        }

        if (!EntityUtil.IsMaster(attackerID))
        {
            LogManager.LogAlertDebug($"The attacker is not master. attackerObjID:{attackerID}", "MasterGenerateDamage");
            return;
        }

        var companions = ProxyUtil.WuHunProxy;
        if (!Require.That(companions, "wuHunProxy is null."))
        {
            return;
        }

        companions.GetWuHun(attackerID, out var companion);
        // The order matters: TriggeredSkill runs before the roll, so errors in the tables are
        // logged even for blows that the roll would have dropped.
        if (!Require.That(companion, $"wuHun is null. attackerObjID:{attackerID}") || TriggeredSkill() is not { } skill || Rng.Range(0, RollRange) > skill.skillRate)
        {
            return;
        }

        if (skill.firstAct is [{ Length: > 0 } state, ..])
        {
            companion.PlayAnimatorState(state);
        }
        else
        {
            LogManager.LogError(skill.firstAct is null or []
                ? $"skillStateNames.Count is 0. skillID:{skill.skillID}" : $"firstSkillStateName is null or empty. skillID:{skill.skillID}");
        }
    }

    /// <summary>
    /// Starts from the item in the local player's slot, not from the companion's SkillID, and
    /// accepts a skill only if its skillType is 3, the value of TRIGGERED.
    /// </summary>
    private static SkillMetaData? TriggeredSkill()
    {
        if (MasterEquipment() is not { } equipment)
        {
            return null;
        }

        var item = equipment.Worn(EquipType.WU_HUN);
        if (!Require.That(item, "wuHunItemInfo is null."))
        {
            return null;
        }

        var row = Tables.GetItemMetaData(item.itemMetaID);
        if (!Require.That(row, $"wuHunMetaData is null. wuHunMetaID:{item.itemMetaID}"))
        {
            return null;
        }

        if (row.BlowSkillID is not { } skillID)
        {
            LogManager.LogError("connectSkill.Count < 2.");
            return null;
        }

        var skill = Tables.GetSkillMetaData(skillID);
        if (Require.That(skill, $"skillMetaData is null. skillID:{skillID}") && skill.skillType != (int)SkillCastType.TRIGGERED)
        {
            LogManager.LogError($"invalid skillCastType:{skill.skillType}; skillID:{skillID}.");
            return null;
        }

        // Still null if the row is missing: the failed Require.That skips the type check above.
        return skill;
    }

    private static void MasterEquipWuHun(int itemID)
    {
        LogManager.LogDebug($"EquipWuHun. wuHunMetaID:{itemID}");
        if (ProxyUtil.MasterProxy is not { } master || ProxyUtil.WuHunProxy is not { } companions)
        {
            return;
        }

        // Before the record exists there is no slot to fill, so the item is parked in the proxy. A
        // second call at this stage overwrites the first.
        if (master.PlayerInfo is not { } record)
        {
            companions.MasterWuHunMetaID = itemID;
            return;
        }

        if (!Require.That(record.BasicInfo, "masterBasicInfo is null. ") || !Require.That(record.EquipInfo, "masterEquipInfo is null."))
        {
            return;
        }

        // An occupied slot is left alone, even for a different item; the slot has to be cleared
        // before another can be equipped.
        if (record.EquipInfo.GetEquipItemInfo((int)EquipType.WU_HUN, out var worn))
        {
            LogManager.LogAlertDebug(
                $"The wuHunItemInfo is already existed. orgWuHunMetaID:{worn?.itemMetaID}; wuHunName:{Tables.GetItemMetaData(worn?.itemMetaID ?? 0)?.name}.");
            return;
        }

        record.EquipInfo.AddEquipItemInfo((int)EquipType.WU_HUN, new ItemInfo { itemMetaID = itemID });
        int masterID = record.BasicInfo.ObjID;

        // A body that is built later takes skill and companion from the slot.
        if (!master.MasterTF.IsAlive())
        {
            LogManager.LogDebug($"The owner is not created. masterObjID:{masterID}");
            return;
        }

        // An item without a transformation skips this step and still goes on to CreateWuHun.
        if (CompanionItems.MorphSkillOf(itemID) is { } morphSkillID)
        {
            master.SkillInfo?.InitMorphSkill(morphSkillID);
        }

        // Clears the way for the new body. Nothing may be there to remove, so this does not go
        // through DespawnWuHun, which would log an error.
        TryDespawn(companions, masterID);
        CreateWuHun(masterID, itemID);
    }
}
