using Engine.Effects;
using Engine.Physics;
using Engine.Pooling;

namespace Client.Combat;

public enum ActiveTimeType
{
    BaseOnDamageTimes,
    BaseOnPeriod,
}

/// <summary>A hit-box: a trigger that hurts while it is open. It sits on a weapon, which a timeline opens, or on something spawned.</summary>
public sealed partial class Damage : Component, IPoolListener, ITriggerListener
{
    private const float TrailSeconds = 2;

    /// <summary>Not read: the amount comes from the row of <see cref="damageID"/>.</summary>
    public float damage = 10;

    public string damageID = "";
    public ActiveTimeType activeTimeType;

    /// <summary>Open for as long as it is enabled, and each victim once: for missiles.</summary>
    public bool alwaysActive;

    public float activeTime = float.NegativeInfinity;

    /// <summary>Seconds from the spawn to the opening.</summary>
    public float delayActiveTime = float.NegativeInfinity;

    /// <summary>Hits on each victim, spread over <see cref="activeTime"/>.</summary>
    public int damageTimes = 1;

    /// <summary>Seconds between two hits on a victim, for <see cref="ActiveTimeType.BaseOnPeriod"/>.</summary>
    public float period = float.NegativeInfinity;

    /// <summary>Degrees, centred on its forward, to which the trigger is narrowed: a sphere becomes a fan.</summary>
    public float arc = 360;

    /// <summary>Not read.</summary>
    public bool applyTargetOnly;

    public bool resetNextHitAllowTimeOnExit;
    public ExtraDamageEffect extraEffect = new();
    public Trail? trailRender;

    private readonly Dictionary<Node, float> _nextHitTimes = [];
    private Collider? _collider;
    private Body? _body;
    private Entity? _attacker;
    private OwnerInfo? _ownerInfo;
    private bool _knowsAttacker;
    private float _secondsOpen;
    private float _secondsToOpening;
    private float _hitInterval = float.PositiveInfinity;
    private bool _isFirstHit = true;
    private bool _awaitsPhysics;

    public Node? AttackerGO { get; private set; }

    [Transient]
    public ImpactFXInfo? ImpactFXInfo { get; set; }

    /// <summary>Opens it for that many seconds and hits on each victim, or closes it when there are none.</summary>
    public void Active(Node? owner, float activeTime, int times)
    {
        AttackerGO = owner.Alive() ?? AttackerGO;
        if (_knowsAttacker && AttackerGO.Alive() != _attacker.Alive()?.Node)
        {
            // A companion's weapon, opened again: its blows must stay its owner's.
            RefreshDamageInfo();
        }

        if (activeTime <= 0 && !alwaysActive)
        {
            Close();
            return;
        }

        _collider?.Enabled = true;
        _body?.IsSleeping = false;
        if (!alwaysActive)
        {
            TellMonster("CheckAndCancelMonsterHitReaction");
        }

        Enabled = true;
        _nextHitTimes.Clear();
        (_secondsOpen, _isFirstHit, _awaitsPhysics) = (activeTime, true, true);
        _hitInterval = alwaysActive ? float.PositiveInfinity
            : activeTimeType == ActiveTimeType.BaseOnPeriod ? period
            : times >= 2 ? activeTime / times
            : float.PositiveInfinity;
    }

    /// <summary>Finds the character whose blow this is. A form's or a companion's blows are its owner's.</summary>
    public void RefreshDamageInfo()
    {
        _ownerInfo = GetComponent<OwnerInfo>() ?? AttackerGO.Alive()?.GetComponent<OwnerInfo>();
        AttackerGO = (_ownerInfo is null ? AttackerGO : _ownerInfo.OwnerGO).Alive();
        if (AttackerGO is null)
        {
            LogManager.LogAlertDebug($"_attackerGO is null. '{Name}'");
            return;
        }

        _attacker = AttackerGO.GetComponent<Entity>();
        if (_attacker is WuHun companion && EntityUtil.IsWuHun(AttackerGO))
        {
            if (WuHunUtil.GetOwner(companion.OwnerObjID).Alive() is not { } owner)
            {
                LogManager.LogError($"wuHunOwner is null. wuHunOwnerObjID:{companion.OwnerObjID}; _attacker:{companion.Name}.");
                return;
            }

            (_attacker, AttackerGO) = (owner, owner.Node);
        }

        _knowsAttacker = true;
    }

    public void EnableTrail(bool isEnable) => trailRender.Alive()?.Lifetime = isEnable ? TrailSeconds : 0;

    void IPoolListener.OnSpawn()
    {
        (_secondsOpen, _secondsToOpening) = (activeTime, delayActiveTime);
        _nextHitTimes.Clear();
        if (!alwaysActive && delayActiveTime > 0)
        {
            Enabled = true;
            _collider?.Enabled = false;
            TellMonster("CheckAndOpenMonsterHitReaction");
        }
        else
        {
            Active(AttackerGO, activeTime, damageTimes);
        }

        EnableTrail(true);
    }

    void IPoolListener.OnDespawn()
    {
        _ownerInfo.Alive()?.Reset();
        (_knowsAttacker, AttackerGO, _attacker, _ownerInfo) = (false, null, null, null);
        EnableTrail(false);
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (!_knowsAttacker)
        {
            RefreshDamageInfo();
        }

        Touch(other);
    }

    void ITriggerListener.OnTriggerStay(Collider other) => Touch(other);

    void ITriggerListener.OnTriggerExit(Collider other)
    {
        if (resetNextHitAllowTimeOnExit)
        {
            _nextHitTimes[other.Node] = Time.Now;
        }
    }

    protected override void OnCreate()
    {
        (ImpactFXInfo, _collider, _body) = (GetComponent<ImpactFXInfo>(), GetComponent<Collider>(), GetComponent<Body>());
        if (_collider is null)
        {
            LogManager.LogError("_collider is null. " + Name);
        }
    }

    protected override void OnFixedStep() => _awaitsPhysics = false;

    protected override void OnLateFrame()
    {
        if (alwaysActive)
        {
            return;
        }

        if (_secondsToOpening > 0)
        {
            if ((_secondsToOpening -= Time.Delta) <= 0)
            {
                Active(AttackerGO, activeTime, damageTimes);
            }
        }
        else if ((_secondsOpen -= Time.Delta) < 0 && !_awaitsPhysics)
        {
            // Not before the physics has looked once: one long frame must not swallow a blow.
            Close();
        }
    }

    private void Close()
    {
        Enabled = false;
        _collider?.Enabled = false;
        TellMonster("CheckAndOpenMonsterHitReaction");
        if (extraEffect.isAdsorption)
        {
            extraEffect.UnApplyAdsorption(AttackerGO);
        }
    }

    /// <summary>A monster does not flinch while its blow is under way.</summary>
    private void TellMonster(string type)
    {
        if (_attacker.IsAlive())
        {
            AppFacade.Instance.SendNotification(NotiConst.MONSTER, _attacker, type);
        }
    }
}
