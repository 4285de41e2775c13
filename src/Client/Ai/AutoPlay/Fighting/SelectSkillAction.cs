/*
 * Makes one decision on entry: which skill comes next, and whether to strike or to walk first. A
 * skill waiting in AIProxy.NextSkillID goes before the action's own choice, which draws a ready
 * combat skill at random and falls back on the normal attack. The result is written to CurSkillID
 * in the player's skill record, and one of the three events tells the graph how to go on.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Chooses a player's next skill, stores it in the skill record, and says whether the target is within its range.</summary>
public sealed class SelectSkillAction : AIAction
{
    /// <summary>
    /// Kept only to spare a new list for each draw. DrawReadySkill clears it first, so nothing
    /// carries over.
    /// </summary>
    private readonly List<int> _untried = [];

    public GraphEvent StartToAttackTarget { get; set; }

    public GraphEvent MoveToAttackTarget { get; set; }

    public GraphEvent NoTarget { get; set; }

    public Parameter<bool> OnlyNormalAttack { get; set; } = false;

    protected override void OnEnter()
    {
        if (Require<Entity>("_selfEntity is null. Owner:") is not { } self
            || Require<SkillInfo>("_skillInfo is null. Owner:") is not { } skills
            || Require<NormalAttack>("_normalAttack is null. Owner:") is not { } combo
            || RecordOf(self) is not { } record
            || ProxyUtil.AIProxy is not { } ai)
        {
            return;
        }

        record.CurSkillID = ai.NextSkillID != 0 ? ai.NextSkillID : Choose(record, skills, combo);
        // The waiting skill counts for one choice. It is used up even if there turns out to be no
        // target.
        ai.NextSkillID = 0;
        if (self.AttackTargetTF.Alive() is not { } target)
        {
            Send(NoTarget, "noTarget is null or empty.");
        }
        else if (record.CurSkillID == 0)
        {
            LogManager.LogError("invalid availableSkillID:0");
        }
        else if (Fighters.RangeOf(record.CurSkillID) is { } range)
        {
            // Both sides are squared. With a range of 3, a target at exactly 3 gives 9 > 9, which
            // is false, so the strike starts. MustComeOut forces the walk even within range.
            bool far = Fighters.MustComeOut(self) || (target.Position - self.Transform.Position).Flat.LengthSquared() > range * range;
            Send(far ? MoveToAttackTarget : StartToAttackTarget, far ? "moveToAttackTarget is null or empty." : "startToAttackTarget is null or empty.");
        }
    }

    private static EntitySkillInfo? RecordOf(Entity self)
    {
        int id = self.ObjID;
        bool isMaster = EntityUtil.IsMaster(id);
        if (!isMaster && !EntityUtil.IsPlayerOrMirror(self.ObjID))
        {
            LogManager.LogError($"invalid entityType. selfObjID:{id}");
            LogManager.LogError($"playerSkillInfo is null. selfObjID:{id}");
            return null;
        }

        var player = isMaster ? ProxyUtil.MasterProxy?.PlayerInfo : ProxyUtil.PlayerProxy?.GetPlayerInfo(id);
        var body = isMaster ? ProxyUtil.MasterProxy?.MasterTF : ProxyUtil.PlayerProxy?.GetPlayerTF(id);
        if (player?.SkillInfo is { } record && body.IsAlive())
        {
            return record;
        }

        // A local player without PlayerInfo yields null silently; the other gaps are logged with
        // the first cause that applies.
        if (player is not null || !isMaster)
        {
            LogManager.LogError(
                player is null ? $"playerInfo is null. selfObjID:{id}"
                : player.SkillInfo is null ? $"playerSkillInfo is null. selfObjID:{id}"
                : $"playerTF is null. selfObjID:{id}");
        }

        return null;
    }

    // A skill never cuts a combo short.
    private int Choose(EntitySkillInfo record, SkillInfo skills, NormalAttack combo) =>
        !OnlyNormalAttack.Value && combo is not { IsInCombo: true, ComboFinished: false } && DrawReadySkill(record, skills) is not 0 and var skill
            ? skill
            : combo.GetCurNormalAttackID();

    /// <summary>
    /// Draws without putting back: each skill that is unknown, closed or cooling down leaves the
    /// list, so the loop ends after at most as many draws as there are skills. The result 0 means
    /// that none is ready and makes Choose take the normal attack.
    /// </summary>
    private int DrawReadySkill(EntitySkillInfo record, SkillInfo skills)
    {
        _untried.Clear();
        _untried.AddRange(record.CombatSkillIDs);
        while (_untried.Count > 0)
        {
            int index = Rng.Range(0, _untried.Count);
            switch (skills.GetSkillByID(SkillType.SKILL, _untried[index]))
            {
                case null:
                    LogManager.LogError($"skill is null. skillID:{_untried[index]}");
                    break;
                case var skill when skill.IsOpen() && !skill.InCDTime():
                    return _untried[index];
            }

            // The break above leaves only the switch, so an unknown skill is removed here just
            // like one that is not ready.
            _untried.RemoveAt(index);
        }

        return 0;
    }
}
