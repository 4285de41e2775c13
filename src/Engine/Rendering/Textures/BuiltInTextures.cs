namespace Engine.Rendering;

/// <summary>The one-pixel textures that a shader can name as a property's default.</summary>
internal sealed class BuiltInTextures
{
    public Texture White { get; } = Solid("white", Color.White);

    public Texture Black { get; } = Solid("black", Color.Black);

    public Texture Clear { get; } = Solid("clear", Color.Clear);

    public Texture? Find(string name) => Array.Find([White, Black, Clear], texture => texture.Name == name);

    private static Texture Solid(string name, Color color)
    {
        var texture = new Texture(1, 1) { Name = name };
        texture.Fill(color);
        return texture;
    }
}
