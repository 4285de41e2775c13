/*
 * Checks on a clock whether the entity still has the target that TargetType names, and logs when
 * it has not. The message comes again at each tick for as long as the target is missing.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>A diagnostic: it reports a target that has gone, and sends no event.</summary>
public sealed class CompareDistanceAction : AIAction
{
    private Tally _clock;
    private Entity? _entity;

    public AITargetType TargetType { get; set; } = AITargetType.ATTACK_TARGET;

    public Parameter<float> UpdateInterval { get; set; } = 0.1f;

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner:");

    protected override void OnFrame()
    {
        // The clock stands first in the condition, so it runs on even without an entity.
        if (!_clock.Tick(UpdateInterval.Value) || _entity is null)
        {
            return;
        }

        switch (TargetType)
        {
            case AITargetType.TRACK_TARGET when !_entity.TrackTargetTF.IsAlive():
            case AITargetType.ATTACK_TARGET when !_entity.AttackTargetTF.IsAlive():
            case AITargetType.GATHER_TARGET when !_entity.GatherTargetTF.IsAlive():
                LogManager.LogAlertDebug($"targetTF is null. targetType:{TargetType}");
                break;
            // A position has no node that could die, so the zero vector stands for having none.
            case AITargetType.TRACK_POSTION when _entity.TrackPosition == Vector3.Zero:
                LogManager.LogAlertDebug($"invalid targetPos. targetType:{TargetType}");
                break;
            // Types inside this range whose target is present match no case and pass without a
            // message.
            case < AITargetType.TRACK_TARGET or > AITargetType.GATHER_TARGET:
                LogManager.LogError($"invalid targetType:{TargetType}");
                break;
        }
    }
}
