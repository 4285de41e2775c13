namespace Engine.Pooling;

/// <summary>The pools of the scene, by name.</summary>
public static class Pools
{
    public static int Count => Registry.ByName.Count;

    public static IReadOnlyCollection<string> Names => Registry.ByName.Keys;

    private static PoolRegistry Registry => Services.Get<PoolRegistry>();

    public static Pool? Find(string name) => Registry.ByName.GetValueOrDefault(name);

    /// <summary>A new pool's group node stands at the root of the scene.</summary>
    public static Pool GetOrCreate(string name) => Find(name) ?? Registry.Create(name);

    /// <summary>Destroys the pool with all its instances; false when there is none of that name.</summary>
    public static bool Destroy(string name)
    {
        var pool = Find(name);
        pool?.DestroyWithInstances();
        return pool is not null;
    }

    /// <summary>
    /// Counts the spawns of an instance: a late callback compares it with the number it started with to see whether
    /// the instance has a new user. 0 for a node that no pool has spawned.
    /// </summary>
    public static int SpawnSerial(Node instance) => Registry.Instances.GetValueOrDefault(instance)?.Serial ?? 0;
}
