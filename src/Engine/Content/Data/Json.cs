using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Engine.Content;

/// <summary>
/// Maps JSON onto public fields and properties by their exact names. Missing members keep their constructor values, unknown ones
/// are ignored. A member that may also come as a text of digits carries <see cref="JsonNumberHandlingAttribute"/>.
/// Faulty input throws <see cref="JsonException"/>.
/// </summary>
public static class Json
{
    public static JsonSerializerOptions Options { get; } = new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new SevenDigitFloats() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { ChooseMembers } },
    };

    public static T? Read<T>(string text) => JsonSerializer.Deserialize<T>(text.AsSpan().TrimStart('\uFEFF'), Options);

    public static T? Read<T>(ReadOnlySpan<byte> utf8) =>
        JsonSerializer.Deserialize<T>(utf8.StartsWith("\uFEFF"u8) ? utf8[3..] : utf8, Options);

    public static object? Read(string text, Type type) => JsonSerializer.Deserialize(text.AsSpan().TrimStart('\uFEFF'), type, Options);

    /// <summary>On one line, members in their declared order.</summary>
    public static string Write(object? value) => JsonSerializer.Serialize(value, Options);

    private static void ChooseMembers(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object)
        {
            return;
        }

        for (int i = type.Properties.Count - 1; i >= 0; i--)
        {
            var member = type.Properties[i];
            if (member is { Set: null, AssociatedParameter: null })
            {
                type.Properties.RemoveAt(i);
            }
            else if (type.Type.Namespace == typeof(Vector3).Namespace)
            {
                member.Name = member.Name.ToLowerInvariant();
            }
        }

        var declared = type.Properties.OrderBy(member => Place((MemberInfo)member.AttributeProvider!)).ToList();
        for (int i = 0; i < declared.Count; i++)
        {
            declared[i].Order = i;
        }
    }

    // Fields and properties are numbered apart; an automatic property's hidden field tells its place among the fields.
    private static (int Depth, int Token) Place(MemberInfo member) =>
        (SerializedMember.Lineage(member.DeclaringType!).Count, (SerializedMember.BackingField(member) ?? member).MetadataToken);

    private sealed class SevenDigitFloats : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetSingle();

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) =>
            writer.WriteRawValue(value.ToText());
    }
}
