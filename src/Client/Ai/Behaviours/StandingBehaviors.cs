/*
 * Two states in which the character does not walk: one idles, the other attacks. Both face the
 * target on entering and again in each frame as far as their parameters ask for it, and both set
 * the motion to weights 1 and 0 on entering. The idle state also halts the agent and reports the
 * stop, while the attack hands the turning over to the animation's root rotation once its facing
 * time is spent.
 */
using Engine.Graphs;

namespace Client.Ai;

public sealed class BehaviorIdle : BehaviorBase
{
    public Parameter<bool> AlwaysFacingTarget { get; set; } = true;

    public Parameter<bool> UseParitalRotate { get; set; } = false;

    public Parameter<bool> TreadWhenFaceTarget { get; set; } = false;

    protected override void OnEnter()
    {
        base.OnEnter();
        Face();
        SetConverMotionConfig(true, 1, 0);
        // An agent that is off the mesh is not halted.
        if (Agent is { IsOnMesh: true })
        {
            BehaviorFunc.Halt(Agent);
        }

        CartReports.Stopped(Entity);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Face();
    }

    protected override void OnExit()
    {
        base.OnExit();
        StoreMoveMotionWeight(1, 0);
    }

    private void Face()
    {
        if (AlwaysFacingTarget.Value)
        {
            FaceAtkTarget(UseParitalRotate.Value, TreadWhenFaceTarget.Value);
        }
    }
}

/// <summary>Turns to the target for a while, or throughout; after that the animation turns the body.</summary>
public sealed class BehaviorAttack : BehaviorBase
{
    private float _facingLeft = -1;

    public Parameter<bool> UseParitalRotate { get; set; } = false;

    public Parameter<bool> AlwaysFacingTarget { get; set; } = new();

    public Parameter<float> FacingTargetTime { get; set; } = -1;

    protected override void OnEnter()
    {
        // Must come before Face, which reads the time that is left and already spends one frame of
        // it on entering.
        base.OnEnter();
        (_facingLeft, PartialAngle) = (FacingTargetTime.Value, 0);
        Face();
        SetConverMotionConfig(true, 1, 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Face runs first and says whether it turned the body. The root rotation is taken only in
        // the other frames, so the two never compete within one frame.
        if (!Face() && Animator is not null)
        {
            Body.Rotation = Animator.RootRotation;
        }
    }

    private bool Face()
    {
        // With a time of 0.1 and frames of 0.04 s, the rest runs 0.1, 0.06, 0.02, -0.02: it faces
        // on entering and in two more frames. The default of -1 never faces unless
        // AlwaysFacingTarget is set.
        bool faces = AlwaysFacingTarget.Value || _facingLeft > 0;
        if (faces)
        {
            FaceAtkTarget(UseParitalRotate.Value, false);
            _facingLeft -= Time.Delta;
        }

        return faces;
    }
}
