/*
 * Plays a companion's skill when the server orders it and reports the cast through SkillProxy.
 * Trigger gathers the skill's row, its animation state, the local player and the companion, then
 * asks TargetOf whom to aim at. If one of these is missing, nothing is reported or played.
 */
using message;

namespace Client.Combat;

/// <summary>The server lets the local player's companion cast a skill of its own.</summary>
internal static class CompanionSkill
{
    private const int TriggeredSkillType = 3;

    public static void Trigger(SkillProxy skills, S2C_TriggerSkill? message)
    {
        if (message is null)
        {
            LogManager.LogError("S2C_TriggerSkill. msgData is null.");
            return;
        }

        // StateOf logs its own reason for a refusal; a missing row, player or proxy ends the call
        // silently.
        if (MetaDataManager.Instance.GetSkillMetaData(message.skillId) is not { } skill || StateOf(skill) is not { } state
            || ProxyUtil.MasterProxy is not { BasicInfo: { } own } master || master.Player.Alive() is not { } player
            || ProxyUtil.WuHunProxy is not { } companions)
        {
            return;
        }

        if (!companions.GetWuHun(own.ObjID, out var companion))
        {
            LogManager.LogError("wuHun is null. attackerObjID:" + own.ObjID);
        }
        else if (TargetOf(skill, player, companion) is { } target)
        {
            // The cast is reported from the player's transform, though the companion plays the
            // state.
            skills.ReportCast(message.skillId, player.Transform, target);
            companion.PlayAnimatorState(state);
        }
    }

    private static string? StateOf(SkillMetaData skill)
    {
        // The type must match and the first name must not be empty: ["run", "hit"] gives "run",
        // while ["", "hit"] gives null.
        if (skill is { skillType: TriggeredSkillType, firstAct: [{ Length: > 0 } state, ..] })
        {
            return state;
        }

        // The type is tested first, so a row with a wrong type and no states logs just the type.
        LogManager.LogError(skill switch
        {
            { skillType: not TriggeredSkillType } => $"invalid skillCastType:{skill.skillType}; skillID:{skill.skillID}.",
            { firstAct: null or [] } => "skillStateNames.Count is 0. skillID:" + skill.skillID,
            _ => "firstSkillStateName is null or empty. skillID:" + skill.skillID,
        });
        return null;
    }

    private static Entity? TargetOf(SkillMetaData skill, Player player, WuHun companion)
    {
        switch ((SkillTargetType)skill.selectObject)
        {
            case SkillTargetType.SELF:
                return player;
            case SkillTargetType.ENEMY:
                return companion.GetAttackTarget().Alive();
            default:
                LogManager.LogError("invalid skillTargetType:" + skill.selectObject);
                return null;
        }
    }
}
