/*
 * Reads the monster's skill record, draws one entry of AfterSkills by its Rate, and sends the
 * graph event that belongs to the entry's State. The drawn entry is also stored as CurAfterSkill,
 * which the wander and idle states read later for their duration. Without metadata, a skill record
 * or entries it sends nothing.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Draws by weight what the monster does after a skill. Where the weights fall short of 1, the rest goes to the first.</summary>
public sealed class AcAfterSkillAction : MonsterDecision
{
    public GraphEvent Wander1 { get; set; }

    public GraphEvent Wander2 { get; set; }

    public GraphEvent Idle { get; set; }

    public GraphEvent Backward { get; set; }

    public GraphEvent Taunt { get; set; }

    public GraphEvent Dash { get; set; }

    /// <summary>Graphs may set it; nothing reads it.</summary>
    public Parameter<float> EventTime { get; set; } = new();

    private protected override void Decide(Entity self, MonsterProxy monsters)
    {
        if (monsters.GetMonsterMetaData(self.ObjID) is null || monsters.GetMonsterSkillInfo(self.ObjID) is not { } skills)
        {
            return;
        }

        if (skills.AfterSkills.Count == 0)
        {
            LogManager.LogError("afterSkills.Count == 0. Owner:" + Owner.Name);
            return;
        }

        // A null draw leaves CurAfterSkill as it was; only the event then falls back to the first
        // entry.
        var drawn = Draw(skills.AfterSkills);
        skills.CurAfterSkill = drawn ?? skills.CurAfterSkill;
        if ((drawn ?? skills.AfterSkills[0]) is { } next)
        {
            Send(EventOf(next.State));
        }
    }

    private AfterSkill? Draw(IReadOnlyList<AfterSkill?> options)
    {
        // With rates 0.5, 0.3 and 0.2, a roll of 0.6 drops to 0.1 after the first entry and to
        // -0.2 after the second, so the second is drawn. A null entry is logged and takes no share
        // of the roll.
        float roll = Rng.Value;
        for (int i = 0; i < options.Count; i++)
        {
            if (options[i] is not { } option)
            {
                LogManager.LogAlertDebug($"afterSkill is null. i:{i}; Owner:{Owner.Name}.");
            }
            else if ((roll -= option.Rate) < 0)
            {
                return option;
            }
        }

        return null;
    }

    private GraphEvent EventOf(string state) => state switch
    {
        AfterSkillType.WANDER1 => Wander1,
        AfterSkillType.WANDER2 => Wander2,
        AfterSkillType.IDLE => Idle,
        AfterSkillType.BACKWARD => Backward,
        AfterSkillType.TAUNT => Taunt,
        AfterSkillType.DASH => Dash,
        _ => Refuse(state),
    };

    private GraphEvent Refuse(string state)
    {
        LogManager.LogError($"invalid state:{state}; Owner:{Owner.Name}.");
        return default;
    }
}
