/*
 * SetTarget turns TargetType into a transform or a position, SetDestination puts a point for it on
 * the navigation mesh, and the UpdateMove methods walk there corner by corner. Subclasses decide
 * when to call each of them, and must set a destination before steps can lead to it. Arrival is
 * measured separately, against the entity's TrackPosition. Leaving the state halts the agent and
 * forgets the target.
 */
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>
/// The base of the monsters' movers. What <see cref="BehaviorMove"/> keeps in the brain, it keeps in the entity;
/// and it says when its target is gone, and never steps past a corner.
/// </summary>
public class AcMoveAction : AcAnimatorBaseAction
{
    private readonly WalkPath _path = new();
    private CartReports _reports;

    /// <summary>Here ATTACK_TARGET means the entity's.</summary>
    public AITargetType TargetType { get; set; } = AITargetType.ATTACK_TARGET;

    /// <summary>The target is missing or dead.</summary>
    public GraphEvent InvalidTargetEvent { get; set; }

    private protected Transform? TargetTransform
    {
        get => field.Alive();
        private set;
    }

    private protected Vector3 TargetPosition { get; private set; }

    /// <summary>On the mesh; zero for none. It is kept from one stay in the state to the next.</summary>
    private protected Vector3 Destination { get; private set; }

    /// <summary>
    /// Where a lookup fails, the earlier target or position is generally kept. Only the branches
    /// that go through Follow, and an owner without OwnerInfo, send InvalidTargetEvent.
    /// </summary>
    public void SetTarget()
    {
        if (ProxyUtil.MasterProxy is null || Entity is null)
        {
            return;
        }

        switch (TargetType)
        {
            case AITargetType.MYSELF:
                TargetTransform = Body;
                break;
            case AITargetType.PLAYER:
                TargetTransform = MasterGO?.Transform;
                break;
            case AITargetType.SPAWN_POSITION:
                TargetPosition = Fighters.BirthPlaceOf(Entity) ?? TargetPosition;
                break;
            // The three OWNER cases are tried in order: a companion finds its owner by ID, others
            // through their OwnerInfo component, and the last reports that there is neither.
            case AITargetType.OWNER when EntityUtil.IsWuHun(Owner):
                Follow(OwnerOfCompanion());
                break;
            case AITargetType.OWNER when Owner.GetComponent<OwnerInfo>() is { } info:
                TargetTransform = info.OwnerGO.Alive()?.Transform ?? TargetTransform;
                break;
            case AITargetType.OWNER:
                LogManager.LogError("ownerInfo is null. ownerInfo:");
                SendInvalidTargetEvent();
                break;
            case AITargetType.TRACK_POSTION:
                TargetPosition = Entity.TrackPosition;
                break;
            case AITargetType.ATTACK_TARGET:
                // Fighters.Living yields null for a target that doesn't count as living, and
                // Follow then sends the event.
                Follow(Fighters.Living(Entity.AttackTargetEntity)?.Transform);
                break;
            default:
                LogManager.LogError($"invalid AITargetType:{TargetType}");
                break;
        }
    }

    /// <summary>
    /// SamplePosition changes dst through the ref before the result is chosen, so the stored point
    /// is the sampled one.
    /// </summary>
    public void SetDestination(Vector3 dst) => Destination = NavMeshUtil.SamplePosition(ref dst) ? dst : Vector3.Zero;

    public void SetDestination(Transform? targetTF)
    {
        if (targetTF.Alive() is not { } target)
        {
            LogManager.LogError("targetTF is null. " + Owner.Name);
            return;
        }

        var point = ApproachOf(target);
        // Unlike the overload for points, a failed sample falls back to the target's own position
        // instead of zero.
        Destination = NavMeshUtil.SamplePosition(ref point, entityName: Owner.Name) ? point : target.Position;
    }

    public virtual void UpdateMove() => Step(turning: true, "AcMoveAction.UpdateMove exception. The entity is not on navmesh. _navMeshAgent:");

    public void UpdateMoveWithNoDir() => Step(turning: false, "AcMoveAction.UpdateMoveWithNoDir exception. The entity is not on navmesh. _navMeshAgent:");

    /// <summary>
    /// This compares with TrackPosition, not Destination, so it is meaningful only for movers that
    /// keep TrackPosition up to date.
    /// </summary>
    public bool ArrivalDestination() => Entity is not null && BehaviorFunc.ReachPoint(Owner, Entity.TrackPosition, BehaviorFunc.ArrivalDistance);

    public void ComputeMotion() => AimWeightsAt(Entity?.TrackPosition ?? Body.Position);

    public void RecomputeMotion()
    {
        SetConverMotionConfig(true, 1, 0);
        ComputeMotion();
        ConverMotion();
    }

    public void SendInvalidTargetEvent() => Send(InvalidTargetEvent);

    protected override void OnEnter()
    {
        base.OnEnter();
        BlendTime = 0;
    }

    protected override void OnExit()
    {
        base.OnExit();
        StoreShownWeights();
        // An inactive owner or an agent without a path is not halted.
        if (Owner.ActiveInHierarchy && Agent is { HasPath: true })
        {
            Halt(Agent, "AcMoveAction.OnExit exception. The entity is not on navmesh. _navMeshAgent:");
        }

        (TargetTransform, TargetPosition) = (null, Vector3.Zero);
    }

    private static void Halt(WalkAgent agent, string errorOffMesh)
    {
        if (agent.IsOnMesh)
        {
            BehaviorFunc.Halt(agent);
        }
        else
        {
            LogManager.LogError(errorOffMesh + agent.Name);
        }
    }

    private void Follow(Transform? target)
    {
        // The last known target is kept when the new one is null, so the mover still has something
        // to walk to if the graph stays in this state.
        TargetTransform = target ?? TargetTransform;
        if (target is null)
        {
            SendInvalidTargetEvent();
        }
    }

    private Transform? OwnerOfCompanion()
    {
        if (Require<WuHun>("wuHun is null. Owner:") is not { OwnerObjID: var id })
        {
            return null;
        }

        var owner = Owners.PlayerOf(id);
        // A missing owner is logged by cause, except when it is the local player. The null case
        // means that the proxy itself is missing, since the conditional call then yields no bool.
        // Each way the result is null, which makes Follow report the target as invalid.
        if (owner is null && !EntityUtil.IsMaster(id))
        {
            switch (ProxyUtil.PlayerProxy?.PlayerIsAdding(id))
            {
                case null:
                    LogManager.LogError("playerProxy is null.");
                    break;
                case true:
                    LogManager.LogAlertDebug($"SetTarget failed. The player is adding now. ownerObjID:{id}");
                    break;
                case false:
                    LogManager.LogAlertDebug($"SetTarget failed. player is null. ownerObjID:{id}", level: LogManager.AlertLevel.HIGH);
                    break;
            }
        }

        return owner;
    }

    private void Step(bool turning, string errorOffMesh)
    {
        // There are three outcomes: no answer from FindCorner leaves everything untouched, an
        // answer without a corner halts the agent, and a corner is stepped towards. The last two
        // report the entity as moving, unless the step was refused.
        if (Agent is null || !BehaviorFunc.FindCorner(Animator, Agent, Destination, _path, out var corner))
        {
            return;
        }

        if (corner is not { } next)
        {
            Halt(Agent, errorOffMesh);
        }
        else if (!StepTowards(next, Agent, turning))
        {
            return;
        }

        _reports.Moving(Entity);
    }

    private bool StepTowards(Vector3 corner, WalkAgent agent, bool turning)
    {
        var leg = (corner - Body.Position).Flat;
        // A leg of no length gives no direction to face, so a turning step stops here. Without
        // turning it goes on, and the warp below covers it.
        if (turning && leg.IsNear(Vector3.Zero))
        {
            LogManager.LogAlertDebug("forward is Vector3.zero.");
            return false;
        }

        if (turning)
        {
            agent.UpdateRotation = true;
            BehaviorFunc.FaceDirection(Body, leg, PathTurnSpeed);
        }

        // At speed 3 and a frame of 0.02 the stride is 0.06. A corner 0.5 away gets a move of
        // 0.06, while one 0.04 away is reached by a warp, which keeps the body from overshooting
        // it.
        float stride = agent.Speed * Time.Delta;
        if (leg.Length() >= stride)
        {
            agent.Move(leg.Normalized * stride);
        }
        else
        {
            agent.Warp(corner);
        }

        return true;
    }
}
