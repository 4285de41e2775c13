/*
 * Keeps one material for each name and reports lookups that fail. A destroyed material counts as
 * missing for adding and reading, though its key stays until it is replaced, removed or cleared.
 */
using Engine.Rendering;

namespace Client.Resources;

/// <summary>The shared materials by the names of <see cref="MaterialConst"/>.</summary>
public sealed class MaterialProxy() : BaseProxy(NAME)
{
    public new const string NAME = "MaterialProxy";

    private readonly Dictionary<string, Material> _materials = [];

    public void AddMaterial(string name, Material material)
    {
        // Only a living material blocks its name; a destroyed one is overwritten.
        if (_materials.GetValueOrDefault(name).IsAlive())
        {
            LogManager.LogError("The material is already existed. name:" + name);
        }
        else
        {
            _materials[name] = material;
        }
    }

    public void RemoveMaterial(string name)
    {
        // Goes by the key alone, so removing a destroyed material succeeds without a log entry.
        if (!_materials.Remove(name))
        {
            LogMissing(name);
        }
    }

    public void ClearMaterial() => _materials.Clear();

    public Material? GetMaterial(string name)
    {
        var material = _materials.GetValueOrDefault(name).Alive();
        if (material is null)
        {
            LogMissing(name);
        }

        return material;
    }

    public override void OnClear() => ClearMaterial();

    private static void LogMissing(string name) => LogManager.LogError($"Material({name}) is not existed.");
}
