/*
 * Builds the bundles, archives, server files and version lists, and rewrites only those whose
 * bytes differ from the last build. Everything goes through Put, which compares a hash of the
 * inputs with the cached one and notes the result in _files. Write depends on its order: the
 * manifest needs the hashes of the bundles, the lists need the finished files, and the clean-up
 * deletes what _files does not name. The cache receives the new state at the very end.
 */
using System.Security.Cryptography;
using System.Text;
using Client.Resources;
using Engine.Platform;

namespace ContentBuilder;

/// <summary>A file of the package.</summary>
/// <param name="Recipe">A hash of all that went into it.</param>
internal sealed record PackedFile(string Recipe, string Md5, long Size);

/// <summary>Writes the data folder. A file is made only when what goes into it has changed, and always whole.</summary>
internal sealed class PackageWriter(SourceTree sources, string output, BuildCache cache)
{
    private const string Streaming = AppConst.STREAMING_ASSETS_DIR;
    private const string ManifestAsset = "AssetBundleManifest";

    // Only the third number may grow: the game compares the three one by one.
    private const string VersionStart = "1.0.";

    /// <summary>
    /// Every file of this build by its path, whether made anew or kept; a path missing here is
    /// deleted as a left-over.
    /// </summary>
    private readonly Dictionary<string, PackedFile> _files = [];

    /// <summary>
    /// Only the paths whose bytes were really replaced; while it is empty, the old cache still
    /// describes the folder.
    /// </summary>
    public List<string> Written { get; } = [];

    /// <summary>Returns the package's version.</summary>
    public string Write(Layout layout, Linker linker, AssetChecker checker, TextPacker texts, SortedDictionary<int, SkillTiming> timings)
    {
        Pack(layout.BuiltIn.Name, layout.BuiltIn, checker);
        var manifest = new BundleManifest(layout.Bundles.ToDictionary(
            bundle => bundle.Name,
            bundle => new BundleManifest.Entry(Pack(Streamed(bundle.Name), bundle, checker).Md5, linker.DependenciesOf(bundle))));

        var holder = new BundlePlan(Streaming, "");
        holder.AddText(ManifestAsset, manifest.ToJson(), BundleManifest.Extension);
        Pack(Streamed(Streaming), holder, checker);

        foreach (var archive in texts.Archives)
        {
            // The archive as JSON serves as the recipe, so zipping is left out while that stays
            // the same.
            Put(Streamed(archive.Name), Json.Write(archive), () => ZipHelper.Zip(archive.Texts, archive.Password));
        }

        WriteForServer([.. texts.ForServer, (GameContent.TimingPath, Json.Write(timings))], checker);
        string version = WriteLists();
        // Must follow WriteLists: before it, _files lacks the version and the file list, and both
        // would be deleted.
        DeleteLeftOvers();
        cache.Outputs = _files;
        return version;
    }

    private static string Streamed(string name) => $"{Streaming}/{name}";

    private static string Md5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    private string? ReadText(string path) => File.Exists(Path.Combine(output, path)) ? File.ReadAllText(Path.Combine(output, path)) : null;

    private PackedFile Pack(string path, BundlePlan bundle, AssetChecker checker)
    {
        // A load that names no type takes the first asset of that name, and means the template.
        var listed = bundle.Listed.OrderBy(listing => checker.FactsOf(listing.Path).Kind != nameof(Template));
        // False sorts before true and OrderBy is stable, so templates lead and the rest keep their
        // order. Carried files get an empty name, by which PartsOf tells them from the listed
        // ones.
        List<Listing> files = [.. listed, .. bundle.Carried.Select(carried => new Listing("", carried))];
        string[] needs = [.. bundle.Needs.Keys.Select(needed => needed.Name)];
        List<string> PartsOf(Listing file) => file.Name.Length > 0 ? checker.FactsOf(file.Path).PartNames : [];

        // Whatever shapes the archive must appear here; an input left out could change without the
        // bundle being made again.
        IEnumerable<string> recipe =
        [
            cache.Code,
            .. needs,
            .. files.Select(file => $"{file.Name}|{file.Path}|{sources.Stamp(file.Path)}|{string.Join('|', PartsOf(file))}"),
            .. bundle.Generated.Select(entry => $"{entry.Name}|{Md5(entry.File.Bytes)}"),
        ];
        // Not run until the archive is made, so an unchanged bundle costs no reading of its
        // sources here.
        var entries = files.Select(file => new BundleEntry(file.Name, sources.Read(file.Path), PartsOf(file))).Concat(bundle.Generated);
        return Put(path, string.Join('\n', recipe), () => new BundleArchive(bundle.Name, needs, [.. entries]).ToBytes());
    }

    private PackedFile Put(string path, string recipe, Func<byte[]> make)
    {
        recipe = Md5(Encoding.UTF8.GetBytes(recipe));
        var file = new FileInfo(Path.Combine(output, path));
        // The cached entry counts only while the file exists with the size noted then; a deleted
        // or cut-off file is made again.
        var old = cache.Outputs.GetValueOrDefault(path) is { } known && file.Exists && file.Length == known.Size ? known : null;
        if (old?.Recipe == recipe)
        {
            return _files[path] = old;
        }

        byte[] bytes = make();
        var made = _files[path] = new(recipe, Md5(bytes), bytes.Length);
        // New inputs can give the same bytes. Then the file stays untouched and only the new
        // recipe is kept.
        if (made.Md5 != old?.Md5)
        {
            // Were the build to end now, the cache must not vouch for the old bytes.
            if (Written.Count == 0)
            {
                BuildCache.Delete(output);
            }

            WholeFile.Write(file.FullName, bytes);
            Written.Add(path);
        }

        return made;
    }

    private void WriteForServer(IEnumerable<(string Path, string Text)> texts, AssetChecker checker)
    {
        var grounds = checker.Grounds.Select(ground => (GameContent.GroundPath(ground.Scene), ground.Bytes));
        foreach (var (path, bytes) in texts.Select(file => (file.Path, Encoding.UTF8.GetBytes(file.Text))).Concat(grounds))
        {
            Put($"{GameContent.Folder}/{path}", Md5(bytes), () => bytes);
        }
    }

    private string WriteLists()
    {
        // One line per file below the streaming folder, as name|hash|size, without the folder's
        // prefix. The version and this list are put later and so are not in it.
        string list = string.Concat(_files
            .Where(file => file.Key.StartsWith(Streamed(""), StringComparison.Ordinal))
            .Select(file => $"{file.Key[Streamed("").Length..]}|{file.Value.Md5}|{file.Value.Size}\n"));

        string? old = ReadText(Streamed(GameConst.DATA_VERSION));
        int number = int.TryParse(old?.Split('.')[^1], out int last) ? last : 0;
        // With 1.0.7 on disk, an unchanged list keeps 7 and a changed one gives 1.0.8. A missing
        // or unreadable version counts as 0 and leads to 1.0.1. The old list must be read before
        // the Put below replaces it.
        string version = $"{VersionStart}{(number > 0 && list == ReadText(Streamed(GameConst.FILES_NAME)) ? number : number + 1)}";

        // The version first: after a crash between the two it rises once too often, which harms nobody.
        Put(Streamed(GameConst.DATA_VERSION), version, () => Encoding.UTF8.GetBytes(version));
        Put(Streamed(GameConst.FILES_NAME), list, () => Encoding.UTF8.GetBytes(list));
        return version;
    }

    private void DeleteLeftOvers()
    {
        var written = new SourceTree(output);
        foreach (string path in written.Files(Streaming).Concat(written.Files(GameContent.Folder)).Except(_files.Keys))
        {
            File.Delete(Path.Combine(output, path));
        }
    }
}
