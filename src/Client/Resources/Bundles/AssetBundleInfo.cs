using Engine.Content;

namespace LuaLayer;

/// <summary>A bundle in memory, and how many served requests and dependants hold it.</summary>
public sealed class AssetBundleInfo(Bundle assetBundle)
{
    public Bundle AssetBundle => assetBundle;

    public int ReferencedCount
    {
        get;
        set
        {
            field = value;
            if (AppConst.DEBUG_MODE)
            {
                LogManager.LogDebug($"asset:{assetBundle.Name}; referencedCount:{value}.");
            }
        }
    }
}
