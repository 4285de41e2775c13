namespace Engine.Rendering;

/// <summary>What is done to a camera's picture after it is drawn, gathered from its node's components, the mood and the quality.</summary>
public readonly record struct PictureEffects
{
    public bool Antialiasing { get; init; }

    /// <summary>Strength times tint; zero without bloom.</summary>
    public Vector3 Bloom { get; init; }

    public float BloomWidth { get; init; }

    /// <summary>As a share of the picture's height; 0 for a sharp picture.</summary>
    public float Blur { get; init; }

    public Color? ColorFilter { get; init; }

    /// <summary>The centre (x, y) as shares of the picture, and the strength (z).</summary>
    public Vector3? RadialBlur { get; init; }

    public bool DepthTexture { get; init; }

    public bool HasBloom => Bloom != Vector3.Zero;

    public bool IsNone => this == default;

    public static PictureEffects Of(Camera camera, Mood mood)
    {
        if (camera.IsOverlay)
        {
            return default;
        }

        // Bloom travels in the picture's alpha, so a picture that is laid over something else can have none.
        bool fillsScreen = camera.Target is null && camera.Clear != ClearMode.DepthOnly;
        var glow = camera.GetComponent<GlowEffect>();
        bool blooms = fillsScreen && (glow?.Enabled ?? Quality.Current.Bloom) && mood.Bloom.Strength > 0;
        var grading = On<PostLayer>(camera) is null ? null : On<PostVolume>(camera)?.ColorGrading;
        return new PictureEffects
        {
            Antialiasing = Quality.Current.Antialiasing,
            Bloom = blooms ? mood.Bloom.Strength * (glow is null ? Vector3.One : glow.Tint.ToLinear().AsVector3() * glow.Intensity) : default,
            BloomWidth = blooms ? glow?.Width ?? 1 : 0,
            Blur = On<BlurEffect>(camera)?.Size ?? 0,
            ColorFilter = grading is { Enabled: true } ? grading.ColorFilter : null,
            RadialBlur = fillsScreen ? Rendering.RadialBlur.SeenBy(camera) : null,
            DepthTexture = !camera.Orthographic && On<DepthTexture>(camera) is not null,
        };
    }

    private static T? On<T>(Camera camera) where T : Component => camera.GetComponent<T>() is { Enabled: true } effect ? effect : null;
}
