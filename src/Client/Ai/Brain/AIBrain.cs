/*
 * Holds what the states of a character's AI share: distances, the attack target, the move goal and
 * the cooldowns. OnCreate fetches the components, collects the launchers and picks a first target;
 * OnFrame then replaces a lost target, advances the cooldown clocks and signals the state machine
 * when an animation has run through. A new target goes through the AtkTargetObj setter, which
 * looks up its entity and aims the launchers. Searches share one TargetSearch, made on first need,
 * whose tags ReTargeting replaces. InitBrain does its work only when ManagerType is AIBrain, which
 * is not the default.
 */
using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;
using Engine.Pooling;

namespace Client.Ai;

/// <summary>The blackboard of a character's graph: its tuning, its target, where it goes, and the cooldowns of its states.</summary>
public sealed partial class AIBrain : Component, IPoolListener
{
    /// <summary>A character that has shrunk to this is no target.</summary>
    internal const float SmallestVisibleScale = 0.15f;

    private const float SearchDistance = 100;

    private readonly List<ProjectileLauncher> _launchers = [];
    private TargetSearch? _search;
    private Entity? _entity;
    /// <summary>
    /// The entity of the last live target, kept so that LosingAtkTarget need not look it up in each
    /// frame. It is not cleared when the target is set to none, but LosingAtkTarget tests the node
    /// first and never gets to it then.
    /// </summary>
    private Entity? _targetEntity;
    private Animator? _animator;
    private StateMachine? _machine;
    private CharacterLocomotion? _locomotion;

    public ManagerType ManagerType { get; set; } = ManagerType.StateMachine;

    public float AlertDistance { get; set; } = 100;

    public float ChaseDistance { get; set; } = 4;

    public float AttackDistance { get; set; } = 1.5f;

    public float AttackDistance2 { get; set; } = 1.5f;

    public float AttackDistance3 { get; set; } = 1.5f;

    public float AttackDistance4 { get; set; } = 1.5f;

    public float AttackDistance5 { get; set; } = 1.5f;

    public float MaxChaseTime { get; set; } = 5;

    public ForceAttackFromHitReact ForceAttackFromHitReact { get; set; } = new();

    public StateMachineSetting FsmSetting { get; set; } = new();

    public ControlMoveMode ControlMoveMode { get; set; }

    /// <summary>A direction to turn back to.</summary>
    [Transient]
    public Vector3 AnchorRotation { get; set; }

    /// <summary>Setting it aims the launchers; setting none leaves them as they are.</summary>
    [Transient]
    public Node? AtkTargetObj
    {
        get => field.Alive();
        set
        {
            // Compared before the field is overwritten. Setting the same node again skips the
            // component lookup but still aims the launchers.
            bool changed = value != field;
            field = value;
            if (value.Alive() is { } target)
            {
                _targetEntity = changed ? target.GetComponent<Entity>() : _targetEntity;
                SetEquipmentTarget(target);
            }
        }
    }

    [Transient]
    public Node? TracePoint { get; set; }

    [Transient]
    public Vector3 MoveDir { get; set; }

    [Transient]
    public Vector3 MovePos
    {
        get;
        // The direction is taken once, from where the body stands at that moment, and keeps its
        // length: from (1, 0, 0) to (4, 0, 0) it is (3, 0, 0). It does not follow the body until
        // MovePos is set again.
        set => (field, MoveDir) = (value, value - Transform.Position);
    }

    [Transient]
    public float TimeInHitReact { get; set; }

    [Transient]
    public float FrontBackWeight { get; set; }

    [Transient]
    public float RightLeftWeight { get; set; }

    [Transient]
    public bool DoForceAttackFromHitReact { get; set; }

    /// <summary>Zero for a type that names none of the brain's distances.</summary>
    public float GetDistance(AIDistanceType type) => type switch
    {
        AIDistanceType.ALERT_DIST => AlertDistance,
        AIDistanceType.CHASE_DIST => ChaseDistance,
        AIDistanceType.ATTACK_DIST => AttackDistance,
        AIDistanceType.AttackDist2 => AttackDistance2,
        AIDistanceType.AttackDist3 => AttackDistance3,
        AIDistanceType.AttackDist4 => AttackDistance4,
        AIDistanceType.AttackDist5 => AttackDistance5,
        _ => 0,
    };

    /// <summary>Switches the character's state machine.</summary>
    public void Operate(bool enable)
    {
        // A brain that drives its character itself has no machine to switch, so the call does
        // nothing then.
        if (ManagerType == ManagerType.StateMachine)
        {
            _machine = _machine.Alive() ?? GetComponent<StateMachine>();
            _machine?.Enabled = enable;
        }
    }

    public void ReTargeting(IReadOnlyList<string>? tags)
    {
        if (tags is not null)
        {
            // Null tags leave both the search and the target alone. An empty list is different: it
            // finds nobody and so sets the target to none.
            _search ??= NewSearch();
            _search.Tags = [.. tags];
            AtkTargetObj = _search.FindBest(Transform);
        }
    }

    /// <summary>
    /// Lost means missing, inactive, dead, or shrunk to the smallest visible scale. A target
    /// without an entity can't count as dead, so only the other tests apply to it.
    /// </summary>
    public bool LosingAtkTarget() =>
        AtkTargetObj is not { ActiveInHierarchy: true } target
        || _targetEntity.Alive()?.EntityBasicInfo is { IsDead: true }
        || !CharacterUtil.IsVisibleCharacter(target, SmallestVisibleScale);

    public void RefreshMoveInfo(Vector3 targetPos) => MovePos = targetPos;

    /// <summary>Without effect: the graph decides the state.</summary>
    public void SetState(AIState state, bool enforceReEnter)
    {
    }

    /// <summary>Aims the launchers of the character's ranged weapons.</summary>
    public void SetEquipmentTarget(Node? target)
    {
        foreach (var launcher in _launchers)
        {
            launcher.Alive()?.SetTarget(target);
        }
    }

    void IPoolListener.OnSpawn()
    {
        // The limit is drawn anew at each spawn from the pool, so that a reused character does not
        // keep its former one. Without AttackWhenTimeOut the old value stays.
        if (ForceAttackFromHitReact is { AttackWhenTimeOut: true } limit)
        {
            TimeInHitReact = Rng.Range(limit.MinTimeInHitReact, limit.MaxTimeInHitReact);
        }
    }

    void IPoolListener.OnDespawn()
    {
    }

    /// <summary>Builds the behaviours of a brain that drives its character itself.</summary>
    internal void InitBrain()
    {
        if (ManagerType != ManagerType.AIBrain)
        {
            return;
        }

        var agent = GetComponent<WalkAgent>();
        // The agent must not turn the body here, as each behaviour gets a rotate speed of its own.
        agent?.UpdateRotation = false;
        _locomotion ??= new CharacterLocomotion(_animator);
        // One entry for each state from NULL (0) to DEATH (10), eleven in all, so that the state's
        // number is its index. A new state must go before AIStateNum, and the numbers must stay
        // without gaps.
        FsmSetting.Behaviours = [.. Enumerable.Range(0, (int)AIState.AIStateNum).Select(state => InitBrainBehavior((AIState)state, _locomotion, agent))];
        if (FsmSetting.WanderSetting.Enable)
        {
            FsmSetting.WanderSetting.Entity = _entity;
        }
    }

    protected override void OnCreate()
    {
        (_entity, _animator, _machine) = (GetComponent<Entity>(), GetComponent<Animator>(), GetComponent<StateMachine>());
        // Must come before the first target is set, because the setter aims just the launchers
        // that are already in the list.
        CollectLaunchers();
        AtkTargetObj = FindBestTarget();
        DoForceAttackFromHitReact = ForceAttackFromHitReact.AttackWhenTimeOut;
    }

    protected override void OnEnable() => AtkTargetObj = FindBestTarget();

    protected override void OnFrame()
    {
        if (LosingAtkTarget())
        {
            // The local player steps in when the search finds nobody. With neither, the target is
            // none, which counts as lost, so the search runs again in the next frame.
            AtkTargetObj = FindBestTarget() ?? ProxyUtil.MasterProxy?.MasterGO;
        }

        UpdateExitStatePassTimes();

        // Whatever plays: only a state that shows the death should listen.
        if (ManagerType == ManagerType.StateMachine && _animator.Alive()?.CurrentState().NormalizedTime >= 1)
        {
            // Sent in every frame in which the current animation has played to its end, not just
            // once.
            _machine.Alive()?.Send(nameof(StateMachineEventEnum.AtkTargetDeath));
        }
    }

    /// <summary>
    /// An angle of 360 degrees shuts out no direction, so the distance is the only limit of the
    /// area.
    /// </summary>
    private static TargetSearch NewSearch() => new() { FanAreas = [new FanArea { distance = SearchDistance, angle = 360 }] };

    private Node? FindBestTarget()
    {
        if (_search is null)
        {
            // Made here and not left to ReTargeting, which does nothing for null tags; the search
            // at the end needs an object in any case. With no tags it finds nobody.
            _search = NewSearch();
            _entity ??= GetComponent<Entity>();
            ReTargeting(CharacterUtil.GetTargetSearchLayers(Node));
        }

        return _search.FindBest(Transform);
    }

    /// <summary>
    /// Weapons that are gone or carry no launcher give null, which OfType drops. The list is added
    /// to and not replaced, so a second call would enter each launcher twice.
    /// </summary>
    private void CollectLaunchers() => _launchers.AddRange((GetComponent<EquipmentManager>()?.GetEquipments(EquipmentType.RANGE_WEAPON) ?? [])
        .Select(piece => piece.EquipmentGO.Alive()?.GetComponent<ProjectileLauncher>()).OfType<ProjectileLauncher>());

    private BrainBehavior InitBrainBehavior(AIState state, CharacterLocomotion locomotion, WalkAgent? agent)
    {
        // A state without settings of its own gets an empty info: no animator parameter, so its
        // animation is played by name, and a rotate speed of zero.
        var info = state switch
        {
            AIState.IDLE => FsmSetting.Idle,
            AIState.GO_TO_TARGET => FsmSetting.GoToTarget,
            AIState.ATTACK => FsmSetting.Attack,
            AIState.WAIT => FsmSetting.Wait,
            AIState.WANDER => FsmSetting.Wander,
            _ => new BrainBehaviorInfo(),
        };
        return new BrainBehavior(state, _animator, locomotion, agent, info.AnimatorParameter, info.RotateSpeed);
    }
}
