using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;
using Engine.Physics;
using Engine.Pooling;

namespace Client.Entities;

/// <summary>
/// What every character's node carries: its ids, its components, and its records, which belong to the model of its kind.
/// Characters are pooled, so the spawn hook forgets the last one's.
/// </summary>
public partial class Entity : Component, IPoolListener
{
    public const float HEALTH_BAR_DEFAULT_OFFSET = 2.5f;

    /// <summary>The node of the projector that draws the character's shadow.</summary>
    public Transform? projectorTF;

    private EntityBasicInfo? _basicInfo;
    private EntityAttributeInfo? _attributeInfo;
    private EntitySkillInfo? _skillInfo;
    private Graph? _ownGraph;

    [Transient]
    public int ObjID { get; set; }

    [Transient]
    public long GUID { get; set; }

    public Node SceneObject => Node;

    public Animator? Animator { get => field.Alive(); private set; }

    public WalkAgent? NavMeshAgent { get => field.Alive(); private set; }

    /// <summary>Runs the character's behaviour graph.</summary>
    public StateMachine? StateMachine { get => field.Alive(); private set; }

    public Collider? Collider { get => field.Alive(); private set; }

    /// <summary>The point at which the overhead bar hangs.</summary>
    public Transform HealthBarParent { get; private set; } = null!;

    [Transient]
    public bool IsVisible { get; set; } = true;

    [Transient]
    public float FrontBackWeight { get; set; }

    [Transient]
    public float RightLeftWeight { get; set; }

    public EntityBasicInfo? EntityBasicInfo
    {
        get
        {
            if (_basicInfo is not null && _basicInfo.ObjID != ObjID)
            {
                LogManager.LogError($"_entityBasicInfo.ObjID({_basicInfo.ObjID}) != _objID({ObjID}).");
                _basicInfo = null;
            }

            return _basicInfo ??= EntityUtil.GetEntityBasicInfo(ObjID);
        }
    }

    public EntityAttributeInfo? EntityAttributeInfo => _attributeInfo ??= EntityUtil.GetEntityAttributeInfo(ObjID);

    public EntitySkillInfo? EntitySkillInfo => _skillInfo ??= EntityUtil.GetEntitySkillInfo(ObjID);

    /// <summary>The height of <see cref="HealthBarParent"/> in the template.</summary>
    protected float HealthBarOrgY { get; private set; }

    private protected virtual bool IsSeated => false;

    private protected static AppFacade Facade => AppFacade.Instance;

    public virtual void OnTap() => Facade.SendNotification(NotiConst.ENTITY, this, "TapEntity");

    public virtual void OnSpawn()
    {
        (_isBuffCleared, _isJumping) = (false, false);
        ForgetRecords();
        if (StateMachine is { } machine)
        {
            // First, or a running machine would begin the graph.
            machine.Enabled = false;
            if (_ownGraph.IsAlive() && machine.Graph != _ownGraph)
            {
                machine.Graph = _ownGraph;
            }
        }

        ClearAITarget();
        Locked(false);
    }

    void IPoolListener.OnDespawn() => OnDespawned();

    public virtual void OnDespawned()
    {
    }

    /// <summary>A hit-box has touched the character.</summary>
    public virtual void ApplyDamage(DamageEvent damageEvent)
    {
    }

    public virtual void Die(Transform? attackerTF)
    {
        Locked(false);
        if (NavMeshAgent is { Enabled: true } agent)
        {
            agent.IsStopped = true;
        }
    }

    public virtual void UpdateSpeed()
    {
        if (EntityAttributeInfo is { } attributes)
        {
            NavMeshAgent?.Speed = attributes.GetAttributeFinalValueByType(AttributeType.MOVE_SPEED);
        }
        else
        {
            LogManager.LogAlertDebug($"UpdateSpeed failed. EntityAttributeInfo is null. {Name}");
        }
    }

    /// <summary>The model has replaced the records: they are fetched again when next asked for.</summary>
    public void ForgetRecords() => (_basicInfo, _attributeInfo, _skillInfo) = (null, null, null);

    public void PlaySpawn() => AnimatorUtil.PlayAnimatorState(Animator, MyAnimatorState.SPAWN.Hash);

    public void PlayStun() => PlayOnFoot(MyAnimatorState.STUN);

    public void StopStun() => PlayOnFoot(MyAnimatorState.IDLE);

    public void Idle() => Animator?.Play(MyAnimatorState.IDLE.Hash);

    public void ResetAnimatorState()
    {
        foreach (var parameter in Animator?.Parameters ?? [])
        {
            Animator!.SetBool(parameter.Hash, false);
        }
    }

    protected override void OnCreate()
    {
        NavMeshAgent = GetComponent<WalkAgent>();
        Animator = GetComponent<Animator>();
        Animator?.LogsWarnings = false;
        StateMachine = GetComponent<StateMachine>();
        _ownGraph = StateMachine?.Graph;
        Collider = GetComponent<Collider>();
        CollectLaunchers();
        HealthBarParent = Transform.Find(EntityConst.HEALTH_BAR_PARENT) ?? CreateHealthBarParent();
        HealthBarOrgY = HealthBarParent.LocalPosition.Y;
    }

    protected override void OnFrame()
    {
        if (_isJumping)
        {
            StepJump();
        }
    }

    // These two flags only lead into their states; left up, they would do so again and again.
    protected override void OnLateFrame()
    {
        if (Animator?.CurrentState().NameHash is { } state && (state == MyAnimatorState.HIT_REACT.Hash || state == MyAnimatorState.DEATH.Hash))
        {
            Animator.SetBool(state, false);
        }
    }

    // No transition leads back into the saddle: a rider who left its pose would stand inside the mount for the rest of the ride.
    private void PlayOnFoot(MyAnimatorState state)
    {
        if (!IsSeated)
        {
            AnimatorUtil.PlayAnimatorState(Animator, state.Hash);
        }
    }

    private Transform CreateHealthBarParent()
    {
        LogManager.LogAlertDebug($"Can not find {EntityConst.HEALTH_BAR_PARENT}. {Name}. It will create a new one.");
        var anchor = new Node(EntityConst.HEALTH_BAR_PARENT, Node).Transform;
        anchor.LocalPosition = Vector3.Up * HEALTH_BAR_DEFAULT_OFFSET;
        return anchor;
    }
}
