/*
 * Registers shaders by name, with the first living one holding its name until it is removed or all
 * are cleared.
 */
using Engine.Rendering;

namespace Client.Resources;

/// <summary>The loaded shaders by name.</summary>
public sealed class ShaderProxy() : BaseProxy(NAME)
{
    public new const string NAME = "ShaderProxy";

    private readonly Dictionary<string, Shader> _shaders = [];

    public void AddShader(string name, Shader shader)
    {
        // GetShader gives null for a destroyed shader too, so its name can be taken again.
        if (GetShader(name) is null)
        {
            _shaders[name] = shader;
        }
        else
        {
            LogManager.LogError($"Shader({name}) is already existed.");
        }
    }

    public void RemoveShader(string name)
    {
        if (!_shaders.Remove(name))
        {
            LogManager.LogError($"Shader({name}) is not existed.");
        }
    }

    /// <summary>
    /// Logs nothing on a miss, which AddShader needs because a free name is its normal case.
    /// </summary>
    public Shader? GetShader(string name) => _shaders.GetValueOrDefault(name).Alive();

    public override void OnClear() => _shaders.Clear();
}
