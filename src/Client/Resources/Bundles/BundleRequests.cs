/*
 * Turns load calls into requests that are queued under the bundle's path, in one table for named
 * assets and another for whole bundles. Queue either joins a list already in its table or enters a
 * new one and starts a Serve routine for it on the owner. Serve loads the bundle if need be,
 * answers the requests in the order they came and then takes the list out of the table. As long as
 * the list is there, BundleStore does not unload the bundle.
 */
using Engine.Content;

namespace Client.Resources;

/// <summary>Queues requests by bundle and serves them in order: one routine for each bundle and kind of request.</summary>
internal sealed class BundleRequests(Component owner, BundleStore store, BundleFileLoader loader)
{
    public void LoadAssetBundleAsync<T>(string abName, string? assetName, Action<Asset?[]?> action) where T : Asset =>
        Queue(abName, new(typeof(T), action) { singleAssetName = assetName }, forAllAssets: false);

    /// <summary>
    /// With null for the names the request has none, so for a bundle that is not a map an error is
    /// logged and the answer is an empty array, not null.
    /// </summary>
    public void LoadAssetBundleAsync<T>(string abName, string[]? assetNames, Action<Asset?[]?> action) where T : Asset =>
        Queue(abName, new(typeof(T), action) { assetNames = assetNames }, forAllAssets: false);

    public void LoadAssetAllBundleAsync<T>(string abName, Action<Asset?[]?> action) where T : Asset =>
        Queue(abName, new(typeof(T), action), forAllAssets: true);

    // Never inside the request, so that a caller who asks again at once does not call itself without end.
    private static IEnumerator<Wait> ReportFailure(List<LoadAssetRequest> requests)
    {
        yield return Wait.NextFrame;
        requests.ForEach(request => request.Answer(null));
    }

    /// <summary>
    /// Fills result, since an iterator cannot return the assets. Each name adds one entry, in the
    /// order of the names, so the caller can match them by index.
    /// </summary>
    private static IEnumerator<Wait> LoadNamedAssets(string path, Bundle bundle, LoadAssetRequest request, List<Asset?> result)
    {
        // A map bundle is itself the answer, and the names asked for are ignored. The test is
        // case-sensitive.
        if (bundle.Name.Contains("map/"))
        {
            result.Add(bundle);
        }
        else if (request.Names is { } names)
        {
            foreach (string name in names)
            {
                var load = bundle.LoadAsync(name, request.assetType);
                yield return load;
                result.Add(load.Result);
            }
        }
        else
        {
            LogManager.LogError("Invalid asset name. abName:" + path);
        }
    }

    /// <summary>
    /// Dead entries are left out here, so unlike a load by name the positions in the answer need
    /// not match those in the bundle.
    /// </summary>
    private static IEnumerator<Wait> LoadAllAssets(Bundle bundle, LoadAssetRequest request, List<Asset?> result)
    {
        var load = bundle.LoadAllAsync(request.assetType);
        yield return load;
        foreach (var (index, asset) in (load.Result ?? []).Index())
        {
            if (asset.IsAlive())
            {
                result.Add(asset);
            }
            else
            {
                LogManager.LogAlertDebug("asset is null. j:" + index);
            }
        }
    }

    private Dictionary<string, List<LoadAssetRequest>> Queues(bool forAllAssets) =>
        forAllAssets ? store.AllAssetsRequests : store.NamedRequests;

    private void Queue(string abName, LoadAssetRequest request, bool forAllAssets)
    {
        if (store.GetRealAssetPath(abName) is not { } path)
        {
            owner.StartRoutine(ReportFailure([request]));
        }
        else if (Queues(forAllAssets).TryGetValue(path, out var requests))
        {
            requests.Add(request);
        }
        else
        {
            // The list enters the table before the routine starts, because arguments are evaluated
            // first. A request made from then on finds it and starts no second routine.
            owner.StartRoutine(Serve(path, Queues(forAllAssets)[path] = [request], forAllAssets));
        }
    }

    private IEnumerator<Wait> Serve(string path, List<LoadAssetRequest> requests, bool forAllAssets)
    {
        if (store.GetLoadedAssetBundle(path) is null)
        {
            // One load serves the whole list, so the first request's type stands for all. Each
            // request's own type is used later, when its assets are read.
            var type = requests[0].assetType;
            yield return Wait.For(forAllAssets ? loader.OnLoadAllAssetBundle(path, type) : loader.OnLoadAssetBundle(path, type));
        }

        // Asked again after the load, because this is what tells success from failure. A missing
        // dependency also gives null.
        if (store.GetLoadedAssetBundle(path) is not { } info)
        {
            // Goes before the wait in ReportFailure, so that a request made meanwhile starts a new
            // attempt instead of joining a list that is being closed.
            Queues(forAllAssets).Remove(path);
            if (forAllAssets || store.Manifest is not null)
            {
                LogManager.LogError((forAllAssets ? "Failed to load ab. abName:" : "Failed to load the ab. abName:") + path);
            }

            yield return Wait.For(ReportFailure(requests));
            yield break;
        }

        // The list may grow meanwhile.
        for (int i = 0; i < requests.Count; i++)
        {
            List<Asset?> result = [];
            yield return Wait.For(forAllAssets
                ? LoadAllAssets(info.AssetBundle, requests[i], result)
                : LoadNamedAssets(path, info.AssetBundle, requests[i], result));
            requests[i].Answer([.. result]);
            // Each answered request takes one hold on the bundle: three requests add three, and it
            // takes three releases to give them back.
            info.ReferencedCount++;
        }

        // No wait lies between the loop's last look at Count and this line, so a later request on
        // the same thread starts its own routine.
        Queues(forAllAssets).Remove(path);
    }
}
