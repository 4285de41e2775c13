/*
 * Moves along the path every frame, but looks up the target and its destination again only when
 * the countdown ticks, by default at intervals of 0.2.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Walks to the target, without flinching, until another action ends the state.</summary>
public sealed class AcGoToTargetAction : AcMoveAction
{
    private Countdown _clock;

    public Parameter<float> UpdateInterval { get; set; } = 0.2f;

    public void UpdateTarget()
    {
        SetTarget();
        // A live transform is approached through ApproachOf; target kinds that give only a
        // position use that position directly.
        if (TargetTransform is { } target)
        {
            SetDestination(target);
        }
        else if (Agent is { Enabled: true })
        {
            SetDestination(TargetPosition);
        }
    }

    protected override void OnEnter()
    {
        HitReactions.Allow(Entity, false);
        base.OnEnter();
        SetConverMotionConfig(true, 1, 0);
        SetTarget();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateMove();
        if (_clock.Tick(UpdateInterval.Value))
        {
            UpdateTarget();
        }
    }
}
