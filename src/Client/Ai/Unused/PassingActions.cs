/*
 * Holds settings that graphs can fill in. On entering, AcArrivedAtHomeAction sends its event and
 * AcAttackReadyAction finishes; the other two actions override nothing.
 */
using Engine.Graphs;

namespace Client.Ai;

// Graphs may hold these actions, with their parameters, but they decide nothing: the others of their state do.

public sealed class AcArrivedAtHomeAction : AIAction
{
    public GraphEvent ArrivedAtHome { get; set; }

    /// <summary>
    /// Sent on every entry, with no test of the position.
    /// </summary>
    protected override void OnEnter() => Send(ArrivedAtHome);
}

public sealed class AcAttackReadyAction : AIAction
{
    public Parameter<float> ReadyTime { get; set; } = new();

    public GraphEvent[] AttentionEvents { get; set; } = [];

    /// <summary>
    /// Finishes at once, without waiting for ReadyTime.
    /// </summary>
    protected override void OnEnter() => Finish();
}

public sealed class AcInterestingCheckAction : AIAction
{
    public GraphEvent InterestEvent { get; set; }

    public GraphEvent NoInterestEvent { get; set; }
}

/// <summary>
/// The options are only held here; none is drawn.
/// </summary>
public sealed class AcRandNextStateAction : AIAction
{
    public List<Option> Conditions { get; set; } = [];

    public GraphEvent InvalidAttackEvent { get; set; }

    public sealed class Option
    {
        public Parameter<string> StateName { get; set; } = "";

        public GraphEvent TriggerEvent { get; set; }
    }
}
