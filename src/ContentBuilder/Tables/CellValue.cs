/*
 * Chooses the reading by the field's type: one generic argument means a list, two mean a map, none
 * a single value. Parse calls itself for the parts, so a bad entry fails the whole cell with the
 * same sentence as a bad single value.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace ContentBuilder.Tables;

/// <summary>Reads a cell as the type of its field. A list is written "1;2;3", a map "1=100;2=30", an empty one of either ";".</summary>
internal static class CellValue
{
    /// <summary>
    /// Drops empty parts, so "1;;2" has two entries and ";" has none.
    /// </summary>
    private const StringSplitOptions Tidy = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

    /// <exception cref="FormatException">With a sentence for the table's author.</exception>
    public static JsonNode Parse(string text, Type type) => type.GenericTypeArguments switch
    {
        [var item] => new JsonArray([.. text.Split(';', Tidy).Select(part => Parse(part, item))]),
        [var key, var value] => ParseMap(text, key, value),
        _ when type == typeof(int) =>
            int.TryParse(text, CultureInfo.InvariantCulture, out int whole) ? whole : throw Unlike(text, "a whole number"),
        _ when type == typeof(float) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
                ? number
                : throw Unlike(text, "a number"),
        _ when type == typeof(bool) => bool.TryParse(text, out bool flag) ? flag : throw Unlike(text, "true or false"),
        _ => text,
    };

    private static JsonObject ParseMap(string text, Type keyType, Type valueType)
    {
        JsonObject map = [];
        foreach (string pair in text.Split(';', Tidy))
        {
            // Splits at the first equals sign only: "a=b=c" is the key a with the value "b=c".
            if (pair.Split('=', 2, StringSplitOptions.TrimEntries) is not [var key, var value])
            {
                throw Unlike(pair, "of the form key=value");
            }

            // Keys are compared after parsing: in a map with whole numbers as keys, "1=5;01=6" has
            // the key 1 twice and is refused.
            if (!map.TryAdd(Parse(key, keyType).ToString(), Parse(value, valueType)))
            {
                throw new FormatException($"the key {key} stands twice");
            }
        }

        return map;
    }

    private static FormatException Unlike(string text, string wanted) => new($"\"{text}\" is not {wanted}");
}
