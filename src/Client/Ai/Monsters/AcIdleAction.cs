using Engine.Graphs;

namespace Client.Ai;

/// <summary>Stands and faces the target. If the monster's last after-skill was a timed rest, the finish event ends it.</summary>
public sealed class AcIdleAction : AcAnimatorBaseAction
{
    public Parameter<bool> AlwaysFacingTarget { get; set; } = true;

    public Parameter<bool> UseParitalRotate { get; set; } = false;

    public Parameter<bool> TreadWhenFaceTarget { get; set; } = false;

    /// <summary>Graphs may set it; nothing reads it.</summary>
    public Parameter<float> RunTime { get; set; } = 0;

    public void RotateBySpeed()
    {
        if (AlwaysFacingTarget.Value)
        {
            FaceAtkTarget(UseParitalRotate.Value, TreadWhenFaceTarget.Value);
        }
        else
        {
            Animator?.SetFloat(MyAnimatorState.IDLE_ROTATE_WEIGHT.Hash, 0);
        }
    }

    /// <summary>Also when the state has been left meanwhile.</summary>
    public void FinishIdle() => Send(AnimFinishEvent);

    protected override void OnEnter()
    {
        HitReactions.Allow(Entity, true);
        base.OnEnter();
        RotateBySpeed();
        if (Agent is { IsOnMesh: true })
        {
            BehaviorFunc.Halt(Agent);
        }

        CartReports.Stopped(Entity);
        if (AnimFinishEvent.IsSet && Skills?.CurAfterSkill is { State: AfterSkillType.IDLE, StateTime: > 0 and var seconds })
        {
            Later(seconds, FinishIdle);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        RotateBySpeed();
    }

    protected override void OnExit()
    {
        base.OnExit();
        StoreMoveMotionWeight(1, 0);
    }
}
