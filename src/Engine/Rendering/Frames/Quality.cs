namespace Engine.Rendering;

public enum QualityPreset
{
    Lowest,
    Low,
    Medium,
    High,
}

/// <summary>The switches that trade looks for speed. They take effect with the next frame.</summary>
public sealed class Quality
{
    public static Quality Current => Services.Get<Quality>();

    /// <summary>The side of the sun's shadow map; 0 switches its shadows off.</summary>
    public int ShadowMapSize { get; set; } = 2048;

    /// <summary>No scene's shadows reach farther than this, in metres.</summary>
    public float ShadowDistance { get; set; } = float.PositiveInfinity;

    /// <summary>The shadows of moving things are drawn anew every so many frames.</summary>
    public int ShadowInterval { get; set; } = 1;

    /// <summary>Four filtered samples of the shadow map in place of one. Only with a graphics card; a figure in close-up always has them.</summary>
    public bool SoftShadows { get; set; } = true;

    /// <summary>The ambient light too is worked out for each pixel, like the sun's. Only with a graphics card.</summary>
    public bool LightByFragment { get; set; } = true;

    public bool Bloom { get; set; } = true;

    public bool Antialiasing { get; set; } = true;

    /// <summary>Multiplies the distances at which lighter meshes take over.</summary>
    public float MeshDetail { get; set; } = 1;

    public void Apply(QualityPreset preset)
    {
        (ShadowMapSize, ShadowInterval, MeshDetail) = preset switch
        {
            QualityPreset.High => (2048, 1, 1f),
            QualityPreset.Medium => (1024, 1, 0.75f),
            QualityPreset.Low => (512, 2, 0.6f),
            _ => (0, 1, 0.6f),
        };
        SoftShadows = LightByFragment = Bloom = Antialiasing = preset == QualityPreset.High;
    }
}
