/*
 * Callers first set the target object, then compute a destination, hand it to the agent if that
 * does the moving, and call UpdateCustomMove until IsFinished is set. CustomMoveInfo carries the
 * state between these steps. MoveBase, Turned and IsTooNear do the geometry and are shared with
 * the monsters' wandering, which keeps its point in the entity instead.
 */
using Engine.Navigation;

namespace Client.Ai;

// Random side moves: a point is drawn until one is far enough from the mover (rejection sampling).
public static partial class BehaviorFunc
{
    /// <summary>
    /// Bounds the sampling, since a minimum distance beyond the reach of the draws would otherwise
    /// loop forever.
    /// </summary>
    internal const int MostDraws = 100;
    internal const float ArrivalDistance = 0.5f;

    /// <summary>
    /// An unlisted type, or PLAYER without a MasterProxy, keeps the target that was set before.
    /// </summary>
    public static void SetCustomMoveTargetObject(Node gameObj, CustomMoveInfo info, AIBrain aiBrain) => info.TargetObj = info.TargetType switch
    {
        AITargetType.ATTACK_TARGET => aiBrain.AtkTargetObj,
        AITargetType.PLAYER when ProxyUtil.MasterProxy is { } master => master.MasterGO,
        AITargetType.MYSELF => gameObj,
        _ => info.TargetObj,
    };

    /// <summary>Without a target that it needs, the move counts as finished, but still gets a destination.</summary>
    public static void ComputeCustomMoveDestination(Node gameObj, CustomMoveInfo info, AIBrain? aiBrain)
    {
        var body = gameObj.Transform;
        var found = MoveBase(body, info.TargetObj.Alive()?.Transform, info.MoveBasePosType, info.MoveBaseDirType);
        // Without a base, the body's own place and forward direction stand in, so a point can
        // still be drawn.
        var (origin, direction) = found ?? (body.Position, body.Forward);
        (info.Destination, info.IsFinished) = (body.Position, found is null);
        // The destination starts at the body, so a minimum of 0 draws nothing and leaves FaceDir
        // and MoveTimer as they were. Otherwise direction, point and time are redrawn together and
        // belong to the same draw. After 100 failures the last point stands.
        for (int draws = 0; draws < MostDraws && IsTooNear(gameObj, info.Destination, info.MinDistToDest); draws++)
        {
            info.FaceDir = Turned(direction, Rng.Range(info.MoveAngleMin, info.MoveAngleMax));
            info.Destination = origin + info.FaceDir * Rng.Range(info.MoveDistMin, info.MoveDistMax);
            info.MoveTimer = Rng.Range(info.MoveTimeMin, info.MoveTimeMax);
        }

        if (info.FaceMoveDir)
        {
            LookAlong(body, info.FaceDir);
        }
    }

    /// <summary>
    /// Does nothing when the agent is null or no longer alive.
    /// </summary>
    public static void SetCustomMoveDestination(CustomMoveInfo info, WalkAgent? navMeshAgent) => navMeshAgent.Alive()?.Destination = info.Destination;

    /// <summary>
    /// An agent-driven move asks the navigation, while root motion is measured from the body, with
    /// 0.5 as near enough. Other modes never arrive.
    /// </summary>
    public static bool ReachDest(Node gameObj, CustomMoveInfo info, WalkAgent navMeshAgent, ControlMoveMode mode) => mode switch
    {
        ControlMoveMode.NavMeshAgent => NavMeshUtil.ReachDest(navMeshAgent),
        ControlMoveMode.RootMotion => ReachPoint(gameObj, info.Destination, ArrivalDistance),
        _ => false,
    };

    public static void UpdateCustomMove(
        Node gameObj, CustomMoveInfo info, WalkAgent navMeshAgent, float rotateSpeed, ControlMoveMode mode, ref Vector3 preDesiredVelocity)
    {
        // Death ends the move just as arrival does, and the velocity is cleared so that the agent
        // doesn't drift on.
        if (info.Entity.Alive()?.EntityBasicInfo is { IsDead: true } || ReachDest(gameObj, info, navMeshAgent, mode))
        {
            (navMeshAgent.Velocity, info.IsFinished) = (Vector3.Zero, true);
        }
        else if (info.FaceMoveDir || mode == ControlMoveMode.RootMotion)
        {
            // FaceDir stays fixed between draws, whereas the branch below hands the turning to
            // UpdateMove along with the agent.
            FaceDirection(gameObj.Transform, info.FaceDir, rotateSpeed);
        }
        else if (mode == ControlMoveMode.NavMeshAgent)
        {
            UpdateMove(navMeshAgent, ref preDesiredVelocity, gameObj.Transform, rotateSpeed);
        }
    }

    /// <summary>From where and along what a side move is measured; null when that needs a target and there is none.</summary>
    internal static (Vector3 Origin, Vector3 Direction)? MoveBase(Transform body, Transform? target, AITargetType originType, MoveBaseDir directionType)
    {
        // Only these three origin types need a target; the others start from the body.
        Vector3? origin = originType is AITargetType.PLAYER or AITargetType.UserSpecify or AITargetType.ATTACK_TARGET ? target?.Position : body.Position;
        // Subtraction with a null operand gives null, so a missing target makes the first two
        // directions null without a separate check.
        Vector3? direction = directionType switch
        {
            MoveBaseDir.MyselfToTarget => target?.Position - body.Position,
            MoveBaseDir.TargetToMyself => body.Position - target?.Position,
            MoveBaseDir.Unit => new Vector3(1, 0, 1),
            _ => body.Forward,
        };
        return origin is null || direction is null ? null : (origin.Value, direction.Value);
    }

    /// <summary>
    /// Normalizing makes the length drawn by the caller the real distance. A direction to a target
    /// 7 units away would otherwise stretch it sevenfold.
    /// </summary>
    internal static Vector3 Turned(Vector3 direction, float degrees) => (Quaternion.AngleAxis(degrees, Vector3.Up) * direction).Normalized;

    /// <summary>
    /// The comparison is strict, so a point at exactly the least distance is accepted.
    /// </summary>
    internal static bool IsTooNear(Node mover, Vector3 point, float least) => CharacterUtil.GetDistanceWithoutRadius(mover, point, true) < least;
}
