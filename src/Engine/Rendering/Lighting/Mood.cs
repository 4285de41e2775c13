using Engine.Content;

namespace Engine.Rendering;

/// <summary>The numbers of the light formula. Colours are linear, lengths metres, and directions point towards the light.</summary>
[Shared]
public sealed class Mood : IShortForm<Mood>
{
    public SunLight Sun { get; set; } = new(new(0.4f, 0.7f, -0.6f), new(0.95f, 0.85f, 0.72f));

    public SunHalo Halo { get; set; } = new(Vector3.Up, Vector3.Zero, 1);

    public SunDisc Disc { get; set; }

    public SkyColours Sky { get; set; } = new(new(0.1f, 0.25f, 0.55f), new(0.3f, 0.5f, 0.7f), new(0.7f, 0.75f, 0.8f), new(0.35f));

    public AmbientLight Ambient { get; set; } = new(new(0.45f, 0.5f, 0.62f), new(0.36f, 0.39f, 0.48f), new(0.28f, 0.25f, 0.25f));

    public Mist Fog { get; set; } = new(Vector3.Zero, 1e6f, 2e6f, 0, 1, 0);

    /// <summary>How brightly self-luminous things shine.</summary>
    public float Glow { get; set; } = 1;

    public float Exposure { get; set; } = 1;

    public BloomAmount Bloom { get; set; } = new(1, 0);

    /// <summary>"path#name": one of a file of moods by name. What a mood leaves out is as in plain daylight.</summary>
    public static Mood FromShortForm(DataNode data, Binder binder) => data.Text.Split('#') is [var path, var name]
        ? binder.Read<Mood>(binder.File.Include(path).Data[name] ?? throw data.Error($"\"{path}\" has no mood \"{name}\"."))
        : throw data.Expected("a mood such as \"light.json#Evening\"");

    public readonly record struct SunLight(Vector3 Towards, Vector3 Colour);

    /// <summary>What the low sun adds to the air around the place where it is seen.</summary>
    public readonly record struct SunHalo(Vector3 Towards, Vector3 Colour, float Sharpness);

    /// <summary>The size is in degrees.</summary>
    public readonly record struct SunDisc(float Size, Vector3 Colour);

    public readonly record struct SkyColours(Vector3 Zenith, Vector3 Middle, Vector3 Horizon, Vector3 Ground);

    public readonly record struct AmbientLight(Vector3 Above, Vector3 Side, Vector3 Below);

    /// <summary>At <paramref name="End"/> a thing on the ground is 95 % gone; <paramref name="Above"/> is the share left high up.</summary>
    public readonly record struct Mist(Vector3 Colour, float Start, float End, float Ground, float Height, float Above);

    public readonly record struct BloomAmount(float Threshold, float Strength);
}
