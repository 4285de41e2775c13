/*
 * Starts states through Able, which returns the animator only if it is alive and has the state on
 * the layer asked for; otherwise it returns null and the call behind it is dropped. The tests read
 * the current state, which during a blend is still the one being left.
 */
using Engine.Animation;

namespace Client.Combat;

/// <summary>Plays and tests animator states by their hash. A state that a body lacks is simply not played.</summary>
public static class AnimatorUtil
{
    /// <summary>
    /// 0 stands for a missing or destroyed animator.
    /// </summary>
    public static int GetDoingAnimatorStateHash(Animator? animator) => animator.Alive()?.CurrentState().NameHash ?? 0;

    /// <summary>
    /// Without a living animator this compares with 0, so it is false for any real hash and
    /// AnimatorFinished is true.
    /// </summary>
    public static bool IsDoingAnimator(Animator? animator, int animatorStateHash) => GetDoingAnimatorStateHash(animator) == animatorStateHash;

    /// <summary>Another state has taken over; a blend away from this one does not count yet.</summary>
    public static bool AnimatorFinished(Animator? animator, int animatorStateHash) => !IsDoingAnimator(animator, animatorStateHash);

    /// <summary>
    /// False as soon as another state is current, however long this one played. Time is in passes:
    /// 0.8 is met at four fifths of the first pass and stays met in later ones.
    /// </summary>
    public static bool AnimatorPlayedOverTime(Animator? animator, int animatorHash, float time) =>
        animator.Alive()?.CurrentState() is { } state && state.NameHash == animatorHash && state.NormalizedTime >= time;

    public static void PlayAnimatorState(Animator? animator, int animatorStateHash) =>
        Able(animator, animatorStateHash, 0, "PlayAnimatorState failed. animator is null.")?.Play(animatorStateHash);

    /// <summary>
    /// The same layer goes to the check and to Play, as a state found on one layer may be missing
    /// on another.
    /// </summary>
    public static void PlayAnimatorState(Animator? animator, int animatorStateHash, int layer) =>
        Able(animator, animatorStateHash, layer, "animator is null.")?.Play(animatorStateHash, layer);

    public static void PlayAnimatorState(Animator? animator, int animatorStateHash, int layer, float normalizedTime) =>
        Able(animator, animatorStateHash, layer, "PlayAnimatorState failed. animator is null.")?.Play(animatorStateHash, layer, normalizedTime);

    /// <param name="transitionDuration">Seconds.</param>
    public static void CrossAnimatorState(Animator? animator, int animatorStateHash, float transitionDuration) =>
        Able(animator, animatorStateHash, 0, "CrossAnimatorState failed. animator is null.", "CrossAnimatorState")
            ?.CrossFade(animatorStateHash, transitionDuration);

    /// <summary>
    /// A missing animator is logged as an error, a missing state only in debug mode. The tag goes
    /// with the second message alone.
    /// </summary>
    private static Animator? Able(Animator? animator, int stateHash, int layer, string withoutAnimator, string tag = "")
    {
        if (!animator.IsAlive())
        {
            LogManager.LogError(withoutAnimator);
        }
        else if (animator.HasState(layer, stateHash))
        {
            return animator;
        }
        else if (AppConst.DEBUG_MODE)
        {
            LogManager.LogAlert($"The entity({animator.Name}) does not have the animator state: {stateHash}.", tag);
        }

        return null;
    }
}
