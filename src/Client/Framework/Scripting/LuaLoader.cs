using Engine.Content;

namespace LuaLayer;

/// <summary>Finds script files: in one bundle for each script folder, or else as plain files under the search paths.</summary>
public sealed class LuaLoader : IScriptFiles
{
    public const string Folder = "lua";
    public const string BundleExtension = ".upk";

    private readonly Dictionary<string, Bundle> _bundles = [];
    private readonly List<string> _searchPaths = [];

    /// <summary>Whether scripts are read from bundles.</summary>
    public bool beZip { get; } = AppConst.LUA_BUNDLE_MODE && AppConst.RES_MODE == AppResMode.ASSET_BUNDLE;

    public void AddSearchPath(string folder) => _searchPaths.Add(folder);

    /// <param name="bundleName">"lua/" and the file's name, in the case that it has on the disk.</param>
    public void AddBundle(string bundleName)
    {
        string path = Util.PersistentDataPath + bundleName;
        if (!File.Exists(path))
        {
            Log.Warning($"The file is not exist while the url is {path}. Please check LuaManager.InitLuaBundle");
        }
        else if (Bundle.Open(File.ReadAllBytes(path)) is { } bundle)
        {
            _bundles[bundleName.ToLowerInvariant().Replace(Folder + "/", "").Replace(BundleExtension, "")] = bundle;
        }
    }

    public byte[]? Read(string path)
    {
        string file = path.EndsWith(".lua", StringComparison.Ordinal) ? path : path + ".lua";
        return beZip ? ReadPacked(file) : ReadLoose(file);
    }

    private byte[]? ReadPacked(string file)
    {
        int slash = file.LastIndexOf('/');
        var (bundle, asset) = slash > 0 ? ($"{Folder}_{file[..slash].ToLowerInvariant().Replace('/', '_')}", file[(slash + 1)..]) : (Folder, file);
        return _bundles.GetValueOrDefault(bundle)?.Load<TextAsset>(asset + ".bytes")?.Bytes;
    }

    private byte[]? ReadLoose(string file) =>
        _searchPaths.Select(folder => $"{folder}/{file}").FirstOrDefault(File.Exists) is { } found ? File.ReadAllBytes(found) : null;
}
