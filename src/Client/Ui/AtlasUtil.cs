/*
 * Looks sprites up by atlas and name; null without an AtlasProxy.
 */
using Engine.Rendering;

namespace LuaLayer;

[Exported]
public static class AtlasUtil
{
    public static Sprite? GetSprite(string atlasName, string spriteName) => ProxyUtil.AtlasProxy?.GetSprite(atlasName, spriteName);
}
