/*
 * Makes model and terrain materials follow the quality level. The base class takes the renderer's
 * material on creation; on start, each subclass applies the current level and then registers with
 * the quality manager, which calls SetGameQuality on later changes. Models swap between two
 * shaders, while terrain picks its shader once and afterwards only toggles a keyword.
 */
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Switches the normal mapping of the renderer on its node, which only the highest level has.</summary>
public abstract class NormalController : Component, IQualityController
{
    private Material? _material;

    /// <summary>The renderer's own; null, with an error, without a renderer.</summary>
    private protected Material? Material
    {
        get
        {
            // Checked on every read, so a material destroyed later also comes back as null, and
            // each attempt to use it logs again.
            if (!_material.IsAlive())
            {
                LogManager.LogError("_material is null. transform:" + Name);
            }

            return _material.Alive();
        }
    }

    public abstract void SetGameQuality(int quality);

    /// <returns>False when the material has another shader and this one cannot be found.</returns>
    private protected static bool UseShader(Material material, string name, Func<string, Shader?> find)
    {
        // The lookup runs only when the name differs, so a shader already in place needs no search
        // and cannot fail.
        if ((material.Shader.Name == name ? material.Shader : find(name)) is not { } shader)
        {
            LogManager.LogError("shader is null. name:" + name);
            return false;
        }

        material.Shader = shader;
        return true;
    }

    protected override void OnCreate()
    {
        _material = GetComponent<Renderer>()?.Material;
        if (_material is null)
        {
            LogManager.LogError("renderer is null. transform:" + Name);
        }
    }
}

public sealed class ModelNormalController : NormalController
{
    public const string DIFFUSE_SHADER = "Mobile/Diffuse";
    public const string DIFFUSE_SHADER_NORMAL = "Mobile/Bumped Diffuse";

    public override void SetGameQuality(int quality)
    {
        if (Material is { } material && ProxyUtil.ShaderProxy is { } shaders)
        {
            // Every level but HIGH gets the plain shader. The engine is asked first and the shader
            // proxy only if it finds nothing; if both fail, the material keeps its shader.
            UseShader(material, quality == (int)GameQuality.HIGH ? DIFFUSE_SHADER_NORMAL : DIFFUSE_SHADER, name => Shader.Find(name) ?? shaders.GetShader(name));
        }
    }

    protected override void OnStart()
    {
        if (Material is not null && ManagerUtil.QualityManager is { } quality)
        {
            // The manager passes on level changes only, so the level already in force has to be
            // applied here.
            SetGameQuality(quality.Quality);
            quality.AddModelNormalController(this);
        }
    }
}

/// <summary>For terrain. Only the newer graphics interface gets the shader that can map normals at all.</summary>
public sealed class SceneNormalController : NormalController
{
    public const string SCENE_SHADER = "Terrain/Diffuse";
    public const string SCENE_SHADER_NORMAL = "Terrain/Bumped";
    public const string ENABLE_NORMAL = "ENABLE_NORMAL";

    private bool _canMapNormals;

    public override void SetGameQuality(int quality)
    {
        // Without the normal-mapping shader a level change leaves the terrain as it is, though the
        // controller is still registered.
        if (_canMapNormals)
        {
            Material?.SetKeyword(ENABLE_NORMAL, quality == (int)GameQuality.HIGH);
        }
    }

    protected override void OnStart()
    {
        if (Material is not { } material || ProxyUtil.ShaderProxy is not { } shaders || ManagerUtil.QualityManager is not { } quality)
        {
            return;
        }

        // Must be set before SetGameQuality below, which does nothing while this is false.
        _canMapNormals = quality.OpenGLType == OpenGLType.OPEN_GL_ES_3;
        // If the chosen shader cannot be found, the controller is not registered and receives no
        // level changes.
        if (_canMapNormals
            ? UseShader(material, SCENE_SHADER_NORMAL, name => Shader.Find(name) ?? shaders.GetShader(name))
            : UseShader(material, SCENE_SHADER, shaders.GetShader))
        {
            SetGameQuality(quality.Quality);
            quality.AddSceneNormalController(this);
        }
    }
}
