/*
 * Runs a frame as one fixed sequence of phases, with component hooks and queued destructions in
 * between. Systems register work once, and it then runs in each step, in the order of adding. Only
 * the posted queue is built for several threads.
 */
using System.Collections.Concurrent;

namespace Engine;

/// <summary>The one fixed order of a frame.</summary>
internal sealed class FrameLoop
{
    /// <summary>
    /// Indexed by the phase's value, so phases must count up from 0 without gaps.
    /// </summary>
    private readonly List<Action>[] _work = [.. Enum.GetValues<FramePhase>().Select(_ => new List<Action>())];
    private readonly ConcurrentQueue<Action> _posted = new();
    private readonly Queue<EngineObject> _doomed = new();

    public void Add(FramePhase phase, Action work) => _work[(int)phase].Add(work);

    public void Post(Action work) => _posted.Enqueue(work);

    public void DestroyLater(EngineObject doomed) => _doomed.Enqueue(doomed);

    public void Step(float seconds)
    {
        var hooks = Services.Get<HookScheduler>();
        var clocks = Services.Get<Clocks>();
        clocks.BeginFrame(seconds);

        Run(FramePhase.Input);
        RunPosted();
        Run(FramePhase.Loading);
        // 0.05 seconds at a step of 0.02 give two rounds and leave 0.01 for later. The call that
        // returns false also puts the frame's own Delta back.
        while (clocks.BeginFixedStep())
        {
            hooks.Run(Hooks.FixedStep);
            Run(FramePhase.Physics);
        }

        hooks.RunStarts();
        hooks.Run(Hooks.Frame);
        Run(FramePhase.Routines, FramePhase.AnimationMove);
        hooks.Run(Hooks.LateFrame);
        while (_doomed.TryDequeue(out var doomed))
        {
            doomed.DestroyImmediate();
        }

        Run(FramePhase.Particles, FramePhase.EndOfFrame);
    }

    // Only what was there at the beginning: a busy thread must not hold the frame up.
    private void RunPosted()
    {
        for (int left = _posted.Count; left > 0 && _posted.TryDequeue(out var work); left--)
        {
            Guard.Run(work.Target, work);
        }
    }

    private void Run(FramePhase first, FramePhase last)
    {
        for (var phase = first; phase <= last; phase++)
        {
            Run(phase);
        }
    }

    private void Run(FramePhase phase)
    {
        var work = _work[(int)phase];
        // By index, since work may add to its own phase: that runs in this pass, where a foreach
        // would throw.
        for (int i = 0; i < work.Count; i++)
        {
            Guard.Run(work[i].Target, work[i]);
        }
    }
}
