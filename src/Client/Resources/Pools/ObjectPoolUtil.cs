using Engine.Content;

namespace Client.Resources;

/// <summary>Takes an object out of a pool. It goes back with "ObjectPool"/"Despawn" and a <see cref="DespawnParam"/>.</summary>
public static class ObjectPoolUtil
{
    public static Node? Spawn(Template? prefab, Vector3 position, Quaternion rotation, string poolName) =>
        ManagerUtil.ObjectPoolManager?.Spawn(prefab, position, rotation, poolName);
}
