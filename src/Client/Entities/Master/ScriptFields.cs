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

    public static ScriptFields? Of(object? body)
    {
        if (body is string { Length: > 0 } text)
        {
            return new(text.Split('|'));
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
