namespace Engine.Rendering;

public enum PropertyKind
{
    Float,
    Vector,
    Color,
    Texture,
}

/// <summary>A value that materials give to a shader.</summary>
public sealed record ShaderProperty(string Name, PropertyKind Kind, Vector4 Default, Texture? DefaultTexture = null)
{
    public PropertyId Id { get; } = Name;
}

/// <summary>A vertex and a fragment program with their properties, keywords and drawing state. <see cref="Parse"/> reads one from text.</summary>
public sealed class Shader : Asset
{
    internal Shader()
    {
    }

    public static Shader Fallback => Services.Get<ShaderLibrary>().Fallback;

    /// <summary>The name that it declares. That one stays, whatever its file is called.</summary>
    public override string Name
    {
        get;
        set => field = field.Length > 0 ? field : value;
    } = "";

    public ShaderProperty[] Properties { get; internal set; } = [];

    /// <summary>Each one that a material enables is defined in the programs.</summary>
    public string[] Keywords { get; internal set; } = [];

    public int Queue { get; internal set; } = DrawQueue.Opaque;

    /// <summary>Before the properties "_SrcBlend", "_DstBlend" and "_ZWrite" have their say, where the shader declares them.</summary>
    public DrawState State { get; internal set; } = DrawState.Opaque;

    /// <summary>GLSL for both stages, with its includes put in. The device defines VERTEX or FRAGMENT before it.</summary>
    public string Source { get; internal set; } = "";

    /// <summary>A loaded shader by the name that it declares; of two the later.</summary>
    public static Shader? Find(string name) => Services.Get<ShaderLibrary>().Find(name);

    /// <summary>Reads a shader and makes it findable. <paramref name="include"/> gives the text of a file that it names.</summary>
    /// <exception cref="FormatException">The header is faulty, or an include is missing.</exception>
    public static Shader Parse(string text, Func<string, string?>? include = null) =>
        Services.Get<ShaderLibrary>().Add(ShaderText.Parse(text, include));

    public ShaderProperty? FindProperty(PropertyId id)
    {
        foreach (var property in Properties)
        {
            if (property.Id == id)
            {
                return property;
            }
        }

        return null;
    }

    internal uint MaskOf(HashSet<string> enabled)
    {
        uint mask = 0;
        for (int i = 0; i < Keywords.Length; i++)
        {
            mask |= enabled.Contains(Keywords[i]) ? 1u << i : 0;
        }

        return mask;
    }
}
