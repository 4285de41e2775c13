/*
 * Builds the skill requests that go to the server: a cast, a damage report and a level-up. Each
 * method fills one message and hands it to SendPocket without waiting for an answer. ReportCast is
 * a shortcut that reads position and heading from the caster and ends in SendCastSkillMsg. Answers
 * come back separately through HandleMessage, so no skill state changes here.
 */
using message;
using Message;
using Net.Message;

namespace Client.Combat;

public sealed partial class SkillProxy
{
    /// <summary>The tutorial's casts stay on this side.</summary>
    public void SendCastSkillMsg(int skillID, int targetObjID, float heading, Vector3 curPos, Vector3 targetPos)
    {
        // Without a map proxy nothing is sent either, as the kind of copy cannot be known.
        if (ProxyUtil.MapProxy is not { } map || map.CopyKind == CopyType.BATTLE_GUIDE)
        {
            return;
        }

        LogManager.LogDebug($"<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_CastSkill</color>. skillID:{skillID}; targetObjID:{targetObjID};");
        SendPocket(new NetMessage(MessageCode.C2S_CastSkill, new C2S_CastSkill
        {
            skillId = skillID,
            targetId = targetObjID,
            curHeading = heading,
            curPosX = curPos.X,
            curPosY = curPos.Y,
            curPosZ = curPos.Z,
            targetPosX = targetPos.X,
            targetPosY = targetPos.Y,
            targetPosZ = targetPos.Z,
        }));
    }

    /// <summary>A cast from where the caster stands and as it faces.</summary>
    public void ReportCast(int skillID, Transform caster, Entity? target, Vector3 aimWithoutTarget = default) =>
        SendCastSkillMsg(skillID, target?.ObjID ?? 0, caster.EulerAngles.Y, caster.Position, target?.Transform.Position ?? aimWithoutTarget);

    /// <summary>
    /// Reports one victim per message, so a skill that hits three needs three calls. The skill id
    /// comes from the damage content, not from a parameter.
    /// </summary>
    public void SendSkillDamageInfoMsg(int attackerObjID, int hitBack, int victimID, Vector3 victimPos, float victimHeading, DamageContent damageContent)
    {
        var report = new C2S_SkillDamageInfo { attackerId = attackerObjID, skillId = damageContent.correspondSkillID };
        report.targetInfos.Add(new XSkillTargetInfo
        {
            damageId = damageContent.damageID,
            damage = damageContent.damage,
            targetId = (uint)victimID,
            backToX = victimPos.X,
            backToY = victimPos.Y,
            backToZ = victimPos.Z,
            backToHeading = victimHeading,
            hitBack = (uint)hitBack,
            backDis = damageContent.knockBack.knockBackStrength,
            crit = damageContent.displayType == DamageDisplayType.CRITICAL_HIT ? 1u : 0,
            miss = damageContent.miss ? 1u : 0,
            attackFixed = damageContent.modifiedValue,
        });
        // Unlike a cast, this is sent whatever the map, the tutorial included.
        SendPocket(new NetMessage(MessageCode.C2S_SkillDamageInfo, report));
    }

    /// <summary>
    /// The stored level does not change on sending. It changes when S2C_SkillLevelUp arrives
    /// without an error and OnSkillLevelUp applies the levels it carries.
    /// </summary>
    public void SendSkillLevelUpMsg(int skillID, bool isOnekey) =>
        SendPocket(new NetMessage(MessageCode.C2S_SkillLevelUp, new C2S_SkillLevelUp { skillId = skillID, oneKey = isOnekey }));
}
