/*
 * Turns characters, repeating the turn in each frame. BehaviorRotateAnchor stores the owner's
 * forward direction in the brain's AnchorRotation, and BehaviorRotateBack and BehaviorRotateTo
 * read it when they are entered, so the anchor has to be stored before that. BehaviorPartialRotate
 * uses no anchor: it steers the partial angle.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Moves the turn that the animator shows to an angle.</summary>
public sealed class BehaviorPartialRotate : BehaviorBase
{
    public Parameter<float> TargetAngle { get; set; } = 0;

    public float Tolerance { get; set; } = 0.1f;

    protected override void OnEnter()
    {
        base.OnEnter();
        Turn();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Turn();
    }

    private void Turn()
    {
        // Inside the tolerance the angle is left alone: with a target of 30 and a tolerance of
        // 0.1, 29.8 is still turned and 29.95 is not.
        if (MathF.Abs(PartialAngle - TargetAngle.Value) > Tolerance)
        {
            PartialRotateTowardAngle(TargetAngle.Value);
        }
    }
}

/// <summary>Has the brain remember which way the body faces.</summary>
public sealed class BehaviorRotateAnchor : AIAction
{
    public GraphEvent Finished { get; set; }

    protected override void OnEnter()
    {
        // Without a brain nothing is stored, but Finished is sent all the same.
        Owner.GetComponent<AIBrain>()?.AnchorRotation = Owner.Transform.Forward;
        Send(Finished);
    }
}

/// <summary>Turns back to the remembered direction.</summary>
public sealed class BehaviorRotateBack : BehaviorBase
{
    private Vector3 _direction;

    protected override void OnEnter()
    {
        base.OnEnter();
        // Read once, so an anchor that changes later counts only from the next entry.
        _direction = Brain?.AnchorRotation ?? Vector3.Zero;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        FaceDirection(_direction);
    }
}

/// <summary>Turns to an angle right of the remembered direction.</summary>
public class BehaviorRotateTo : BehaviorBase
{
    private Vector3 _direction;

    public float Angle { get; set; }

    /// <summary>
    /// Without a brain this is the zero vector, whatever the angle. OnEnter calls it once, so an
    /// override decides the direction for the whole stay.
    /// </summary>
    public virtual Vector3 GetTargetRotation(float angle) => Quaternion.AngleAxis(angle, Vector3.Up) * (Brain?.AnchorRotation ?? Vector3.Zero);

    protected override void OnEnter()
    {
        base.OnEnter();
        _direction = GetTargetRotation(Angle);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        FaceDirection(_direction);
    }
}
