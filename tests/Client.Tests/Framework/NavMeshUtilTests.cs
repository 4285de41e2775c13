/*
 * Checks how points, agents and paths are fitted to the walkable mesh. The constructor builds the
 * ground and hands it to the MapProxy, and the tests then call the static NavMeshUtil with points
 * on the mesh, on the rim of bare ground around it and beyond both. Refusals are told apart by
 * their log lines, because the result alone is only null or false.
 */
using Client.World;
using Engine.Navigation;
using Engine.Physics;
using Engine.Rendering;

namespace Client.Tests.Framework;

/// <summary>Ground at height 3 that reaches 12 m from the middle, under a mesh that reaches 10 m.</summary>
public sealed class NavMeshUtilTests : IDisposable
{
    private const float MeshEdge = 10;

    private readonly TestClient _client = new TestClient().With(typeof(MapProxy), typeof(MySceneManager));
    private readonly Node _ground = new("NavMesh");

    public NavMeshUtilTests()
    {
        // NavMeshUtil gets no ground as an argument, so the proxy has to know it before a test
        // samples a point.
        ProxyUtil.MapProxy!.NavMeshGO = _ground;
        _ground.Transform.SetLocalPose(new Vector3(0, 3, 0), Quaternion.Identity, new Vector3(20, 1, 20));
        _ground.Add(new MeshCollider { Mesh = Shapes.Floor() });
        _ground.AddComponent<WalkableGround>();
        // Grown only after WalkableGround has been added: the mesh keeps the reach of 10 m from
        // scale 20 while the collider now reaches 12 m. With the larger scale set earlier there
        // would be no rim, and the rows beyond the edge would test nothing.
        _ground.Transform.LocalScale = new Vector3(24, 1, 24);
    }

    public void Dispose() => _client.Dispose();

    [Theory]
    [InlineData(-4, true)]
    [InlineData(0.4f, true)]
    [InlineData(0.6f, false)]
    public void Sampling_moves_a_point_onto_the_mesh_even_where_it_answers_that_this_was_too_far(float beyondEdge, bool answer)
    {
        var position = new Vector3(MeshEdge + beyondEdge, 40, 1);

        Assert.Equal(answer, NavMeshUtil.SamplePosition(ref position));
        // At 0.4 and at 0.6 beyond the edge the point ends up at x = 10, y = 3; only the answer
        // differs. A caller that gets false may therefore still hold a changed position.
        Assert.InRange(Vector3.Distance(new Vector3(MeshEdge + MathF.Min(0, beyondEdge), 3, 1), position), 0, 0.05f);
    }

    [Fact]
    public void Sampling_leaves_a_point_alone_beside_the_ground_during_a_change_and_without_colliders()
    {
        // 12.1 is past the collider's edge at 12, so there is no ground below the point.
        AssertRefused(new Vector3(12.1f, 3, 1));
        _ground.GetComponent<MeshCollider>()!.Enabled = false;
        AssertRefused(Vector3.One);
        _ground.GetComponent<MeshCollider>()!.Enabled = true;
        // The change is begun and not finished here, and that alone makes the same point be
        // refused.
        ManagerUtil.MySceneManager!.ChangeScene<LoginScene>(false, null, false);
        AssertRefused(Vector3.One);

        static void AssertRefused(Vector3 given)
        {
            var position = given;
            // The parts of a tuple are evaluated from left to right, so position is read after the
            // call has had its chance to change it.
            Assert.Equal((false, given), (NavMeshUtil.SamplePosition(ref position), position));
        }
    }

    [Fact]
    public void Only_the_path_of_a_transform_brings_a_lost_agent_back()
    {
        Faults.Expect("navMeshAgent.isOnNavMesh is false");
        var target = new Vector3(2, 3, 2);
        var agent = new Node("Lost").AddComponent<WalkAgent>();
        agent.Transform.Position = new Vector3(50, 0, 0);

        // Given the node, the call refuses and leaves the agent off the mesh. Given the transform,
        // it returns null as well but puts the agent at the target, which the following lines
        // build on.
        Assert.Null(NavMeshUtil.CalculatePath(agent.Node, target));
        Assert.False(agent.IsOnMesh);
        Assert.Null(NavMeshUtil.CalculatePath(agent.Transform, target));
        _client.AssertLogged(
            "navMeshAgent.isOnNavMesh is false. navMeshAgent:Lost tf.position(50.0, 0.0, 0.0) "
            + "targetPos:(2.0, 3.0, 2.0) set the agent to the targetPos.");

        // The agent now stands on this very target, so there is nowhere to move; the next target,
        // 3 m further along both axes, gives a destination.
        Assert.False(NavMeshUtil.GetMovableDestination(agent, target, out _));
        Assert.True(NavMeshUtil.GetMovableDestination(agent, new Vector3(5, 3, 5), out var corner));
        Assert.True(NavMeshUtil.EqualPos(corner, NavMeshUtil.CalculatePath(agent, new Vector3(5, 3, 5))!.Corners[^1]));
    }

    [Fact]
    public void A_walker_that_is_gone_has_no_agent_or_is_switched_off_gets_no_path_and_stays_where_it_is()
    {
        var target = new Vector3(2, 3, 2);
        var agent = new Node("Off").AddComponent<WalkAgent>();
        agent.Enabled = false;

        AssertRefused(NavMeshUtil.CalculatePath((WalkAgent?)null, target), "CalculatePath failed. navMeshAgent is null. targetPos:(2.0, 3.0, 2.0)");
        AssertRefused(NavMeshUtil.CalculatePath(new Node("Bare"), target), "navMeshAgent is null. go:Bare go.transform.position:(0.0, 0.0, 0.0)");
        AssertRefused(NavMeshUtil.CalculatePath(agent.Transform, target), "navMeshAgent.enabled is false. navMeshAgent:Off tf.position:(0.0, 0.0, 0.0)");
        // The transform overload would move a lost agent, but one that is switched off must not be
        // moved.
        Assert.Equal(Vector3.Zero, agent.Transform.Position);

        void AssertRefused(WalkPath? path, string why)
        {
            Assert.Null(path);
            _client.AssertLogged(why);
        }
    }

    [Fact]
    public void Headings_run_clockwise_and_a_random_position_lies_on_the_ground_at_its_distance()
    {
        Vector3[] directions = [Vector3.Forward, Vector3.Right, -Vector3.Forward, -Vector3.Right];
        // Headings run from 0 up to 360, so left is 270 and not -90.
        Assert.Equal([0, 90, 180, 270], directions.Select(NavMeshUtil.CalcHeading));

        var position = NavMeshUtil.RandomPosition(Vector3.Zero, 4);
        // Packs two checks into one: the flat distance from the centre must be 4 and the height 3,
        // the height of the ground.
        Assert.InRange(Vector2.Distance(new Vector2(4, 3), new Vector2(position.Flat.Length(), position.Y)), 0, 0.05f);
    }
}
