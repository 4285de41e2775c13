/*
 * Starts routines and polls them at two phases of the frame, one for ordinary waits and one for
 * the end of the frame. Finished ones leave the list only after a poll's loop.
 */
namespace Engine;

internal sealed class RoutineRunner
{
    private readonly List<Routine> _resting = [];

    public RoutineRunner()
    {
        Frame.On(FramePhase.Routines, () => Poll(atEndOfFrame: false));
        Frame.On(FramePhase.EndOfFrame, () => Poll(atEndOfFrame: true));
    }

    public Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps);
        if (owner.IsDestroyed || !owner.Node.ActiveInHierarchy)
        {
            Log.Error($"{owner} cannot start a routine: its node is not active.");
            // The caller gets a routine that is already done, so waiting for it does not hang.
            routine.Stop();
            return routine;
        }

        // Listed before its first step, so that routines resume in the order in which they were started.
        _resting.Add(routine);
        routine.Step();
        return routine;
    }

    private void Poll(bool atEndOfFrame)
    {
        // Steps may start routines, which are appended; those have taken their first step in Start
        // and are not polled in this pass.
        for (int i = 0, count = _resting.Count; i < count; i++)
        {
            _resting[i].Poll(atEndOfFrame);
        }

        _resting.RemoveAll(static routine => routine.IsDone);
    }
}
