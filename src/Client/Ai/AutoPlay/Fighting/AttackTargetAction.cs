/*
 * Strikes once on entry, then looks at the blow from time to time and reports how it ended as a
 * graph event. OnEnter notes the mode and resets the clock that OnFrame works with, and takes the
 * skill from CurSkillID in the player's skill record, which must be chosen before this state is
 * entered. CurrAttackDone follows when the blow is over and the target can still be hurt, NoTarget
 * when it cannot. In quest mode, StopAI ends the fight as soon as the quest is done.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Strikes once for the local player with the chosen skill, and watches the blow until the next may follow.</summary>
public sealed class AttackTargetAction : AIAction
{
    private const float PeriodDuringSkill = 0.5f;
    private const float PeriodDuringCombo = 0.03f;

    private Body? _body;
    private Tally _clock;
    private MasterAIType _mode;

    public GraphEvent NoTarget { get; set; }

    public GraphEvent CurrAttackDone { get; set; }

    /// <summary>The tracked quest is done.</summary>
    public GraphEvent StopAI { get; set; }

    /// <summary>Seconds between two looks at the blow. The action changes it by what it sees, and keeps the last value.</summary>
    public Parameter<float> UpdateTime { get; set; } = 0.1f;

    protected override void OnEnter()
    {
        _body ??= FindBody();
        if (_body is null || ProxyUtil.AIProxy is not { } ai || ProxyUtil.SkillProxy is not { } casts)
        {
            return;
        }

        (_mode, _clock) = (ai.MasterAIType, default);
        if (!MayFight("AttackTargetAction.InitAttack. Invalid _masterAIType: "))
        {
            return;
        }

        // A combat or morph skill that is still running is treated like a missing target: both
        // target fields are cleared and no second skill is started on top of it.
        if (Fighters.Vulnerable(_body.Entity.AttackTargetEntity) is not { } target
            || casts.IsDoingCombatSkill || casts.IsDoingMorphSkill || _body.Control.IsCurState(PlayerState.MORPH_SKILL))
        {
            DropTarget(_body);
        }
        else if (ProxyUtil.MasterProxy?.PlayerInfo is { BasicInfo.IsRiding: true })
        {
            // No blow is struck from the saddle. Unless something else keeps the player busy, the
            // next look in OnFrame sends CurrAttackDone, and the graph can try again.
            Facade.SendNotificationToLua(NotiConst.MOUNT, false, "ChangeMountState");
        }
        else if (ProxyUtil.MasterProxy?.PlayerInfo?.SkillInfo is { } record)
        {
            Strike(_body, record.CurSkillID, target);
        }
    }

    protected override void OnFrame()
    {
        // MayFight stands last because it logs and sends events: it runs only when the clock is
        // due, not in each frame.
        if (_body is null || !_clock.Tick(UpdateTime.Value) || !MayFight("AttackTargetAction.UpdateAttack. Invalid _masterAIType: "))
        {
            return;
        }

        if (Fighters.IsBusy(_body.Skills, _body.Combo))
        {
            // The next look comes 0.5 s later during a skill and 0.03 s later during a combo,
            // where the moment between two blows is short.
            UpdateTime.Value = _body.Skills.IsDoingSkill ? PeriodDuringSkill : PeriodDuringCombo;
        }
        else if (Fighters.Vulnerable(_body.Entity.AttackTargetEntity) is not null)
        {
            Send(CurrAttackDone, "'currAttackDone' is null or empty", "AttackTargetAction.OnCurrAttackDone");
        }
        else
        {
            DropTarget(_body);
        }
    }

    private static void Strike(Body body, int skillID, Entity target)
    {
        if (skillID == 0)
        {
            LogManager.LogError("availableSkillID == 0");
        }
        else if (body.Entity.AttackTargetTF.Alive() is not { } aim)
        {
            LogManager.LogError("targetTF is null. _entity:" + body.Entity.Name);
        }
        else
        {
            body.Control.RecordSkillTarget(skillID, target);
            if (!Fighters.Strike(skillID, body.Skills, body.Combo, aim))
            {
                LogManager.LogError($"invalid skillID:{skillID}");
            }
        }
    }

    /// <summary>
    /// The chain ends at the first missing component, so one error is logged, not four. A null
    /// result is not kept: the next OnEnter searches again.
    /// </summary>
    private Body? FindBody() =>
        Require<Entity>("AttackTargetAction.Init exception. _entity is null. Owner:") is { } entity
        && Require<MasterControl>("AttackTargetAction.Init exception. _masterCtrl is null. Owner:") is { } control
        && Require<SkillInfo>("AttackTargetAction.Init exception. _skillInfo is null. Owner:") is { } skills
        && Require<NormalAttack>("AttackTargetAction.Init exception. _normalAttack is null. Owner:") is { } combo
            ? new Body(entity, control, skills, combo)
            : null;

    /// <summary>
    /// False also means that the matter is already reported: a missing quest or a wrong mode by an
    /// error, a finished quest by StopAI. Callers just return.
    /// </summary>
    private bool MayFight(string errorForOtherModes)
    {
        if (_mode == MasterAIType.QUEST)
        {
            var quest = TrackedQuest.Require("'TrackQuestParam' is not inited.");
            if (quest is { IsDone: true })
            {
                Send(StopAI, "'stopAI' is null or empty", "AttackTargetAction.StopAI");
            }

            return quest is { IsDone: false };
        }

        bool fights = _mode == MasterAIType.TEAM || _mode.IsAutoBattle();
        if (!fights)
        {
            LogManager.LogError($"{errorForOtherModes}{_mode} Owner:{Owner.Name}");
        }

        return fights;
    }

    /// <summary>
    /// Both fields are cleared before the event goes out, so that whoever handles NoTarget does not
    /// find the old target.
    /// </summary>
    private void DropTarget(Body body)
    {
        body.Control.SkillTrackedTarget = null;
        body.Entity.AttackTargetEntity = null;
        Send(NoTarget, "'noTarget' is null or empty", "AttackTargetAction.OnNoTarget");
    }

    private sealed record Body(Entity Entity, MasterControl Control, SkillInfo Skills, NormalAttack Combo);
}
