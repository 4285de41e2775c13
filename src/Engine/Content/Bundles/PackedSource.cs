/*
 * Serves one archive's assets, by name to callers and by path to files that refer to others. Load
 * and Follow both end in Read, which hands the entry's file to the base class, while Include gives
 * out the bare file. TryRead logs a content fault and goes on; Follow and the offered scenes let
 * it through.
 */
namespace Engine.Content;

/// <summary>The assets of one archive. References lead into itself, into its open dependencies, or to built-in files.</summary>
internal sealed class PackedSource(BundleArchive archive) : AssetSource
{
    private readonly ILookup<string, BundleEntry> _byPath = archive.Entries.ToLookup(entry => entry.File.Path);

    /// <summary>
    /// Files may share a name; Load goes through them in archive order and takes the first asset of
    /// the wanted type.
    /// </summary>
    private readonly ILookup<string, BundleEntry> _byName = archive.Entries
        .Where(entry => entry.Name.Length > 0)
        .ToLookup(entry => entry.Name, StringComparer.OrdinalIgnoreCase);

    public IEnumerable<BundleEntry> Listed => archive.Entries.Where(entry => entry.Name.Length > 0);

    public IEnumerable<BundleEntry> SceneEntries =>
        Listed.Where(entry => entry.File.Path.EndsWith(SceneAsset.Extension, StringComparison.Ordinal));

    /// <summary>Null for a missing asset; a faulty one is also logged.</summary>
    public Asset? Load(string name, Type type) =>
        _byName[name].SelectMany(TryRead).FirstOrDefault(type.IsInstanceOfType)
        ?? Listed.Where(entry => entry.PartNames.Contains(name)).SelectMany(TryRead)
            .FirstOrDefault(asset => asset.Name == name && type.IsInstanceOfType(asset));

    public IEnumerable<Asset> TryRead(BundleEntry entry)
    {
        try
        {
            return Read(entry);
        }
        catch (ContentException exception)
        {
            Log.Error($"{archive.Name}: {exception.Message}");
            return [];
        }
    }

    public void OfferScenes()
    {
        foreach (var entry in SceneEntries)
        {
            // The scene's file is read when the delegate runs, not when it is offered.
            Scenes.Offer(NameOf(entry), () => ((SceneAsset)Read(entry)[0]).Build());
        }
    }

    public void Destroy() => DestroyLoaded();

    protected internal override ContentFile? Include(AssetFile from, string path) => _byPath[path].FirstOrDefault()?.File;

    /// <summary>
    /// The search goes one level deep: a dependency is asked for its own files, not for those of
    /// its dependencies. One that is not open is skipped.
    /// </summary>
    protected internal override IReadOnlyList<Asset>? Follow(AssetFile from, string path) => ReadOwn(path)
        ?? archive.Dependencies.Select(name => Bundle.Find(name)?.Source.ReadOwn(path)).FirstOrDefault(assets => assets is not null)
        ?? BuiltIn.Source?.ReadOwn(path);

    // Built-in resources are listed by their path; the asset is called by its last part.
    private static string NameOf(BundleEntry entry) =>
        entry.Name.Length == 0 ? entry.File.Stem : entry.Name[(entry.Name.LastIndexOf('/') + 1)..];

    /// <summary>
    /// Null lets Follow search on; a faulty file throws and ends the search.
    /// </summary>
    private IReadOnlyList<Asset>? ReadOwn(string path) => _byPath[path].FirstOrDefault() is { } entry ? Read(entry) : null;

    private IReadOnlyList<Asset> Read(BundleEntry entry) => AssetsOf(entry.File, NameOf(entry));
}
