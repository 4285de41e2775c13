/*
 * Exercises the object pools through the notifications that game code sends, on a headless host
 * whose clock the tests advance themselves. Spawn takes a spark from the Fx pool and Despawn gives
 * it back, at once or after a delay. Frames must be run before anything delayed or spread over
 * time can be checked.
 */
using Client.Presentation;
using Client.Resources;
using Engine.Content;

namespace Client.Tests.Resources;

public sealed class ObjectPoolTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers()
        .With(typeof(ObjectPoolManager), typeof(ObjectPoolCommand), typeof(ParticleSystemManager));

    private readonly Template _spark = new(Node.CreateDormant("Spark"));

    /// <summary>
    /// A row holds a notification type, a body unfit for it and the error that must be logged.
    /// </summary>
    public static TheoryData<string, object?, string> BadBodies => new()
    {
        { "Despawn", "text", "despawnParam is null." },
        { "Destroy", "text", "args is null. param is not object[]." },
        { "Destroy", new object[] { 1 }, "go is null." },
        { "DestroyPool", 1, "poolName is null." },
        { "Sweep", null, "Invalid CommandType: Sweep" },
    };

    private static ObjectPoolManager Pools => ManagerUtil.ObjectPoolManager!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void An_object_returns_under_its_pool_is_used_again_and_cannot_be_given_back_twice()
    {
        var first = Spawn();
        Despawn(first);
        Assert.Equal("[ObjectPools]/FxPool/Spark", first.Path);
        Assert.False(first.ActiveSelf);

        // The spark is already idle, so this one is logged and must not put it into the pool
        // twice. If it did, two users could later receive the same node.
        Despawn(first);
        Faults.AssertSingle("Can not find Spark in Fxpool. Maybe someone repeated calls to 'Despawn'");
        Assert.Same(first, Spawn());
    }

    [Fact]
    public void A_second_delayed_despawn_does_not_take_the_object_from_its_next_user()
    {
        var spark = Spawn();
        Despawn(spark, delay: 3);
        // The shorter delay returns the spark at 1 s, and it is spawned again at 1.5 s. The older
        // timer falls due at 3 s, within the run to 4.5 s, and must leave the new user's object
        // alone.
        Despawn(spark, delay: 1);
        _client.Host.Run(1.5f);
        Assert.Same(spark, Spawn());
        _client.Host.Run(3);

        Assert.True(Pools.IsSpawnedByPool(spark, "Fx"));
    }

    [Fact]
    public void Preloading_happens_once_for_a_template_and_sets_how_many_idle_ones_are_kept()
    {
        var wolf = new Template(Node.CreateDormant("Wolf"));
        Pools.Preload(_spark, "Fx", 3, false);
        Pools.Preload(_spark, "Fx", 9, false);
        Pools.Preload(wolf, "Monster", 40, true);
        // Ten frames bring ten of the 40 wolves, one a frame, while the three sparks are complete.
        // CullAbove is 16 for a preload of three and 40 for one of 40. The request for nine sparks
        // changes neither figure, as their template was preloaded before.
        _client.Host.Run(10 * HeadlessHost.DefaultFrame);

        var (sparks, wolves) = (Pools.GetPool("Fx")!.FindTemplatePool("Spark")!, Pools.GetPool("Monster")!.FindTemplatePool("Wolf")!);
        Assert.Equal((3, 16), (sparks.IdleCount, sparks.Settings.CullAbove));
        Assert.Equal((10, 40), (wolves.IdleCount, wolves.Settings.CullAbove));
    }

    [Fact]
    public void An_effect_is_destroyed_after_three_idle_minutes_unless_it_is_used_again()
    {
        Pools.SceneLoaded();
        var (idle, reused) = (Spawn(), Spawn());
        Despawn(reused);
        // The delay counts first: idle returns at 5 s, so its 180 idle seconds end at 185 s. It
        // must live at 184 s and be gone by 188 s.
        Despawn(idle, delay: 5);
        // The other spark is still waiting for its delay, so the pool can hand out just the reused
        // one, whose idle time thereby ends.
        Assert.Same(reused, Spawn());

        _client.Host.Run(184, frame: 0.5f);
        Assert.True(idle.IsAlive());
        _client.Host.Run(4, frame: 0.5f);
        Assert.Equal((false, true), (idle.IsAlive(), reused.IsAlive()));
        Assert.Empty(_client.Host.Problems);
    }

    [Fact]
    public void Pools_end_with_their_scene_and_begin_anew_in_the_next()
    {
        var old = Spawn();
        Despawn(old);
        Scenes.Offer("Next", () => []);
        Scenes.Load("Next");
        Assert.Equal(0, Pools.GetPoolCount());

        var fresh = Spawn();
        Despawn(fresh);
        Assert.NotSame(old, fresh);
        // A returned object hangs under its pool's node, and that under the common parent, so two
        // steps up must lead to the parent of the new scene.
        Assert.Same(Pools.PoolsParent, fresh.Transform.Parent?.Parent);
    }

    [Fact]
    public void Single_instances_idle_ones_and_whole_pools_are_destroyed_by_notification()
    {
        // One spark is destroyed singly, one while idle, and the third stays in use until the
        // whole pool goes.
        Node[] sparks = [Spawn(), Spawn(), Spawn()];
        Despawn(sparks[1]);
        _client.Send(NotiConst.OBJECT_POOL, "Destroy", new object[] { sparks[0], "Fx" });
        _client.Send(NotiConst.OBJECT_POOL, "DestroyDespawnedInstances", "Fx");
        _client.Host.Step();
        Assert.Equal([false, false, true], sparks.Select(spark => spark.IsAlive()));

        _client.Send(NotiConst.OBJECT_POOL, "DestroyPool", "Fx");
        _client.Host.Step();
        Assert.False(sparks[2].IsAlive());
        Assert.Empty(_client.Host.Problems);
    }

    [Theory]
    [MemberData(nameof(BadBodies))]
    public void A_bad_body_is_logged(string type, object? body, string error)
    {
        _client.Send(NotiConst.OBJECT_POOL, type, body);

        Faults.AssertSingle(error);
    }

    private Node Spawn() => ObjectPoolUtil.Spawn(_spark, Vector3.One, Quaternion.Identity, "Fx")!;

    private void Despawn(Node node, float delay = 0) =>
        _client.Send(NotiConst.OBJECT_POOL, "Despawn", new DespawnParam(node, "Fx", true, delay));
}
