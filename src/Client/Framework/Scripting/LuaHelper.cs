/*
 * Offers scripts the client's managers, the exported classes and two ways to hand data to a script
 * function, all as static methods that keep no state.
 */
namespace LuaLayer;

/// <summary>Helpers for scripts.</summary>
[Exported]
public static class LuaHelper
{
    private const string Tag = "LuaHelper:OnCallLuaFunc";

    /// <summary>
    /// This and the getters below ask ManagerUtil at each call and can return null.
    /// </summary>
    public static PanelManager? GetPanelManager() => ManagerUtil.PanelManager;

    public static ResourceManager? GetResManager() => ManagerUtil.ResourceManager;

    public static NetworkManager? GetNetManager() => ManagerUtil.NetworkManager;

    public static SoundManager? GetSoundManager() => ManagerUtil.SoundManager;

    public static ObjectPoolManager? GetObjectPoolManager() => ManagerUtil.ObjectPoolManager;

    /// <summary>An exported class by its short or full name: scripts are downloaded, and must reach no other.</summary>
    public static Type? GetType(string className) => LuaManager.State?.Classes.Find(className);

    public static void OnCallLuaFunc(byte[] data, LuaFunction? func)
    {
        // A null function skips only the call; the length is logged either way.
        func?.Call(data);
        LogManager.LogAlertDebug("OnCallLuaFunc length:>>" + data.Length, Tag);
    }

    public static void OnJsonCallFunc(string data, LuaFunction? func)
    {
        LogManager.LogAlertDebug($"OnJsonCallback data:>>{data} length:>>{data.Length}", Tag);
        func?.Call(data);
    }
}
