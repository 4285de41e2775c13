namespace Engine.Rendering;

/// <summary>A shader, by its declared name, with some of its keywords enabled.</summary>
public sealed record ShaderVariant(string Shader, string[] Keywords);

/// <summary>The variants that are worth compiling before their first use would make a frame stutter.</summary>
public sealed class ShaderVariants(IReadOnlyList<ShaderVariant> variants) : Asset
{
    public bool IsWarmedUp { get; private set; }

    /// <summary>Compiles them all inside the call. One whose shader is not loaded is reported.</summary>
    public void WarmUp()
    {
        foreach (var variant in variants)
        {
            if (Shader.Find(variant.Shader) is { } shader)
            {
                Drawing.Device.Compile(shader, shader.MaskOf([.. variant.Keywords]));
            }
            else
            {
                Log.Warning($"{this} lists the shader {variant.Shader}, which is not loaded.");
            }
        }

        IsWarmedUp = true;
    }
}
