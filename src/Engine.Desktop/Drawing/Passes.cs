namespace Engine.Desktop;

/// <summary>The device's own shaders, and the one triangle that covers a picture.</summary>
internal sealed class Passes(Painter painter)
{
    private readonly Mesh _triangle = new() { Positions = [new(-1, -1, 0), new(-1, 3, 0), new(3, -1, 0)], Indices = [0, 1, 2] };

    public static Material Load(string name) => new(Shader.Parse(Text($"{name}.shader"), Text));

    /// <summary>Runs the material for every pixel of the area that the painter aims at.</summary>
    public void Cover(Material material) =>
        painter.Draw(new DrawItem { Mesh = _triangle, IndexCount = 3, Matrix = Matrix4x4.Identity, Material = material });

    /// <summary>Makes one picture from another, which the material gets as "_MainTex".</summary>
    public RenderTexture Run(Material material, Texture from, RenderTexture to)
    {
        material.MainTexture = from;
        painter.Aim(painter.AreaOf(to));
        Cover(material);
        return to;
    }

    private static string Text(string file)
    {
        using var reader = new StreamReader(typeof(Passes).Assembly.GetManifestResourceStream($"Passes/{file}")!);
        return reader.ReadToEnd();
    }
}
