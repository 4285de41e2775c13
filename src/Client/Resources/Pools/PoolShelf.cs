/*
 * Finds or makes the pool for a name and spawns from it, keeping the pools it makes under a shared
 * parent node.
 */
using Engine.Content;
using Engine.Pooling;

namespace Client.Resources;

/// <summary>Makes pools on demand, under one node of the present scene.</summary>
internal sealed class PoolShelf
{
    private Node? _poolsParent;

    /// <summary>
    /// Makes a new node when there is none yet or the last one was destroyed.
    /// </summary>
    public Transform Parent => (_poolsParent = _poolsParent.Alive() ?? new Node(GameManager.POOLS_PARENT)).Transform;

    public Pool GetOrCreate(string poolName)
    {
        if (Pools.Find(poolName) is not { } pool)
        {
            pool = Pools.GetOrCreate(poolName);
            // Only a pool made here is attached; one found by name stays where it is.
            pool.Transform.SetParent(Parent, keepWorldPose: false);
        }

        return pool;
    }

    public Node Spawn(Template prefab, Vector3 position, Quaternion rotation, string poolName)
    {
        try
        {
            return GetOrCreate(poolName).Spawn(prefab, position, rotation);
        }
        catch (Exception exception)
        {
            // Adds the template's name to the message and keeps the first exception as the inner
            // one.
            throw new InvalidOperationException($"[ObjectPoolManager:Spawn] [{prefab.Name}] {exception.Message}", exception);
        }
    }
}
