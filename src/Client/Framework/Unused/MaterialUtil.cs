/*
 * Forwards material requests to the MaterialProxy; without one, getting gives null and removing
 * does nothing.
 */
using Engine.Rendering;

namespace LuaLayer;

/// <summary>The registry of materials, for scripts.</summary>
[Exported]
public static class MaterialUtil
{
    public static Material? GetMaterial(string matName) => ProxyUtil.MaterialProxy?.GetMaterial(matName);

    public static void RemoveMaterial(string matName) => ProxyUtil.MaterialProxy?.RemoveMaterial(matName);
}
