/*
 * Builds walk meshes from floors, boxes and map files, and checks paths, rays, nearest points and
 * the agents that move on them. Tests add ground and obstacles to _builder, call Build, and either
 * query the mesh directly or put it in Navigator.Mesh, which has to happen before an agent is
 * placed. FindPath writes its result into the shared _path, so each search replaces the corners of
 * the one before. The long random walks search again after each move, as this shows up paths that
 * contradict one another from one spot to the next.
 */
using Engine.Content;
using Engine.Navigation;
using Engine.Rendering;

namespace Engine.Tests.Navigation;

public sealed class NavigationTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly WalkPath _path = new();
    /// <summary>
    /// Not readonly, because the maze test replaces it with a builder of another radius before it
    /// adds anything.
    /// </summary>
    private WalkMeshBuilder _builder = new() { AgentRadius = 0.5f };

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_path_bends_round_an_obstacle_at_the_agents_radius()
    {
        AddFloor(0, 0, 20, 20, height: 3);
        AddBox(new Vector3(10, 4, 9), new Vector3(2, 2, 6));

        Assert.Equal(PathStatus.Complete, _builder.Build().FindPath(new Vector3(2, 3, 10), new Vector3(18, 3, 10), _path));
        // The box covers x 9 to 11 and z 6 to 12; grown by the radius of 0.5 it reaches 8.5, 11.5
        // and 12.5. The way round z 12.5 is shorter than the one round 5.5, since the walk runs
        // along z 10.
        Assert.Equal(["(2.0, 3.0, 10.0)", "(8.5, 3.0, 12.5)", "(11.5, 3.0, 12.5)", "(18.0, 3.0, 10.0)"], _path.Corners.ToArray().Select(c => c.ToText()));
    }

    /// <summary>
    /// The floors end at x 10 and begin again at 20. A target 0.8 past the edge is pulled back to
    /// it and still counts as Complete; one 2 past it, or 9 above the floor, finds no mesh and
    /// gives None; one on the far floor gives Partial and ends at the edge.
    /// </summary>
    [Theory]
    [InlineData(5, 0, PathStatus.Complete, 1, 5)]
    [InlineData(10.8f, 0, PathStatus.Complete, 2, 10)]
    [InlineData(12, 0, PathStatus.None, 0, 0)]
    [InlineData(8, 9, PathStatus.None, 0, 0)]
    [InlineData(25, 0, PathStatus.Partial, 2, 10)]
    public void A_path_ends_as_near_as_the_mesh_allows(float x, float y, PathStatus status, int corners, float endsAt)
    {
        AddFloor(0, 0, 10, 10);
        AddFloor(20, 0, 30, 10);

        Assert.Equal(status, _builder.Build().FindPath(new Vector3(5, 0, 5), new Vector3(x, y, 5), _path));
        Assert.Equal(corners, _path.Corners.Length);
        Assert.Equal(endsAt, corners == 0 ? 0 : _path.Corners[^1].X, 0.001f);
    }

    [Theory]
    [InlineData(0.3f, PathStatus.Complete)]
    [InlineData(1, PathStatus.Partial)]
    public void A_low_step_joins_two_floors_and_a_high_one_parts_them(float step, PathStatus status)
    {
        AddFloor(0, 0, 10, 10);
        // This floor overlaps the first between x 9 and 10, so only the difference in height
        // decides whether they join.
        AddFloor(9, 2, 20, 8, step);

        Assert.Equal(status, _builder.Build().FindPath(new Vector3(2, 0, 5), new Vector3(18, step, 5), _path));
    }

    /// <summary>
    /// The boxes span heights 0 to 0.2, 0 to 2 and 3.5 to 4.5: the first is low enough to step over
    /// and the last high enough to pass under. The middle one stops the ray at its side, x 9, less
    /// the radius of 0.5.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 0.2f, false)]
    [InlineData(1, 2, true)]
    [InlineData(4, 1, false)]
    public void A_ray_is_stopped_only_by_what_is_in_a_walkers_way(float middle, float height, bool stopped)
    {
        AddFloor(0, 0, 20, 20);
        AddBox(new Vector3(10, middle, 10), new Vector3(2, height, 2));

        Assert.Equal(stopped, _builder.Build().Raycast(new Vector3(2, 0, 10), new Vector3(18, 0, 10), out var end));
        Assert.Equal(stopped ? 8.5f : 18, end.X, 0.01f);
    }

    [Fact]
    public void The_nearest_point_must_lie_within_the_radius_and_the_area()
    {
        AddFloor(0, 0, 10, 10);
        Navigator.Mesh = _builder.Build();

        Assert.Equal(new Vector3(10, 0, 5), Navigator.Nearest(new Vector3(600, 0, 5), 1000));
        // The point is right above the floor but 1.5 away, so the radius counts height as well.
        Assert.Null(Navigator.Nearest(new Vector3(5, 1.5f, 5), 1));
        Assert.Null(Navigator.Nearest(new Vector3(5, 0, 5), 1, areaMask: 2));
    }

    /// <summary>
    /// A spot close to the mesh is kept as it is, even 0.4 outside and 1.5 above. One farther off
    /// is moved onto the mesh, down from a height of 40 or back 4 to the edge, while 6 beyond the
    /// edge is too far and leaves the agent unbound.
    /// </summary>
    [Theory]
    [InlineData(10.4f, 1.5f, 10.4f, 1.5f, true)]
    [InlineData(5, 40, 5, 0, true)]
    [InlineData(14, 0, 10, 0, true)]
    [InlineData(16, 0, 16, 0, false)]
    public void A_disabled_agent_is_warped_and_binds_where_it_was_put(float x, float y, float landsX, float landsY, bool onMesh)
    {
        AddFloor(0, 0, 10, 10);
        Navigator.Mesh = _builder.Build();
        var agent = new Node().Add(new WalkAgent { Enabled = false });

        agent.Warp(new Vector3(x, y, 5));
        agent.Enabled = true;

        Assert.Equal(onMesh, agent.IsOnMesh);
        Assert.Equal(new Vector3(landsX, landsY, 5), agent.Transform.Position);
        agent.FindPath(agent.Transform.Position, _path);
        // A path to the agent's own place has a single corner; without a mesh beneath it there is
        // none.
        Assert.Equal(onMesh ? 1 : 0, _path.Corners.Length);
    }

    [Fact]
    public void A_scenes_ground_gives_the_mesh_less_its_obstacles_for_as_long_as_it_is_there()
    {
        var map = new ContentFolder(("map.template", """
            WalkableGround: { obstacles: Things }
            children:
              Floor: { MeshCollider: { mesh: { positions: [[0, 0, 0], [0, 0, 20], [20, 0, 20], [20, 0, 0]], indices: [0, 1, 2, 2, 3, 0] } } }
              Things:
                children:
                  Mist: { position: [5, 1, 10], BoxCollider: { isTrigger: true } }
                  Pole: { position: [7, 0, 10], BoxCollider: { size: [0, 4, 0] } }
                  Rock: { position: [10, 1, 10], SphereCollider: { radius: 1 } }
            """)).Load<Template>("map.template").Instantiate();

        Assert.True(Navigator.Raycast(new Vector3(2, 0, 10), new Vector3(18, 0, 10), out var end));
        // The ray passes the trigger at x 5 and the pole without width at x 7, and stops short of
        // the rock, whose near side is at x 9.
        Assert.Equal(8.65f, end.X, 0.1f);

        map.DestroyImmediate();
        Assert.Null(Navigator.Mesh);
    }

    [Fact]
    public void A_stopped_agent_moved_by_hand_slides_along_a_wall_without_turning()
    {
        AddFloor(0, 0, 20, 20, height: 2);
        AddBox(new Vector3(10, 3, 10), new Vector3(1, 2, 18));
        Navigator.Mesh = _builder.Build();
        var agent = new Node().Add(new WalkAgent { IsStopped = true });
        // This step makes the frame half a second long, which the velocity below depends on.
        _host.Step(0.5f);

        agent.Transform.Position = new Vector3(8, 2.5f, 5);
        agent.Move(new Vector3(4, 0, 3));

        Assert.Equal("(9.0, 2.0, 8.0)", agent.Transform.Position.ToText());
        // The velocity is the move that was asked for, not the one that came about: (4, 0, 3) in
        // half a second is (8, 0, 6). The position stops at x 9, the wall's side at 9.5 less the
        // radius, but keeps all of its z.
        Assert.Equal(new Vector3(8, 0, 6), agent.DesiredVelocity);
        Assert.Equal(Quaternion.Identity, agent.Transform.Rotation);
    }

    [Fact]
    public void An_agent_with_a_destination_walks_there_and_keeps_its_stopping_distance()
    {
        AddFloor(0, 0, 20, 20);
        Navigator.Mesh = _builder.Build();
        var agent = new Node().Add(new WalkAgent { Speed = 5, StoppingDistance = 1 });
        agent.Warp(new Vector3(2, 0, 2));

        agent.Destination = new Vector3(12, 0, 2);
        _host.Run(1);
        // Ten units at a speed of 5 leave five after one second. The walk ends after nine, at x
        // 11, because of the stopping distance of 1.
        Assert.Equal(5, agent.RemainingDistance, 0.2f);
        _host.Run(1);

        Assert.False(agent.HasPath);
        Assert.Equal(11, agent.Transform.Position.X, 0.01f);
        Assert.Equal(90, agent.Transform.EulerAngles.Y, 0.01f);
    }

    [Theory]
    [InlineData("RiverTown")]
    [InlineData("ReedValley")]
    [InlineData("LanternCave")]
    [InlineData("a field of rubble")]
    public void Whoever_asks_anew_every_frame_and_heads_for_the_first_corner_arrives(string map)
    {
        var mesh = Navigator.Mesh = Build(map);
        var spots = mesh.Triangulate().Vertices;
        var agent = new Node().AddComponent<WalkAgent>();
        for (int walk = 0; walk < 150; walk++)
        {
            // Every second walk starts on a corner of the mesh itself, where sides are hardest to tell.
            AssertArrives(agent, Spot(walk % 2), Spot(1));
        }

        // A scatter of 0 gives a vertex of the mesh itself, and 1 a point near one, brought back
        // onto the mesh.
        Vector3 Spot(float scatter) => mesh.Nearest(spots[Rng.Range(0, spots.Length)] + Rng.OnUnitSphere * scatter, 10)!.Value;
    }

    [Theory]
    [InlineData("RiverTown")]
    [InlineData("ReedValley")]
    public void A_rider_who_turns_in_a_wide_bow_does_not_circle_round_a_corner(string map)
    {
        const float Stride = 0.3f;
        var mesh = Navigator.Mesh = Build(map);
        var spots = mesh.Triangulate().Vertices;
        var agent = new Node().AddComponent<WalkAgent>();
        for (int ride = 0; ride < 150; ride++)
        {
            agent.Warp(Spot());
            var (target, heading) = (Spot(), 0f);
            Assert.True(agent.FindPath(target, _path));
            // The budget is the frames for 1.3 times the path plus 60 for turning: a path of 30
            // units gets 60 + 30 * 1.3 / 0.3, about 190. The loop ends once less than a stride is
            // left.
            for (int frames = 60 + (int)(_path.Length * 1.3f / Stride); _path.Length > Stride; frames--)
            {
                Assert.True(frames > 0, $"Still at {agent.Transform.Position} on the way to {target}.");
                var way = (_path.Corners[1] - agent.Transform.Position).Flat;
                var facing = Quaternion.Euler(0, heading, 0) * Vector3.Forward;
                // Only 45 percent of the error is corrected in a frame, so a rider 90 degrees off
                // turns by 40.5 and swings wide of the corner.
                heading += facing.SignedAngleTo(way) * 0.45f;
                agent.Move(Quaternion.Euler(0, heading, 0) * Vector3.Forward * Stride);
                // The new search updates _path, on which both the loop's condition and the next
                // heading depend.
                agent.FindPath(target, _path);
            }
        }

        Vector3 Spot() => mesh.Nearest(spots[Rng.Range(0, spots.Length)] + Rng.OnUnitSphere, 10)!.Value;
    }

    // In these, the search from one spot leads to a second spot, and the search from there leads back; in the last, outlines cross by a hair.
    [Theory]
    [InlineData(133)]
    [InlineData(979)]
    [InlineData(1522)]
    [InlineData(3355)]
    public void Nobody_paces_to_and_fro_in_a_maze_of_nearly_parallel_walls(int seed)
    {
        // The seed fixes the maze and the walks, so it must be set before the first draw.
        Rng.Seed(seed);
        _builder = new() { AgentRadius = seed % 2 == 0 ? 0.5f : 0.35f };
        AddFloor(200, 200, 230, 230);
        for (int i = 0; i < 60; i++)
        {
            // The arguments are evaluated as written, the turn before the size; swapping them
            // would draw other numbers and build another maze from the same seed. Whole-number
            // bounds put the centres on a grid, so that many walls nearly line up.
            AddBox(new Vector3(Rng.Range(200, 231), 1, Rng.Range(200, 231)), turn: Rng.Range(-0.05f, 0.05f), size: new Vector3(Rng.Range(1, 6), 2, 0.3f));
        }

        var mesh = Navigator.Mesh = _builder.Build();
        var agent = new Node().AddComponent<WalkAgent>();
        for (int walk = 0; walk < 20; walk++)
        {
            AssertArrives(agent, Spot(), Spot());
        }

        Vector3 Spot() => mesh.Nearest(new Vector3(Rng.Range(200f, 230), 0, Rng.Range(200f, 230)), 50)!.Value;
    }

    private void AssertArrives(WalkAgent agent, Vector3 start, Vector3 target)
    {
        agent.Warp(start);
        Assert.True(agent.FindPath(target, _path));
        // The first search settles where the walk should end, which is short of the target if the
        // path is only partial.
        var end = _path.Corners[^1];
        // Allows 15 percent more than the path at 0.2 a frame, with 20 frames to spare and two for
        // each corner: 20 units with two corners get about 139.
        int frames = 20 + (int)(_path.Length * 1.15f / 0.2f) + 2 * _path.Corners.Length;
        while (agent.FindPath(target, _path) && _path.Corners.Length > 1 && frames-- > 0)
        {
            // Corner 0 is where the agent stands, so it heads for corner 1, and MovedTowards keeps
            // it from stepping past.
            agent.Move(Vector3.Zero.MovedTowards((_path.Corners[1] - agent.Transform.Position).Flat, 0.2f));
        }

        Assert.True((end - agent.Transform.Position).Flat.Length() < 0.02f, $"The walk from {start} ended at {agent.Transform.Position}, not {end}.");
    }

    private WalkMesh Build(string map)
    {
        // A name with a space stands for the random rubble; the others are map files.
        if (map.Contains(' '))
        {
            AddFloor(100, 100, 160, 160);
            for (int i = 0; i < 200; i++)
            {
                AddBox(new Vector3(Rng.Range(100f, 160), 1, Rng.Range(100f, 160)), new Vector3(Rng.Range(0.2f, 4), 2, Rng.Range(0.2f, 2)), Rng.Range(0f, 180));
            }
        }
        else
        {
            var ground = new ContentFolder(Repository.Content).Load<Template>($"art/world/{map}.glb").Root.FindChild("NavMesh")!;
            var shape = ground.GetComponent<MeshRenderer>()!.Mesh!;
            // The positions are relative to the NavMesh node and must be brought into the world,
            // or spots would be off wherever that node is moved or turned.
            _builder.AddGround([.. shape.Positions.Select(ground.Transform.TransformPoint)], shape.Indices);
        }

        return _builder.Build();
    }

    /// <summary>
    /// The corners run so that the cross product of a triangle's edges points up, as in the floor
    /// of the map template above.
    /// </summary>
    private void AddFloor(float left, float near, float right, float far, float height = 0) =>
        _builder.AddGround([new(left, height, near), new(left, height, far), new(right, height, far), new(right, height, near)], [0, 1, 2, 2, 3, 0]);

    /// <summary>
    /// Solid takes half the size, hence the division.
    /// </summary>
    private void AddBox(Vector3 center, Vector3 size, float turn = 0) =>
        _builder.AddObstacle(new Engine.Physics.Solid(center, Quaternion.Euler(0, turn, 0), size / 2, 0).OuterPoints());
}
