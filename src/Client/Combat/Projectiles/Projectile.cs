/*
 * Runs a pooled missile through its phases. OnSpawn puts it into Flying and sets a timer for its
 * lifetime; that timer or a contact leads to CheckKill, which either ends the missile through Kill
 * or has Fade halt it until its root's particles are gone, when OnLateFrame calls Kill. Kill shows
 * the explosion and gives the node back to the pool. Since nodes are used again, OnSpawn must undo
 * what Fade and Kill switch off, and the phase keeps late contacts and timers from ending a
 * missile twice.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Effects;
using Engine.Physics;
using Engine.Pooling;

namespace Client.Combat;

/// <summary>A missile's life, from its launch to a contact or the end of its time. A <see cref="Damage"/> written before it does the harm.</summary>
public sealed partial class Projectile : Component, IPoolListener, ITriggerListener
{
    private const float LongLivedParticles = 1;
    private const float TrailVanishingSeconds = 0.01f;

    public ProjectileDestroyType destroyType;
    public TriggerExplosionType triggerExplosionType;
    public float lifeTime = 2;

    /// <summary>It halts and lets its root's particles die before it ends.</summary>
    public bool delayDestroyForParticle = true;

    public Template? explosion;
    public ProjectileRotateSetting rotateSetting = new();
    public ProjectileFXSetting fxSetting = new();

    /// <summary>
    /// One object serves for each cause: the life timer holds it from the start, so OnSpawn sets it
    /// back to OnDestroy, and a hit on the target changes it before CheckKill.
    /// </summary>
    private readonly DestroyProjectileParameter _cause = new();
    private List<ParticleEmitter> _systems = [];
    private ParticleEmitter? _rootSystem;
    private ClipPlayer? _animation;
    private RotationControl? _spinner;
    private Collider? _collider;
    private Body? _body;
    private Trail? _trail;
    private float _trailSeconds;
    private OwnerInfo? _owner;
    private int _lifeTimer = TimerManager.NoTimer;
    private Phase _phase;

    private enum Phase
    {
        Flying,
        Fading,
        Dead,
    }

    /// <summary>
    /// To be called once the missile has its OwnerInfo, through which OnTriggerEnter knows the
    /// owner and the owner's target.
    /// </summary>
    public void SetUpOwnerCharacter() => _owner = GetComponent<OwnerInfo>();

    /// <summary>Ends it, at once or when its particles have died.</summary>
    public void CheckKill(object? param, float passTime)
    {
        if (param is not DestroyProjectileParameter cause || _phase != Phase.Flying)
        {
            return;
        }

        // Just the life timer: timed effects still come while the missile fades.
        Spawning.Cancel(ref _lifeTimer);
        if (delayDestroyForParticle && _rootSystem?.IsRunning() == true)
        {
            Fade();
        }
        else
        {
            Kill(cause);
        }
    }

    public void Kill(DestroyProjectileParameter parameter)
    {
        if (!Node.IsAlive())
        {
            LogManager.LogAlertDebug("_sceneObject is null.", "Projectile.Kill");
            return;
        }

        CancelTimers();
        _phase = Phase.Dead;
        _collider?.Enabled = false;
        _rootSystem?.Stop();
        // Cuts the trail, for which the node stays 0.01 s longer below; OnSpawn puts back the
        // length kept in OnCreate.
        _trail?.Lifetime = -1;
        if (triggerExplosionType == TriggerExplosionType.OnDestroy || parameter.curDestroyType == TriggerExplosionType.OnHitTarget)
        {
            DisplayFX(explosion);
        }

        ObjectPoolUtil.Despawn(Node, EffectPool.Name, returnToPool: true, delay: _trail is null ? 0 : TrailVanishingSeconds);
        _animation?.Stop();
    }

    void IPoolListener.OnSpawn()
    {
        (_phase, _cause.curDestroyType) = (Phase.Flying, TriggerExplosionType.OnDestroy);
        _lifeTimer = Spawning.After(lifeTime, CheckKill, _cause);
        _collider?.Enabled = true;
        _rootSystem?.Play();
        _spinner?.Enabled = true;
        _body?.DetectCollisions = true;
        // The launcher pushes the missile after it has spawned, so what is left of the last
        // flight's speed must go first.
        Halt();
        _trail?.Lifetime = _trailSeconds;
        StartEffectTimers();
        _animation?.Play();
    }

    // Also when somebody else takes it back: its timers must not reach into its next flight.
    void IPoolListener.OnDespawn()
    {
        CancelTimers();
        _phase = Phase.Dead;
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (_phase != Phase.Flying)
        {
            return;
        }

        var owner = _owner.Alive()?.OwnerGO;
        // Without an attack target nothing matches here, and the missile flies on until its time
        // is up.
        if (destroyType == ProjectileDestroyType.HitTargetOrLifeTimeUp && other.Node == _owner.Alive()?.OwnerEntity?.AttackTargetGO)
        {
            _cause.curDestroyType = TriggerExplosionType.OnHitTarget;
            CheckKill(_cause, 0);
        }
        else if (destroyType == ProjectileDestroyType.HitOrLifeTimeUp && other.Node != owner && !(owner is not null && EntityUtil.IsWuHun(owner)))
        {
            // The cause stays OnDestroy, so this contact brings an explosion only where
            // triggerExplosionType is OnDestroy. If the owner is gone, nobody is spared: any
            // contact counts.
            CheckKill(_cause, 0);
        }
    }

    protected override void OnCreate()
    {
        (_rootSystem, _animation) = (GetComponent<ParticleEmitter>(), GetComponent<ClipPlayer>());
        _systems = Node.GetComponentsInChildren<ParticleEmitter>();
        _spinner = Node.GetComponentInChildren<RotationControl>();
        _collider = Node.GetComponentInChildren<Collider>();
        _body = Node.GetComponentInChildren<Body>();
        _trail = Node.GetComponentInChildren<Trail>();
        _trailSeconds = _trail?.Lifetime ?? 0;
        if (GetComponent<AutoDestroyParticle>() is { } rival)
        {
            LogManager.LogAlertDebug($"Should not have this component(AutoDestroyParticle). Projectile is {Name}.");
            rival.Destroy();
        }

        TimedEffects.ForEach(PreloadFXResource);
    }

    protected override void OnLateFrame()
    {
        if (rotateSetting.enableRotate)
        {
            Transform.RotateInWorld(rotateSetting.GetRotateAxis(Transform), rotateSetting.rotateSpeed * Time.Delta);
        }

        if (_phase == Phase.Fading && _rootSystem?.IsRunning() != true)
        {
            // Also after a hit on the target: a missile that has faded explodes only if
            // triggerExplosionType is OnDestroy.
            _cause.curDestroyType = TriggerExplosionType.OnDestroy;
            Kill(_cause);
        }
    }

    protected override void OnDestroy() => CancelTimers();

    private void Fade()
    {
        _phase = Phase.Fading;
        _collider?.Enabled = false;
        _body?.DetectCollisions = false;
        Halt();
        _rootSystem?.StopEmitting();
        foreach (var system in _systems)
        {
            if (system.StartLifetime.Constant > LongLivedParticles)
            {
                // Without children, since the loop tests each emitter by its own lifetime: one
                // with 0.8 s lets its particles die by themselves, one with 1.5 s loses them now.
                system.Clear(withChildren: false);
            }
        }

        _spinner?.Enabled = false;
    }

    private void Halt()
    {
        if (_body is { IsKinematic: false })
        {
            _body.Velocity = Vector3.Zero;
        }
    }
}
