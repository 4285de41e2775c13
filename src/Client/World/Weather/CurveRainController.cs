/*
 * Plays two curves over the time since the component was enabled or started. In each frame the
 * rain curve sets the material's rain value and the sound's volume, and the thunder curve scales
 * the lightning colour.
 */
using Engine.Audio;
using Engine.Rendering;

namespace VaskFramework.Weather;

/// <summary>Drives a weather material, and the sound of its rain, along two curves of time. It shares only its name with <see cref="Client.World.RainController"/>.</summary>
public sealed class RainController : Component
{
    private static readonly PropertyId RainIntensity = "_RainIntensity";
    private static readonly PropertyId ThunderLighting = "_ThunderLighting";

    public Curve? rainCurve;
    public Curve? thunderCurve;
    public Color lightingColor = Color.White;

    private Material? _material;
    private SoundSource? _sound;
    private float _startTime;

    /// <summary>
    /// Enabling the component again plays both curves from their beginning.
    /// </summary>
    protected override void OnEnable() => _startTime = Time.Now;

    protected override void OnStart() => (_material, _sound, _startTime) = (GetComponent<MeshRenderer>()?.Material, GetComponent<SoundSource>(), Time.Now);

    protected override void OnFrame()
    {
        float time = Time.Now - _startTime;
        // Without a material the volume is left alone too.
        if (_material is not null && rainCurve?.Evaluate(time) is { } rain)
        {
            _material.SetFloat(RainIntensity, rain);
            // The volume is twice the rain value, so 0.5 on the curve gives 1.
            _sound?.Volume = 2 * rain;
        }

        if (thunderCurve?.Evaluate(time) is { } thunder)
        {
            _material?.SetColor(ThunderLighting, Color.FromVector(lightingColor.ToVector() * thunder));
        }
    }
}
