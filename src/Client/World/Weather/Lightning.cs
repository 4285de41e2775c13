using Engine.Audio;
using Engine.Rendering;

namespace Client.World;

/// <summary>Now and then the scene's light flares twice, and thunder follows from the node's own source.</summary>
public sealed class Lightning : Component
{
    private static readonly Curve Flare = new(new(0, 0), new(0.05f, 1), new(0.14f, 0.15f), new(0.22f, 0.8f), new(0.6f, 0));

    private Light? _sun;
    private float _calmIntensity;

    /// <summary>From near to far: a later one comes longer after its flash.</summary>
    public List<AudioClip> Thunder { get; set; } = [];

    /// <summary>The least and the most seconds between two flashes.</summary>
    public Vector2 Pause { get; set; } = new(9, 20);

    /// <summary>How many times its own brightness the light gains.</summary>
    public float Strength { get; set; } = 3;

    protected override void OnEnable()
    {
        _sun = Scenes.FindAll<MainLight>().FirstOrDefault()?.GetComponent<Light>();
        _calmIntensity = _sun?.Intensity ?? 0;
        StartRoutine(Storm());
    }

    protected override void OnDisable() => Brighten(0);

    private IEnumerator<Wait> Storm()
    {
        yield return Wait.Seconds(Pause.X / 2);
        while (true)
        {
            int distance = Rng.Range(0, Thunder.Count);
            for (float time = 0; time < Flare.EndTime; time += Time.Delta)
            {
                Brighten(Flare.Evaluate(time) / (1 + distance / 2f));
                yield return Wait.NextFrame;
            }

            Brighten(0);
            yield return Wait.Seconds(distance * 0.7f);
            if (Thunder.Count > 0 && GetComponent<SoundSource>() is { Enabled: true } source)
            {
                source.Clip = Thunder[distance];
                source.Play();
            }

            yield return Wait.Seconds(Rng.Range(Pause.X, Pause.Y));
        }
    }

    private void Brighten(float share) => _sun.Alive()?.Intensity = _calmIntensity * (1 + Strength * MathF.Max(0, share));
}
