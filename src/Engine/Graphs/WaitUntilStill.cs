namespace Engine.Graphs;

/// <summary>Finishes when the owner has stayed on one spot for a while: it has arrived, or it is stuck.</summary>
public sealed class WaitUntilStill : GraphAction
{
    private const float SpotRadius = 0.25f;

    private Vector3 _spot;
    private float _since;

    public Parameter<float> Seconds { get; set; } = 1;

    public GraphEvent Then { get; set; }

    protected override void OnEnter() => (_spot, _since) = (Owner.Transform.Position, 0);

    protected override void OnFrame()
    {
        if (Vector3.Distance(Owner.Transform.Position, _spot) > SpotRadius)
        {
            (_spot, _since) = (Owner.Transform.Position, Machine.TimeInState);
        }
        else if (Machine.TimeInState - _since >= Seconds.Value)
        {
            Send(Then);
            Finish();
        }
    }
}
