/*
 * Brings a player's record and its drawn body into line with the items the server now shows.
 * SyncVisibleItems finds both; with a body, SyncSlot passes each item to the method for its slot,
 * and without one Note writes the record alone. A slot's method must compare the new item with the
 * old entry before replacing it, since that difference decides what is drawn. Weapons and garments
 * come off when the same item arrives with equipState 0, wings and mounts go by show, and dragons
 * and companions by item id.
 */
using message;

namespace Client.Players;

// Compares what a player now wears, rides and carries with its record, slot by slot, and asks for the difference to be drawn.
public sealed partial class PlayerProxy
{
    public void SyncVisibleItems(S2C_SyncVisibleItems? msgData)
    {
        if (msgData is not { objectId: int objID })
        {
            LogManager.LogError("SyncVisibleItems failed. msgData is null.");
            return;
        }

        if (GetPlayerInfo(objID) is not { } record)
        {
            return;
        }

        if (record.BasicInfo is not { } basicInfo)
        {
            LogManager.LogError("SyncVisibleItems failed.  playerBasicInfo is null. playerObjID:" + objID);
            return;
        }

        Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_SyncVisibleItems</color>. playerObjID:{objID}; playerName:{basicInfo.Name}.", "UpdatePlayerEquipment");
        if (record.EquipInfo is not { } equipInfo)
        {
            LogManager.LogError("SyncVisibleItems failed. orgEquipInfo is null. playerObjID:" + objID);
        }
        else if (EntityUtil.GetEntityGOByObjID(objID) is var body && body is null && !PlayerIsAdding(objID))
        {
            LogManager.LogError("SyncVisibleItems failed. playerGO is null. playerObjID:" + objID);
        }
        else
        {
            foreach (var item in msgData.equipInfo.Where(item => item is not null).Select(PlayerUtil.GetItemInfo))
            {
                // Without a body, only a player who is still being added gets this far.
                if (body is null)
                {
                    Note(equipInfo, item);
                }
                else
                {
                    SyncSlot(equipInfo, item, body, basicInfo);
                }
            }
        }
    }

    /// <summary>
    /// With weapon 301 in the record, 301 at equipState 0 draws 0 and empties the slot, while 302
    /// is drawn as the new weapon. The same weapon, still worn, is not drawn again, but its entry
    /// is replaced so that the item's other values stay current.
    /// </summary>
    public void SyncWeapon(EntityEquipInfo orgEquipInfo, ItemInfo? newItem, Node playerGO, int job, int objID)
    {
        if (newItem is null)
        {
            LogManager.LogAlertDebug($"newWeaponItemInfo is null. playerGO:{playerGO.Name}");
            return;
        }

        bool isSame = newItem.itemMetaID == IdIn(orgEquipInfo, EquipType.WEAPON);
        bool comesOff = isSame && newItem.equipState == 0;
        if (!isSame || comesOff)
        {
            AvatarRequests.SetWeapon(playerGO, job, objID, comesOff ? 0 : newItem.itemMetaID);
        }

        PutOrRemove(orgEquipInfo, EquipType.WEAPON, comesOff ? null : newItem);
    }

    /// <summary>
    /// While a fashion entry exists only the record changes, so that SyncFashion finds the right
    /// clothes when the fashion comes off. Otherwise ChangeGarment decides, with 0 for the bare
    /// body.
    /// </summary>
    public void SyncClothes(EntityEquipInfo? orgEquipInfo, ItemInfo? newItem, Node? playerGO, int job, int objID)
    {
        if (orgEquipInfo is null || playerGO.Alive() is not { } body)
        {
            LogManager.LogError(orgEquipInfo is null ? "SyncClothes failed. orgEquipInfo is null." : "SyncClothes failed. playerGO is null.");
        }
        else if (newItem is null)
        {
            LogManager.LogAlertDebug($"newClothesItemInfo is null. playerGO:{body.Name}");
        }
        else if (orgEquipInfo.GetEquipItemInfo((int)EquipType.FASHION, out _))
        {
            // The fashion stays on show.
            PutOrRemove(orgEquipInfo, EquipType.CLOTHES, newItem.equipState == 0 ? null : newItem);
        }
        else if (ChangeGarment(orgEquipInfo, EquipType.CLOTHES, newItem, beneath: 0) is { } shown)
        {
            AvatarRequests.SetClothes(body, job, objID, shown);
        }
    }

    /// <summary>
    /// Taking off the fashion brings back the clothes: with clothes 101 and fashion 205, item 205
    /// at equipState 0 draws 101, or 0 if no clothes are recorded.
    /// </summary>
    public void SyncFashion(EntityEquipInfo? orgEquipInfo, ItemInfo? newItem, Node? playerGO, int job, int objID)
    {
        if (orgEquipInfo is null || playerGO.Alive() is not { } body)
        {
            LogManager.LogError(orgEquipInfo is null ? "SyncFashion failed. orgEquipInfo is null." : "SyncFashion failed. playerGO is null.");
            return;
        }

        if (orgEquipInfo.Worn(EquipType.FASHION) is { itemMetaID: 0 })
        {
            LogManager.LogAlertDebug($"SyncFashion exception. orgClothesMetaID is 0, playerGO:{body.Name}");
        }

        // SyncClothes asks whether a fashion entry exists, not for its id, so an entry with id 0
        // would keep new clothes from being drawn.
        if (IdIn(orgEquipInfo, EquipType.FASHION) == 0)
        {
            PutOrRemove(orgEquipInfo, EquipType.FASHION, null);
        }

        if (newItem is null)
        {
            LogManager.LogAlertDebug($"SyncFashion failed. newClothesItemInfo is null. playerGO:{body.Name}");
        }
        else if (ChangeGarment(orgEquipInfo, EquipType.FASHION, newItem, beneath: IdIn(orgEquipInfo, EquipType.CLOTHES)) is { } shown)
        {
            AvatarRequests.SetClothes(body, job, objID, shown);
        }
    }

    /// <summary>
    /// Hidden wings and no wings both have a null look, so a change between them draws nothing. The
    /// entry is replaced all the same, and a look that becomes null is requested as 0.
    /// </summary>
    public void SyncWing(EntityEquipInfo orgEquipInfo, ItemInfo? newItem, Node playerGO, int objID)
    {
        if (LookOf(newItem) != LookOf(orgEquipInfo.Worn(EquipType.WING)))
        {
            SetWing(playerGO, objID, LookOf(newItem) ?? 0);
        }

        PutOrRemove(orgEquipInfo, EquipType.WING, newItem);
    }

    /// <summary>
    /// Only the item id counts, not show or equipState. A null item requests 0 and empties the
    /// slot.
    /// </summary>
    public void SyncDragon(EntityEquipInfo orgEquipInfo, ItemInfo? newItem, Node playerGO, int objID)
    {
        if (newItem?.itemMetaID != orgEquipInfo.Worn(EquipType.DRAGON)?.itemMetaID)
        {
            AvatarRequests.SetDragon(playerGO, objID, newItem?.itemMetaID ?? 0);
        }

        PutOrRemove(orgEquipInfo, EquipType.DRAGON, newItem);
    }

    /// <summary>
    /// The two looks choose the notification: from null to 7 mounts, from 7 to 9 modifies, from 7
    /// to null dismounts. It carries just the object id, so MountID is set first; on a dismount it
    /// keeps the old look.
    /// </summary>
    public void SyncMount(EntityEquipInfo orgEquipInfo, ItemInfo? newItem, int objID, PlayerBasicInfo basicInfo)
    {
        var (before, now) = (LookOf(orgEquipInfo.Worn(EquipType.MOUNT)), LookOf(newItem));
        if (newItem is not null && now != before)
        {
            basicInfo.MountID = now ?? basicInfo.MountID;
            Send(NotiConst.MOUNT, objID, now is null ? "PlayerDismount" : before is null ? "PlayerMount" : "PlayerModifyMount");
        }

        PutOrRemove(orgEquipInfo, EquipType.MOUNT, newItem);
    }

    /// <summary>
    /// A companion can be brought or exchanged here but not removed: a null item leaves the entry
    /// as it is.
    /// </summary>
    public void SyncWuHun(EntityEquipInfo orgEquipInfo, ItemInfo? newItem, int objID)
    {
        var before = orgEquipInfo.Worn(EquipType.WU_HUN);
        if (newItem is not null && newItem.itemMetaID != before?.itemMetaID)
        {
            Send(NotiConst.WU_HUN, new object[] { objID, newItem.itemMetaID }, before is null ? "CreateWuHunInstance" : "ModifyWuHunInstance");
            // The entry must be in place before InitPlayerMorphSkill, which looks the companion up
            // again by object id. For that, orgEquipInfo has to be the one in this player's
            // registered record.
            PutOrRemove(orgEquipInfo, EquipType.WU_HUN, newItem);
            InitPlayerMorphSkill(objID);
        }
        else if (newItem is null && before is not null)
        {
            LogManager.LogError("newWuHunItemInfo is null. playerObjID:" + objID);
        }
    }

    public void SetWing(Node playerGO, int objID, int wingMetaID) => AvatarRequests.SetWing(playerGO, objID, wingMetaID);

    /// <summary>Gives the player the transformation of its companion.</summary>
    public void InitPlayerMorphSkill(int objID)
    {
        if (GetPlayerInfo(objID) is not { } record)
        {
            return;
        }

        if (record.EquipInfo?.Worn(EquipType.WU_HUN) is not { } companion)
        {
            LogManager.LogError((record.EquipInfo is null ? "playerEquipInfo is null. playerObjID:" : "wuHunItemInfo is null. playerObjID:") + objID);
        }
        else if (CompanionItems.MorphSkillOf(companion.itemMetaID) is not { } skillID)
        {
            // A companion without a transformation is an ordinary case, so nothing is logged.
            return;
        }
        else if (GetPlayer(objID) is not { } player)
        {
            ReportAbsent(objID, "InitPlayerMorphSkill failed. The player is adding now. objID:", "InitPlayerMorphSkill failed. player is null. objID:");
        }
        else if (player.SkillInfo is { } skills)
        {
            skills.InitMorphSkill(skillID);
        }
        else
        {
            LogManager.LogError("playerSkillInfo is null. player;" + player.Name);
        }
    }

    /// <summary>Takes off all that is shown. The companion's and the fashion's entries stay in the record.</summary>
    public void ClearPlayerEquip(Node? playerGO, PlayerBasicInfo? basicInfo, EntityEquipInfo? equipInfo)
    {
        if (playerGO.Alive() is not { } body)
        {
            LogManager.LogError("playerGO is null.");
            return;
        }

        if (equipInfo is null || basicInfo is not { ObjID: int objID })
        {
            LogManager.LogError((equipInfo is null ? "equipInfo is null. playerGO:" : "basicInfo is null. playerGO:") + body.Name);
            return;
        }

        TakeOff(EquipType.WEAPON, () => AvatarRequests.SetWeapon(body, basicInfo.Job, objID, 0));
        TakeOff(EquipType.CLOTHES, () => AvatarRequests.SetClothes(body, basicInfo.Job, objID, 0));
        TakeOff(EquipType.WING, () => SetWing(body, objID, 0));
        // Only a mount on show needs a dismount, but its entry is removed in either case.
        if (LookOf(equipInfo.Worn(EquipType.MOUNT)) is not null)
        {
            basicInfo.MountID = 0;
            Send(NotiConst.MOUNT, objID, "PlayerDismount");
        }

        PutOrRemove(equipInfo, EquipType.MOUNT, null);
        if (equipInfo.GetEquipItemInfo((int)EquipType.WU_HUN, out _))
        {
            Send(NotiConst.WU_HUN, objID, "RemoveWuHun");
        }

        TakeOff(EquipType.DRAGON, () => AvatarRequests.SetDragon(body, objID, 0));

        // Both steps depend on an entry in the slot, so an empty slot causes no draw request.
        void TakeOff(EquipType slot, Action draw)
        {
            if (equipInfo.GetEquipItemInfo((int)slot, out _))
            {
                equipInfo.RemoveEquipItemInfoImmediately((int)slot);
                draw();
            }
        }
    }

    private static int IdIn(EntityEquipInfo equipInfo, EquipType slot) => equipInfo.Worn(slot)?.itemMetaID ?? 0;

    /// <summary>Of wings or a mount: the look on show, or null.</summary>
    private static int? LookOf(ItemInfo? item) => item is { show: 1 } ? item.curAppearance : null;

    /// <summary>Gives what is to be shown now, or null when nothing changes. The same item, not worn, means that it has come off.</summary>
    private static int? ChangeGarment(EntityEquipInfo equipInfo, EquipType slot, ItemInfo item, int beneath)
    {
        // A different item is put on whatever its equipState says. The same item, still worn,
        // leaves the old entry untouched.
        bool isSame = item.itemMetaID == IdIn(equipInfo, slot);
        if (isSame && item.equipState != 0)
        {
            return null;
        }

        PutOrRemove(equipInfo, slot, isSame ? null : item);
        return isSame ? beneath : item.itemMetaID;
    }

    /// <summary>
    /// The slot is emptied first in both cases, so that it is free when the new item is added.
    /// </summary>
    private static void PutOrRemove(EntityEquipInfo equipInfo, EquipType slot, ItemInfo? item)
    {
        equipInfo.TryToRemoveEquipItemInfo((int)slot);
        if (item is not null)
        {
            equipInfo.AddEquipItemInfo((int)slot, item);
        }
    }

    /// <summary>For a player who still waits for a body, which will be dressed from the record.</summary>
    private static void Note(EntityEquipInfo equipInfo, ItemInfo item)
    {
        if ((EquipType?)MetaDataManager.Instance.GetItemMetaData(item.itemMetaID)?.equipType is { } slot)
        {
            // The "or" pattern binds closer than &&, so both conditions apply to all three slots.
            // Other items are stored as they come, hidden wings and mounts too, because
            // InitPlayerEquip checks show when the body is dressed.
            bool comesOff = slot is EquipType.WEAPON or EquipType.CLOTHES or EquipType.FASHION && item.equipState == 0 && item.itemMetaID == IdIn(equipInfo, slot);
            PutOrRemove(equipInfo, slot, comesOff ? null : item);
        }
    }

    /// <summary>
    /// The item table decides the slot. An item without a row, or of a type not listed here,
    /// matches no case and is passed over.
    /// </summary>
    private void SyncSlot(EntityEquipInfo equipInfo, ItemInfo item, Node body, PlayerBasicInfo player)
    {
        switch ((EquipType?)MetaDataManager.Instance.GetItemMetaData(item.itemMetaID)?.equipType)
        {
            case EquipType.WEAPON:
                SyncWeapon(equipInfo, item, body, player.Job, player.ObjID);
                break;
            case EquipType.CLOTHES:
                SyncClothes(equipInfo, item, body, player.Job, player.ObjID);
                break;
            case EquipType.FASHION:
                SyncFashion(equipInfo, item, body, player.Job, player.ObjID);
                break;
            case EquipType.WING:
                SyncWing(equipInfo, item, body, player.ObjID);
                break;
            case EquipType.DRAGON:
                SyncDragon(equipInfo, item, body, player.ObjID);
                break;
            case EquipType.MOUNT:
                SyncMount(equipInfo, item, player.ObjID, player);
                break;
            case EquipType.WU_HUN:
                SyncWuHun(equipInfo, item, player.ObjID);
                break;
        }
    }
}
