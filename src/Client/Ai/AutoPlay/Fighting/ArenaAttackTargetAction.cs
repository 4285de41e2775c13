/*
 * Lets an arena fighter use its current skill once on entry and then waits for the blow to end.
 * OnEnter collects the components, checks the target, has Aim record it with the fighter's control
 * and passes the skill to Fighters.Strike. OnFrame then polls until the fighter is no longer busy
 * and reports either CurAttackDone or, through DropTarget, NoTarget. Master and mirror differ only
 * in how they aim.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Strikes once for either of the arena's fighters, and watches the blow.</summary>
public sealed class ArenaAttackTargetAction : AIAction
{
    /// <summary>
    /// Due on the first tick of all, and later keeps its remaining time from one entry to the next.
    /// </summary>
    private Countdown _clock;
    private NormalAttack? _combo;
    private SkillInfo? _skills;
    private Entity? _self;
    private EntityControl? _control;
    private Entity? _target;

    public GraphEvent CurAttackDone { get; set; }

    public GraphEvent NoTarget { get; set; }

    /// <summary>The target was dead before the blow.</summary>
    public GraphEvent StopAI { get; set; }

    public Parameter<float> UpdateTime { get; set; } = 0.5f;

    protected override void OnEnter()
    {
        _combo = Require<NormalAttack>("_normalAttack is null. Owner:");
        _skills = Require<SkillInfo>("_skillInfo is null. Owner:");
        _self = Require<Entity>("_selfEntity is null. Owner:");
        _control = Require<EntityControl>("_entityControl is null. Owner:");
        if (_self is null)
        {
            return;
        }

        var node = _self.AttackTargetGO.Alive();
        _target = node?.GetComponent<Entity>();
        // Three different gaps lead here, and the text names the first one found. In each case the
        // target is dropped.
        if (_target?.EntityBasicInfo is not { } record)
        {
            LogManager.LogError(
                node is null ? "targetGO is null. Owner:" + Owner.Name
                : _target is null ? "_targetEntity is null. targetGO:" + node.Name
                : "_targetBasicInfo is null. targetGO:" + node.Name);
            DropTarget();
        }
        else if (record.IsDead)
        {
            // Death before the blow sends StopAI, whereas a target lost by the end of it leads to
            // NoTarget in OnFrame.
            Send(StopAI, "'stopAI' is null or empty");
        }
        else if (Aim(_self, _target) is { } skillID && _skills is not null && _combo is not null && !Fighters.Strike(skillID, _skills, _combo, _target.Transform))
        {
            LogManager.LogError($"invalid availableSkillID:{skillID}");
        }
    }

    protected override void OnFrame()
    {
        // The tick restarts the interval even if the fighter turns out to be busy. With 0.5 s, a
        // blow that ends just after a check is noticed about half a second later.
        if (!_clock.Tick(UpdateTime.Value) || _skills is null || _combo is null || Fighters.IsBusy(_skills, _combo))
        {
            return;
        }

        if (Fighters.Living(_target) is null)
        {
            DropTarget();
        }
        else
        {
            Send(CurAttackDone, "'curAttackDone' is null or empty");
        }
    }

    /// <summary>
    /// Logs and gives null, so that a failure fits into the expressions that choose a skill.
    /// </summary>
    private static int? Refuse(string error)
    {
        LogManager.LogError(error);
        return null;
    }

    /// <summary>Tells the fighter's control where the chosen skill goes, and gives that skill.</summary>
    private int? Aim(Entity self, Entity target) =>
        EntityUtil.IsMaster(self.ObjID) ? AimAsMaster(target)
        : EntityUtil.IsPlayerOrMirror(self.ObjID) ? AimAsMirror(self, target)
        : Refuse($"invalid entityType:{(int)EntityUtil.KindOf(self.ObjID)}; Owner:{Owner.Name}.");

    /// <summary>
    /// Records the target entity itself, where AimAsMirror records only its position at this
    /// moment.
    /// </summary>
    private int? AimAsMaster(Entity target)
    {
        var player = ProxyUtil.MasterProxy?.PlayerInfo;
        if (_control is MasterControl control && player?.SkillInfo is { CurSkillID: var skillID })
        {
            control.RecordSkillTarget(skillID, target);
            return skillID;
        }

        return Refuse(_control is not MasterControl ? "masterControl is null. Owner:" + Owner.Name : player is null ? "masterInfo is null." : "masterSkillInfo is null");
    }

    private int? AimAsMirror(Entity self, Entity target)
    {
        if (_control is not PlayerControl control)
        {
            return Refuse("playerControl is null. Owner:" + Owner.Name);
        }

        var player = ProxyUtil.PlayerProxy?.GetPlayerInfo(self.ObjID);
        if (player?.SkillInfo is { CurSkillID: var skillID })
        {
            control.RecordSkillTarget(skillID, target.Transform.Position);
            return skillID;
        }

        // A player without a record is passed over silently; only missing skill data is logged.
        return player is null ? null : Refuse("playerSkillInfo is null. Owner:" + Owner.Name);
    }

    /// <summary>
    /// Undoes what ArenaGetAttackTargetAction has set, and does so before the event, so that the
    /// next state starts without the old target.
    /// </summary>
    private void DropTarget()
    {
        (_control as MasterControl)?.SkillTrackedTarget = null;
        _self?.AttackTargetEntity = null;
        Send(NoTarget, "'noTarget' is null or empty");
    }
}
