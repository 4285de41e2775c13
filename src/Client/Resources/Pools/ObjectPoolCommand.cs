/*
 * Carries out pool requests that arrive as notifications: the type picks the case and the body
 * holds the arguments. Each body is checked for its shape before ObjectPoolManager is called, and
 * one that does not fit is logged and dropped. While no manager is registered, a valid request has
 * no effect and logs nothing.
 */
namespace Client.Resources;

public sealed class ObjectPoolCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "Spawn":
                break;
            case "Despawn":
                Despawn(notification.Body as DespawnParam);
                break;
            case "Destroy":
                Destroy(notification.Body as object?[]);
                break;

            // Nothing here sends these yet.
            case "DestroyPool" when notification.Body is string poolName:
                ManagerUtil.ObjectPoolManager?.DestroyPool(poolName);
                break;
            case "DestroyDespawnedInstances" when notification.Body is string poolName:
                ManagerUtil.ObjectPoolManager?.DestroyDespawnedInstances(poolName);
                break;
            // Reached only when the body is not a string, since the guarded cases above take the
            // strings; it has to stay below them.
            case "DestroyPool" or "DestroyDespawnedInstances":
                LogManager.LogError("poolName is null.");
                break;
            default:
                LogInvalidType(notification);
                break;
        }
    }

    private static void Despawn(DespawnParam? param)
    {
        if (param?.GO.Alive() is not { } go)
        {
            LogManager.LogError(param is null ? "despawnParam is null." : "go is null.");
        }
        else if (string.IsNullOrEmpty(param.PoolName))
        {
            LogManager.LogError("poolName is null or empty. go:" + go.Name);
        }
        else if (ManagerUtil.ObjectPoolManager is { } pools && (!param.ReturnToPool || MoveUnder(pools.GetPoolTF(param.PoolName), go)))
        {
            // With ReturnToPool, MoveUnder runs first, and a missing pool ends the request there,
            // already logged by GetPoolTF. Without it, the manager's Despawn looks the pool up and
            // logs.
            pools.Despawn(go, param.PoolName, param.Delay);
        }
    }

    /// <summary>
    /// True when the pool exists, even if the object already lay under it and nothing moved.
    /// </summary>
    private static bool MoveUnder(Transform? pool, Node go)
    {
        if (pool is not null && go.Transform.Parent != pool)
        {
            go.Transform.SetParent(pool, keepWorldPose: true);
        }

        return pool is not null;
    }

    private static void Destroy(object?[]? args)
    {
        if (args is [Node go, string poolName, ..])
        {
            ManagerUtil.ObjectPoolManager?.Destroy(go, poolName);
        }
        else
        {
            // The arms run from the outside in: an array that starts with a Node can only have
            // failed on its second element.
            LogManager.LogError(args switch
            {
                null => "args is null. param is not object[].",
                [Node, ..] => "poolName is null.",
                _ => "go is null.",
            });
        }
    }
}
