using System.Runtime.CompilerServices;
using Engine.Content;

namespace Engine.Graphs;

/// <summary>The variables and events of the graph that a binder is reading. A variable has the type of its first use.</summary>
internal sealed class GraphScope(Binder binder, GraphBody body, DataNode? declared)
{
    private static readonly ConditionalWeakTable<Binder, GraphScope> ByBinder = [];

    public static GraphScope Open(Binder binder, GraphBody body, DataNode? variables) =>
        ByBinder.GetValue(binder, _ => new GraphScope(binder, body, variables));

    public static GraphScope Of(Binder binder, DataNode at) =>
        ByBinder.TryGetValue(binder, out var scope) ? scope : throw at.Error("Variables and events exist in graph files only.");

    /// <summary>All uses get the same object, and a machine's copy keeps it so.</summary>
    public Parameter<T> Variable<T>(string name, DataNode at)
    {
        if (!body.Variables.TryGetValue(name, out object? variable))
        {
            var initial = declared?[name] ?? throw at.Error($"\"{name}\" is not among the variables.");
            body.Variables[name] = variable = new Parameter<T> { Value = initial.IsNull ? default! : binder.Read<T>(initial) };
        }

        return variable as Parameter<T>
            ?? throw at.Error($"\"{name}\" is used as {typeof(T).Name} here, and as {variable.GetType().GenericTypeArguments[0].Name} above.");
    }

    public GraphEvent Event(DataNode name) =>
        name.IsNull ? default
        : body.FromAnyState.ContainsKey(name.Text) || body.States.Exists(state => state.Transitions.ContainsKey(name.Text)) ? new(name.Text)
        : throw name.Error($"No transition waits for the event \"{name.Text}\".");

    /// <summary>Code may still ask for them, as the type that their first value suggests.</summary>
    public void AddUnusedVariables()
    {
        foreach (var entry in declared?.Entries ?? [])
        {
            if (!body.Variables.ContainsKey(entry.Key))
            {
                var type = entry.Value.IsScalar ? binder.Read<object>(entry.Value).GetType() : typeof(object);
                var variable = (IReadsItself)Activator.CreateInstance(typeof(Parameter<>).MakeGenericType(type))!;
                variable.Read(entry.Value, binder);
                body.Variables[entry.Key] = variable;
            }
        }
    }
}
