namespace Engine.Graphs;

/// <summary>The states, actions and transitions that a <see cref="StateMachine"/> runs. Every machine works on its own copy.</summary>
public sealed class Graph : Asset
{
    /// <summary>Sent to a state once all its actions are done.</summary>
    public const string Finished = "FINISHED";

    internal Graph(GraphBody body) => Body = body;

    internal GraphBody Body { get; }
}

internal sealed class GraphBody
{
    public List<GraphState> States { get; set; } = [];

    public int Start { get; set; }

    /// <summary>From event to the state's index, for events that the current state does not know.</summary>
    public Dictionary<string, int> FromAnyState { get; set; } = [];

    public Dictionary<string, object> Variables { get; set; } = [];
}

internal sealed class GraphState
{
    public string Name { get; set; } = "";

    public GraphAction[] Actions { get; set; } = [];

    public Dictionary<string, int> Transitions { get; set; } = [];
}
