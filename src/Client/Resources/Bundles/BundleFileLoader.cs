using Engine.Content;

namespace Client.Resources;

/// <summary>Brings one bundle file into memory, after everything that it depends on. Several loads may overlap.</summary>
internal sealed class BundleFileLoader(BundleStore store, FileTables files)
{
    /// <summary>Seconds that a load waits for a dependency which another one is loading; then it goes on, and fails.</summary>
    public const float TimeLimit = 30;

    private readonly List<string> _wwwList = [];

    public IEnumerator<Wait> OnLoadAssetBundle(string abName, Type type) => Load(abName, type, forAllAssets: false, dependants: []);

    public IEnumerator<Wait> OnLoadAllAssetBundle(string abName, Type type) => Load(abName, type, forAllAssets: true, dependants: []);

    private IEnumerator<Wait> Load(string abName, Type type, bool forAllAssets, string[] dependants)
    {
        if (files.AddressOf(abName) is not { } url)
        {
            LogManager.LogError("OnLoadAssetBundle failed. abName:" + abName);
            yield break;
        }

        if (type != typeof(BundleManifest))
        {
            if (store.Manifest is null)
            {
                LogManager.LogAlertDebug("m_AssetBundleManifest is not loaded. abName:" + abName);
                yield break;
            }

            yield return Wait.For(LoadDependencies(abName, type, forAllAssets, [.. dependants, abName]));
        }

        while (_wwwList.Contains(url))
        {
            LogManager.LogDebug("The www is runing. url:" + url);
            yield return Wait.NextFrame;
        }

        if (!store.Loaded.ContainsKey(abName))
        {
            yield return Wait.For(Fetch(abName, url, forAllAssets));
        }

        if (!forAllAssets && store.Loaded.ContainsKey(abName))
        {
            HoldFreshDependencies(abName);
        }
    }

    private IEnumerator<Wait> LoadDependencies(string abName, Type type, bool forAllAssets, string[] dependants)
    {
        string[] dependencies = store.Manifest!.DependenciesOf(abName);

        // With a record there, an earlier or overlapping load has taken the holds, and only what is missing is made up for.
        bool takesHolds = dependencies.Length == 0 || store.Dependencies.TryAdd(abName, dependencies);
        if (!takesHolds)
        {
            LogManager.LogAlertDebug("An element with the same key already exists in the dictionary. abName:" + abName);
        }

        var queued = forAllAssets ? store.AllAssetsRequests : store.NamedRequests;
        foreach (string dependency in dependencies.Except(dependants))
        {
            if (!store.Loaded.ContainsKey(dependency))
            {
                yield return Wait.For(queued.ContainsKey(dependency)
                    ? WaitFor(dependency, queued)
                    : Load(dependency, type, forAllAssets: false, dependants));
            }

            // Also on one that had to be waited for: bundles that load side by side would otherwise share a single hold.
            if (takesHolds && store.Loaded.TryGetValue(dependency, out var loaded))
            {
                loaded.ReferencedCount++;
            }
        }
    }

    private IEnumerator<Wait> WaitFor(string dependency, Dictionary<string, List<LoadAssetRequest>> queued)
    {
        float end = Time.RealSinceStart + TimeLimit;
        while (queued.ContainsKey(dependency) && !store.Loaded.ContainsKey(dependency) && Time.RealSinceStart < end)
        {
            LogManager.LogDebug("Wait to load the ab. depName:" + dependency);
            yield return Wait.NextFrame;
        }
    }

    private IEnumerator<Wait> Fetch(string abName, string url, bool forAllAssets)
    {
        _wwwList.Add(url);
        var opening = Bundle.OpenAsync(url);
        yield return opening;
        _wwwList.Remove(url);
        if (opening.Result is not { } bundle)
        {
            LogManager.LogError($"assetBundle is null. abName:{abName} ({opening.Error})");
            yield break;
        }

        var info = store.Loaded[abName] = new AssetBundleInfo(bundle);
        if (forAllAssets)
        {
            info.ReferencedCount = 1;
        }
    }

    // A dependency that had to be loaded again has no holder yet.
    private void HoldFreshDependencies(string abName)
    {
        foreach (string dependency in store.Dependencies.GetValueOrDefault(abName, []))
        {
            if (store.Loaded.GetValueOrDefault(dependency) is { ReferencedCount: 0 } fresh)
            {
                LogManager.LogAlertDebug(
                    $"depBundleInfo.ReferencedCount == 0. It should be larger than 0. depName:{dependency}; abName:{abName}.");
                fresh.ReferencedCount = 1;
            }
        }
    }
}
