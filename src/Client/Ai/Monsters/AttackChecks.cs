/*
 * Looks up the skill that belongs to AttackStateName, makes it the chosen one, and sends one of
 * three events: invalid or cooling down, in range, or out of range. A missing skill record ends it
 * with a log and no event.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Chooses the attack that begins with a state of the animator, ready or not, and says whether it can be made from here.</summary>
public sealed class AcAttackCheckAction : MonsterDecision
{
    /// <summary>
    /// Added to the squared range, so a range of 2 accepts squared distances below 4.001.
    /// </summary>
    private const float SquaredRangeSlack = 0.001f;

    public Parameter<string> AttackStateName { get; set; } = "";

    public GraphEvent AttackEvent { get; set; }

    /// <summary>There is no such attack, or it is cooling down.</summary>
    public GraphEvent InvalidAttackEvent { get; set; }

    public GraphEvent OutOfAttackDistEvent { get; set; }

    private protected override void Decide(Entity self, MonsterProxy monsters)
    {
        if (monsters.GetMonsterSkillInfo(self.ObjID) is not { } skills)
        {
            LogManager.LogError($"entitySkillInfo is null. objID:{self.ObjID} Owner:{Owner.Name}");
            return;
        }

        int skillID = skills.GetSkillID(AttackStateName.Value);
        if (skillID == 0)
        {
            LogManager.LogAlertDebug($"invalid stateName:{AttackStateName.Value}; objID:{self.ObjID}; _transform:{Owner.Name}.");
        }
        else
        {
            // Stored before the cooldown and range checks, so the choice stands even if the attack
            // can't be made yet. An unknown state name leaves the earlier choice in place.
            skills.CurSkillID = skillID;
        }

        // Cooldown is checked before range, so an attack that is both cooling down and too far
        // away counts as invalid.
        if (skillID == 0 || skills.IsSkillInCD(skillID))
        {
            Send(InvalidAttackEvent, "invalidAttackEvent is null or empty.");
        }
        else if (IsInRange(self, skillID))
        {
            Send(AttackEvent, "attackEvent is null or empty.");
        }
        else
        {
            Send(OutOfAttackDistEvent, "outOfAttackDistEvent is null or empty.");
        }
    }

    private static bool IsInRange(Entity self, int skillID)
    {
        // Having no live target counts as out of range, and so does a skill for which RangeOf
        // gives null.
        if (self.AttackTargetTF.Alive() is not { } target)
        {
            LogManager.LogError("attackTargetTF is null.");
            return false;
        }

        return Fighters.RangeOf(skillID) is { } range && (target.Position - self.Transform.Position).Flat.LengthSquared() < range * range + SquaredRangeSlack;
    }
}
