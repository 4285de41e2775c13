using System.Globalization;

namespace Client.Players;

/// <summary>A body that scripts send as fields between bars. What does not parse is logged, and the request dropped.</summary>
internal sealed class ScriptText(string text)
{
    private readonly string[] _fields = text.Split('|');

    public int Count => _fields.Length;

    public string this[int index] => _fields[index];

    /// <summary>Null for a body that is no text, or an empty one.</summary>
    public static ScriptText? Of(object? body) => body is string { Length: > 0 } text ? new ScriptText(text) : null;

    /// <summary>Null, with an error, unless the body is a text of at least so many fields.</summary>
    public static ScriptText? Read(object? body, int count, string request)
    {
        if (Of(body) is { } fields && fields.Count >= count)
        {
            return fields;
        }

        LogManager.LogError($"{request} failed. The body is not a text of {count} fields. body:{body}");
        return null;
    }

    public int[]? Ints(params int[] indices) => Numbers<int>(indices);

    public float[]? Floats(params int[] indices) => Numbers<float>(indices);

    private T[]? Numbers<T>(int[] indices) where T : struct, INumber<T>
    {
        var numbers = new T[indices.Length];
        for (int i = 0; i < indices.Length; i++)
        {
            if (indices[i] >= Count || !T.TryParse(_fields[indices[i]], CultureInfo.InvariantCulture, out numbers[i]) || !T.IsFinite(numbers[i]))
            {
                LogManager.LogError($"Field {indices[i]} is not a number. text:{text}");
                return null;
            }
        }

        return numbers;
    }
}
