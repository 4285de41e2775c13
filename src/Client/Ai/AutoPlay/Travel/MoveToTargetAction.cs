/*
 * Turns a goal stored on an entity into Move calls on its control. OnEnter fetches the control
 * that fits the owner, the hero's or another player's, and takes the first step; with IsUpdate on,
 * OnFrame repeats Step at every UpdateInterval. Step gets the point from Destination, where null
 * means that there is nothing to walk to this time and zero counts as an error. Events are sent
 * only for attack targets; for the other kinds the arrival has to be noticed elsewhere, as
 * TakePlaceAction does.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Gives a player's control its destination. It tells of the arrival only for the attack target, which is reached at the chosen skill's range.</summary>
public sealed class MoveToTargetAction : AIAction
{
    /// <summary>
    /// Horizontal distance above which the hero mounts. It is compared squared, so the flat offset
    /// must exceed 625.
    /// </summary>
    private const float WorthRiding = 25;
    private const float SecondsUntilMounting = 0.5f;

    private Countdown _clock;
    private Entity? _entity;
    /// <summary>
    /// OnEnter fills one of the two controls by the kind of owner. Step calls both conditionally,
    /// so the empty one is passed over.
    /// </summary>
    private MasterControl? _masterControl;
    private PlayerControl? _playerControl;

    public GraphEvent ReachTheTarget { get; set; }

    public GraphEvent NoTarget { get; set; }

    public AITargetType TargetType { get; set; } = AITargetType.TRACK_TARGET;

    public Parameter<bool> ShowAutoPathEffect { get; set; } = true;

    /// <summary>Whether the destination is renewed while the state lasts.</summary>
    public Parameter<bool> IsUpdate { get; set; } = false;

    public Parameter<float> UpdateInterval { get; set; } = 0.1f;

    protected override void OnInitialize() => _entity = Require<Entity>("MoveToTargetAction.Awake exception. _entity is null. Owner:");

    protected override void OnEnter()
    {
        if (_entity is null)
        {
            return;
        }

        if (EntityUtil.IsMaster(_entity.ObjID))
        {
            _masterControl = Require<MasterControl>("MoveToTargetAction.OnEnter exception. _masterCtrl is null. Owner:");
            // ShowSign is asked only if the effect is wanted. It returns false without an AI
            // proxy, and then no step is taken on entry.
            if (_masterControl is not null && (!ShowAutoPathEffect.Value || ShowSign()))
            {
                Step(_entity);
            }
        }
        else if (EntityUtil.IsPlayerOrMirror(_entity.ObjID))
        {
            _playerControl = Require<PlayerControl>("_playerCtrl is null. Owner:");
            if (_playerControl is not null)
            {
                Step(_entity);
            }
        }
        else
        {
            LogManager.LogError($"invalid entityType:{(int)EntityUtil.KindOf(_entity.ObjID)}; Owner:{Owner.Name}.");
        }
    }

    protected override void OnFrame()
    {
        if (IsUpdate.Value && _clock.Tick(UpdateInterval.Value) && _entity is not null)
        {
            Step(_entity);
        }
    }

    /// <summary>
    /// The result tells whether there is an AI proxy, not whether the sign was shown: in WILD mode
    /// nothing is sent and the result is still true.
    /// </summary>
    private static bool ShowSign()
    {
        var ai = ProxyUtil.AIProxy;
        if (ai is { MasterAIType: not (MasterAIType.WILD or MasterAIType.TEAM_COPY or MasterAIType.TRACK_TARGET or MasterAIType.FACTION) })
        {
            Facade.SendNotificationToLua("ShowAutoFindingPathEffect", true);
        }

        return ai is not null;
    }

    private static void MountInPeace()
    {
        // Fighting is checked when the delay has run out, not when the call is scheduled, so a
        // fight begun in between keeps the hero on foot.
        if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is { IsFighting: false })
        {
            Facade.SendNotificationToLua(NotiConst.MOUNT, true, "ChangeMountState");
        }
    }

    /// <summary>
    /// A missing or dead transform is logged and gives null, which Step takes as a reason to leave
    /// the control alone.
    /// </summary>
    private static Vector3? PositionOf(Transform? target, string errorWhenMissing, Entity entity)
    {
        if (!target.IsAlive())
        {
            LogManager.LogError(errorWhenMissing + entity.Name);
        }

        return target.Alive()?.Position;
    }

    private void Step(Entity entity)
    {
        if (Destination(entity) is not { } destination)
        {
            return;
        }

        // A track position that was never set is zero as well, so the world's origin cannot serve
        // as a destination.
        if (destination == Vector3.Zero)
        {
            LogManager.LogError("dst is Vector3.zero.");
            return;
        }

        // Mounting is for the hero alone, outside copies and not yet riding. At a flat distance of
        // 30, 900 exceeds 625 and mounting is scheduled, while the walk below begins at once.
        if (_masterControl is not null && (destination - Owner.Transform.Position).Flat.LengthSquared() > WorthRiding * WorthRiding
            && ProxyUtil.MapProxy is { IsCopy: false } && EntityUtil.GetPlayerBasicInfo(entity.ObjID) is { IsRiding: false })
        {
            Later(SecondsUntilMounting, MountInPeace);
        }

        _masterControl?.Move(destination);
        _playerControl?.Move(destination, true);
    }

    private Vector3? Destination(Entity entity)
    {
        switch (TargetType)
        {
            case AITargetType.TRACK_TARGET:
                return PositionOf(entity.TrackTargetTF, "trackTargetTF is null. _entity:", entity);
            case AITargetType.GATHER_TARGET:
                return PositionOf(entity.GatherTargetTF, "gatherTargetTF is null. _entity:", entity);
            case AITargetType.TRACK_POSTION:
                return entity.TrackPosition;
            case AITargetType.ATTACK_TARGET:
                return AttackTargetOutOfReach(entity);
            default:
                LogManager.LogError($"Invalid targetType: {TargetType}");
                return Vector3.Zero;
        }
    }

    /// <summary>
    /// Returns the target's position while it is still to be approached, otherwise null. With a
    /// range of 3, a flat distance of 3 gives 9 &gt;= 9 and the walk goes on; at 2.9 the square is
    /// 8.41, so the control is halted and ReachTheTarget is sent.
    /// </summary>
    private Vector3? AttackTargetOutOfReach(Entity entity)
    {
        if (Fighters.Vulnerable(entity.AttackTargetEntity) is not { Transform.Position: var target })
        {
            Send(NoTarget, "noTarget is null or empty.");
            return null;
        }

        int? skillID = EntityUtil.GetEntitySkillInfo(entity.ObjID)?.CurSkillID;
        if (skillID == 0)
        {
            LogManager.LogError("availableSkillID == 0. _entity:" + entity.Name);
        }

        // No skill info, skill 0 or a skill without a range gives no destination and no event, so
        // the graph stays in this state.
        if (skillID is null or 0 || Fighters.RangeOf(skillID.Value) is not { } range)
        {
            return null;
        }

        // MustComeOut overrides the range: while it holds, even a target within reach is walked up
        // to.
        if (Fighters.MustComeOut(entity) || (target - Owner.Transform.Position).Flat.LengthSquared() >= range * range)
        {
            return target;
        }

        // The walk is ended before the event, so that the following state does not begin with the
        // old move still running.
        _masterControl?.ForceIdle();
        _playerControl?.ForceIdle();
        Send(ReachTheTarget, "reachTheTarget is null or empty.");
        return null;
    }
}
