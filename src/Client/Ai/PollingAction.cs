using Engine.Graphs;

namespace Client.Ai;

/// <summary>Looks for something on a clock, and can give up. Patience is counted in checks, whatever they found.</summary>
public abstract class PollingAction : AIAction
{
    private Countdown _clock;
    private Tally _patience;

    public Parameter<float> UpdateInterval { get; set; } = 0.1f;

    public Parameter<bool> IsOverTime { get; set; } = false;

    /// <summary>Seconds of checks after which it gives up.</summary>
    private protected abstract float Patience { get; }

    protected override void OnFrame()
    {
        if (_clock.Tick(UpdateInterval.Value))
        {
            Poll();
            if (IsOverTime.Value && _patience.Add(UpdateInterval.Value, Patience))
            {
                GiveUp();
            }
        }
    }

    private protected abstract void Poll();

    private protected abstract void GiveUp();
}
