using Engine.Pooling;

namespace Client.Presentation;

/// <summary>Gives its effect back to the pool "Fx" a while after each spawn. On anything else it removes itself.</summary>
public abstract class TimedEffect : Component, IPoolListener
{
    private bool _isInit;
    private bool _isAlreadyDespawned;

    /// <summary>The seconds of a whole run.</summary>
    private protected abstract float RunTime { get; }

    private protected float CurLifeTime { get; set; }

    void IPoolListener.OnSpawn()
    {
        if (_isInit || Init())
        {
            (_isAlreadyDespawned, CurLifeTime) = (false, RunTime);
        }
    }

    void IPoolListener.OnDespawn()
    {
        if (RequireInit())
        {
            Silence();
            _isAlreadyDespawned = true;
        }
    }

    /// <summary>It is on its way back into the pool.</summary>
    private protected virtual void Silence()
    {
    }

    private protected bool RequireInit()
    {
        if (!_isInit)
        {
            LogManager.LogError($"{GetType().Name} is not initialised. {Name}");
        }

        return _isInit;
    }

    protected override void OnFrame()
    {
        if (!_isInit)
        {
            LogManager.LogAlertDebug($"{GetType().Name} is not initialised. {Name}");
        }
        else if (CurLifeTime > 0)
        {
            CurLifeTime -= Time.Delta;
        }
        else if (!_isAlreadyDespawned)
        {
            EffectPool.GiveBack(Node);
        }
    }

    private bool Init()
    {
        bool? isPooled = ManagerUtil.ObjectPoolManager?.IsSpawnedByPool(Node, EffectPool.Name);
        if (isPooled == false)
        {
            LogManager.LogError($"The particle system is not spawned by the pool {EffectPool.Name}. {Name}");
        }

        _isInit = isPooled == true;
        if (!_isInit)
        {
            Destroy();
        }

        return _isInit;
    }
}

/// <summary>For an effect whose root has no particle system that outlasts all the others.</summary>
public sealed class DelayDespawnParticleSystem : TimedEffect
{
    public float lifeTime = 1;

    private protected override float RunTime => lifeTime;
}
