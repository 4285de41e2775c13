namespace Engine.Rendering;

/// <summary>
/// A scene's light and air. A camera picks one as it picks its light, and has plain daylight without any.
/// A <see cref="Light"/> on the same node is turned and coloured as the mood's sun.
/// </summary>
public sealed class Atmosphere : Component
{
    public Mood? Mood
    {
        get;
        set
        {
            field = value;
            if (IsCreated)
            {
                AimLight();
            }
        }
    }

    public int CullingMask { get; set; } = -1;

    /// <summary>Width in metres of the area in front of the camera that has shadows. The narrower, the sharper they are.</summary>
    public float ShadowRange { get; set; } = 56;

    /// <summary>Replaces the height at which the mood's mist lies: a map's water level.</summary>
    public float? FogGround { get; set; }

    protected override void OnCreate() => AimLight();

    protected override void OnEnable() => Services.Get<RenderWorld>().Atmospheres.Add(this);

    protected override void OnDisable() => Services.Get<RenderWorld>().Atmospheres.Remove(this);

    private void AimLight()
    {
        if (Mood is { Sun: var sun } && GetComponent<Light>() is { } light)
        {
            Transform.Forward = -sun.Towards;
            light.Intensity = MathF.Max(MathF.Max(sun.Colour.X, sun.Colour.Y), MathF.Max(sun.Colour.Z, 1e-6f));
            light.Color = Color.FromLinear(new Vector4(sun.Colour / light.Intensity, 1));
        }
    }
}
