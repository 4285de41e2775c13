using Engine.Content;

namespace Engine.Rendering;

/// <summary>A shader with values for its properties. A value stays when the shader is swapped; one never set reads as the shader's default.</summary>
public sealed class Material : Asset, IReadsItself
{
    private readonly PropertyBlock _values = new();
    private readonly HashSet<string> _keywords = [];
    private string _shaderName;
    private Shader? _shader;

    /// <summary>The shader may be loaded later; until then the fallback draws.</summary>
    public Material(string shaderName) => Name = _shaderName = shaderName;

    public Material(Shader shader) : this(shader.Name) => _shader = shader;

    /// <summary>A copy that shares nothing with the original but its shader and textures.</summary>
    public Material(Material original) : this(original._shaderName)
    {
        Name = original.Name;
        _shader = original._shader;
        QueueOverride = original.QueueOverride;
        _values.CopyFrom(original._values);
        _keywords.UnionWith(original._keywords);
    }

    internal Material() : this("")
    {
    }

    /// <summary>The shared material of text and images.</summary>
    public static Material Interface => Services.Get<ShaderLibrary>().InterfaceMaterial;

    /// <summary>What draws a mesh that has no material: its vertex colours in the scene's light.</summary>
    public static Material Fallback => Services.Get<ShaderLibrary>().FallbackMaterial;

    public Shader Shader
    {
        get => (_shader = _shader.Alive() ?? Shader.Find(_shaderName)) ?? Shader.Fallback;
        set => (_shader, _shaderName) = (value, value.Name);
    }

    /// <summary>Replaces the shader's place in the drawing order; see <see cref="DrawQueue"/>.</summary>
    public int? QueueOverride { get; set; }

    public int Queue => QueueOverride ?? Shader.Queue;

    public Color Color
    {
        get => GetColor(PropertyId.Color);
        set => SetColor(PropertyId.Color, value);
    }

    public Texture? MainTexture
    {
        get => GetTexture(PropertyId.MainTexture);
        set => SetTexture(PropertyId.MainTexture, value);
    }

    /// <summary>Bit n stands for the shader's n-th keyword.</summary>
    public uint KeywordMask => _keywords.Count == 0 ? 0 : Shader.MaskOf(_keywords);

    /// <summary>Whether the shader declares it.</summary>
    public bool HasProperty(PropertyId id) => Shader.FindProperty(id) is not null;

    public void EnableKeyword(string keyword) => _keywords.Add(keyword);

    public void SetKeyword(string keyword, bool enabled) => _ = enabled ? _keywords.Add(keyword) : _keywords.Remove(keyword);

    public bool IsKeywordEnabled(string keyword) => _keywords.Contains(keyword);

    public float GetFloat(PropertyId id) => GetVector(id).X;

    public Color GetColor(PropertyId id) => Color.FromVector(GetVector(id));

    public Vector4 GetVector(PropertyId id) => _values.FindVector(id) ?? Shader.FindProperty(id)?.Default ?? default;

    public Texture? GetTexture(PropertyId id) => _values.GetTexture(id);

    public void SetFloat(PropertyId id, float value) => _values.SetFloat(id, value);

    public void SetColor(PropertyId id, Color value) => _values.SetColor(id, value);

    public void SetVector(PropertyId id, Vector4 value) => _values.SetVector(id, value);

    public void SetTexture(PropertyId id, Texture? texture) => _values.SetTexture(id, texture);

    /// <summary>A texture's scale (x, y) and offset (z, w).</summary>
    public Vector4 GetTiling(PropertyId texture) => _values.FindVector(texture.Tiling) ?? new Vector4(1, 1, 0, 0);

    public Vector2 GetTextureOffset(PropertyId texture) => new(GetTiling(texture).Z, GetTiling(texture).W);

    public void SetTextureScale(PropertyId texture, Vector2 scale) => SetVector(texture.Tiling, GetTiling(texture) with { X = scale.X, Y = scale.Y });

    public void SetTextureOffset(PropertyId texture, Vector2 offset) =>
        SetVector(texture.Tiling, GetTiling(texture) with { Z = offset.X, W = offset.Y });

    void IReadsItself.Read(DataNode data, Binder binder)
    {
        Name = _shaderName = data.Required("shader").Text;
        MaterialReader.Fill(this, data, binder);
    }
}
