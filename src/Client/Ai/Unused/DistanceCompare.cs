/*
 * Measures how far the owner is from a node or a point and passes that distance and a limit to
 * Answer. The limit is taken on entering or, if it is not yet known, tried again every frame, and
 * once found it stays for later entries too. After that each tick of the clock finds the target
 * again, where its type calls for it, and compares. A living node goes before the stored point.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Compares the distance from the owner's rim to a target with one of the brain's distances, which is taken once.</summary>
public sealed class DistanceCompare : ComparingAction
{
    private Tally _clock;
    private Entity? _entity;
    private Node? _compared;
    private Vector3 _point;
    /// <summary>
    /// Null means not yet known, which keeps a real limit of 0 apart from a missing one.
    /// </summary>
    private float? _limit;

    public AITargetType TargetType { get; set; } = AITargetType.PLAYER;

    public Parameter<Node?> Target { get; set; } = new();

    /// <summary>No answer while the target is inactive.</summary>
    public Parameter<bool> CheckTargetAvailable { get; set; } = new();

    public Parameter<bool> IgnoreVerticalOffset { get; set; } = new();

    public AIDistanceType DistanceType { get; set; } = AIDistanceType.ATTACK_DIST;

    public Parameter<float> UserSpecifyValue { get; set; } = new();

    public Parameter<float> UpdateInterval { get; set; } = 0.1f;

    private AIBrain? Brain => field ??= Require<AIBrain>("_aiBrain is null.  Owner:");

    private bool IsMaster => EntityUtil.IsMaster(Owner);

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner:");

    protected override void OnEnter()
    {
        _limit ??= TakeLimit();
        FindTarget();
    }

    protected override void OnFrame()
    {
        if (_limit is not { } limit)
        {
            // The frame that finds the limit gives no answer; comparing starts with the next
            // frame.
            _limit = TakeLimit();
            return;
        }

        if (!_clock.Tick(UpdateInterval.Value))
        {
            return;
        }

        // These types are looked up at every tick, while the others keep what was found on
        // entering.
        if (TargetType is AITargetType.TracePoint or >= AITargetType.TRACK_TARGET)
        {
            FindTarget();
        }

        if (_compared.Alive() is { } target)
        {
            // An inactive target under CheckTargetAvailable gives no answer, and the stored point
            // does not step in for it.
            if (target.ActiveInHierarchy || !CheckTargetAvailable.Value)
            {
                Answer(CharacterUtil.GetDistanceWithoutRadius(Owner, target, IgnoreVerticalOffset.Value), limit);
            }
        }
        else if (_point != Vector3.Zero)
        {
            // GetDistanceSQR gives a square, so 25 becomes a distance of 5. It is measured from
            // the owner's position, without regard to its rim.
            Answer(MathF.Sqrt(GeoUtil.GetDistanceSQR(Owner.Transform.Position, _point, IgnoreVerticalOffset.Value)), limit);
        }
    }

    /// <summary>
    /// The order of the arms matters for ATTACK_DIST. The master gets the range of the chosen
    /// skill, or null while CurSkillID is 0, so OnFrame asks again until a skill is chosen. An
    /// owner that is neither master nor monster gets 0, and a monster gets the brain's distance.
    /// </summary>
    private float? TakeLimit() => DistanceType switch
    {
        AIDistanceType.USER_SPECIFY => UserSpecifyValue.Value,
        AIDistanceType.ATTACK_DIST when IsMaster => ProxyUtil.MasterProxy?.PlayerInfo?.SkillInfo is { CurSkillID: not 0 and var skill } ? Fighters.RangeOf(skill) : null,
        AIDistanceType.ATTACK_DIST when !EntityUtil.IsMonster(Owner) => 0,
        _ => Brain?.GetDistance(DistanceType),
    };

    private void FindTarget()
    {
        if (TargetType is AITargetType.Foe or AITargetType.TouchPoint or AITargetType.WantedDestination or AITargetType.WantedSpawnCenter)
        {
            // The error does not end the method; these types reach the last arm below, which
            // leaves _compared as it is.
            LogManager.LogError($"Invalid targetType: {TargetType}");
        }

        _point = TargetType == AITargetType.TRACK_POSTION && _entity is not null ? _entity.TrackPosition : _point;
        // An arm whose guard fails also ends in the last one and keeps the earlier node.
        // ATTACK_TARGET depends on the owner: the master's comes from its entity, while a
        // monster's is MasterGO.
        _compared = TargetType switch
        {
            AITargetType.MYSELF => Owner,
            AITargetType.PLAYER => MasterGO,
            AITargetType.UserSpecify => Target.Value,
            AITargetType.TracePoint => Brain?.TracePoint,
            AITargetType.OWNER when Owner.GetComponent<OwnerInfo>() is { } info => info.OwnerGO,
            AITargetType.TRACK_TARGET => _entity?.TrackTargetGO,
            AITargetType.ATTACK_TARGET when IsMaster => _entity?.AttackTargetGO,
            AITargetType.ATTACK_TARGET when EntityUtil.IsMonster(Owner) => MasterGO,
            AITargetType.GATHER_TARGET when IsMaster => _entity?.GatherTargetGO,
            _ => _compared,
        };
    }
}
