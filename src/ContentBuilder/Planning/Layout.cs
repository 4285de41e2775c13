/*
 * Sorts the content files into bundle plans when it is constructed, and afterwards finds plans and
 * templates by the names the game uses. Built-in files share one plan, each folder below bundles
 * gets its own, the locales make one, and scripts are grouped by folder. BundleOf creates or finds
 * the plan, and Add decides whether a file is listed, expanded from a take list or set aside.
 * Clashes between folders go to the shared problems.
 */
namespace ContentBuilder;

/// <summary>Which folders of the content become which bundles.</summary>
internal sealed class Layout
{
    public const string BuiltInFolder = "builtin";
    public const string ScriptFolder = "scripts";
    public const string LocaleFolder = "locales";
    public const string TableFolder = "tables";

    private const string BundleFolder = "bundles";
    private const string Extension = ".upk";

    private readonly SourceTree _sources;
    private readonly Problems _problems;
    /// <summary>
    /// Keyed by the lower-case name with its extension. Ordinal order does not depend on the
    /// machine's culture, which keeps the manifest's order steady.
    /// </summary>
    private readonly SortedDictionary<string, BundlePlan> _bundles = new(StringComparer.Ordinal);

    public Layout(SourceTree sources, Problems problems)
    {
        (_sources, _problems) = (sources, problems);
        foreach (string path in sources.Files(BuiltInFolder).Where(path => !TextPacker.IsPackedSpecially(path)))
        {
            // The slash is added before cutting so that the top folder works too: builtin/ui/a.png
            // gets the prefix "ui/", and builtin/a.png an empty one.
            Add(BuiltIn, path, $"{SourceTree.FolderOf(path)}/"[(BuiltInFolder.Length + 1)..]);
        }

        foreach (string path in sources.Files(BundleFolder))
        {
            // A file in bundles/Effect/FX_Entity belongs to effect/fx_entity.upk.
            Add(BundleOf(path, SourceTree.FolderOf(path)[BundleFolder.Length..].TrimStart('/')), path);
        }

        foreach (string path in sources.Files(LocaleFolder))
        {
            Add(BundleOf(path, LocaleFolder), path);
        }

        foreach (string path in sources.Files(ScriptFolder, "*.lua"))
        {
            // Folders become part of one flat name: scripts/ui/shop gives lua/lua_ui_shop, and
            // scripts itself lua/lua.
            string folders = SourceTree.FolderOf(path)[ScriptFolder.Length..].Replace('/', '_');
            // Scripts are listed without Add, under their full file name: a.lua becomes
            // a.lua.bytes.
            BundleOf(path, $"lua/lua{folders}").Listed.Add(new($"{Path.GetFileName(path)}.bytes", path));
        }
    }

    /// <summary>
    /// Kept apart from _bundles, so neither Find nor the manifest's list returns it.
    /// </summary>
    public BundlePlan BuiltIn { get; } = new(Engine.Content.BuiltIn.FileName, BuiltInFolder);

    /// <summary>In the manifest's order.</summary>
    public IEnumerable<BundlePlan> Bundles => _bundles.Values;

    public IEnumerable<BundlePlan> All => Bundles.Prepend(BuiltIn);

    /// <summary>By the name that the game asks for: "Category/Group".</summary>
    public BundlePlan? Find(string name) => _bundles.GetValueOrDefault(name.ToLowerInvariant() + Extension);

    /// <summary>For what is listed by a rule and not by a file.</summary>
    public void List(string bundle, Listing listing) => BundleOf($"{BundleFolder}/{bundle}/", bundle).Listed.Add(listing);

    /// <summary>By the name that the game asks for: "Category/Group/Name".</summary>
    public Listing? FindTemplate(string name, AssetChecker checker) => Find(SourceTree.FolderOf(name))?.Listed
        .Find(file => file.Name == Path.GetFileName(name) && checker.FactsOf(file.Path).Kind == nameof(Template));

    /// <summary>
    /// The first path to ask for a name fixes the bundle's folder. Another folder with the same
    /// name is reported but still gets the shared plan: scripts/ui/shop and scripts/ui_shop clash
    /// in this way, as do folders that differ only in case.
    /// </summary>
    private BundlePlan BundleOf(string path, string name)
    {
        string folder = SourceTree.FolderOf(path);
        name = name.ToLowerInvariant() + Extension;
        if (!_bundles.TryGetValue(name, out var bundle))
        {
            _bundles[name] = bundle = new(name, folder);
        }
        else if (bundle.Folder != folder)
        {
            _problems.Add(folder, 0, $"This folder and {bundle.Folder} would both be the bundle \"{name}\".");
        }

        return bundle;
    }

    private void Add(BundlePlan bundle, string path, string namePrefix = "")
    {
        if (Path.GetFileName(path) == TakeList.FileName)
        {
            var taken = TakeList.Read(_sources, path, _problems);
            // The prefix is put before each taken name as well, so taken files are named like
            // those that lie in the folder.
            bundle.Listed.AddRange(taken.Select(listing => listing with { Name = namePrefix + listing.Name }));
        }
        else if (AssetReaders.CanRead(path))
        {
            bundle.Listed.Add(new(namePrefix + Path.GetFileNameWithoutExtension(path), path));
        }
        else
        {
            // No reader knows the file, so it is kept for a later check that some asset includes
            // it.
            bundle.SideFiles.Add(path);
        }
    }
}
