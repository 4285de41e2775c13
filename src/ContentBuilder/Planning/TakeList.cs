/*
 * Turns the patterns of a bundle's list into listings, each with a name and a path. Read walks the
 * items, and Match resolves each pattern against the list's own path and searches that one folder,
 * without its subfolders.
 */
namespace ContentBuilder;

/// <summary>The file by which a bundle takes in files that lie elsewhere.</summary>
internal static class TakeList
{
    public const string FileName = "bundle.yaml";

    private const string Key = "take";

    public static List<Listing> Read(SourceTree sources, string path, Problems problems)
    {
        var file = sources.Read(path);
        List<Listing> taken = [];
        problems.Try(() =>
        {
            file.Data.AllowOnly(Key);
            foreach (var item in file.Data.Required(Key).Items)
            {
                // Each item has a Try of its own inside the outer one, so a faulty pattern is
                // noted and the items after it are still read.
                problems.Try(() => taken.AddRange(item.IsMap
                    ? item.Entries.SelectMany(entry => Match(sources, file, entry.Value, entry.Key))
                    : Match(sources, file, item, name: null)));
            }
        });
        return taken;
    }

    private static IEnumerable<Listing> Match(SourceTree sources, ContentFile list, DataNode pattern, string? name)
    {
        string path = list.Resolve(pattern.Text);
        string wanted = Path.GetFileName(path);
        var found = sources.Files(SourceTree.FolderOf(path), wanted, deep: false);
        string NameOf(string file) => name?.Replace("*", Starred(file, wanted)) ?? Path.GetFileNameWithoutExtension(file);

        return found.Count > 0
            ? found.Select(file => new Listing(NameOf(Path.GetFileName(file)), file))
            : throw pattern.Error($"There is no file \"{path}\".");
    }

    // What stands in the file's name where the pattern has its star.
    private static string Starred(string file, string pattern) =>
        pattern.Split('*') is [var before, .., var after] ? file[before.Length..^after.Length] : Path.GetFileNameWithoutExtension(file);
}
