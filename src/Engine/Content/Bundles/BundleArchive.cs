namespace Engine.Content;

/// <summary>A file in a bundle.</summary>
/// <param name="Name">What its main asset is loaded by. Empty for a file that is only there because others refer to it.</param>
/// <param name="PartNames">The names of its further assets, so that one can be found without reading every file.</param>
public sealed record BundleEntry(string Name, ContentFile File, IReadOnlyList<string> PartNames);

/// <summary>The bytes of a bundle: a mark, its name, the names of the bundles that it refers to, and its files as they are.</summary>
public sealed record BundleArchive(string Name, IReadOnlyList<string> Dependencies, IReadOnlyList<BundleEntry> Entries)
{
    private const uint Mark = 0x31_4B_50_55; // "UPK1"

    /// <summary>Throws <see cref="InvalidDataException"/> for what is no whole bundle.</summary>
    public static BundleArchive Read(Stream stream)
    {
        using var reader = new BinaryReader(stream);
        try
        {
            return reader.ReadUInt32() == Mark
                ? new(reader.ReadString(), ReadList(reader, reader.ReadString), ReadList(reader, () => ReadEntry(reader)))
                : throw new InvalidDataException("This is no bundle.");
        }
        catch (Exception exception) when (exception is IOException or FormatException)
        {
            throw new InvalidDataException("The bundle is damaged.", exception);
        }
    }

    public byte[] ToBytes()
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Mark);
        writer.Write(Name);
        WriteList(writer, Dependencies, writer.Write);
        WriteList(writer, Entries, entry =>
        {
            writer.Write(entry.Name);
            writer.Write(entry.File.Path);
            writer.Write(entry.File.Bytes.Length);
            writer.Write(entry.File.Bytes);
            WriteList(writer, entry.PartNames, writer.Write);
        });
        return stream.ToArray();
    }

    private static BundleEntry ReadEntry(BinaryReader reader) =>
        new(reader.ReadString(), new(reader.ReadString(), reader.ReadBytes(ReadCount(reader))), ReadList(reader, reader.ReadString));

    private static int ReadCount(BinaryReader reader) =>
        reader.ReadInt32() is >= 0 and var count && count <= reader.BaseStream.Length - reader.BaseStream.Position
            ? count
            : throw new EndOfStreamException();

    private static List<T> ReadList<T>(BinaryReader reader, Func<T> readOne) =>
        [.. Enumerable.Range(0, ReadCount(reader)).Select(_ => readOne())];

    private static void WriteList<T>(BinaryWriter writer, IReadOnlyList<T> items, Action<T> writeOne)
    {
        writer.Write(items.Count);
        foreach (var item in items)
        {
            writeOne(item);
        }
    }
}
