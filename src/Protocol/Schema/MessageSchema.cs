namespace Protocol;

public enum FieldLabel
{
    Required,
    Optional,
    Repeated,
}

/// <summary>What the .proto files say. <paramref name="Codes"/> is by message name and also holds codes that have no record.</summary>
public sealed record MessageSchema(IReadOnlyList<RecordSchema> Records, IReadOnlyDictionary<string, short> Codes);

/// <summary>A message, or without a code a record that only travels inside others. Its fields ascend by tag.</summary>
public sealed record RecordSchema(string Name, short? Code, IReadOnlyList<FieldSchema> Fields);

/// <param name="Type">A scalar type as .proto files spell it, or the name of a record.</param>
/// <param name="Default">The declared default as written; null where it is 0, false or the empty text.</param>
public sealed record FieldSchema(int Tag, string Name, FieldLabel Label, string Type, string? Default)
{
    public bool IsRecord =>
        Type is not ("int32" or "uint32" or "int64" or "fixed64" or "sfixed64" or "float" or "double" or "bool" or "string" or "bytes");
}
