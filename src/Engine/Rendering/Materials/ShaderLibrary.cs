/*
 * Keeps parsed shaders in the order they were added and finds them by name from the newest back.
 * The constructor parses two built-in shaders from embedded resources and registers them through
 * Add like any other, while the projected shadow's shader waits for its first use. Destroyed
 * shaders leave the list at the next Add; until then Find skips them.
 */
namespace Engine.Rendering;

/// <summary>The loaded shaders by their declared names, and the few that are part of the engine.</summary>
internal sealed class ShaderLibrary
{
    private readonly List<Shader> _loaded = [];

    public ShaderLibrary()
    {
        FallbackMaterial = BuiltIn("Fallback");
        InterfaceMaterial = BuiltIn("Interface");
        Fallback = FallbackMaterial.Shader;
    }

    public Shader Fallback { get; }

    public Material FallbackMaterial { get; }

    public Material InterfaceMaterial { get; }

    public Material ProjectedShadow => field ??= BuiltIn("ProjectedShadow");

    public static string? BuiltInText(string file)
    {
        using var stream = typeof(ShaderLibrary).Assembly.GetManifestResourceStream($"Shaders/{file}");
        return stream is null ? null : new StreamReader(stream).ReadToEnd();
    }

    /// <summary>Has a misspelt name found when the content is built, not when the fallback draws.</summary>
    public static void Expect(Content.AssetFile file, Content.DataNode name)
    {
        if (name.Text != Shader.Fallback.Name && name.Text != Material.Interface.Shader.Name)
        {
            file.Expect<Shader>(name);
        }
    }

    public Shader Add(Shader shader)
    {
        _loaded.RemoveAll(other => other.IsDestroyed);
        // A live shader of the same name stays in the list, so it is found again once the newer
        // one is destroyed.
        _loaded.Add(shader);
        return shader;
    }

    public Shader? Find(string name)
    {
        for (int i = _loaded.Count - 1; i >= 0; i--)
        {
            if (_loaded[i].Name == name && !_loaded[i].IsDestroyed)
            {
                return _loaded[i];
            }
        }

        return null;
    }

    /// <summary>
    /// With no include function, a built-in shader can include only other built-in files, in angle
    /// brackets; a quoted include throws.
    /// </summary>
    private Material BuiltIn(string name) => new(Add(ShaderText.Parse(BuiltInText($"{name}.shader")!, null)));
}
