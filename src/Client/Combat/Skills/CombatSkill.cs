/*
 * Turns one slot's cast into an animation state and tracks whether that state is running.
 * SetSkillInfo must come first: it hashes the skill's first state name, which DoSkill hands to
 * EntityControl, and subscribes to the node's on and done messages. These carry a state hash and
 * raise or lower IsDoingCombatSkill on the SkillInfo beside it, which refuses new casts meanwhile.
 */
namespace Client.Combat;

/// <summary>The skill of one slot. The character's control plays its state, and says when that begins and ends.</summary>
public sealed class CombatSkill : Skill
{
    private const float ExitTime = 1;

    private SkillInfo? _skillInfo;
    private int _stateHash;

    public override void SetSkillInfo(int skillID)
    {
        SkillID = skillID;
        if (SkillUtil.GetFirstSkillStateName(skillID) is { Length: > 0 } state)
        {
            _stateHash = NameHash.Of(state);
            // Subscribed only with a state name, since the listeners have nothing but its hash to
            // go by.
            Messenger.AddNodeListener<int>(Node, MessageNameEunm.CombatSkillOn, OnCombatSkillOn);
            Messenger.AddNodeListener<int>(Node, MessageNameEunm.CombatSkillDone, OnCombatSkillDone);
        }
    }

    public override void DoSkill(SkillPreset? skillPreset)
    {
        if (skillPreset is null)
        {
            LogManager.LogError("skillPreset is null.");
            return;
        }

        // A request by slot alone names no skill.
        int skillID = skillPreset.SkillID != 0 ? skillPreset.SkillID : SkillID;
        GetComponent<EntityControl>()?.ApplyCombatSkill(_stateHash, skillID, ExitTime);
    }

    protected override void OnCreate()
    {
        SkillType = SkillType.SKILL;
        _skillInfo = Require.Found(GetComponent<SkillInfo>(), "_skillInfo is null.");
    }

    protected override void OnDestroy()
    {
        StopListening(MessageNameEunm.CombatSkillOn, OnCombatSkillOn);
        StopListening(MessageNameEunm.CombatSkillDone, OnCombatSkillDone);
    }

    private void StopListening(string message, Messenger.Callback<int> listener)
    {
        // A skill without a state name never subscribed, so the check comes before the removal.
        if (Messenger.CheckNodeListener(Node, message, listener))
        {
            Messenger.RemoveNodeListener(Node, message, listener);
        }
    }

    private void OnCombatSkillOn(int stateHash)
    {
        // A node can carry several CombatSkills, and all of them hear the message; the hash picks
        // out the one whose state began.
        if (stateHash == _stateHash)
        {
            _skillInfo?.IsDoingCombatSkill = true;
            LogManager.LogDebug($"OnCombatSkillOn. combatID:{stateHash}");
        }
    }

    private void OnCombatSkillDone(int stateHash)
    {
        if (stateHash == _stateHash)
        {
            _skillInfo?.IsDoingCombatSkill = false;
            LogManager.LogDebug($"OnCombatSkillDone. combatID:{stateHash}");
        }
    }
}
