using System.Collections.Frozen;

namespace Protocol;

/// <summary>Every message of the schema: its code, its class and its fields.</summary>
public static partial class MessageCatalog
{
    private static readonly FrozenDictionary<int, Type> Types = Entries().ToFrozenDictionary(entry => (int)entry.Code, entry => entry.Type);
    private static readonly FrozenDictionary<Type, short> Codes = Entries().ToFrozenDictionary(entry => entry.Type, entry => entry.Code);
    private static readonly Lazy<MessageSchema> Parsed = new(ReadSchema);

    /// <summary>The files from which the classes were generated, parsed: the source of the scripts' codec tables.</summary>
    public static MessageSchema Schema => Parsed.Value;

    public static Type? TypeOf(int code) => Types.GetValueOrDefault(code);

    public static short CodeOf(Type message) => Codes[message];

    private static partial (short Code, Type Type)[] Entries();

    private static MessageSchema ReadSchema()
    {
        var assembly = typeof(MessageCatalog).Assembly;
        return SchemaReader.Read(assembly.GetManifestResourceNames().Order(StringComparer.Ordinal).Select(name =>
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            return (name, reader.ReadToEnd());
        }));
    }
}
