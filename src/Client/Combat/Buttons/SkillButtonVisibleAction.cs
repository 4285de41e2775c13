/*
 * Sends the scripts a slot number and a visibility flag, then finishes at once without waiting for
 * an answer.
 */
using Engine.Graphs;

namespace Client.Combat;

/// <summary>
/// The order carries meaning: the numbers go to the scripts and index the role's skill list.
/// </summary>
public enum SkillSlotType
{
    NONE,
    SKILL_1,
    SKILL_2,
    SKILL_3,
    SKILL_4,
    DODGE,
    MORPH,
    ATTACK,
}

/// <summary>Has the scripts show or hide a skill button.</summary>
public sealed class SkillButtonVisibleAction : GraphAction
{
    public SkillSlotType skillSlotType;
    public bool visible;

    protected override void OnEnter()
    {
        AppFacade.Instance.SendNotificationToLua("SetSkillButtonVisible", new object[] { (int)skillSlotType, visible });
        Finish();
    }
}
