using Engine.Animation;

namespace Client.Ai;

/// <summary>Watches one animator state for its end: each completed pass, and every frame after the animator has left it.</summary>
/// <param name="countsAnew">Whether the passes of a state that is played again from its start count again.</param>
internal struct StateEndWatch(int stateHash, bool countsAnew)
{
    private bool _seen;
    private int _passes;

    public void Begin(Animator animator)
    {
        var state = animator.CurrentState();
        _seen = state.NameHash == stateHash;
        _passes = _seen ? (int)state.NormalizedTime : 0;
    }

    public bool HasEnded(Animator animator)
    {
        var state = animator.CurrentState();
        if (state.NameHash != stateHash)
        {
            _passes = 0;
            return _seen;
        }

        int passes = (int)state.NormalizedTime;
        bool ended = passes > _passes;
        (_seen, _passes) = (true, ended || countsAnew ? passes : _passes);
        return ended;
    }
}
