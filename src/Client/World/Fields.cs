using System.Globalization;

namespace Client.World;

/// <summary>Reads the numbers in what scripts send: boxed, or as fields of a text. Null stands for anything else.</summary>
internal static class Fields
{
    public static int? Number(object? body) => body switch
    {
        int whole => whole,
        float single => (int)single,
        double number => (int)number,
        _ => null,
    };

    public static int? Int(string? field) => int.TryParse(field, CultureInfo.InvariantCulture, out int value) ? value : null;

    public static float? Float(string field) =>
        float.TryParse(field, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : null;

    /// <summary>All or nothing.</summary>
    public static int[]? Ints(string[] fields) => fields.All(field => Int(field) is not null) ? [.. fields.Select(field => Int(field)!.Value)] : null;

    public static Vector3? Position(string x, string y, string z) =>
        (Float(x), Float(y), Float(z)) is ({ } east, { } up, { } north) ? new Vector3(east, up, north) : null;
}
