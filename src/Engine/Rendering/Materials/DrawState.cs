namespace Engine.Rendering;

/// <summary>Places in the drawing order. Up to <see cref="LastOpaque"/> near things are drawn first, after it far things.</summary>
public static class DrawQueue
{
    public const int Opaque = 2000;
    public const int Cutout = 2450;
    public const int LastOpaque = 2500;
    public const int Transparent = 3000;
    public const int Overlay = 4000;
}

/// <summary>What a colour is multiplied by when it is blended. Materials store these numbers.</summary>
public enum BlendFactor
{
    Zero = 0,
    One = 1,
    DstColor = 2,
    SrcColor = 3,
    OneMinusDstColor = 4,
    SrcAlpha = 5,
    OneMinusSrcColor = 6,
    OneMinusSrcAlpha = 10,
}

public enum CullMode
{
    Off,
    Front,
    Back,
}

/// <summary>How a draw meets what is in the picture already.</summary>
public readonly record struct DrawState(BlendFactor Source, BlendFactor Destination, bool WritesDepth, bool TestsDepth, CullMode Cull)
{
    public static DrawState Opaque => new(BlendFactor.One, BlendFactor.Zero, WritesDepth: true, TestsDepth: true, CullMode.Back);

    public bool Blends => Source != BlendFactor.One || Destination != BlendFactor.Zero;
}
