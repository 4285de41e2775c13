using Engine.Navigation;

namespace Client.Framework;

/// <summary>Paths and headings on the navigation mesh.</summary>
public static partial class NavMeshUtil
{
    private const float ReachTargetDistTolerance = 0.05f;

    /// <summary>A new path, which may be partial or empty; null, with an error, for an agent that cannot walk.</summary>
    public static WalkPath? CalculatePath(WalkAgent? agent, Vector3 targetPos) => agent.IsAlive()
        ? PathOf(agent, targetPos, "CalculatePath failed. ", ("navMeshAgent.transform.position", "navMeshAgent.transform.position"))
        : Refuse("CalculatePath failed. navMeshAgent is null. targetPos:" + targetPos.ToText());

    /// <summary>As for its agent, but one that has left the mesh is put on the target, so that it is not stuck for good.</summary>
    public static WalkPath? CalculatePath(Transform? tf, Vector3 targetPos)
    {
        if (!tf.IsAlive())
        {
            return Refuse("tf is null. targetPos:" + targetPos.ToText());
        }

        if (tf.GetComponent<WalkAgent>() is not { } agent)
        {
            return Refuse($"navMeshAgent is null. tf:{Describe(tf, "tf.position:", targetPos)}");
        }

        var path = PathOf(agent, targetPos, "", ("tf.position:", "tf.position"), " set the agent to the targetPos.");
        if (path is null && agent.Enabled)
        {
            agent.Warp(targetPos);
        }

        return path;
    }

    /// <inheritdoc cref="CalculatePath(WalkAgent, Vector3)"/>
    public static WalkPath? CalculatePath(Node? go, Vector3 targetPos)
    {
        const string Label = "go.transform.position:";
        return !go.IsAlive() ? Refuse("CalculatePath failed. go is null. targetPos:" + targetPos.ToText())
            : go.GetComponent<WalkAgent>() is { } agent ? PathOf(agent, targetPos, "", (Label, Label))
            : Refuse($"navMeshAgent is null. go:{Describe(go.Transform, Label, targetPos)}");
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

    private static WalkPath? PathOf(WalkAgent agent, Vector3 target, string prefix, (string Disabled, string Off) label, string remedy = "")
    {
        if (!agent.IsOnMesh)
        {
            return Refuse(agent.Enabled
                ? $"{prefix}navMeshAgent.isOnNavMesh is false. navMeshAgent:{Describe(agent.Transform, label.Off, target)}{remedy}"
                : $"{prefix}navMeshAgent.enabled is false. navMeshAgent:{Describe(agent.Transform, label.Disabled, target)}");
        }

        var path = new WalkPath();
        agent.FindPath(target, path);
        return path;
    }

    private static string Describe(Transform walker, string positionLabel, Vector3 target) =>
        $"{walker.Name} {positionLabel}{walker.Position.ToText()} targetPos:{target.ToText()}";

    private static WalkPath? Refuse(string why)
    {
        LogManager.LogError(why);
        return null;
    }

    private sealed class Scratch
    {
        public WalkPath Path { get; } = new();
    }
}
