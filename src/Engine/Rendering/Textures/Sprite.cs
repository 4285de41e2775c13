namespace Engine.Rendering;

/// <summary>The rim of a sprite that keeps its size when the sprite is stretched, in pixels.</summary>
public readonly record struct Border(float Left, float Bottom, float Right, float Top);

/// <summary>A part of a texture, given in pixels from the bottom left.</summary>
public sealed class Sprite(Texture texture, Rect rect) : Asset
{
    public Sprite(Texture texture) : this(texture, new Rect(0, 0, texture.Width, texture.Height))
    {
    }

    public Texture Texture => texture;

    public Rect Rect => rect;

    public Border Border { get; init; }

    /// <summary>Pixels of the picture per unit of the canvas: 2 for art that is drawn at twice its size.</summary>
    public float PixelsPerUnit { get; init; } = 1;

    /// <summary>Its own size in units.</summary>
    public Vector2 Size => rect.Size / PixelsPerUnit;

    /// <summary><see cref="Rect"/> in texture coordinates.</summary>
    public Rect Uv => Rect.FromCorners(rect.Min / texture.Size, rect.Max / texture.Size);
}
