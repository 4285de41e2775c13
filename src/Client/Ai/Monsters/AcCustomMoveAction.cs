/*
 * Entering the state resolves the target, sets the time to wander and draws a first point, then
 * aims the motion weights at it. Each frame takes a step, turns the body, and counts the time
 * down. On arrival it either sends ArriveDestEvent or, if that is not wired, draws another point.
 * The drawn point lives in the entity's TrackPosition, while Destination holds its place on the
 * mesh.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Wanders to random points nearby, for as long as the monster's last after-skill says.</summary>
public sealed class AcCustomMoveAction : AcMoveAction
{
    private const float ShortestWander = 1;
    private const float LongestWander = 3;
    private const float WidestAngle = 90;
    private const float NearestPoint = 3;
    private const float FarthestPoint = 5;
    /// <summary>
    /// Compared with a squared length, so it stands for 0.01 units.
    /// </summary>
    private const float OnTheSpotSquared = 0.0001f;

    private float _timeLeft;
    private Vector3 _lastVelocity;

    public MoveFacingType FacingType { get; set; } = MoveFacingType.FacingMoveDir;

    public MoveBaseDir MoveBaseDirType { get; set; }

    /// <summary>With 0, the spot where the monster stands is far enough.</summary>
    public Parameter<float> MinDistToDest { get; set; } = 0;

    /// <summary>Without it, each arrival draws another point.</summary>
    public GraphEvent ArriveDestEvent { get; set; }

    public GraphEvent MoveTimeUpEvent { get; set; }

    /// <summary>Graphs may set it; nothing reads it.</summary>
    public Parameter<float> RunTime { get; set; } = 0;

    public void SetCustomMoveTime()
    {
        // A monster without a skill record keeps the time it had. Otherwise a non-zero StateTime
        // of the last after-skill is taken as it is, and in its absence 1 to 3 seconds are drawn.
        var skills = Skills;
        if (skills is not null || Entity is null || !EntityUtil.IsMonster(Entity.ObjID))
        {
            _timeLeft = skills?.CurAfterSkill is { StateTime: not 0 and var seconds } ? seconds : Rng.Range(ShortestWander, LongestWander);
        }
    }

    public void SetCustomMoveDestination()
    {
        // Starting from the body's own place makes the first distance check fail for a positive
        // minimum, so at least one point is drawn. If all draws land too near, the last one is
        // used anyway.
        var point = Body.Position;
        if (BehaviorFunc.MoveBase(Body, TargetTransform, AITargetType.MYSELF, MoveBaseDirType) is var (origin, direction))
        {
            for (int draws = 0; draws < BehaviorFunc.MostDraws && BehaviorFunc.IsTooNear(Owner, point, MinDistToDest.Value); draws++)
            {
                // The base direction is turned by up to 90 degrees to either side and then
                // stretched to 3 to 5 units.
                point = origin + BehaviorFunc.Turned(direction, Rng.Range(-WidestAngle, WidestAngle)) * Rng.Range(NearestPoint, FarthestPoint);
            }
        }
        else
        {
            Send(ArriveDestEvent);
        }

        // Written even when no base was found, in which case it is the monster's own place.
        // ArrivalDestination measures against this point.
        Entity?.TrackPosition = point;
    }

    public override void UpdateMove()
    {
        if (Agent is null)
        {
            return;
        }

        // The step comes first, so arrival is judged from the new position. A dead monster counts
        // as arrived.
        UpdateMoveWithNoDir();
        bool arrived = Entity?.EntityBasicInfo is { IsDead: true } || ArrivalDestination();
        if (arrived && ArriveDestEvent.IsSet)
        {
            Agent.Velocity = Vector3.Zero;
            Send(ArriveDestEvent);
        }
        else if (arrived)
        {
            HeadForNewPoint();
        }
        else if (FacingType == MoveFacingType.FacingTarget)
        {
            BehaviorFunc.FaceTarget(Body, TargetTransform, RotateSpeed.Value);
        }
        else
        {
            BehaviorFunc.UpdateMove(Agent, ref _lastVelocity, Body, RotateSpeed.Value);
        }
    }

    protected override void OnEnter()
    {
        if (Entity is not null)
        {
            base.OnEnter();
            // The order matters: the draw may need the target for its origin or direction, and
            // RecomputeMotion aims at the TrackPosition that the draw has written.
            SetTarget();
            SetCustomMoveTime();
            HeadForNewPoint();
            RecomputeMotion();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateMove();
        _timeLeft -= Time.Delta;
        // Running out of time takes precedence over having nowhere left to go, so one pass sends
        // at most one of these two events.
        if (_timeLeft <= 0)
        {
            Send(MoveTimeUpEvent);
        }
        else if (Destination == Vector3.Zero || (Destination - Body.Position).Flat.LengthSquared() < OnTheSpotSquared)
        {
            // A point off the mesh is no destination: there is nowhere left to go.
            Send(ArriveDestEvent);
        }
    }

    private void HeadForNewPoint()
    {
        SetCustomMoveDestination();
        if (Entity is not null && Agent is { Enabled: true })
        {
            SetDestination(Entity.TrackPosition);
        }
    }
}
