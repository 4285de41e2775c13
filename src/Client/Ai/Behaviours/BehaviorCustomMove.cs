/*
 * Walks a character to randomly drawn points. OnEnter sets the target, draws the duration and
 * heads for a first point; OnFrame counts the time down, and UpdateMove judges the arrival and
 * turns the body. HeadForNewPoint stores each point in Brain.MovePos, from which Goal reads it
 * back, and hands it to the agent only in NavMeshAgent mode. Running out of time sends
 * MoveTimeUpEvent and draws another point, so it is the graph that ends the walk.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Walks for a while to random points, within ranges of angle and distance from a base.</summary>
public sealed class BehaviorCustomMove : BehaviorMove
{
    /// <summary>
    /// Seconds until MoveTimeUpEvent, drawn on entry between MoveTimeMin and MoveTimeMax. Neither
    /// an arrival nor a new point refills it.
    /// </summary>
    private float _timeLeft;
    private Vector3 _lastVelocity;
    /// <summary>
    /// The direction last drawn, measured from the base and not from the body.
    /// </summary>
    private Vector3 _heading;

    public MoveFacingType FacingType { get; set; } = MoveFacingType.FacingMoveDir;

    public AITargetType MoveBasePosType { get; set; }

    public MoveBaseDir MoveBaseDirType { get; set; }

    public Parameter<float> MoveAngleMin { get; set; } = -90;

    public Parameter<float> MoveAngleMax { get; set; } = 90;

    public Parameter<float> MoveDistMin { get; set; } = 3;

    public Parameter<float> MoveDistMax { get; set; } = 5;

    public Parameter<float> MoveTimeMin { get; set; } = 2;

    public Parameter<float> MoveTimeMax { get; set; } = 4;

    /// <summary>Half of the moves go to the other side.</summary>
    public bool MirrorAngleRange { get; set; }

    public bool FaceMoveDir { get; set; }

    /// <summary>Begins the move anew in every frame.</summary>
    public bool PreForceStopMove { get; set; }

    public Parameter<float> MinDistToDest { get; set; } = 3;

    /// <summary>Without it, each arrival begins another move.</summary>
    public GraphEvent ArriveDestEvent { get; set; }

    public GraphEvent MoveTimeUpEvent { get; set; }

    private protected override bool FacesTargetWhileMoving => FacingType == MoveFacingType.FacingTarget;

    /// <summary>The drawn point, and not the target from which it is measured: arriving is judged by it.</summary>
    private protected override Vector3 Goal => Brain!.MovePos;

    public override void UpdateMove()
    {
        if (Brain is not { } brain || Agent is not { } agent)
        {
            return;
        }

        base.UpdateMove();
        // A dead character, or an owner without an Entity, counts as arrived, so with
        // ArriveDestEvent set it is halted and does not walk on.
        bool arrived = Entity?.EntityBasicInfo is { IsDead: true } || Entity is null || ArrivalDestination();
        if (arrived && ArriveDestEvent.IsSet)
        {
            agent.Velocity = Vector3.Zero;
            Send(ArriveDestEvent);
        }
        else if (arrived)
        {
            HeadForNewPoint(brain);
            // In this mode HeadForNewPoint gives the agent no destination, so the body is turned
            // towards the new point here.
            if (brain.ControlMoveMode == ControlMoveMode.RootMotion)
            {
                FaceDirection(brain.MoveDir);
            }
        }
        else if (FacesTargetWhileMoving)
        {
            BehaviorFunc.FaceTarget(Body, TargetTransform, RotateSpeed.Value);
        }
        else if (!FaceMoveDir && brain.ControlMoveMode == ControlMoveMode.NavMeshAgent)
        {
            BehaviorFunc.UpdateMove(agent, ref _lastVelocity, Body, RotateSpeed.Value);
        }
        else
        {
            // With FaceMoveDir the body holds the drawn heading, which differs from the way to the
            // point when the base is not the body itself. Without it, this branch serves the modes
            // other than NavMeshAgent.
            FaceDirection(FaceMoveDir ? _heading : brain.MoveDir);
        }
    }

    protected override void OnEnter()
    {
        base.OnEnter();
        if (Brain is not null)
        {
            // The target comes before the first point, because DrawPoint may measure from it.
            SetTarget();
            _timeLeft = Rng.Range(MoveTimeMin.Value, MoveTimeMax.Value);
            HeadForNewPoint(Brain);
            UpdateMove();
            RecomputeMotion();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // OnEnter also draws a new duration, so the countdown starts over in each frame and
        // normally does not run out.
        if (PreForceStopMove)
        {
            OnEnter();
        }

        _timeLeft -= Time.Delta;
        if (_timeLeft <= 0 && Brain is not null)
        {
            Send(MoveTimeUpEvent);
            HeadForNewPoint(Brain);
        }

        UpdateMove();
    }

    private void HeadForNewPoint(AIBrain brain)
    {
        brain.MovePos = DrawPoint();
        // A disabled agent is given no destination, but MovePos is stored all the same, so arrival
        // can still be judged.
        if (brain.ControlMoveMode == ControlMoveMode.NavMeshAgent && Agent is { Enabled: true })
        {
            SetDestination(brain.MovePos);
        }
    }

    private Vector3 DrawPoint()
    {
        var point = Body.Position;
        // Without a base to measure from, ArriveDestEvent is sent and the body's own position
        // becomes the point.
        if (BehaviorFunc.MoveBase(Body, TargetTransform, MoveBasePosType, MoveBaseDirType) is not var (origin, direction))
        {
            Send(ArriveDestEvent);
            return point;
        }

        // The point starts at the body itself, so a positive MinDistToDest forces a first draw.
        // Drawing repeats while the point is too near; after MostDraws the last one is kept, near
        // or not.
        for (int draws = 0; draws < BehaviorFunc.MostDraws && BehaviorFunc.IsTooNear(Owner, point, MinDistToDest.Value); draws++)
        {
            // With angles from 30 to 60, mirroring sends about half of the draws to between -60
            // and -30. The default range of -90 to 90 is symmetric, so mirroring makes no
            // difference there.
            float side = MirrorAngleRange && Rng.Value > 0.5f ? -1 : 1;
            _heading = BehaviorFunc.Turned(direction, side * Rng.Range(MoveAngleMin.Value, MoveAngleMax.Value));
            point = origin + _heading * Rng.Range(MoveDistMin.Value, MoveDistMax.Value);
        }

        if (FaceMoveDir && !FacesTargetWhileMoving)
        {
            BehaviorFunc.LookAlong(Body, _heading);
        }

        return point;
    }
}
