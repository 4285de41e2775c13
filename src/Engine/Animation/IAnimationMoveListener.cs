namespace Engine.Animation;

/// <summary>A component beside an animator that takes its root motion over: the engine then moves nothing itself.</summary>
public interface IAnimationMoveListener
{
    /// <summary>Once a frame after an enabled animator's step, also when <see cref="Animator.DeltaPosition"/> is zero.</summary>
    void OnAnimationMove(Animator animator);
}
