/*
 * Passes each call on to the resource manager that ManagerUtil holds at that moment.
 */
namespace Client.Resources;

/// <summary>The common loads. Without a resource manager they do nothing, and never call back.</summary>
public static class ResUtil
{
    public static void LoadPrefab(string category, string? group, string name, Action<Asset?>? func) =>
        ManagerUtil.ResourceManager?.LoadPrefab(category, group, name, func);

    public static void LoadPrefab(string category, string? group, string name, object?[]? args, Action<Asset?, object?[]?>? func) =>
        ManagerUtil.ResourceManager?.LoadPrefab(category, group, name, args, func);

    /// <summary>
    /// Here the extra value follows the callback, while the overload with args has it before; the
    /// callback gets a single object instead of an array.
    /// </summary>
    public static void LoadPrefab(string category, string? group, string name, Action<Asset?, object?>? func, object? param) =>
        ManagerUtil.ResourceManager?.LoadPrefab(category, group, name, func, param);

    /// <summary>
    /// The callback receives a plain Asset, not a T, so the caller has to cast.
    /// </summary>
    public static void LoadObject<T>(string category, string group, string fileName, string ext, Action<Asset?>? func) where T : Asset =>
        ManagerUtil.ResourceManager?.LoadObject<T>(category, group, fileName, ext, func);
}
