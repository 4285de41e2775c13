using Engine.Content;

namespace LuaLayer;

/// <summary>
/// The one way to assets, tables and wave files. Each served request holds its bundle once, until
/// <see cref="UnloadAssetBundle"/> lets go. A bundle that cannot be loaded answers as if its assets were missing.
/// </summary>
[Exported]
public sealed partial class ResourceManager : Manager
{
    private readonly FileTables _files = new();
    private readonly BundleRequests _requests;
    private bool _isInited;

    public ResourceManager() => _requests = new BundleRequests(this, Bundles, new BundleFileLoader(Bundles, _files));

    internal BundleStore Bundles { get; } = new();

    /// <summary>Loads the manifest. <paramref name="initOK"/> is called also when there is none.</summary>
    public void Initialize(string manifestName, Action? initOK) =>
        _requests.LoadAssetBundleAsync<BundleManifest>(manifestName, "AssetBundleManifest", result =>
        {
            if (result is [BundleManifest manifest, ..])
            {
                Bundles.Manifest = manifest;
            }
            else
            {
                LogManager.LogError("The bundle manifest could not be loaded. abName:" + manifestName);
            }

            Guard.Run(this, initOK);
            _isInited = true;
        });

    public bool IsInited() => _isInited || AppConst.RES_MODE == AppResMode.ASSET_DATABASE;

    /// <summary>One release. <paramref name="isThorough"/> also destroys what was loaded from a bundle that this unloads.</summary>
    public void UnloadAssetBundle(string abName, bool isThorough = false)
    {
        if (AppConst.RES_MODE == AppResMode.ASSET_BUNDLE)
        {
            Bundles.UnloadAssetBundle(abName, isThorough);
        }
        else
        {
            LogManager.LogAlertDebug("AppConst.RES_MODE is not AppResMode.ASSET_BUNDLE", "UnloadAssetBundle");
        }
    }

    public bool ContainsStreamAsset(string fileName) => _files.StreamAssets.ContainsKey(fileName);

    public void AddStreamAsset(string fileName, MyAsset myAsset) => Add(_files.StreamAssets, fileName, myAsset);

    /// <summary>For callers who know that the name is new.</summary>
    public void AddStreamAssetImmediately(string fileName, MyAsset myAsset) => _files.StreamAssets[fileName] = myAsset;

    public void RemoveStreamAsset(string fileName)
    {
        if (!_files.StreamAssets.Remove(fileName))
        {
            LogManager.LogError("The myAsset is not existed. fileName:" + fileName);
        }
    }

    public void TryToRemoveStreamAsset(string fileName) => _files.StreamAssets.Remove(fileName);

    public bool ContainsPersistentAsset(string fileName) => _files.PersistentAssets.ContainsKey(fileName);

    public void AddPersistentAsset(string fileName, MyAsset myAsset) => Add(_files.PersistentAssets, fileName, myAsset);

    private static void Add(Dictionary<string, MyAsset> table, string fileName, MyAsset myAsset)
    {
        if (!table.TryAdd(fileName, myAsset))
        {
            LogManager.LogError("The myAsset is already existed. fileName:" + fileName);
        }
    }

    // False, with the reason in the log, outside bundle mode.
    private static bool CanLoad(Action? reportInvalidMode = null)
    {
        switch (AppConst.RES_MODE)
        {
            case AppResMode.ASSET_BUNDLE:
                return true;
            case AppResMode.ASSET_DATABASE:
                LogManager.LogError("The method can only be used in 'Editor' mode.");
                return false;
            default:
                (reportInvalidMode ?? (() => LogManager.LogError("Invalid resource mode: " + AppConst.RES_MODE)))();
                return false;
        }
    }
}
