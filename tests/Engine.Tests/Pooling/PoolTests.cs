/*
 * Checks the life of pooled instances: spawning, despawning at once or later, preloading, culling
 * and the end of a pool. Each test has its own host, the pool "Fx" and a template whose child
 * carries a disabled Listener; this notes the hooks it gets along with the state of its instance
 * at that moment. Time passes only when a test steps or runs the host, so delays and culling are
 * checked at exact moments.
 */
using Engine.Content;
using Engine.Pooling;

namespace Engine.Tests.Pooling;

public sealed class PoolTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    /// <summary>
    /// Fields are set in the order they are written, so the host stands before the template and the
    /// pool are made.
    /// </summary>
    private readonly Template _template = Thing();
    private readonly Pool _pool = Pools.GetOrCreate("Fx");

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Hooks_reach_disabled_components_of_descendants_while_the_instance_is_active()
    {
        var node = Spawn();
        _pool.Despawn(node);

        // "created at 3" shows that the instance is placed before its create hook. On despawning
        // it has already left use but is switched off only after the hook.
        Assert.Equal(["created at 3", "spawned: in use True, active True", "despawned: in use False, active True"], Heard(node));
        Assert.False(node.ActiveSelf);
    }

    [Fact]
    public void An_instance_comes_back_placed_anew_and_without_the_parent_that_it_kept_while_idle()
    {
        var (node, hand) = (Spawn(), new Node("Hand"));
        node.Transform.SetParent(hand.Transform);
        node.Name = "Renamed";
        _pool.Despawn(node);
        Assert.Same(hand, node.Parent);

        // A different template with the same name still yields the idle instance, even though that
        // was renamed; the pool goes on using the first template.
        var again = _pool.Spawn(Thing(), Vector3.Up, Quaternion.Euler(0, 90, 0));

        Assert.Same(node, again);
        Assert.Same(_template, _pool.TemplateOf(again));
        Assert.Equal((null, Vector3.Up, 2), (again.Parent, again.Transform.Position, Pools.SpawnSerial(again)));
    }

    [Fact]
    public void A_pending_despawn_does_not_take_the_instance_from_its_next_user()
    {
        var node = Spawn();
        _pool.Despawn(node, 2);
        _pool.Despawn(node);
        // The instance is in use again while the despawn set for 2 seconds still waits; running 3
        // seconds shows that this one has lapsed.
        Assert.Same(node, Spawn());
        _host.Run(3);
        Assert.True(_pool.IsActive(node));

        _pool.Despawn(node, 5);
        // The earlier of two pending times counts: after 1.9 seconds it is still in use, at 2 it
        // is gone.
        _pool.Despawn(node, 2);
        _host.Run(1.9f);
        Assert.True(_pool.IsActive(node));
        _host.Run(0.1f);
        Assert.False(_pool.IsActive(node));
    }

    [Fact]
    public void A_second_despawn_only_logs()
    {
        var node = Spawn();
        _pool.Despawn(node);
        _pool.Despawn(node);

        Assert.Equal(LogChannel.Warning, Assert.Single(_host.Logged).Channel);
        // Had the second despawn listed the node as idle twice, both spawns would return the same
        // one.
        Assert.NotSame(Spawn(), Spawn());
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 2)]
    public void Preloaded_instances_are_created_but_not_spawned(bool overTime, int afterTwoFrames)
    {
        var instances = _pool.GetOrAddTemplatePool(_template, new PoolSettings { Preload = 3, PreloadOverTime = overTime });
        _host.Step();
        _host.Step();
        // Over time, one instance is made per frame, so two of three exist; otherwise all three
        // are there from the start.
        Assert.Equal(afterTwoFrames, instances.IdleCount);

        _host.Run(1);
        Assert.Equal(3, _pool.Transform.ChildCount);
        Assert.Equal(["created at 0"], Heard(_pool.Transform.GetChild(0).Node));
    }

    [Fact]
    public void Idle_instances_above_the_threshold_go_five_every_five_seconds()
    {
        var instances = _pool.GetOrAddTemplatePool(_template, new PoolSettings { CullAbove = 16 });
        Enumerable.Range(0, 23).Select(_ => Spawn()).ToList().ForEach(node => _pool.Despawn(node));

        int After(float seconds)
        {
            _host.Run(seconds);
            return instances.InstanceCount;
        }

        // The first cull comes at 5 seconds and takes five of 23; the next takes only the two that
        // are above 16, and then it rests. The calls add up to 4.8, 5.2, 10.2 and 30.2 seconds.
        Assert.Equal([23, 18, 16, 16], [After(4.8f), After(0.4f), After(5), After(20)]);
    }

    [Fact]
    public void Instances_destroyed_behind_its_back_are_skipped()
    {
        var (idle, used) = (Spawn(), Spawn());
        _pool.Despawn(idle);
        _pool.Despawn(used, 0.5f);
        idle.Destroy();
        used.DestroyImmediate();

        Assert.NotSame(idle, Spawn());
        _host.Run(3);
        // Only the fresh instance counts. The despawn still pending for the destroyed one passes
        // without a warning.
        Assert.Equal(1, _pool.FindTemplatePool("Thing")!.InstanceCount);
        Assert.Empty(_host.Logged);
    }

    [Fact]
    public void Destroying_the_idle_drops_only_template_pools_that_are_left_empty()
    {
        _pool.GetOrAddTemplatePool(new Template(Node.CreateDormant("Other")), new PoolSettings { Preload = 2 });
        var (idle, used) = (Spawn(), Spawn());
        _pool.Despawn(idle);

        _pool.DestroyIdleInstances();
        _host.Step();

        // "Other" had nothing but idle instances and goes; "Thing" stays because one of its
        // instances is in use.
        Assert.Same(_template, Assert.Single(_pool.TemplatePools).Template);
        Assert.Equal((false, true), (idle.IsAlive(), used.IsAlive()));
    }

    [Fact]
    public void Pools_end_with_their_scene_or_by_name()
    {
        var node = Spawn();
        Assert.True(Pools.Destroy("Fx"));
        // Taken before the step, so the name must already be free while the old instances may
        // still be there; the end of the old pool must not remove the new one.
        var successor = Pools.GetOrCreate("Fx");
        _host.Step();
        Assert.False(node.IsAlive());
        Assert.Same(successor, Pools.Find("Fx"));

        Scenes.Offer("Next", () => []);
        Scenes.Load("Next");
        Assert.Equal(0, Pools.Count);
    }

    private static Template Thing()
    {
        var root = Node.CreateDormant("Thing");
        // Disabled and on a child, so the pool's hooks arrive only if it searches the whole tree
        // and includes disabled components.
        new Node("Part", root).Add(new Listener { Enabled = false });
        return new Template(root);
    }

    private static List<string> Heard(Node node) => node.GetComponentInChildren<Listener>(includeInactive: true)!.Heard;

    private Node Spawn() => _pool.Spawn(_template, new Vector3(3, 0, 0), Quaternion.Identity);

    private sealed class Listener : Component, IPoolListener
    {
        public List<string> Heard { get; } = [];

        public void OnSpawn() => Note("spawned");

        public void OnDespawn() => Note("despawned");

        protected override void OnCreate() => Heard.Add($"created at {Transform.Position.X}");

        /// <summary>
        /// The listener sits on the child, so its parent is the instance the pool knows.
        /// </summary>
        private void Note(string what) =>
            Heard.Add($"{what}: in use {Pools.Find("Fx")!.IsActive(Node.Parent)}, active {Node.ActiveInHierarchy}");
    }
}
