using Engine.Navigation;

namespace Client.Framework;

/// <summary>Paths and headings on the navigation mesh.</summary>
public static partial class NavMeshUtil
{
    private const float ReachTargetDistTolerance = 0.05f;

    /// <summary>A new path, which may be partial or empty; null, with an error, for an agent that cannot walk.</summary>
    public static WalkPath? CalculatePath(WalkAgent? agent, Vector3 targetPos)
    {
        if (agent.Alive() is { IsOnMesh: true } walker)
        {
            return PathOf(walker, targetPos);
        }

        var (name, at, to) = Describe(agent.Alive()?.Transform, targetPos);
        LogManager.LogError(
            !agent.IsAlive() ? $"CalculatePath failed. navMeshAgent is null. targetPos:{to}"
            : !agent.Enabled ? $"CalculatePath failed. navMeshAgent.enabled is false. navMeshAgent:{name} navMeshAgent.transform.position{at} targetPos:{to}"
            : $"CalculatePath failed. navMeshAgent.isOnNavMesh is false. navMeshAgent:{name} navMeshAgent.transform.position{at} targetPos:{to}");
        return null;
    }

    /// <summary>As for its agent, but one that has left the mesh is put on the target, so that it is not stuck for good.</summary>
    /// <param name="reused">Filled in place of a new path, for a caller who asks in every frame.</param>
    public static WalkPath? CalculatePath(Transform? tf, Vector3 targetPos, WalkPath? reused = null)
    {
        var agent = tf.Alive()?.GetComponent<WalkAgent>();
        if (agent is { IsOnMesh: true })
        {
            return PathOf(agent, targetPos, reused);
        }

        var (name, at, to) = Describe(tf.Alive(), targetPos);
        LogManager.LogError(
            !tf.IsAlive() ? $"tf is null. targetPos:{to}"
            : agent is null ? $"navMeshAgent is null. tf:{name} tf.position:{at} targetPos:{to}"
            : !agent.Enabled ? $"navMeshAgent.enabled is false. navMeshAgent:{name} tf.position:{at} targetPos:{to}"
            : $"navMeshAgent.isOnNavMesh is false. navMeshAgent:{name} tf.position{at} targetPos:{to} set the agent to the targetPos.");
        if (agent is { Enabled: true })
        {
            agent.Warp(targetPos);
        }

        return null;
    }

    /// <inheritdoc cref="CalculatePath(WalkAgent, Vector3)"/>
    public static WalkPath? CalculatePath(Node? go, Vector3 targetPos)
    {
        var agent = go.Alive()?.GetComponent<WalkAgent>();
        if (agent is { IsOnMesh: true })
        {
            return PathOf(agent, targetPos);
        }

        var (name, at, to) = Describe(go.Alive()?.Transform, targetPos);
        LogManager.LogError(
            !go.IsAlive() ? $"CalculatePath failed. go is null. targetPos:{to}"
            : agent is null ? $"navMeshAgent is null. go:{name} go.transform.position:{at} targetPos:{to}"
            : !agent.Enabled ? $"navMeshAgent.enabled is false. navMeshAgent:{name} go.transform.position:{at} targetPos:{to}"
            : $"navMeshAgent.isOnNavMesh is false. navMeshAgent:{name} go.transform.position:{at} targetPos:{to}");
        return null;
    }

    public static bool ReachDest(WalkAgent agent) => MathF.Abs(agent.RemainingDistance - agent.StoppingDistance) < ReachTargetDistTolerance;

    /// <summary>The first turning point on the way there. It allocates nothing.</summary>
    public static bool GetMovableDestination(WalkAgent? agent, Vector3 destPos, out Vector3 movePos)
    {
        var path = Services.Get<Scratch>().Path;
        bool movable = agent.IsAlive() && agent.FindPath(destPos, path) && path.Corners.Length >= 2;
        movePos = movable ? path.Corners[1] : Vector3.Zero;
        return movable;
    }

    public static bool EqualPos(Vector3 lpos, Vector3 rpos) => Vector3.LessThanAll((lpos - rpos).Abs(), new Vector3(0.001f));

    /// <summary>Degrees as the server counts them: +z is 0, +x is 90.</summary>
    public static float CalcHeading(Vector3 headVec) =>
        headVec.X < 0 ? 360 - Vector3.Forward.AngleTo(headVec) : Vector3.Forward.AngleTo(headVec);

    /// <summary>At that distance in any direction, and on the ground where there is some.</summary>
    public static Vector3 RandomPosition(Vector3 orgPosition, float radius)
    {
        var position = orgPosition + Quaternion.Euler(0, Rng.Range(1, 360), 0) * Vector3.Forward * radius;
        SamplePosition(ref position);
        return position;
    }

    private static WalkPath PathOf(WalkAgent agent, Vector3 target, WalkPath? path = null)
    {
        path ??= new WalkPath();
        agent.FindPath(target, path);
        return path;
    }

    private static (string? Name, string? At, string To) Describe(Transform? walker, Vector3 target) =>
        (walker?.Name, walker?.Position.ToText(), target.ToText());

    private sealed class Scratch
    {
        public WalkPath Path { get; } = new();
    }
}
