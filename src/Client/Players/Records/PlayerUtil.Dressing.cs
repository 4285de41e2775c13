/*
 * Dresses a new body from its equipment record. Weapon and garment are requested in any case, with
 * id 0 for an empty slot, while wings and a mount need an entry that is on show. The equipment
 * record is only read; Worn makes a missing and an empty slot look alike.
 */
namespace Client.Players;

public static partial class PlayerUtil
{
    /// <summary>Gives a freshly spawned character all that its equipment shows.</summary>
    public static void InitPlayerEquip(Node? playerGO, PlayerBasicInfo? basicInfo, EntityEquipInfo? equipInfo)
    {
        if (playerGO.Alive() is not { } body || basicInfo is null || equipInfo is null)
        {
            LogManager.LogError(playerGO.Alive() is null ? "playerGO is null." : basicInfo is null ? "basicInfo is null." : "equipInfo is null.");
            return;
        }

        int objID = basicInfo.ObjID;
        AvatarRequests.SetWeapon(body, basicInfo.Job, objID, equipInfo.Worn(EquipType.WEAPON)?.itemMetaID ?? 0);
        // Fashion covers clothes, so its id wins: clothes 101 with fashion 205 give 205, and
        // neither gives 0.
        AvatarRequests.SetClothes(body, basicInfo.Job, objID, (equipInfo.Worn(EquipType.FASHION) ?? equipInfo.Worn(EquipType.CLOTHES))?.itemMetaID ?? 0);
        if (equipInfo.Worn(EquipType.WING) is { show: 1 } wing)
        {
            AvatarRequests.SetWing(body, objID, wing.curAppearance);
        }

        if (EntityUtil.IsPlayer(objID) && equipInfo.Worn(EquipType.MOUNT) is { show: 1 } mount)
        {
            // The notification carries just the object id, so MountID must be set before it is
            // sent.
            basicInfo.MountID = mount.curAppearance;
            AppFacade.Instance.SendNotification(NotiConst.MOUNT, objID, "PlayerMount");
        }

        if (equipInfo.Worn(EquipType.WU_HUN) is { } companion && !BringCompanion(body, objID, companion.itemMetaID))
        {
            return;
        }

        if (equipInfo.Worn(EquipType.DRAGON) is { } dragon)
        {
            AvatarRequests.SetDragon(body, objID, dragon.itemMetaID);
        }
    }

    /// <summary>The item in a slot, or null when the slot is missing or empty.</summary>
    internal static ItemInfo? Worn(this EntityEquipInfo equipInfo, EquipType slot) => equipInfo.GetEquipItemInfo((int)slot, out var item) ? item : null;

    /// <summary>
    /// Calls the companion by notification, then gives its transformation to the SkillInfo on the
    /// body itself. False means that no transformation was set, because the companion has none or
    /// the body has no SkillInfo.
    /// </summary>
    private static bool BringCompanion(Node body, int objID, int wuHunMetaID)
    {
        AppFacade.Instance.SendNotification(NotiConst.WU_HUN, new object[] { objID, wuHunMetaID }, "CreateWuHunInstance");
        if (CompanionItems.MorphSkillOf(wuHunMetaID) is not { } skillID)
        {
            return false;
        }

        if (body.GetComponent<SkillInfo>() is not { } skills)
        {
            LogManager.LogError("playerSkillInfo is null. playerGO;" + body.Name);
            return false;
        }

        skills.InitMorphSkill(skillID);
        return true;
    }
}
