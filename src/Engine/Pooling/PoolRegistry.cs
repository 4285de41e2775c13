/*
 * Finds the pool record of a node, and drives the pools in the DelayedCalls phase. DespawnLater
 * queues an instance; Step carries out the despawns that are due, then lets each template pool
 * preload, cull or sweep.
 */
namespace Engine.Pooling;

/// <summary>All pools and instances of the run, and their work in the frame.</summary>
internal sealed class PoolRegistry
{
    private readonly List<PooledInstance> _awaitingDespawn = [];

    public PoolRegistry() => Frame.On(FramePhase.DelayedCalls, Step);

    public Dictionary<string, Pool> ByName { get; } = [];

    public Dictionary<Node, PooledInstance> Instances { get; } = [];

    public Pool Create(string name) => ByName[name] = new Node($"{name}Pool").Add(new Pool(name, this));

    public void DespawnLater(PooledInstance instance, float seconds)
    {
        instance.DespawnIn = seconds;
        instance.AskedInFrame = Time.FrameCount;
        if (!_awaitingDespawn.Contains(instance))
        {
            _awaitingDespawn.Add(instance);
        }
    }

    private void Step()
    {
        // Hooks may ask for further despawns, and make or destroy pools.
        for (int i = 0; i < _awaitingDespawn.Count; i++)
        {
            var instance = _awaitingDespawn[i];
            // A request made in this frame starts counting in the next: 0.5 seconds at 0.25 a
            // frame ends on the second step after it. A null DespawnIn never compares as due.
            if (instance.IsUsable && instance.AskedInFrame != Time.FrameCount && (instance.DespawnIn -= Time.Delta) <= 1e-5f)
            {
                instance.Home.Despawn(instance);
            }
        }

        _awaitingDespawn.RemoveAll(static instance => instance.DespawnIn is null || !instance.IsUsable);

        using var _ = ListPool<TemplatePool>.Rent(out var templatePools);
        // Collected first, because the steps below can run code that changes ByName during the
        // loop.
        foreach (var pool in ByName.Values)
        {
            pool.CollectTemplatePools(templatePools);
        }

        foreach (var templatePool in templatePools)
        {
            templatePool.Step();
        }
    }
}
