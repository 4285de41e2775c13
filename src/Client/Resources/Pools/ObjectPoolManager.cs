/*
 * Guards access to the named pools: each request is checked and failures are logged before the
 * pool itself is touched. PoolShelf makes pools on demand, and the static Pools registry finds
 * them again. Effects get extra care: Despawn enters them in a list, Spawn strikes them out, and a
 * timer has UpdateToDestroyFX destroy those that are no longer worth keeping. SceneLoaded starts
 * that timer; SceneUnloaded stops it and empties the list.
 */
using Engine.Content;
using Engine.Pooling;

namespace Client.Resources;

/// <summary>The named pools from which characters, effects and other short-lived objects come. Pools end with their scene.</summary>
[Exported]
public sealed class ObjectPoolManager : Manager
{
    /// <summary>Seconds that an effect may lie idle.</summary>
    public const float DESTROY_FX_TIME = 180;

    private const int DefaultCullAboveCount = 16;

    private readonly PoolShelf _shelf = new();
    /// <summary>
    /// Holds at most one entry for each effect, in the order of the despawn calls. Delays differ,
    /// so the times need not ascend.
    /// </summary>
    private readonly List<FxParam> _fxTimes = [];
    /// <summary>
    /// NoTimer means that no clean-up runs; SceneLoaded tests this so that a second call does not
    /// start a second timer.
    /// </summary>
    private int _destroyFXTimer = TimerManager.NoTimer;

    [Transient]
    public Transform PoolsParent => _shelf.Parent;

    /// <summary>Starts the clean-up of idle effects, unless it runs.</summary>
    public void SceneLoaded()
    {
        if (_destroyFXTimer == TimerManager.NoTimer)
        {
            _destroyFXTimer = TimerUtil.Every(1, UpdateToDestroyFX);
        }
    }

    public void SceneUnloaded()
    {
        // SceneLoaded can start the clean-up again only if this leaves the field at NoTimer, hence
        // the ref.
        TimerUtil.Remove(ref _destroyFXTimer);
        _fxTimes.Clear();
    }

    /// <summary>
    /// The pool is null exactly when the result is false.
    /// </summary>
    public bool TryGetObjectPool(string poolName, out Pool? pool) => (pool = Pools.Find(poolName)) is not null;

    /// <summary>
    /// A missing pool gives null and is reported only in debug mode, whereas GetPoolTF reports it
    /// in either mode.
    /// </summary>
    public Pool? GetPool(string poolName)
    {
        if (!TryGetObjectPool(poolName, out var pool) && AppConst.DEBUG_MODE)
        {
            LogManager.LogAlert("pool is null. poolName:" + poolName);
        }

        return pool;
    }

    public int GetPoolCount() => Pools.Count;

    public Transform? GetPoolTF(string poolName)
    {
        if (!TryGetObjectPool(poolName, out var pool))
        {
            LogManager.LogAlert("pool is null. poolName:" + poolName);
        }

        return pool?.Transform;
    }

    /// <summary>
    /// False also when there is no pool of that name.
    /// </summary>
    public bool IsSpawnedByPool(Node? obj, string poolName) => Pools.Find(poolName)?.IsActive(obj) ?? false;

    /// <summary>Makes idle instances ahead of need, at once or one a frame. A template that the pool knows changes nothing.</summary>
    public Template? Preload(Template? prefab, string? poolName, int count, bool isPreloadOverTime)
    {
        if (!prefab.IsAlive() || string.IsNullOrEmpty(poolName))
        {
            LogManager.LogError(prefab.IsAlive() ? "poolName is null or empty." : "Preload failed. prefab is null.");
            return null;
        }

        if (count < 1)
        {
            // Only the preload is skipped: no pool is made, and the caller still gets its prefab
            // back.
            LogManager.LogAlert("number should greater or equal than one");
        }
        else if (_shelf.GetOrCreate(poolName) is var pool && pool.FindTemplatePool(prefab.Name) is null)
        {
            // Culling must not start below the preloaded number: a count of 5 gives 16, a count of
            // 40 gives 40.
            int cullAbove = Math.Max(DefaultCullAboveCount, count);
            pool.GetOrAddTemplatePool(prefab, new() { Preload = count, PreloadOverTime = isPreloadOverTime, CullAbove = cullAbove });
        }
        else
        {
            // Templates are compared by name, so a different prefab with the same name in this
            // pool also ends here.
            LogManager.LogAlertDebug($"A prefab may be in several pools, but only once in each. prefab:{prefab.Name} poolName:{poolName}");
        }

        // Returned whether or not anything was preloaded; null comes only from the check at the
        // top.
        return prefab;
    }

    public Node? Spawn(Template? prefab, Vector3 pos, Quaternion rot, string poolName)
    {
        if (!prefab.IsAlive())
        {
            LogManager.LogError("Spawn failed. prefab is null.");
            return null;
        }

        // Makes the pool if it is missing. A failure inside comes out as an
        // InvalidOperationException, not as null.
        var instance = _shelf.Spawn(prefab, pos, rot, poolName);
        if (poolName == EffectPool.Name)
        {
            // An effect in use must leave the list, or the clean-up would destroy it once its old
            // time ran out.
            ForgetIdle(instance);
        }

        return instance;
    }

    /// <summary>At once, or after <paramref name="delay"/> seconds. A later request for the same object replaces a pending one.</summary>
    public void Despawn(Node? go, string poolName, float delay = 0)
    {
        if (!go.IsAlive())
        {
            LogManager.LogError("go is null. ");
        }
        else if (Pools.Find(poolName) is not { } pool)
        {
            LogManager.LogError("spawnPool is null. poolName:" + poolName);
        }
        else if (!pool.IsActive(go))
        {
            // An object that the pool does not count as active is refused, so an effect already
            // given back keeps its entry and its time.
            LogManager.LogError($"Can not find {go.Name} in {poolName}pool. Maybe someone repeated calls to 'Despawn'");
        }
        else
        {
            pool.Despawn(go, delay);
            if (poolName == EffectPool.Name)
            {
                // Drops the entry of an earlier, still pending request, so that the effect keeps
                // one entry with the newest time.
                ForgetIdle(go);
                // The time is when the effect goes idle, not when it was asked to: at second 100
                // with a delay of 5 it is 105, and the age limit is reached at 285.
                _fxTimes.Add(new(go, Time.RealSinceStart + delay));
            }
        }
    }

    public void DestroyPool(string poolName) => Pools.Destroy(poolName);

    /// <summary>Destroys one instance for good, idle or in use.</summary>
    public void Destroy(Node? go, string? poolName)
    {
        if (!go.IsAlive() || poolName is null)
        {
            LogManager.LogError(go.IsAlive() ? "poolName is null." : "go is null.");
        }
        else if (Pools.Find(poolName) is not { } pool)
        {
            LogManager.LogError("pool is null. poolName:" + poolName);
        }
        else if (pool.TemplatePoolOf(go) is not { } home)
        {
            LogManager.LogError("prefab is null. go:" + go.Name);
        }
        else
        {
            LogManager.LogDebug("go is destroyed. " + go.Name);
            // The template pool that owns the instance destroys it, so the lookup above must
            // succeed first.
            home.Destroy(go);
        }
    }

    public void DestroyDespawnedInstances(string? poolName)
    {
        if (poolName is null)
        {
            LogManager.LogError("DestroyDespawnedInstances failed. poolName is null.");
        }
        else if (Pools.Find(poolName) is { } pool)
        {
            pool.DestroyIdleInstances();
        }
        else
        {
            LogManager.LogAlert("The pool is not existed. poolName:" + poolName);
        }
    }

    /// <summary>Destroys idle effects: the latest first while there are too many particle systems, and those that have lain too long.</summary>
    public void UpdateToDestroyFX(object? param, float passTime)
    {
        // Counted down here, because the manager hears of a destruction only at the end of the frame.
        if (ManagerUtil.ParticleSystemManager?.TotalParticleSystemCount is not { } systems)
        {
            // Without a particle count the whole pass is skipped, the age check included.
            return;
        }

        // Going backwards lets RemoveAt leave the unvisited indexes alone, and it takes the latest
        // entries first.
        for (int i = _fxTimes.Count - 1; i >= 0; i--)
        {
            var idle = _fxTimes[i];
            // The object may have been destroyed by another route; only its entry is left to drop.
            if (idle.Go.IsDestroyed || idle.Go.IsDoomed)
            {
                _fxTimes.RemoveAt(i);
            }
            else if (systems > ParticleSystemConst.TOTAL_COUNT_RECOMMEND || Time.RealSinceStart - idle.Time >= DESTROY_FX_TIME)
            {
                // Three systems over the limit, an effect with four brings the count to one below
                // it, and the remaining entries go only by age. An effect without a monitor counts
                // as 0, so the pass goes on to the next.
                systems -= idle.Monitor?.ParticleSystemCount ?? 0;
                _fxTimes.RemoveAt(i);
                Destroy(idle.Go, EffectPool.Name);
            }
        }
    }

    private void ForgetIdle(Node effect)
    {
        // Stopping at the first match is enough, because Despawn never leaves two entries for one
        // effect.
        for (int i = _fxTimes.Count - 1; i >= 0; i--)
        {
            if (_fxTimes[i].Go == effect)
            {
                _fxTimes.RemoveAt(i);
                return;
            }
        }
    }
}
