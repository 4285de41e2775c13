/*
 * Turns a condition's text into a Condition that holds a parameter's index, a comparison and a
 * number, so that testing it needs no names. Read chooses the form by the number of words, IndexOf
 * finds the parameter and checks its kind, and Value parses the number by that kind.
 */
using Engine.Content;

namespace Engine.Animation;

/// <summary>Reads "Move", "not Move" and "Speed > 0.1".</summary>
internal sealed class ConditionReader(AnimatorParameter[] parameters)
{
    private static readonly Dictionary<string, Comparison> Signs = new()
    {
        ["="] = Comparison.Equal,
        ["!="] = Comparison.NotEqual,
        ["<"] = Comparison.Less,
        ["<="] = Comparison.LessOrEqual,
        [">"] = Comparison.Greater,
        [">="] = Comparison.GreaterOrEqual,
    };

    public static double Value(ParameterKind kind, string text, DataNode at)
    {
        // The text may be just a piece of the node's, such as the 0.1 of "Speed > 0.1"; the new
        // node keeps its file and line.
        var value = new DataNode(at.File, at.Line, text);
        // Without the cast the arms would share the type float, and an int such as 16777217 would
        // become 16777216.
        return kind switch
        {
            ParameterKind.Int => value.Int,
            ParameterKind.Float => (double)value.Float,
            _ => value.Bool ? 1 : 0,
        };
    }

    public Condition Read(DataNode data)
    {
        switch (data.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            case [var name]:
                int flag = IndexOf(name, data, ParameterKind.Bool, ParameterKind.Trigger);
                // Only a trigger is marked as used up: a taken transition sets it to 0, while a
                // bool stays.
                return new Condition(flag, Comparison.Equal, 1, parameters[flag].Kind == ParameterKind.Trigger);
            case ["not", var name]:
                return new Condition(IndexOf(name, data, ParameterKind.Bool), Comparison.Equal, 0, false);
            // The sign must stand as a word of its own: "Speed >0.1" has two words and ends in the
            // error below.
            case [var name, var sign, var value] when Signs.TryGetValue(sign, out var comparison):
                int number = IndexOf(name, data, ParameterKind.Int, ParameterKind.Float);
                return new Condition(number, comparison, Value(parameters[number].Kind, value, data), false);
            default:
                throw data.Expected("a condition such as \"Move\", \"not Move\" or \"Speed > 0.1\"");
        }
    }

    public int IndexOf(string name, DataNode at, params ParameterKind[] kinds)
    {
        int index = Array.FindIndex(parameters, parameter => parameter.Name == name);
        if (index < 0)
        {
            throw at.Error($"There is no parameter \"{name}\". There are: {string.Join(", ", parameters.Select(other => other.Name))}.");
        }

        return kinds.Contains(parameters[index].Kind)
            ? index
            : throw at.Error($"\"{name}\" is of the kind {parameters[index].Kind}; here it must be {string.Join(" or ", kinds)}.");
    }
}
