/*
 * Walks a body along a path to a destination and tells the brain where the walk is heading. Two
 * things are kept apart: SetTarget picks what feeds Goal, while SetDestination fixes the point
 * that the path is searched to. Nothing here calls these or UpdateMove, so the user of the
 * behaviour must set both and then call UpdateMove once a frame. Step moves the body first; then
 * UpdateMove hands Goal to the brain as its MovePos. ArrivalDestination and ComputeMotion read
 * that MovePos and not the destination, so they know a new goal only after a move has passed it
 * on.
 */
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>
/// A behaviour with a target and a destination, to which it follows a path that is found anew every frame.
/// <see cref="AcMoveAction"/> is the same for a monster without a brain.
/// </summary>
public class BehaviorMove : BehaviorBase
{
    /// <summary>
    /// Seconds between two weighings in UpdateMotion. More than this must have passed: with frames
    /// of 0.06 s the sum runs 0.06, 0.12, 0.18, 0.24, so the fourth frame weighs anew.
    /// </summary>
    private const float REFRESH_MOTION_TIME = 0.2f;

    private readonly WalkPath _path = new();
    private CartReports _reports;
    /// <summary>
    /// The zero vector until a SetDestination succeeds, and the path is asked for to that point all
    /// the same.
    /// </summary>
    private Vector3 _destination;
    private float _sinceWeighed;

    /// <summary>Here ATTACK_TARGET means the local player.</summary>
    public AITargetType TargetType { get; set; } = AITargetType.ATTACK_TARGET;

    /// <summary>For UserSpecify.</summary>
    public Parameter<Node?> Target { get; set; } = new();

    /// <summary>Graphs may set it; nothing reads it.</summary>
    public bool RefindTargetInWuhunPVP { get; set; }

    private protected Transform? TargetTransform
    {
        get => field.Alive();
        private set;
    }

    /// <summary>
    /// Written only for TRACK_POSTION and kept when TargetType changes later. UpdateMove takes the
    /// zero vector to mean that there is no position.
    /// </summary>
    private protected Vector3 TargetPosition { get; private set; }

    private protected virtual bool FacesTargetWhileMoving => false;

    /// <summary>The former target stays when the new one can't be found.</summary>
    public void SetTarget()
    {
        switch (TargetType)
        {
            // Stands first so that without a master proxy no target type is looked at, not even
            // MYSELF, and the former target stays.
            case var _ when ProxyUtil.MasterProxy is null:
                break;
            case AITargetType.MYSELF:
                TargetTransform = Body;
                break;
            case AITargetType.PLAYER or AITargetType.ATTACK_TARGET:
                TargetTransform = MasterGO?.Transform ?? TargetTransform;
                break;
            case AITargetType.UserSpecify:
                TargetTransform = Target.Value.Alive()?.Transform ?? TargetTransform;
                break;
            case AITargetType.OWNER:
                TargetTransform = (EntityUtil.IsWuHun(Owner) ? OwnerOfCompanion() : OwnerOfSpawn()) ?? TargetTransform;
                break;
            case AITargetType.TRACK_POSTION:
                TargetPosition = Entity?.TrackPosition ?? Vector3.Zero;
                break;
            default:
                LogManager.LogError($"invalid AITargetType:{TargetType}");
                break;
        }
    }

    /// <summary>Put on the mesh as well as that goes.</summary>
    public void SetDestination(Vector3 dst)
    {
        // The answer is not checked: the destination becomes whatever the call has left in dst, on
        // the mesh or not.
        NavMeshUtil.SamplePosition(ref dst, entityName: "");
        _destination = dst;
    }

    public void SetDestination(Transform? targetTF)
    {
        if (targetTF.Alive() is not { } target)
        {
            LogManager.LogError("targetTF is null. " + Owner.Name);
        }
        else if (ApproachOf(target) is var point && NavMeshUtil.SamplePosition(ref point))
        {
            // Reached only when the approach point could be sampled; otherwise the former
            // destination stays, unlike in the overload that takes a point.
            _destination = point;
        }
    }

    /// <summary>One frame's step. The body moves only while a walking state plays.</summary>
    public virtual void UpdateMove()
    {
        // The order matters: Step has already moved the body when the escort proxy is tested, so
        // without that proxy the walk goes on and only the report and the brain's goal are left
        // out.
        if (Agent is null || !Step(Agent) || ProxyUtil.EscortProxy is null)
        {
            return;
        }

        _reports.Moving(Entity);
        // A tracked position refreshes the goal even during a blend, a target transform only after
        // it. When both are set, Goal prefers the transform.
        if (TargetPosition != Vector3.Zero || (!IsBlending && TargetTransform is not null))
        {
            Brain?.RefreshMoveInfo(Goal);
        }
    }

    public bool ArrivalDestination() => Brain is not null && BehaviorFunc.ReachPoint(Owner, Brain.MovePos, BehaviorFunc.ArrivalDistance);

    public void SetComputeMotionConfig()
    {
        SetConverMotionConfig(true, 1, 0);
        _sinceWeighed = 0;
    }

    /// <summary>
    /// Without a brain it aims at the body's own position, which is no direction at all.
    /// </summary>
    public void ComputeMotion() => AimWeightsAt(Brain?.MovePos ?? Body.Position);

    public void RecomputeMotion()
    {
        SetComputeMotionConfig();
        ComputeMotion();
        ConverMotion();
    }

    public override void UpdateMotion()
    {
        // The clock gains time only while FacesTargetWhileMoving holds, because the && stops
        // before the addition otherwise. RecomputeMotion sets it back to zero.
        if (FacesTargetWhileMoving && (_sinceWeighed += Time.Delta) > REFRESH_MOTION_TIME)
        {
            RecomputeMotion();
        }
        else
        {
            base.UpdateMotion();
        }
    }

    protected override void OnEnter()
    {
        base.OnEnter();
        (_sinceWeighed, BlendTime) = (0, 0);
    }

    protected override void OnExit()
    {
        base.OnExit();
        StoreShownWeights();
        // An inactive owner or an agent without a path is left alone; there is no walk to stop.
        if (Owner.ActiveInHierarchy && Agent is { HasPath: true })
        {
            BehaviorFunc.Halt(Agent);
        }
    }

    /// <summary>What the brain is told that the walk is heading for.</summary>
    private protected virtual Vector3 Goal => TargetTransform?.Position ?? TargetPosition;

    /// <summary>False when no path can be asked for.</summary>
    private bool Step(WalkAgent agent)
    {
        if (!BehaviorFunc.FindCorner(Animator, agent, _destination, _path, out var corner))
        {
            return false;
        }

        // No corner means that a path could be asked for but there is nothing left to walk to. The
        // agent halts, yet the step counts as done, so UpdateMove still reports and refreshes the
        // goal.
        if (corner is { } next)
        {
            var direction = (next - Body.Position).Flat.Normalized;
            agent.UpdateRotation = true;
            BehaviorFunc.FaceDirection(Body, direction, PathTurnSpeed);
            agent.Move(direction * agent.Speed * Time.Delta);
        }
        else
        {
            BehaviorFunc.Halt(agent);
        }

        return true;
    }

    private Transform? OwnerOfCompanion()
    {
        if (Require<WuHun>("wuHun is null. Owner:") is not { OwnerObjID: var id })
        {
            return null;
        }

        var owner = Owners.PlayerOf(id);
        // A player who is still being added is expected to turn up, so this is an alert and not an
        // error. The master's own id is passed over silently. In each case null goes back and
        // SetTarget keeps its former target.
        if (owner is null && ProxyUtil.PlayerProxy?.PlayerIsAdding(id) == true)
        {
            LogManager.LogAlert($"SetTarget failed. The player is adding now. objID:{id}");
        }
        else if (owner is null && !EntityUtil.IsMaster(id))
        {
            LogManager.LogError(ProxyUtil.PlayerProxy is null ? "playerProxy is null." : $"SetTarget failed. player is null. objID:{id}");
        }

        return owner;
    }

    private Transform? OwnerOfSpawn()
    {
        var info = Owner.GetComponent<OwnerInfo>();
        if (info is null)
        {
            LogManager.LogError("ownerInfo is null. ownerInfo:");
        }

        return info?.OwnerGO.Alive()?.Transform;
    }
}
