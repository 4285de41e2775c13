namespace ContentBuilder;

/// <summary>The content folder, by content paths.</summary>
internal sealed class SourceTree(string root)
{
    private readonly Dictionary<string, string> _stamps = [];

    public string Root => root;

    public string FullPath(string path) => Path.Combine(root, path);

    public ContentFile Read(string path) => new(path, File.ReadAllBytes(FullPath(path)));

    public bool Exists(string path) => Stamp(path).Length > 0;

    /// <summary>Changes when the file does; empty when there is none. Taken once, before the file is read.</summary>
    public string Stamp(string path)
    {
        if (!_stamps.TryGetValue(path, out string? stamp))
        {
            var file = new FileInfo(FullPath(path));
            _stamps[path] = stamp = file.Exists ? $"{file.Length}@{file.LastWriteTimeUtc.Ticks}" : "";
        }

        return stamp;
    }

    /// <summary>Sorted; without notes for people and editors' hidden files.</summary>
    public List<string> Files(string folder, string pattern = "*", bool deep = true)
    {
        var options = new EnumerationOptions { RecurseSubdirectories = deep, MatchCasing = MatchCasing.CaseSensitive };
        var found = Directory.Exists(FullPath(folder)) ? Directory.EnumerateFiles(FullPath(folder), pattern, options) : [];
        return
        [
            .. found.Where(file => !file.EndsWith(".md", StringComparison.Ordinal) && !file.EndsWith('~'))
                .Select(file => Path.GetRelativePath(root, file).Replace(Path.DirectorySeparatorChar, '/'))
                .Order(StringComparer.Ordinal),
        ];
    }

    public static string FolderOf(string path) => path[..Math.Max(0, path.LastIndexOf('/'))];
}
