/*
 * Walks after a target that may move or change. Every frame goes through UpdateMove, but the
 * target is chosen again and the destination renewed only when the clock ticks, and the
 * destination only while the brain's ControlMoveMode is NavMeshAgent.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Walks to the target until another action ends the state.</summary>
public sealed class BehaviorGoToTarget : BehaviorMove
{
    private Countdown _clock;

    public Parameter<float> UpdateInterval { get; set; } = 0.2f;

    protected override void OnEnter()
    {
        base.OnEnter();
        // The blend's goal is 1 to the front and 0 to the side, a walk straight ahead.
        SetConverMotionConfig(true, 1, 0);
        SetTarget();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateMove();
        if (!_clock.Tick(UpdateInterval.Value))
        {
            return;
        }

        SetTarget();
        if (Brain is { ControlMoveMode: ControlMoveMode.NavMeshAgent } && TargetTransform is { } target)
        {
            SetDestination(target);
        }
        else if (Brain is { ControlMoveMode: ControlMoveMode.NavMeshAgent } && Agent is { Enabled: true })
        {
            // Without a target node the walk goes to TargetPosition, provided the agent is
            // enabled.
            SetDestination(TargetPosition);
        }
    }
}
