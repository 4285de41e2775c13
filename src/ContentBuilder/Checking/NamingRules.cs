/*
 * Tests the names of bundles, scenes and assets for clashes and for forms that the game would
 * misread. Check first looks at each bundle's path and scenes, then for twins within one bundle,
 * and last for templates of one name across the bundles that share a first folder. It relies on
 * the layout for what lies where and on the checker for the kind of each asset.
 */
namespace ContentBuilder;

/// <summary>The names that would make the game load, release or spawn the wrong thing.</summary>
internal static class NamingRules
{
    private const string Maps = "map/";
    private const string Scripts = "lua/";

    private static readonly string[] ReleasedByLastPart = ["ui/", Maps, "sound/", "title/"];

    public static void Check(Layout layout, AssetChecker checker, Problems problems)
    {
        foreach (var bundle in layout.Bundles)
        {
            if (FaultOfPath(bundle, layout) is { } fault)
            {
                problems.Add(bundle.Folder, 0, fault);
            }

            CheckScenes(bundle, problems);
        }

        foreach (var bundle in layout.All)
        {
            Unique(bundle.Listed, checker, problems, $"in \"{bundle.Name}\"");
        }

        foreach (var category in layout.Bundles.GroupBy(bundle => bundle.Name.Split('/')[0]))
        {
            var templates = category.SelectMany(bundle => bundle.Listed)
                .Where(listing => checker.FactsOf(listing.Path).Kind == nameof(Template));
            // Distinct keeps a listing that appears in several bundles from being reported as its
            // own twin.
            Unique(templates.Distinct(), checker, problems, "and pools tell templates apart by name");
        }
    }

    /// <summary>
    /// The first case that fits wins, so a bundle gets at most one complaint about its path.
    /// </summary>
    private static string? FaultOfPath(BundlePlan bundle, Layout layout)
    {
        string name = bundle.Name;
        // The search always finds something, at the latest the bundle itself. The first bundle
        // with a given last part is its own namesake and so raises no clash; a later one does if
        // it lies in a folder that is released by last part.
        var namesake = layout.Bundles.First(other => Path.GetFileName(other.Name) == Path.GetFileName(name));
        return name switch
        {
            ['.', ..] => "Files must lie in a bundle's own folder.",
            _ when name.Contains('|') => "The file list cannot hold a name with \"|\".",
            _ when name.Contains(Scripts) && !bundle.Folder.StartsWith(Layout.ScriptFolder, StringComparison.Ordinal) =>
                $"\"{name}\" contains \"{Scripts}\": the game would take it for scripts and never find it.",
            _ when name.Contains(Maps) && name != Maps + Path.GetFileName(name) =>
                $"\"{name}\" contains \"{Maps}\": the game would take it for a scene.",
            _ when namesake != bundle && ReleasedByLastPart.Any(name.StartsWith) =>
                $"The game releases \"{name}\" by its last part, and would hit \"{namesake.Name}\".",
            _ => null,
        };
    }

    private static void CheckScenes(BundlePlan bundle, Problems problems)
    {
        // The scene "Town" belongs in the bundle "map/town.upk"; case does not matter.
        bool IsItsScene(Listing listing) => bundle.Name.Equals($"{Maps}{listing.Name}.upk", StringComparison.OrdinalIgnoreCase);

        var scenes = bundle.Listed.FindAll(listing => Path.GetExtension(listing.Path) == SceneAsset.Extension);
        foreach (var stray in scenes.Where(scene => !IsItsScene(scene)))
        {
            problems.Add(stray.Path, 0, $"The game looks for this scene in bundles/Map/{stray.Name}.");
        }

        // Only a bundle without scenes is reported here, since a scene with the wrong name already
        // has its own problem.
        if (scenes.Count == 0 && bundle.Name.StartsWith(Maps, StringComparison.Ordinal))
        {
            problems.Add(bundle.Folder, 0, "A map's bundle must hold the scene of its name.");
        }
    }

    private static void Unique(IEnumerable<Listing> listings, AssetChecker checker, Problems problems, string where)
    {
        // Name without case and kind together make the key, so a texture and a template may share
        // a name. The first of a group counts as the holder and each further one is reported:
        // three twins give two problems. Assets with an empty kind are left out.
        foreach (var twins in listings.GroupBy(listing => (Name: listing.Name.ToLowerInvariant(), checker.FactsOf(listing.Path).Kind)))
        {
            foreach (var twin in twins.Skip(1).Where(_ => twins.Key.Kind.Length > 0))
            {
                problems.Add(twin.Path, 0, $"{twins.First().Path} is a {twins.Key.Kind} called \"{twin.Name}\" too, {where}.");
            }
        }
    }
}
