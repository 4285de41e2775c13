/*
 * Weighs a monster's current skill against its attack target and sends one of two events. A skill
 * id other than 0 together with a living target sends AttackEvent, and anything else sends
 * InvalidAttackEvent. Without skill info for the monster no event goes out at all.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Says whether a skill is chosen and its target lives.</summary>
public sealed class AcCheckSkillAction : MonsterDecision
{
    public GraphEvent AttackEvent { get; set; }

    public GraphEvent InvalidAttackEvent { get; set; }

    private protected override void Decide(Entity self, MonsterProxy monsters)
    {
        if (monsters.GetMonsterSkillInfo(self.ObjID) is not { CurSkillID: var skillID })
        {
            return;
        }

        if (skillID == 0)
        {
            LogManager.LogAlertDebug($"invalid skillID:{skillID}; _transform:{Owner.Name}.");
        }

        if (skillID != 0 && Fighters.Living(self.AttackTargetEntity) is not null)
        {
            Send(AttackEvent, "attackEvent is null or empty.");
        }
        else
        {
            Send(InvalidAttackEvent, "invalidAttackEvent is null or empty.");
        }
    }
}
