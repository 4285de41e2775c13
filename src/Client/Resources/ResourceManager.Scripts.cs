/*
 * Adapts the callback loads of this class to Lua functions. Each overload wraps its call to the
 * function in a lambda, starts the matching load, and leaves it to Answer to decide whether the
 * call is made. Extra parameters are passed through to the script untouched.
 */
using Engine.Rendering;

namespace LuaLayer;

// The loads of scripts. A script's function is called at most once, never for a missing asset, and is released either way.
public sealed partial class ResourceManager
{
    public void LoadPrefab(string category, string? group, string name, LuaFunction? func) =>
        LoadPrefabForScript(category, group, name, func, asset => func?.Call(asset));

    public void LoadPrefab(string category, string? group, string name, LuaFunction? func, object? param) =>
        LoadPrefabForScript(category, group, name, func, asset => func?.Call(asset, param));

    /// <summary>Several names, joined by "|", give an array of sprites.</summary>
    public void LoadSprite(string category, string? group, string spriteName, LuaFunction? func) =>
        LoadSpritesForScript(category, group, spriteName, func, sprites => func?.Call(sprites));

    public void LoadSprite(string category, string? group, string spriteName, LuaFunction? func, object? param) =>
        LoadSpritesForScript(category, group, spriteName, func, sprites => func?.Call(sprites, param));

    /// <summary>
    /// An empty array is turned into null, because Answer takes only null as a failed load.
    /// </summary>
    public void LoadAtlas(string category, string? group, string atlasName, LuaFunction? func, object? orgParam = null) =>
        LoadAtlas(category, group, atlasName, sprites => Answer(func, sprites is [] ? null : sprites, all => func?.Call(all, orgParam)));

    public void LoadTexture(string category, string group, string fileName, LuaFunction? func) =>
        LoadObject<Texture>(category, group, fileName, ResConst.PNG_EXT, asset => Answer(func, asset, texture => func?.Call(texture)));

    /// <summary>
    /// The using block disposes the function after the call, even if the call throws, and accepts a
    /// null function. The function must not be kept for use after this.
    /// </summary>
    private static void Answer<T>(LuaFunction? func, T? result, Action<T> call) where T : class
    {
        using (func)
        {
            if (result is not null)
            {
                call(result);
            }
        }
    }

    private void LoadPrefabForScript(string category, string? group, string name, LuaFunction? func, Action<Asset> call) =>
        LoadPrefab(category, group, name, asset =>
        {
            if (asset is null)
            {
                LogManager.LogAlertDebug($"'obj' is null. Failed to Load Prefab.{category} {group} {name}.", "ResourceManager.LoadPrefab");
            }

            Answer(func, asset, call);
        });

    /// <summary>
    /// A single name passes the sprite itself. "a|b" passes an array in the order of the names,
    /// with null for a missing one; if both are missing, the first element is null and the script
    /// is not called.
    /// </summary>
    private void LoadSpritesForScript(string category, string? group, string spriteName, LuaFunction? func, Action<object> call) =>
        LoadNamed<Sprite>(Joined(category, group), spriteName.Split('|'), sprites =>
            Answer<object>(func, sprites.Length > 1 && sprites.Any(sprite => sprite is not null) ? sprites : sprites.FirstOrDefault(), call));
}
