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
        Looks.SetWeapon(body, basicInfo.Job, objID, equipInfo.Worn(EquipType.WEAPON)?.itemMetaID ?? 0);
        Looks.SetClothes(body, basicInfo.Job, objID, (equipInfo.Worn(EquipType.FASHION) ?? equipInfo.Worn(EquipType.CLOTHES))?.itemMetaID ?? 0);
        if (equipInfo.Worn(EquipType.WING) is { show: 1 } wing)
        {
            Looks.SetWing(body, objID, wing.curAppearance);
        }

        if (EntityUtil.IsPlayer(objID) && equipInfo.Worn(EquipType.MOUNT) is { show: 1 } mount)
        {
            basicInfo.MountID = mount.curAppearance;
            AppFacade.Instance.SendNotification(NotiConst.MOUNT, objID, "PlayerMount");
        }

        if (equipInfo.Worn(EquipType.WU_HUN) is { } companion && !BringCompanion(body, objID, companion.itemMetaID))
        {
            return;
        }

        if (equipInfo.Worn(EquipType.DRAGON) is { } dragon)
        {
            Looks.SetDragon(body, objID, dragon.itemMetaID);
        }
    }

    /// <summary>The item in a slot, or null when the slot is missing or empty.</summary>
    internal static ItemInfo? Worn(this EntityEquipInfo equipInfo, EquipType slot) => equipInfo.GetEquipItemInfo((int)slot, out var item) ? item : null;

    /// <summary>The transformation that a companion item grants.</summary>
    internal static int? MorphSkillOf(int wuHunMetaID)
    {
        switch (MetaDataManager.Instance.GetItemMetaData(wuHunMetaID))
        {
            case { connectSkill: [int skillID, ..] }:
                return skillID;
            case not null:
                LogManager.LogError("connectSkill.Count == 0. wuHunMetaID:" + wuHunMetaID);
                break;
        }

        return null;
    }

    private static bool BringCompanion(Node body, int objID, int wuHunMetaID)
    {
        AppFacade.Instance.SendNotification(NotiConst.WU_HUN, new object[] { objID, wuHunMetaID }, "CreateWuHunInstance");
        if (MorphSkillOf(wuHunMetaID) is not { } skillID)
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
