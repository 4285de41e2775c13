/*
 * Turns requests to stand, move, dash, take a hit or use a skill into parameters and states of one
 * animator. Gait requests go through SetGait, which writes direction and speed and hands the
 * animator back for the next step, while forced states go through Play or straight to
 * AnimatorUtil. The animator can be destroyed while this object lives on, so it is checked again
 * at each use.
 */
using Engine.Animation;

namespace Client.Players;

/// <summary>Drives the animator of a rider or of a mount.</summary>
public sealed class PlayerLocomotion
{
    private const float FadeToIdle = 0.15f;

    private readonly Animator? _animator;

    public PlayerLocomotion(Animator? animator)
    {
        _animator = animator.Alive();
        if (_animator is null)
        {
            LogManager.LogError("animator is null.");
        }
    }

    private Animator? Animator
    {
        get
        {
            if (_animator.Alive() is null)
            {
                LogManager.LogError("_animator is null.");
            }

            return _animator.Alive();
        }
    }

    public void DoIdle() => SetGait(0)?.SetBool(MyAnimatorState.MELEE_ATTACK.Hash, false);

    /// <summary>
    /// The parameters are written first, and outside a transition they are all that is needed. Only
    /// a blend that touches idle is cut short below.
    /// </summary>
    public void DoMove(float speed)
    {
        if (SetGait(speed) is not { } animator)
        {
            return;
        }

        animator.SetBool(MyAnimatorState.MELEE_ATTACK.Hash, false);

        // A blend into or out of "Idle" would have to end before the parameters count, and the feet would slide meanwhile.
        if (!animator.IsInTransition())
        {
            return;
        }

        // While blending towards idle, IDLE is played and then MOVE; while blending out of idle,
        // MOVE alone is enough. A transition between two other states runs on undisturbed.
        if (animator.NextState().NameHash == MyAnimatorState.IDLE.Hash)
        {
            AnimatorUtil.PlayAnimatorState(animator, MyAnimatorState.IDLE.Hash);
            AnimatorUtil.PlayAnimatorState(animator, MyAnimatorState.MOVE.Hash);
        }
        else if (animator.CurrentState().NameHash == MyAnimatorState.IDLE.Hash)
        {
            AnimatorUtil.PlayAnimatorState(animator, MyAnimatorState.MOVE.Hash);
        }
    }

    public void DoCombatSkill(int combatStateNameHash) => AnimatorUtil.PlayAnimatorState(_animator.Alive(), combatStateNameHash);

    public void DoDash() => Play(Animator, MyAnimatorState.DASH.Hash);

    public void ForceIdle(bool useCrossFade)
    {
        if (!useCrossFade)
        {
            Play(Animator, MyAnimatorState.IDLE.Hash);
        }
        else if (Animator is { } animator)
        {
            AnimatorUtil.CrossAnimatorState(animator, MyAnimatorState.IDLE.Hash, FadeToIdle);
        }
    }

    /// <summary>The end of a transformation.</summary>
    public void ForceDeactivate() => Play(Animator, MyAnimatorState.DEACTIVATE.Hash);

    /// <summary>
    /// Speed drops to 0 before the reaction plays, so the old pace is not still set when the state
    /// ends.
    /// </summary>
    public void DoHitReact() => Play(SetGait(0), MyAnimatorState.HIT_REACT.Hash);

    public void DoHitLift() => Play(SetGait(0), MyAnimatorState.HIT_LIFT.Hash);

    private static void Play(Animator? animator, int state)
    {
        if (animator is not null)
        {
            AnimatorUtil.PlayAnimatorState(animator, state);
        }
    }

    /// <summary>
    /// Null when the animator is gone, which the property has then logged; callers pass the result
    /// on or stop.
    /// </summary>
    private Animator? SetGait(float speed)
    {
        var animator = Animator;
        animator?.SetFloat(MyAnimatorState.DIRECTION.Hash, 0);
        animator?.SetFloat(MyAnimatorState.SPEED.Hash, speed);
        return animator;
    }
}
