/*
 * Shoots volleys for the owner of a weapon. The user sets OwnerGO and, if wanted, a target, then
 * calls Fire, which just arms the launcher; OnFrame counts the time and calls DoFire for each
 * shot. DoFire takes start and direction from the aiming methods, spawns the missile and gives it
 * its layer, owner, push and target. The owner must be set before Fire, as no missile leaves
 * without one. Coming out of the pool ends a volley and forgets the camp.
 */
using Engine.Content;
using Engine.Physics;
using Engine.Pooling;

namespace Client.Combat;

/// <summary>On a ranged weapon: shoots volleys of pooled missiles on its owner's behalf.</summary>
public sealed partial class ProjectileLauncher : Component, IPoolListener
{
    public Template? projectile;

    /// <summary>Shown where the first missile of a volley starts.</summary>
    public Template? hitHint;

    public Transform? fireDummy;

    /// <summary>Points that take turns, below the weapon or the owner.</summary>
    public List<string> fireDummyNames = [];

    /// <summary>From no pool: it must destroy itself.</summary>
    public Template? fireMuzzle;

    public float fireMuzzleDelay;
    public int projectilePerFire = 1;

    /// <summary>Seconds between the missiles of a volley.</summary>
    public float fireInterval;

    /// <summary>Along the world's axes.</summary>
    public Vector3 spawnPosOffset;

    public float randomSpawnRadius;
    public float notSpawnRadius;
    public bool fixAimCenter;

    /// <summary>A force, for one fixed step: 1000 gives a mass of 1 twenty metres a second.</summary>
    public float speed = 1000;

    public SpawnProjectileFromType spawnFromType;
    public FireToDirType fireDirType = FireToDirType.ROOT_FORWARD;
    public bool clearFireDirVerticalOffset = true;
    public bool predictSpawnOffset;
    public float predictTime = 1;

    /// <summary>A monster's launcher turns to the local player before each shot.</summary>
    public bool useTargetSearchArea;

    public TargetSearch? targetSearchArea = new();
    public bool spawnOnNavMesh;

    private Node? _owner;
    private Node? _target;
    private bool _isFiring;
    private int _shots;
    private float _sinceShot;
    /// <summary>
    /// Looked up once on the template in OnCreate, to spare missiles without such hit-boxes the
    /// search through their children.
    /// </summary>
    private bool _hasHitBoxesBelow;
    private bool _knowsCamp;

    [Transient]
    public Node? OwnerGO
    {
        private get => _owner.Alive();
        set
        {
            _owner = value;
            // The search happens at this moment, so spawnFromType and fireDummyNames must be set
            // before the owner.
            FindDummies();
        }
    }

    [Transient]
    public Node? CurrentTarget
    {
        get => _target.Alive();
        set => _target = value;
    }

    /// <summary>
    /// Without a target this is the owner's position, and without an owner the launcher's own.
    /// </summary>
    public Vector3 CurrentAimPoint => (CurrentTarget ?? OwnerGO ?? Node).Transform.Position;

    // After the timeline that pulls the trigger, so that the missile leaves in the frame of the pose.
    protected override int HookOrder => 2;

    public void SetTarget(Node? target) => CurrentTarget = target;

    /// <summary>Begins a volley, also in the middle of one.</summary>
    public void Fire()
    {
        (_isFiring, _shots, _sinceShot) = (true, 0, fireInterval);
        if (!_knowsCamp)
        {
            AdjustTargetSearchSetting();
        }
    }

    /// <summary>
    /// The next owner may be of another camp, so Fire has to look it up again.
    /// </summary>
    void IPoolListener.OnSpawn() => _knowsCamp = _isFiring = false;

    void IPoolListener.OnDespawn()
    {
    }

    protected override void OnCreate() => _hasHitBoxesBelow = projectile.IsAlive() && CharacterUtil.CheckObjectChildNeedOwnerInfo(projectile.Root);

    protected override void OnFrame()
    {
        // Fire starts the clock at fireInterval, so the first missile leaves without a wait. An
        // interval of 0 sends the whole volley in one frame. With 0.1 and frames of 0.04 s the
        // shots come 0.12 s apart, as the surplus is dropped. The count is compared after the
        // shot, so a projectilePerFire of 0 still gives one.
        while (_isFiring && _sinceShot >= fireInterval)
        {
            if (useTargetSearchArea)
            {
                SearchTarget();
            }

            DoFire(GetProjectileDummy(spawnFromType, _shots));
            (_isFiring, _sinceShot) = (++_shots < projectilePerFire, 0);
        }

        _sinceShot += Time.Delta;
    }

    private void AdjustTargetSearchSetting()
    {
        if (OwnerGO is not { } owner)
        {
            LogManager.LogError("_ownerObj is null.");
            return;
        }

        if (owner.Tag is Tags.PLAYER or Tags.MONSTER)
        {
            targetSearchArea?.Tags = CharacterUtil.GetTargetSearchLayers(owner)!;
        }

        // Not reached without an owner, so the next Fire tries again.
        _knowsCamp = true;
    }

    /// <summary>
    /// Puts the local player in place of a target set from outside. On failure it logs, and OnFrame
    /// still goes on to DoFire.
    /// </summary>
    private void SearchTarget()
    {
        if (OwnerGO is null || targetSearchArea is null)
        {
            LogManager.LogError((OwnerGO is null ? "_ownerTF is null. " : "targetSearchArea is null. ") + Name);
        }
        else if (!EntityUtil.IsMonster(OwnerGO))
        {
            LogManager.LogError("the _ownerGO is not master:" + OwnerGO.Name);
        }
        else if ((CurrentTarget = ProxyUtil.MasterProxy?.MasterGO.Alive()) is null)
        {
            LogManager.LogError("masterGO");
        }
    }

    private void DoFire(Transform? dummy)
    {
        if (!projectile.IsAlive() || !dummy.IsAlive() || OwnerGO is not { } owner)
        {
            return;
        }

        var position = UpdateFirePos(dummy);
        var direction = UpdateFireToDirection(owner, dummy, position);
        // A direction without length, as when the start lies on the aim point, gives nothing to
        // look along.
        var rotation = direction == Vector3.Zero ? Quaternion.Identity : Quaternion.LookRotation(direction);
        if (ManagerUtil.ObjectPoolManager is null)
        {
            LogManager.LogError("objectPoolManager is null.");
        }

        if (_shots == 0 && hitHint.IsAlive())
        {
            Spawning.Effect(hitHint, position, rotation);
        }

        if (Spawning.Effect(projectile, position, rotation) is { } bullet)
        {
            AdjustBulletLayer(bullet, owner);
            SetUpOwnerInfo(bullet, OwnerInfo.Behind(owner));
            EffectOpacity.Set(bullet, OwnerInfo.Behind(owner));
            MorphAttribute.PassOn(owner, bullet);
            // After spawning, since the missile's pool listeners set its velocity to zero there.
            // The direction is normalised, so the distance to the target doesn't change the push.
            bullet.GetComponent<Body>()?.AddForce(direction.Normalized * speed);
            bullet.GetComponent<HomingMissile>()?.SetTarget(CurrentTarget);
        }

        if (fireMuzzle.IsAlive())
        {
            SpawnFireMuzzle(fireMuzzle, dummy, rotation);
        }
    }

    private static void AdjustBulletLayer(Node bullet, Node owner)
    {
        if (owner.Tag is Tags.PLAYER or Tags.MONSTER)
        {
            // The same two layers that AdjustFXLayer hands on from a missile to its effects.
            bullet.SetLayerInChildren(owner.Tag == Tags.PLAYER ? Layers.PLAYER_MELEE : Layers.AI_BULLET);
        }
    }

    private void SetUpOwnerInfo(Node bullet, Node? character)
    {
        CharacterUtil.AddOwnerInfo(bullet, character);
        if (_hasHitBoxesBelow)
        {
            foreach (var hitBox in bullet.GetComponentsInChildren<Damage>())
            {
                CharacterUtil.AddOwnerInfo(hitBox.Node, character);
            }
        }

        // Last, because it looks up the OwnerInfo that was added above.
        bullet.GetComponent<Projectile>()?.SetUpOwnerCharacter();
    }

    private void SpawnFireMuzzle(Template muzzle, Transform dummy, Quaternion rotation)
    {
        if (fireMuzzleDelay > 0)
        {
            CallLater(fireMuzzleDelay, Flash);
        }
        else
        {
            Flash();
        }

        void Flash()
        {
            // After a delay the point may be gone. If not, the flash appears where the point is by
            // then, but turned as at the shot.
            if (dummy.IsAlive())
            {
                muzzle.Instantiate(dummy.Position, rotation);
            }
        }
    }
}
