namespace Engine.Graphs;

/// <summary>Finishes after a while, and sends an event if it has one.</summary>
public sealed class WaitSeconds : GraphAction
{
    public Parameter<float> Seconds { get; set; } = 1;

    public bool RealTime { get; set; }

    public GraphEvent Then { get; set; }

    protected override void OnFrame()
    {
        if ((RealTime ? Machine.RealTimeInState : Machine.TimeInState) >= Seconds.Value)
        {
            Send(Then);
            Finish();
        }
    }
}
