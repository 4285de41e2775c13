using Engine.Content;

namespace Client.Resources;

/// <summary>Takes objects out of their pools, and gives them back.</summary>
public static class ObjectPoolUtil
{
    public static Node? Spawn(Template? prefab, Vector3 position, Quaternion rotation, string poolName) =>
        ManagerUtil.ObjectPoolManager?.Spawn(prefab, position, rotation, poolName);

    /// <inheritdoc cref="DespawnParam"/>
    internal static void Despawn(Node node, string poolName, bool returnToPool = false, float delay = 0) =>
        AppFacade.Instance.SendNotification(NotiConst.OBJECT_POOL, new DespawnParam(node, poolName, returnToPool, delay), "Despawn");
}
