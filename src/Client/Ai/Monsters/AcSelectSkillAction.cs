/*
 * Works out the monster's health in percent and looks for a skill in two steps: first the one tied
 * to the health threshold reached, then the combat skills in list order. The result goes into
 * CurSkillID before SelectSkill is sent, since later actions read it there. If nothing is ready
 * NoSkill is sent, and with unusable health or records there is no event.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Chooses the skill that the monster's wounds have unlocked, or else the first that is ready.</summary>
public sealed class AcSelectSkillAction : MonsterDecision
{
    public GraphEvent SelectSkill { get; set; }

    public GraphEvent NoSkill { get; set; }

    private protected override void Decide(Entity self, MonsterProxy monsters)
    {
        if (monsters.GetMonsterInfo(self.ObjID) is not { } monster || HealthPercent(monster, self.ObjID) is not { } health)
        {
            return;
        }

        if (monster.SkillInfo is not { } skills)
        {
            LogManager.LogError($"skillInfo is null. objID:{self.ObjID}");
        }
        else if ((UnlockedSkill(skills, health) ?? FirstReadySkill(skills)) is { } chosen)
        {
            skills.CurSkillID = chosen;
            Send(SelectSkill);
        }
        else
        {
            Send(NoSkill);
        }
    }

    // Only the lowest threshold that has been reached counts. They are sorted from high to low.
    private static int? UnlockedSkill(EntitySkillInfo skills, float healthPercent)
    {
        // With thresholds 70, 50 and 30 and health at 40, the walk from the end passes 30 and
        // stops at 50.
        for (int i = skills.ConditionSkills.Count - 1; i >= 0; i--)
        {
            if (skills.ConditionSkills[i] is var skill && skill.HpPercent >= healthPercent)
            {
                // If this skill is cooling down or has ID 0, higher thresholds are not tried; the
                // null sends the caller on to the combat skills.
                return skill.SkillID != 0 && !skills.IsSkillInCD(skill.SkillID) ? skill.SkillID : null;
            }
        }

        return null;
    }

    private static int? FirstReadySkill(EntitySkillInfo skills)
    {
        // The list order is the priority: a later skill gets its turn only while those before it
        // are cooling down.
        for (int i = 0; i < skills.CombatSkillIDs.Count; i++)
        {
            if (!skills.IsSkillInCD(skills.CombatSkillIDs[i]))
            {
                return skills.CombatSkillIDs[i];
            }
        }

        return null;
    }

    private float? HealthPercent(MonsterInfo monster, int id)
    {
        // Missing attributes count as 0 and so fail the check for a positive maximum, which also
        // prevents a division by zero. The log below tells the two cases apart.
        float most = monster.AttributeInfo?.GetAttributeFinalValueByType(AttributeType.MAX_HP) ?? 0;
        if (monster.BasicInfo is { CurHP: >= 0 and var health } && most > 0)
        {
            // For example, 150 of 600 gives 25.
            return health / most * 100;
        }

        LogManager.LogError(
            monster.BasicInfo is not { } basic ? $"monsterBasicInfo is null. objID:{id}"
            : basic.CurHP < 0 ? $"invalid curHP. curHP:{basic.CurHP}; Owner:{Owner.Name};"
            : monster.AttributeInfo is null ? $"attributeInfo is null. objID:{id}"
            : $"invalid maxHP. maxHP:{most}, Owner:{Owner.Name}.");
        return null;
    }
}
