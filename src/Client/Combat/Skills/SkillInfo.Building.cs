/*
 * Builds the skills that SkillInfo later casts and counts down. InitCombatSkills reads the class's
 * skill list and lets InitCombatSkill add a component for each slot; InitMorphSkill finds the
 * transformation through the equipment. Both start from EquippedPlayer, which needs _entity, so
 * OnCreate must have run before.
 */
namespace Client.Combat;

public sealed partial class SkillInfo
{
    /// <summary>Fills the slots from 1 on with the skills of the player's class, up to the first that has no row.</summary>
    public void InitCombatSkills()
    {
        // Emptied before the checks, so after a failed lookup the player has no slots rather than
        // old ones.
        _slots.Clear();
        if (EquippedPlayer() is not { } player)
        {
            return;
        }

        if (player.BasicInfo is not { } basicInfo)
        {
            LogManager.LogError("basicInfo is null. _entity:" + Name);
            return;
        }

        if (MetaDataManager.Instance.GetRoleMetaData(basicInfo.Job) is not { } role)
        {
            return;
        }

        // Index counts from 0 and slots from 1: with [101, 102, 999] and no row for 999, slots 1
        // and 2 are filled and the method ends there.
        foreach (var (index, skillID) in (role.skill ?? []).Index())
        {
            if (!InitCombatSkill(index + 1, skillID))
            {
                return;
            }
        }

        ClearSkillsCDTime();
    }

    /// <returns>False when the skill has no row.</returns>
    public bool InitCombatSkill(int slotIndex, int skillID)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is not { } row)
        {
            return false;
        }

        var skill = Node.AddComponent<CombatSkill>();
        // Gives the component its state and its listeners, so it must come before the first cast.
        skill.SetSkillInfo(row.skillID);
        AddCombatSkill(slotIndex, skill);
        return true;
    }

    public void AddCombatSkill(int slotIndex, Skill skill) => _slots[slotIndex] = skill;

    /// <summary>The transformation of the companion that the player wears, if any.</summary>
    public void InitMorphSkill()
    {
        if (EquippedPlayer()?.EquipInfo is { } equipment && CompanionItems.MorphSkillOf(equipment) is { } skillID)
        {
            InitMorphSkill(skillID);
        }
    }

    public void InitMorphSkill(int skillID)
    {
        // Later calls reuse this component, while each combat skill gets a new one.
        _morphSkill = Node.GetOrAddComponent<MorphSkill>();
        _morphSkill.SetSkillInfo(skillID);
    }

    private PlayerInfo? EquippedPlayer()
    {
        if (_entity is null)
        {
            LogManager.LogError("_entity is null. _transform:" + Name);
            return null;
        }

        var player = EntityUtil.GetPlayerInfo(_entity.ObjID);
        // A player returned from here has EquipInfo, and a missing one has been logged.
        if (player?.EquipInfo is not null)
        {
            return player;
        }

        LogManager.LogError(player is null
            ? $"playerInfo is null. playerObjID:{_entity.ObjID}; goName:{Name}."
            : $"playerEquipInfo is null. playerObjID:{_entity.ObjID}; goName:{Name}.");
        return null;
    }
}
