/*
 * Answers a graph's question whether the owner is nearer to or farther from a target than a limit.
 * OnInitialize fetches the entity, OnEnter has InitCompareDist fix the limit, and OnFrame measures
 * the distance at each tick of the clock and passes both numbers to Answer. The target's position
 * is looked up anew at each tick, whereas the limit stays as it was on entering. Problems are
 * logged and replaced by a fallback value, so the graph runs on.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Compares the distance to a target, on the ground plane and centre to centre, with one from the tables that is taken on entering.</summary>
public sealed class AcDistanceCompare : ComparingAction
{
    private Tally _clock;
    private Entity? _entity;
    /// <summary>
    /// Keeps its former value when DistanceType is one that InitCompareDist does not know.
    /// </summary>
    private float _limit;

    public AcDistanceCompare() => Tolerance = 0.01f;

    /// <summary>For a monster ATTACK_TARGET means the local player.</summary>
    public AITargetType TargetType { get; set; } = AITargetType.PLAYER;

    /// <summary>ATTACK_DIST is the range of the skill that has been chosen.</summary>
    public AIDistanceType DistanceType { get; set; } = AIDistanceType.ATTACK_DIST;

    /// <summary>
    /// Read by InitCompareDist for USER_SPECIFY only, so a change made while the state runs counts
    /// from the next entry.
    /// </summary>
    public Parameter<float> UserSpecifyValue { get; set; } = 0;

    public Parameter<float> UpdateInterval { get; set; } = 0.1f;

    /// <summary>
    /// Zero for a monster without a row in the table as well as for anything that is no monster,
    /// but only the latter is logged.
    /// </summary>
    public float GetAlertDist(int objID) => EntityUtil.IsMonster(objID)
        ? RowOf(objID)?.lookDis ?? 0
        : Refuse($"invalid entityType:{(int)EntityUtil.KindOf(objID)}; objID:{objID}; Owner:{Owner.Name}. Only the monster has the alert dist.", 0);

    public float GetChaseDist(int objID) => EntityUtil.IsMonster(objID)
        ? RowOf(objID)?.zhuiJi ?? 0
        : Refuse($"invalid entityType:{(int)EntityUtil.KindOf(objID)}; objID:{objID}; Owner:{Owner.Name}. Only the monster has the chase dist.", 0);

    public float GetAttackDist(int objID)
    {
        // Three cases: null when there is no skill info, zero when no skill is chosen, otherwise
        // an id. The first two give a range of zero, and only the second logs an error here.
        int? skillID = EntityUtil.GetEntitySkillInfo(objID)?.CurSkillID;
        if (skillID == 0)
        {
            LogManager.LogError($"Failed to get the attack dist. availableSkillID is 0. objID:{objID}; Owner:{Owner.Name}.");
        }

        return skillID is null or 0 ? 0 : Fighters.RangeOf(skillID.Value) ?? 0;
    }

    /// <summary>Zero when there is no such target.</summary>
    public Vector3 GetTargetPosition() => (_entity is not { } entity ? null : TargetType switch
    {
        AITargetType.MYSELF => Owner.Transform.Position,
        AITargetType.PLAYER => MasterGO?.Transform.Position,
        AITargetType.SPAWN_POSITION => Fighters.BirthPlaceOf(entity),
        AITargetType.OWNER => Owner.GetComponent<OwnerInfo>()?.OwnerGO.Alive()?.Transform.Position,
        AITargetType.TRACK_TARGET => entity.TrackTargetTF.Alive()?.Position,
        AITargetType.TRACK_POSTION => entity.TrackPosition,
        AITargetType.ATTACK_TARGET when EntityUtil.IsMaster(entity.ObjID) => entity.AttackTargetTF.Alive()?.Position,
        AITargetType.ATTACK_TARGET => EntityUtil.IsMonster(entity.ObjID) ? MasterGO?.Transform.Position : null,
        AITargetType.GATHER_TARGET => entity.GatherTargetTF.Alive()?.Position,
        _ => Refuse($"Failed to get the target position. Invalid targetType: {TargetType}", Vector3.Zero),
    }) ?? Vector3.Zero;

    public void InitCompareDist()
    {
        // Without an entity the id is zero, and the lookups below run with that.
        int id = _entity?.ObjID ?? 0;
        _limit = DistanceType switch
        {
            AIDistanceType.ALERT_DIST => GetAlertDist(id),
            AIDistanceType.CHASE_DIST => GetChaseDist(id),
            AIDistanceType.ATTACK_DIST => GetAttackDist(id),
            AIDistanceType.USER_SPECIFY => UserSpecifyValue.Value,
            _ => Refuse($"invalid  distanceType:{DistanceType}", _limit),
        };
    }

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner:");

    protected override void OnEnter() => InitCompareDist();

    protected override void OnFrame()
    {
        if (!_clock.Tick(UpdateInterval.Value))
        {
            return;
        }

        // The zero vector is the sign for no target, so nothing is answered in this tick and the
        // next one tries again.
        if (GetTargetPosition() is var target && target == Vector3.Zero)
        {
            LogManager.LogError($"targetPosition is Vector3.zero. targetType:{TargetType}. Owner:{Owner.Name}.");
        }
        else
        {
            // Flat drops the height before the length is taken: a target 3 m off along one ground
            // axis, 4 m along the other and 2 m higher is 5 m away.
            Answer((target - Owner.Transform.Position).Flat.Length(), _limit);
        }
    }

    private static MonsterMetaData? RowOf(int objID) => ProxyUtil.MonsterProxy?.GetMonsterMetaData(objID);

    /// <summary>
    /// Returns the fallback so that logging an error fits into a switch arm or a conditional
    /// expression.
    /// </summary>
    private static T Refuse<T>(string error, T instead)
    {
        LogManager.LogError(error);
        return instead;
    }
}
