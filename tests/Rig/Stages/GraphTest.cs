using Client.Entities;
using Client.World;
using Engine.Content;
using Engine.Graphs;

namespace Fixtures;

/// <summary>Runs actions on a bare node, without a map or a server.</summary>
public abstract class GraphTest : ClientTest
{
    protected GraphTest() => Client.WithTimers().With(typeof(MasterProxy), typeof(EscortProxy));

    protected static StateMachine Run(string graph, Node? on = null) =>
        (on ?? new Node()).Add(new StateMachine { Graph = new ContentFolder(("test.graph", graph)).Load<Graph>("test.graph") });

    /// <summary>The actions stand in the state "Start". Their events A, B and C lead to states of those names, and "Again" back.</summary>
    protected static StateMachine RunActions(string actions, Node? on = null) => Run(
        $$"""
        always: { Again: Start }
        states:
          Start: { do: [{{actions}}], on: { A: A, B: B, C: C } }
          A:
          B:
          C:
        """,
        on);
}
