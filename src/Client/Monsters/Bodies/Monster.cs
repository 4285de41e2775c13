using Engine.Animation;

namespace Client.Monsters;

/// <summary>The body of a monster or cart: how it takes a blow, and whom its death concerns.</summary>
public sealed class Monster : Entity, IAnimationMoveListener
{
    public AudioEvent? onHitAudioEvent;
    public AudioEventExtraSetting onHitAudioEventExtraSetting = new();

    private DeathController? _deathController;
    private MonsterRemoteController? _remoteController;
    private MapProxy? _map;

    /// <summary>While it is off, a blow only jolts the monster and does not interrupt what it does.</summary>
    [Transient]
    public bool HasHitReation { private get; set; } = true;

    /// <summary>Whom its latest blow has hurt. Of plain blows the server names no target beforehand.</summary>
    [Transient]
    public Entity? Victim { get => field.Alive(); set; }

    /// <summary>When it last struck somebody or began a skill against them.</summary>
    [Transient]
    public float StruckAt { get; set; }

    /// <summary>It has an owner, and is nobody's foe.</summary>
    public bool IsCart => EntityBasicInfo is MonsterBasicInfo { MasterGUID: not 0 };

    public bool IsWalking => IsIn(MyAnimatorState.MOVE) || IsIn(MyAnimatorState.WALK) || IsIn(MyAnimatorState.RUN);

    /// <summary>In a single copy, root motion goes through the agent, so that lunges and flinches stay on the navigation mesh.</summary>
    void IAnimationMoveListener.OnAnimationMove(Animator animator)
    {
        if (_map is { IsSingleCopy: true } && HasAnimator() && Require.That(NavMeshAgent, $"_navMeshAgent is null. _transform:{Name}")
            && !IsWalking && animator.DeltaPosition != Vector3.Zero)
        {
            NavMeshAgent.Move(animator.DeltaPosition);
        }
    }

    public override void ApplyDamage(DamageEvent damageEvent)
    {
        if (!HasAnimator() || !Require.That(EntityBasicInfo, $"_entityBasicInfo is null. _transform:{Name}") || EntityBasicInfo.IsDead
            || !Require.That(damageEvent.DamageContent, "damageContent is null."))
        {
            return;
        }

        var hit = damageEvent.DamageContent;
        if (!hit.miss && hit.damage <= 0)
        {
            return;
        }

        SendDamage(damageEvent, EntityUtil.IsNormalMonster(ObjID) && React(hit.lift));
        if (!hit.miss)
        {
            PlayOnHitSound();
        }
    }

    public override void Die(Transform? attacker)
    {
        base.Die(attacker);
        if (ProxyUtil.MapProxy is not { } map)
        {
            return;
        }

        if (map.IsSingleCopy && MonsterUtil.GetMonsterBasicInfo(ObjID) is { } basicInfo)
        {
            Messenger.SendGlobalMsg(MessageNameEunm.MonsterDeathForAreaPass, $"{basicInfo.MetaID}");
        }

        if (!map.IsWild)
        {
            AppFacade.Instance.SendNotification(NotiConst.WAVE, null, "MonsterDead");
        }

        SelfDeath();
        _deathController.Alive()?.OnDeath(attacker);
    }

    /// <summary>Through its graph in a single copy, and through its remote controller elsewhere.</summary>
    public void HitReact(bool isLift)
    {
        TellGraph(isLift ? StateMachineEventEnum.HitLift : StateMachineEventEnum.HitReact);
        _remoteController = _remoteController.Alive() ?? GetComponent<MonsterRemoteController>();
        _remoteController?.HitReact(isLift);
    }

    public bool InLift() => HasAnimator() && IsIn(MyAnimatorState.HIT_LIFT);

    public void PlayOnHitSound() => AudioEventPlayer.Instance?.PlaySound(onHitAudioEvent, onHitAudioEventExtraSetting);

    public void SelfDeath() => TellGraph(StateMachineEventEnum.Death);

    public void SetAI(bool enabled)
    {
        ResetAnimatorState();
        if (EntityBasicInfo is { IsDead: false })
        {
            Idle();
        }

        if (Require.That(StateMachine, $"_stateMachine is null. _transform:{Name}"))
        {
            StateMachine.Enabled = enabled;
        }
    }

    public override void OnDespawned()
    {
        base.OnDespawned();
        (AttackTargetEntity, Victim, StruckAt) = (null, null, 0);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _deathController = GetComponent<DeathController>();
        _map = ProxyUtil.MapProxy;
        onHitAudioEventExtraSetting.srcTransform = Transform;
    }

    // True when the blow interrupts it.
    private bool React(bool lift)
    {
        if (!HasHitReation && !InLift())
        {
            Jolt();
            return false;
        }

        bool reacts = !EntityUtil.IsPlayer(ObjID) && !EntityUtil.IsMirrorPlayer(ObjID);
        if (reacts)
        {
            HitReact(lift);
        }

        Animator?.SetFloat(MyAnimatorState.MIRROR_HIT_REACT.Hash, Rng.Value > 0.5f ? 1 : 0);
        return reacts;
    }

    private bool HasAnimator() => Require.That(Animator, $"_animator is null. _transform:{Name}");

    private bool IsIn(MyAnimatorState state) => AnimatorUtil.IsDoingAnimator(Animator, state.Hash);

    private void TellGraph(StateMachineEventEnum what) => StateMachine.Alive()?.Send(CommonFunc.GetStringValue(what)!);
}
