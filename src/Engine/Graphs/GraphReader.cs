/*
 * Turns a graph file into a Graph whose transitions are indices into its list of states. State
 * names are settled first, after any model file is merged in, because every index depends on their
 * final order; the actions are read last, within a scope opened over the finished body.
 */
using Engine.Content;

namespace Engine.Graphs;

/// <summary>Reads a graph file, and refuses every state, event, variable, class or member that does not exist.</summary>
internal sealed class GraphReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".graph"];

    public Asset Read(AssetFile file)
    {
        var data = file.Data;
        var states = data.Required("states") is { Entries.Count: > 0 } some ? some.Entries : throw data.Error("A graph needs a state.");
        if (data["like"] is { } model)
        {
            // Start, variables and "always" come from the model alone. The check below refuses
            // "like" in the model, so models do not chain.
            data.AllowOnly("like", "states");
            data = file.Include(model.Text).Data;
            states = Overlaid(data.Required("states").Entries, states);
        }

        data.AllowOnly("start", "variables", "always", "states");
        var names = states.Select(state => state.Key).ToList();
        var body = new GraphBody
        {
            Start = data["start"] is { } start ? IndexOf(start, names) : 0,
            FromAnyState = Transitions(data["always"], names),
            States = [.. states.Select(state => new GraphState { Name = state.Key, Transitions = Transitions(state.Value["on"], names) })],
        };

        var scope = GraphScope.Open(file.Binder, body, data["variables"]);
        // Both lists have the same order, so each state meets its own entry.
        foreach (var (state, entry) in body.States.Zip(states))
        {
            entry.Value.AllowOnly("do", "on");
            state.Actions = [.. (entry.Value["do"]?.Items ?? []).Select(item => file.Binder.ReadNamed<GraphAction>(item, a => a.SetDefaults()))];
        }

        scope.AddUnusedVariables();
        return new Graph(body);
    }

    /// <summary>The model's states in their order, each replaced by the own one of its name; then the new ones.</summary>
    private static List<DataEntry> Overlaid(IReadOnlyList<DataEntry> model, IReadOnlyList<DataEntry> own) =>
        [.. model.Concat(own).GroupBy(state => state.Key, (_, versions) => versions.Last())];

    private static Dictionary<string, int> Transitions(DataNode? map, List<string> states) =>
        (map?.Entries ?? []).ToDictionary(entry => entry.Key, entry => IndexOf(entry.Value, states));

    /// <summary>
    /// The name must match exactly, case included.
    /// </summary>
    private static int IndexOf(DataNode name, List<string> states) => states.IndexOf(name.Text) is var index and >= 0
        ? index
        : throw name.Error($"There is no state \"{name.Text}\". There are: {string.Join(", ", states)}.");
}
