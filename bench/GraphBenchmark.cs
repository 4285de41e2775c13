/*
 * Times a frame in which 500 state machines, sharing one loaded graph, each run the three actions
 * of their only state.
 */
using Engine.Content;
using Engine.Graphs;

namespace Bench;

internal sealed class GraphBenchmark : IBenchmark
{
    public string Name => "graphs";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        var graph = new ContentFolder(("busy.graph", "states: { Busy: { do: [Tick, Tick, Tick] } }")).Load<Graph>("busy.graph");
        for (int i = 0; i < 500; i++)
        {
            new Node().Add(new StateMachine { Graph = graph });
        }

        yield return Figure.AtMost("a frame of 500 graphs with three actions each", Measure.Microseconds(100, () => host.Step()), 500, "µs");
    }

    /// <summary>
    /// The graph's text refers to this class as Tick, so the two names must change together.
    /// </summary>
    private sealed class Tick : GraphAction
    {
        private int _frames;

        protected override void OnFrame() => _frames++;
    }
}
