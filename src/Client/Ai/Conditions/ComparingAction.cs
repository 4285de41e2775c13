using Engine.Graphs;

namespace Client.Ai;

/// <summary>Answers a comparison with one of three events.</summary>
public abstract class ComparingAction : AIAction
{
    /// <summary>Half the width of the band that counts as equal.</summary>
    public Parameter<float> Tolerance { get; set; } = 0;

    public GraphEvent Equal { get; set; }

    public GraphEvent LessThan { get; set; }

    public GraphEvent GreaterThan { get; set; }

    private protected void Answer(float value, float limit) =>
        Send(MathF.Abs(value - limit) <= Tolerance.Value ? Equal : value < limit ? LessThan : GreaterThan);
}
