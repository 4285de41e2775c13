/*
 * Runs the listed movers in two phases of the frame: Step advances them, and DeliverMotion later
 * hands out the motion of those that still run. A mover that is off at Step leaves the list and
 * must be added again to resume.
 */
namespace Engine.Animation;

/// <summary>Steps all enabled movers, and then lets them deliver their root motion.</summary>
internal sealed class AnimationRunner
{
    private readonly List<Mover> _movers = [];
    private int _stepped;

    public AnimationRunner()
    {
        Frame.On(FramePhase.Animators, Step);
        Frame.On(FramePhase.AnimationMove, DeliverMotion);
    }

    public void Add(Mover mover)
    {
        if (!mover.IsListed)
        {
            mover.IsListed = true;
            _movers.Add(mover);
        }
    }

    private static bool Runs(Mover mover) => mover.IsActiveAndEnabled && !mover.IsDoomed;

    private void Step()
    {
        // The test also writes IsListed, which lets Add take a dropped mover back.
        _movers.RemoveAll(static mover => !(mover.IsListed = Runs(mover)));
        _stepped = _movers.Count;
        float seconds = Time.Delta;
        foreach (var mover in _movers)
        {
            Guard.Run(mover, mover, seconds, static (mover, seconds) => mover.Step(seconds));
        }
    }

    // Listeners may switch movers on and off.
    private void DeliverMotion()
    {
        // Counting to _stepped passes over movers added since Step, and an index, unlike foreach,
        // survives a listener that adds one.
        for (int i = 0; i < _stepped; i++)
        {
            if (Runs(_movers[i]))
            {
                _movers[i].DeliverMotion();
            }
        }
    }
}
