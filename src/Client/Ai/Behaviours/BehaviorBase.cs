/*
 * Plays one character state as an animator parameter and trigger, together with a cooldown record
 * in the AIBrain. OnInitialize finds the components, hashes the animator names and registers the
 * cooldown; OnEnter raises the parameter and the trigger, OnFrame reports the end of the
 * animation, and OnExit lowers both and restarts the cooldown. A subclass that overrides these has
 * to call the base versions to keep that cycle whole. The brain is optional: without one the
 * animation still runs, but cooldown and motion weights drop out.
 */
using Engine.Animation;
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>One state of a character with a brain: it drives the animator, and keeps the state's cooldown in the brain.</summary>
public class BehaviorBase : BodyAction
{
    private StateEndWatch _finish;
    private int _parameter;
    private int _trigger;

    public BehaviorBase() => RotateSpeed = 2;

    /// <summary>Whether the cooldown runs after the state has been left.</summary>
    public Parameter<bool> CDTimerEnable { get; set; } = true;

    /// <summary>Empty: the state cools down alone.</summary>
    public Parameter<string?> CDTimeGroup { get; set; } = "";

    /// <summary>Seconds. A state that has some begins its life cooling down.</summary>
    public Parameter<float> CDTime { get; set; } = 0;

    public Parameter<string?> AnimatorTrigger { get; set; } = new();

    public Parameter<string?> FinishStateName { get; set; } = new();

    public Parameter<float> PartialRotateSpeed { get; set; } = 150;

    private protected AIBrain? Brain { get; private set; }

    private protected override Transform? AttackTarget => Brain?.AtkTargetObj?.Transform;

    private protected override float PartialTurnSpeed => PartialRotateSpeed.Value;

    /// <summary>
    /// X is the front-back weight, Y the right-left one. Null is read when there is no brain;
    /// writing null while there is one throws.
    /// </summary>
    private protected override Vector2? Weights
    {
        get => Brain is null ? null : new Vector2(Brain.FrontBackWeight, Brain.RightLeftWeight);
        set
        {
            Brain?.FrontBackWeight = value!.Value.X;
            Brain?.RightLeftWeight = value!.Value.Y;
        }
    }

    /// <summary>
    /// A missing or dead target gives defaultValue, so the caller decides what having no target
    /// means; SignedAngleTowardAtkTarget passes 0, as if the target were straight ahead.
    /// </summary>
    public static float SignedAngleTowardTarget(Node owner, Node? target, float defaultValue) =>
        target.IsAlive() ? SignedAngle(owner.Transform, target.Transform) : defaultValue;

    public override float SignedAngleTowardAtkTarget() => SignedAngleTowardTarget(Owner, Brain?.AtkTargetObj, 0);

    public virtual void UpdateMotion()
    {
        if (IsBlending)
        {
            ConverMotion();
        }
    }

    protected override void OnInitialize()
    {
        (Brain, Entity) = (Owner.GetComponent<AIBrain>(), Owner.GetComponent<Entity>());
        // The agent is looked up only once the animator is found. If either is missing, setup ends
        // here and no cooldown is registered with the brain.
        if ((Animator = Require<Animator>("animator is null. ")) is null || (Agent = Require<WalkAgent>("navMeshAgent is null. ")) is null)
        {
            return;
        }

        (Animator.LogsWarnings, Agent.UpdateRotation) = (false, false);
        _finish = new StateEndWatch(HashOf(FinishStateName.Value), countsAnew: false);
        (_parameter, _trigger) = (HashOf(AnimatorParameter.Value), HashOf(AnimatorTrigger.Value));
        Brain?.SetStateCDTimeGroup(OwnState, CDTimeGroup.Value);
        Brain?.SetStateCDTime(OwnState, CDTime.Value);
        // Only a positive cooldown is started. With CDTime 5 the state begins with 0 of its 5
        // seconds passed, so it is not ready at once.
        if (CDTime.Value > 0)
        {
            Brain?.ResetExitStatePassTime(OwnState, 0);
            Brain?.SetStateCDTimerSwitch(OwnState, CDTimerEnable.Value);
        }
    }

    protected override void OnEnter()
    {
        if (Animator is not null)
        {
            // The turning angle is picked up from the animator's present value, so the new state
            // carries on from where the last one left it.
            PartialAngle = Animator.GetFloat(MyAnimatorState.MIRROR_ROTATE.Hash);
            Animator.SetBool(_parameter, true);
            Animator.SetTrigger(_trigger);
            _finish.Begin(Animator);
        }
    }

    protected override void OnFrame()
    {
        // The watch is consulted only if somebody listens for the event.
        if (AnimFinishEvent.IsSet && Animator is not null && _finish.HasEnded(Animator))
        {
            Send(AnimFinishEvent);
        }
    }

    protected override void OnLateFrame() => UpdateMotion();

    protected override void OnExit()
    {
        Animator?.SetBool(_parameter, false);
        // A trigger that the animator has not yet consumed would stay set and could start a
        // transition after the state was left.
        Animator?.ResetTrigger(_trigger);
        if (CDTime.Value > 0)
        {
            // Counting from zero at the exit makes the cooldown run from the end of the state, not
            // from its beginning.
            Brain?.ResetExitStatePassTime(OwnState, 0);
        }
    }
}
