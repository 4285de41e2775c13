/*
 * Runs actions once their delay in scaled seconds is over, in a phase of the frame. Cancelled and
 * started calls are only blanked, and RunDue compacts the list after its loop.
 */
namespace Engine;

internal sealed class DelayedCalls
{
    private readonly List<Call> _calls = [];

    public DelayedCalls() => Frame.On(FramePhase.DelayedCalls, RunDue);

    public void Add(Component owner, float seconds, Action action) =>
        _calls.Add(new(owner, action, Services.Get<Clocks>().Scaled + seconds - Clocks.Rounding));

    public void Cancel(Component owner)
    {
        // Blanking keeps the indexes steady if an action cancels calls while RunDue is looping.
        for (int i = 0; i < _calls.Count; i++)
        {
            if (_calls[i].Owner == owner)
            {
                _calls[i] = default;
            }
        }
    }

    private void RunDue()
    {
        double now = Services.Get<Clocks>().Scaled;
        // The count is taken first, so calls added by an action wait for the next run.
        for (int i = 0, count = _calls.Count; i < count; i++)
        {
            if (_calls[i] is { IsWanted: true } call && call.DueAt <= now)
            {
                _calls[i] = default;
                Guard.Run(call.Owner, call.Action);
            }
        }

        _calls.RemoveAll(static call => !call.IsWanted);
    }

    private readonly record struct Call(Component? Owner, Action Action, double DueAt)
    {
        /// <summary>
        /// A blanked entry has a null owner and fails this too.
        /// </summary>
        public bool IsWanted => Owner is { IsDoomed: false, IsDestroyed: false };
    }
}
