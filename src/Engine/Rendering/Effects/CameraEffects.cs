namespace Engine.Rendering;

/// <summary>On a camera's node: blurs its whole picture.</summary>
public sealed class BlurEffect : Component
{
    /// <summary>How far a point is smeared, as a share of the picture's height.</summary>
    public float Size { get; set; } = 0.012f;
}

/// <summary>On a camera's node: takes charge of its bloom. While this is disabled there is none; without it the mood alone decides.</summary>
public sealed class GlowEffect : Component
{
    /// <summary>Multiplies the mood's strength.</summary>
    public int Intensity { get; set; } = 1;

    /// <summary>More make the glow wider.</summary>
    public int BlurIterations { get; set; } = 3;

    /// <summary>The step of each iteration.</summary>
    public float BlurSpread { get; set; } = 0.7f;

    public Color Tint { get; set; } = Color.White;

    /// <summary>The glow's width against the light formula's, which the default values give.</summary>
    public float Width => Math.Clamp(MathF.Sqrt(MathF.Max(0, BlurIterations / 3f)) * BlurSpread / 0.7f, 0.25f, 2);
}

/// <summary>On a camera's node: transparent things can read how far the opaque ones behind them are, and fade where they meet.</summary>
public sealed class DepthTexture : Component;

/// <summary>Holds the settings that a <see cref="PostLayer"/> on the same node applies.</summary>
public sealed class PostVolume : Component
{
    public ColorGrading ColorGrading { get; set; } = new();
}

/// <summary>On a camera's node: applies the <see cref="PostVolume"/> there to its picture.</summary>
public sealed class PostLayer : Component;

public sealed class ColorGrading
{
    public bool Enabled { get; set; } = true;

    /// <summary>Multiplies the picture.</summary>
    public Color ColorFilter { get; set; } = Color.White;
}
