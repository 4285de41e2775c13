using System.Globalization;
using System.Diagnostics.CodeAnalysis;

namespace Client.Entities;

/// <summary>A body from the scripts: fields joined by "|". Whatever is wrong with it is logged here.</summary>
internal readonly struct ScriptFields
{
    private readonly string[] _fields;

    private ScriptFields(string[] fields) => _fields = fields;

    public int Count => _fields.Length;

    public string this[int index] => _fields[index];

    /// <summary>For a caller with a complaint of its own about a body that is no text, or an empty one.</summary>
    public static ScriptFields? Split(object? body) => body is string { Length: > 0 } text ? new(text.Split('|')) : null;

    public static ScriptFields? AtLeast(object? body, int count, string request)
    {
        if (Split(body) is { } fields && fields.Count >= count)
        {
            return fields;
        }

        LogManager.LogError($"{request} failed. The body is not a text of {count} fields. body:{body}");
        return null;
    }

    public static ScriptFields? Of(object? body)
    {
        if (Split(body) is { } fields)
        {
            return fields;
        }

        LogManager.LogError("'str' is null or empty.");
        return null;
    }

    public static ScriptFields? Of(object? body, int count, string wrongCount)
    {
        var fields = Of(body);
        if (fields is null || fields.Value.Count == count)
        {
            return fields;
        }

        LogManager.LogError(wrongCount);
        return null;
    }

    /// <summary>A body that is one table id.</summary>
    public static int? IdIn(object? body) =>
        Of(body, 1, "'args.Length' is less than 1.") is { } fields && fields.TryRead(0, out int id) ? id : null;

    /// <summary>The fields at those places, or null unless all are there and are numbers.</summary>
    public T[]? Read<T>(params int[] indices) where T : struct, INumberBase<T>
    {
        if (indices.Max() >= Count)
        {
            LogManager.LogError($"Field {indices.Max()} is missing. text:{string.Join('|', _fields)}");
            return null;
        }

        var numbers = new T[indices.Length];
        for (int i = 0; i < indices.Length; i++)
        {
            if (!TryRead(indices[i], out numbers[i]))
            {
                return null;
            }
        }

        return numbers;
    }

    public bool TryRead<T>(int index, [MaybeNullWhen(false)] out T value) where T : INumberBase<T>
    {
        if (T.TryParse(_fields[index], CultureInfo.InvariantCulture, out value) && T.IsFinite(value))
        {
            return true;
        }

        LogManager.LogError($"Field {index} is not a number: {string.Join('|', _fields)}");
        return false;
    }
}
