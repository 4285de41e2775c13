/*
 * Times a spawn and the despawn that follows it, through the client's pool manager and its helper.
 * A template of two nodes, each with a listener, is preloaded first, so that the cycle finds
 * instances waiting.
 */
using Client.Flow;
using Client.Resources;
using Engine.Content;
using Engine.Pooling;
using Framwork.Patterns;

namespace Bench;

/// <summary>The game's way to a warm pool. It uses the effect pool, which has the most bookkeeping; the hooks are empty.</summary>
internal sealed class ObjectPoolBenchmark : IBenchmark
{
    public string Name => "spawning";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        var pools = new Node().Add(new ObjectPoolManager());
        // The helper that spawns is given only a pool's name, so the manager is registered before
        // the first cycle.
        AppFacade.Instance.AddManager(ManagerName.OBJECT_POOL, pools);
        var root = Node.CreateDormant("Spark");
        root.Add(new Listener());
        new Node("Glow", root).Add(new Listener());
        // Sixteen are plenty: a cycle has one out at a time.
        var spark = pools.Preload(new Template(root), "Fx", 16, isPreloadOverTime: false);

        yield return Figure.AtMost("a spawn and a despawn through the pool manager", Measure.Microseconds(20_000, Cycle), 2, "µs");
        yield return Figure.AtMost("allocated by them", Measure.Bytes(1000, Cycle), 0, "bytes");

        void Cycle() => pools.Despawn(ObjectPoolUtil.Spawn(spark, Vector3.One, Quaternion.Identity, "Fx"), "Fx");
    }

    private sealed class Listener : Component, IPoolListener
    {
        public void OnSpawn()
        {
        }

        public void OnDespawn()
        {
        }
    }
}
