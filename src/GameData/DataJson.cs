/*
 * Reads game data from JSON with one shared set of options, in which a vector goes through
 * CommonPoint in both directions.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace GameData;

/// <summary>JSON as tables and waves are written: the keys are the names of fields, and unknown keys are skipped.</summary>
public static class DataJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        Converters = { new VectorConverter() },
    };

    /// <summary>
    /// Malformed text makes the serializer throw a JsonException; the literal null parses to
    /// nothing, and the throw here gives it the same exception type.
    /// </summary>
    public static T Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options) ?? throw new JsonException("The text holds nothing.");

    private sealed class VectorConverter : JsonConverter<Vector3>
    {
        /// <summary>
        /// The same options are passed on, so the point's fields are read by the same rules.
        /// </summary>
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<CommonPoint>(ref reader, options).ToVector3();

        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new CommonPoint(value.X, value.Y, value.Z), options);
    }
}
