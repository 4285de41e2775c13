/*
 * Shows an AI state in the animator in one of two ways, fixed by the parameter given on
 * construction. With a parameter, OnEnter sets its trigger and OnExit takes it back; with Null,
 * OnEnter has the CharacterLocomotion play the state's animation and OnExit does nothing. AIBrain
 * builds one behaviour per state, all with the same locomotion.
 */
using Engine.Animation;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>How one <see cref="AIState"/> shows in the animator: by a trigger, or else by playing its state.</summary>
public sealed class BrainBehavior(
    AIState state, Animator? animator, CharacterLocomotion locomotion, WalkAgent? navMeshAgent, AnimatorParameterEnum parameter, float rotateSpeed)
{
    private const float FadeTime = 0.15f;

    public WalkAgent? NavMeshAgent { get; } = navMeshAgent;

    public float RotateSpeed { get; set; } = rotateSpeed;

    /// <summary>
    /// WANDER shares the walk, and states without a name here, such as WAIT and NULL, show as idle.
    /// </summary>
    public int AnimStateHash { get; } = NameHash.Of(state switch
    {
        AIState.SPAWN => "Spawn",
        AIState.GO_TO_TARGET or AIState.WANDER => "Walk",
        AIState.ATTACK => "Attack",
        AIState.HIT_REACT => "HitReact",
        AIState.HIT_LIFT => "HitLift",
        AIState.STUN => "Stun",
        AIState.DEATH => "Death",
        _ => "Idle",
    });

    /// <summary>
    /// Zero only fills the place for Null; OnEnter and OnExit ask UseParameterForStateTransition
    /// before they use it.
    /// </summary>
    public int AnimatorParameterID { get; } = parameter == AnimatorParameterEnum.Null ? 0 : NameHash.Of(CommonFunc.GetStringValue(parameter));

    public bool UseParameterForStateTransition() => parameter != AnimatorParameterEnum.Null;

    public void OnEnter()
    {
        if (UseParameterForStateTransition())
        {
            animator.Alive()?.SetTrigger(AnimatorParameterID);
        }
        else
        {
            locomotion.DoAnimState(AnimStateHash, useCrossFade: false, FadeTime);
        }
    }

    public void OnExit()
    {
        if (UseParameterForStateTransition())
        {
            // A trigger stays set until a transition uses it up, so one left over could start this
            // animation after the state has ended.
            animator.Alive()?.ResetTrigger(AnimatorParameterID);
        }
    }
}

public sealed class CharacterLocomotion(Animator? animator)
{
    public void DoAnimState(int stateNameHash, bool useCrossFade, float fadeTime)
    {
        if (useCrossFade)
        {
            animator.Alive()?.CrossFade(stateNameHash, fadeTime);
        }
        else
        {
            // Starts the animation from its beginning, even when it is already playing; fadeTime
            // counts only in the other branch.
            animator.Alive()?.Play(stateNameHash, layer: 0, normalizedTime: 0);
        }
    }
}
