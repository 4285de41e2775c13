/*
 * Picks the reader for a file by its extension and gathers what it yields: the asset it returns,
 * then the parts it added to the file.
 */
namespace Engine.Content;

public static class AssetReaders
{
    /// <summary>
    /// Built once, on first use. Two readers with the same extension, in whatever case, make
    /// ToDictionary throw.
    /// </summary>
    private static readonly Dictionary<string, IAssetReader> ByExtension = ContentTypes.Implementing<IAssetReader>()
        .Select(type => (IAssetReader)Activator.CreateInstance(type, nonPublic: true)!)
        .SelectMany(reader => reader.Extensions, (reader, extension) => KeyValuePair.Create(extension, reader))
        .ToDictionary(StringComparer.OrdinalIgnoreCase);

    public static bool CanRead(string path) => ByExtension.ContainsKey(Path.GetExtension(path));

    /// <summary>The main asset first. Every failure comes out as a <see cref="ContentException"/>.</summary>
    internal static Asset[] Read(AssetFile file)
    {
        var reader = ByExtension.GetValueOrDefault(Path.GetExtension(file.Path)) ?? throw file.Error("Nothing reads this kind of file.");
        try
        {
            var main = reader.Read(file);
            main.Name = file.Name;
            (main as Template)?.Root.Name = file.Name;
            // Parts are complete only after the reader has run. It may have added its main asset
            // too, which must not appear twice.
            return [main, .. file.Parts.Where(part => part != main)];
        }
        catch (Exception exception) when (exception is not ContentException)
        {
            throw new ContentException(file.Path, 0, $"{exception.GetType().Name}: {exception.Message}", exception);
        }
    }
}
