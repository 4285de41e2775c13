/*
 * Swaps the shader of the listed materials and then sets the colours that go with it. OnCreate
 * looks up both shaders, and ShaderToRimlight and ShaderToDiffuse apply one each. The listed
 * materials themselves are changed, so whatever else draws with them changes too.
 */
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Switches its materials between rim-lit and plain shading.</summary>
public sealed class RimLightSwitcher : Component
{
    /// <summary>
    /// RimLightControl picks materials by this name as well, so the two have to agree.
    /// </summary>
    internal const string RimShader = "_TT/Rimlight";

    private const string PlainShader = "_TT(color)/Diffuse";

    public List<Material> materials = [];
    public string rimColorPropertyName = "_RimColor";
    public string rimTintPropertyName = "_TintDiffuse";
    public string diffuseColorPropertyName = "_Color";
    public float rimTintValue = 0.6f;
    public Color rimColor = new(1, 0.93f, 0, 0);
    public Color diffuseColor = Color.White;

    public Shader? effectOnShader { get; private set; }

    public Shader? effectOffShader { get; private set; }

    public void ShaderToRimlight()
    {
        foreach (var material in materials)
        {
            // If the shader was not found, the material keeps its own, and the properties are
            // still set where it has them.
            material.Shader = effectOnShader.Alive() ?? material.Shader;
            SetIfKnown(material, rimColorPropertyName, rimColor.ToVector());
            SetIfKnown(material, rimTintPropertyName, new Vector4(rimTintValue, 0, 0, 0));
        }
    }

    public void ShaderToDiffuse()
    {
        foreach (var material in materials)
        {
            material.Shader = effectOffShader.Alive() ?? material.Shader;
            SetIfKnown(material, diffuseColorPropertyName, diffuseColor.ToVector());
        }
    }

    protected override void OnCreate() => (effectOnShader, effectOffShader) = (Shader.Find(RimShader), Shader.Find(PlainShader));

    private static void SetIfKnown(Material material, PropertyId property, Vector4 value)
    {
        // Asked after the shader is switched, so the new shader's properties count.
        if (material.HasProperty(property))
        {
            material.SetVector(property, value);
        }
    }
}
