using Engine.Animation;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>Steps of steering that the actions share. Speeds of turning are degrees a second.</summary>
public static partial class BehaviorFunc
{
    /// <summary>So slow that the agent keeps its path while the animation moves the body.</summary>
    private const float RootMotionSpeed = 0.0005f;

    /// <summary>On the ground plane, from the rim of <paramref name="refObj"/>.</summary>
    public static bool InDistance(Node? refObj, Node? targetObj, float compareValue) =>
        refObj.IsAlive() && targetObj.IsAlive() && CharacterUtil.GetDistanceWithoutRadius(refObj, targetObj.Transform.Position, true) < compareValue;

    public static bool ReachPoint(Node? obj, Vector3 targetPos, float reachDist) =>
        obj.IsAlive() && Vector3.DistanceSquared(obj.Transform.Position, targetPos) < reachDist * reachDist;

    /// <summary>One frame's turn on the ground plane.</summary>
    public static void FaceDirection(Transform? refTransform, Vector3 faceDir, float rotateSpeed)
    {
        if (Require.That(refTransform, "refTransform is null.") && !faceDir.Flat.IsNear(Vector3.Zero))
        {
            refTransform.Rotation = refTransform.Rotation.TurnedTowards(Quaternion.LookRotation(faceDir.Flat), Time.Delta * rotateSpeed);
        }
    }

    public static void FaceTarget(Transform? refTransform, Transform? targetTF, float rotateSpeed)
    {
        if (Require.That(refTransform, "refTransform is null.") && Require.That(targetTF, "targetTF is null."))
        {
            FaceDirection(refTransform, targetTF.Position - refTransform.Position, rotateSpeed);
        }
    }

    /// <summary>Tells the animator how far off the target is: 0 straight ahead, 1 behind.</summary>
    public static void UpdateTreadMotion(Animator? animator, Transform? refTransform, Transform? targetTF)
    {
        if (Require.That(animator, "animator is null.") && Require.That(refTransform, "refTransform is null.") && Require.That(targetTF, "targetTF is null."))
        {
            animator.SetFloat(MyAnimatorState.LOOK_TARGET_ANGLE_WEIGHT.Hash, refTransform.Forward.AngleTo(targetTF.Position - refTransform.Position) / 180);
        }
    }

    public static void MoveByRootMotion(WalkAgent? navMeshAgent) => navMeshAgent.Alive()?.Speed = RootMotionSpeed;

    /// <summary>Turns along the way that the agent wants to go, smoothed over two frames.</summary>
    public static void UpdateMove(WalkAgent navMeshAgent, ref Vector3 preDesiredVelocity, Transform refTransform, float rotateSpeed)
    {
        var face = (preDesiredVelocity + navMeshAgent.DesiredVelocity) / 2;
        preDesiredVelocity = navMeshAgent.DesiredVelocity;
        FaceDirection(refTransform, face, rotateSpeed);
    }

    /// <summary>The whole turn at once, on the ground plane.</summary>
    internal static void LookAlong(Transform body, Vector3 direction)
    {
        if (!direction.Flat.IsNear(Vector3.Zero))
        {
            body.Rotation = Quaternion.LookRotation(direction.Flat);
        }
    }

    /// <summary>Where a body steps next, on a path that is found anew. It has no corner while it should stand: actions move it only in a walking state.</summary>
    /// <returns>False, with an error, when it is off the mesh.</returns>
    internal static bool FindCorner(Animator? animator, WalkAgent agent, Vector3 destination, WalkPath path, out Vector3? corner)
    {
        corner = null;
        if (!IsWalking(animator))
        {
            return true;
        }

        if (!agent.IsOnMesh)
        {
            NavMeshUtil.CalculatePath(agent, destination);
            return false;
        }

        path.Clear();
        if (destination != Vector3.Zero)
        {
            agent.FindPath(destination, path);
        }

        corner = path.Corners is [_, var next, ..] ? next : null;
        return true;
    }

    internal static void Halt(WalkAgent agent)
    {
        agent.IsStopped = true;
        agent.ClearPath();
    }

    private static bool IsWalking(Animator? animator) =>
        animator?.CurrentState().NameHash is { } state
        && (state == MyAnimatorState.MOVE.Hash || state == MyAnimatorState.WALK.Hash || state == MyAnimatorState.RUN.Hash);
}
