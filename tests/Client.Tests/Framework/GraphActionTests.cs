using Engine.Content;
using Engine.Graphs;

namespace Client.Tests.Framework;

public sealed class GraphActionTests
{
    // Two classes of one name, a missing constructor or a member that cannot be copied would show only in a graph that uses them.
    [Fact]
    public void A_machine_takes_a_graph_with_every_action_class_under_its_plain_name()
    {
        using var host = new HeadlessHost();
        var actions = new[] { typeof(Launch), typeof(GraphAction) }
            .SelectMany(type => type.Assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(GraphAction)) && !type.IsAbstract)
            .Select(type => type.Name + ": {}");
        string text = $$"""
            variables: { count: 2 }
            states:
              All: { do: [{{string.Join(", ", actions)}}] }
            """;

        var graph = new ContentFolder(("all.graph", text)).Load<Graph>("all.graph");
        var machine = new Node().Add(new StateMachine { Enabled = false, Graph = graph });

        Assert.Equal(2, machine.Variable<int>("count")?.Value);
        Assert.Empty(host.Problems);
    }
}
