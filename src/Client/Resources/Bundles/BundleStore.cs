/*
 * Keeps the loaded bundles with a count of holds on each, their dependencies, and the two tables
 * of waiting requests that BundleRequests fills and empties. GetRealAssetPath turns a name into
 * the path that serves as key in these tables. Unloading gives back one hold; once none is left
 * and no request waits, the bundle leaves memory and gives back one hold on each of its
 * dependencies, which may unload those too.
 */
using Engine.Content;

namespace Client.Resources;

/// <summary>The bundles in memory, the requests that wait for bundles, and the releases that unload them.</summary>
internal sealed class BundleStore
{
    private string[]? _allManifest;

    public BundleManifest? Manifest
    {
        get;
        // Both change together, so that lookups by bare name never search the paths of an earlier
        // manifest. Null clears both.
        set => (field, _allManifest) = (value, value?.Paths);
    }

    public Dictionary<string, AssetBundleInfo> Loaded { get; } = [];

    /// <summary>The dependencies on which a bundle has taken its holds. Unloading it gives them back.</summary>
    public Dictionary<string, string[]> Dependencies { get; } = [];

    public Dictionary<string, List<LoadAssetRequest>> NamedRequests { get; } = [];

    public Dictionary<string, List<LoadAssetRequest>> AllAssetsRequests { get; } = [];

    /// <summary>For a bare name: empty while there is no manifest, null when the manifest has no such bundle.</summary>
    public string? GetRealAssetPath(string abName)
    {
        if (abName == AppConst.STREAMING_ASSETS_DIR)
        {
            return abName;
        }

        string name = abName.ToLowerInvariant();
        name += name.EndsWith(ResConst.UPK_EXT, StringComparison.Ordinal) ? "" : ResConst.UPK_EXT;
        // "UI/Login" becomes "ui/login.upk" and is taken as the path without a look at the
        // manifest. "Login" becomes "login.upk" and finds the first entry whose last part is
        // exactly that, such as "ui/login.upk".
        string? path = name.Contains('/') ? name
            : _allManifest is null ? ""
            : Array.Find(_allManifest, entry => entry.AsSpan(entry.LastIndexOf('/') + 1).SequenceEqual(name));
        if (path is null)
        {
            LogManager.LogAlertDebug("Can not get the asset path. " + name, "ResourceManager.GetRealAssetPath");
        }

        return path;
    }

    /// <summary>A bundle that lacks one of its dependencies does not count as loaded.</summary>
    public AssetBundleInfo? GetLoadedAssetBundle(string path) =>
        Dependencies.GetValueOrDefault(path, []).All(Loaded.ContainsKey) ? Loaded.GetValueOrDefault(path) : null;

    public void UnloadAssetBundle(string abName, bool isThorough)
    {
        LogManager.LogDebug($"Start to UnloadAssetBundle. abName:{abName} isThorough:{isThorough}");
        if (GetRealAssetPath(abName) is { Length: > 0 } path)
        {
            LogManager.LogDebug($"{Loaded.Count} assetbundle(s) in memory before unloading {path}");
            UnloadAssetBundleInternal(path, isThorough);
            LogManager.LogDebug($"{Loaded.Count} assetbundle(s) in memory after unloading {path}");
        }
    }

    private void UnloadAssetBundleInternal(string path, bool isThorough)
    {
        if (GetLoadedAssetBundle(path) is not { } bundle)
        {
            return;
        }

        // With two holds the first release leaves one and the bundle stays; the second leaves zero
        // and goes on to unload it.
        if (--bundle.ReferencedCount <= 0)
        {
            // Requests still being served need the bundle, so it stays in memory. Its count stays
            // lowered, and each request answered later raises it by one.
            if (NamedRequests.ContainsKey(path) || AllAssetsRequests.ContainsKey(path))
            {
                LogManager.LogDebug("UnloadAssetBundleInternal failed. The ab is loading. abName:" + path);
                return;
            }

            bundle.AssetBundle.Unload(isThorough);
            // Comes before the dependencies are released, so that bundles that depend on each
            // other do not recurse without end: the second visit finds nothing loaded.
            Loaded.Remove(path);
            LogManager.LogDebug(path + " has been unloaded successfully");
            UnloadDependencies(path, isThorough);
        }

        LogManager.LogDebug($"UnloadAssetBundleInternal. abName:{path} bundle.ReferencedCount:{bundle.ReferencedCount}");
    }

    private void UnloadDependencies(string path, bool isThorough)
    {
        // Taking the entry out first means that its holds are given back only once. A bundle
        // without an entry yields null, hence the empty list below.
        Dependencies.Remove(path, out string[]? dependencies);
        foreach (string dependency in dependencies ?? [])
        {
            UnloadAssetBundleInternal(dependency, isThorough);
        }
    }
}
