/*
 * Prepares a message schema for the codec. Build makes a RecordLayout for each record and links
 * record fields to the layouts of their types; each FieldLayout works out its type, wire form and
 * UTF-8 key from its schema. RecordReader then looks fields up by tag and takes defaults from
 * here. A default is parsed when first asked for; 32-bit integers become doubles, while 64-bit
 * ones stay long or ulong.
 */
using System.Globalization;
using System.Text;
using Protocol;

namespace LuaLayer;

/// <summary>
/// Enum.Parse matches these names, in any case, with the schema's type words, so renaming one
/// breaks the schemas that use it. Record is set only for fields that have a layout.
/// </summary>
internal enum FieldType
{
    Int32,
    UInt32,
    Int64,
    Fixed64,
    SFixed64,
    Float,
    Double,
    Bool,
    String,
    Bytes,
    Record,
}

/// <summary>
/// The values are the low three bits of a field's header, which RecordReader casts straight to this
/// type, so they are fixed by the wire format.
/// </summary>
internal enum WireType
{
    Varint = 0,
    EightBytes = 1,
    Counted = 2,
    FourBytes = 5,
}

/// <summary>A record of the schema, ready for reading and writing.</summary>
internal sealed class RecordLayout(string name)
{
    public string Name => name;

    public List<FieldLayout> Fields { get; } = [];

    public static Dictionary<string, RecordLayout> Build(MessageSchema schema)
    {
        // All layouts exist before any gets its fields, so a record can hold itself or one
        // declared later. A repeated record name throws here.
        var layouts = schema.Records.ToDictionary(record => record.Name, record => new RecordLayout(record.Name));
        foreach (var record in schema.Records)
        {
            layouts[record.Name].Fields.AddRange(record.Fields.Select(field => new FieldLayout(field, field.IsRecord ? layouts[field.Type] : null)));
        }

        return layouts;
    }

    public FieldLayout? FieldAt(ulong tag)
    {
        foreach (var field in Fields)
        {
            if ((ulong)field.Schema.Tag == tag)
            {
                return field;
            }
        }

        return null;
    }
}

internal sealed class FieldLayout(FieldSchema schema, RecordLayout? record)
{
    public FieldSchema Schema => schema;

    public RecordLayout? Record => record;

    public byte[] Key { get; } = Encoding.UTF8.GetBytes(schema.Name);

    /// <summary>
    /// An unknown type word throws, so a bad schema fails in Build and not at the first message.
    /// </summary>
    public FieldType Type { get; } = record is null ? Enum.Parse<FieldType>(schema.Type, ignoreCase: true) : FieldType.Record;

    public bool IsRepeated => schema.Label == FieldLabel.Repeated;

    public WireType Wire => Type switch
    {
        FieldType.Int32 or FieldType.UInt32 or FieldType.Int64 or FieldType.Bool => WireType.Varint,
        FieldType.Fixed64 or FieldType.SFixed64 or FieldType.Double => WireType.EightBytes,
        FieldType.Float => WireType.FourBytes,
        _ => WireType.Counted,
    };

    /// <summary>What a script finds in a single field that was not sent.</summary>
    public object? Default => field ??= Type switch
    {
        FieldType.Record => null,
        FieldType.Bool => schema.Default == "true",
        FieldType.String or FieldType.Bytes => schema.Default?.Trim('"') ?? "",
        FieldType.Fixed64 => ulong.Parse(schema.Default ?? "0", CultureInfo.InvariantCulture),
        FieldType.Int64 or FieldType.SFixed64 => long.Parse(schema.Default ?? "0", CultureInfo.InvariantCulture),
        _ => double.Parse(schema.Default ?? "0", CultureInfo.InvariantCulture),
    };
}
