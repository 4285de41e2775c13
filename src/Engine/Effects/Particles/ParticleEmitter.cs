using Engine.Content;

namespace Engine.Effects;

/// <summary>So many particles at once, at that second of every pass.</summary>
public readonly record struct Burst(float Time, int Count);

/// <summary>
/// A simulated system of particles; a <see cref="ParticleRenderer"/> beside it draws them. Activating its node starts it,
/// deactivating stops and clears it. Lengths and speeds scale with the node.
/// </summary>
public sealed partial class ParticleEmitter : Component, IReadsItself
{
    /// <summary>Seconds of one pass of emitting.</summary>
    public float Duration { get; set; } = 1;

    public bool Loops { get; set; }

    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>A looping system starts as if it had been running for a lifetime.</summary>
    public bool Prewarms { get; set; }

    public float SimulationSpeed { get; set; } = 1;

    /// <summary>Particles stay behind when the node moves on; otherwise they move with it.</summary>
    public bool InWorld { get; set; }

    public int MaxParticles { get; set; } = 500;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; }

    public Burst[] Bursts { get; set; } = [];

    public EmitterShape Shape { get; set; }

    public Spread StartDelay { get; set; }

    public Spread StartLifetime { get; set; } = 1;

    public Spread StartSize { get; set; } = 1;

    public Spread StartSpeed { get; set; }

    /// <summary>Degrees.</summary>
    public Spread StartAngle { get; set; }

    /// <summary>Each particle takes one place of it by chance.</summary>
    public Gradient StartColor { get; set; } = Gradient.White;

    /// <summary>Degrees a second.</summary>
    public Spread Spin { get; set; }

    /// <summary>Gravity or lift, in the particles' space.</summary>
    public Vector3 Acceleration { get; set; }

    /// <summary>How fast a particle loses its own speed: by the factor e in 1 / drag seconds.</summary>
    public float Drag { get; set; }

    /// <summary>A speed that carries all particles along.</summary>
    public Vector3 Wind { get; set; }

    /// <summary>The speed, along each axis, of a smooth aimless drift.</summary>
    public Vector3 Wander { get; set; }

    /// <summary>About so many turns of that drift a second.</summary>
    public float WanderRate { get; set; } = 0.3f;

    /// <summary>Degrees a second round the emitter's up axis.</summary>
    public float Orbit { get; set; }

    /// <summary>A factor, from birth at 0 to death at 1.</summary>
    public Curve? SizeOverLife { get; set; }

    /// <inheritdoc cref="SizeOverLife"/>
    public Curve? AlphaOverLife { get; set; }

    /// <inheritdoc cref="SizeOverLife"/>
    public Gradient ColorOverLife { get; set; } = Gradient.White;

    /// <summary>About so many times a second each particle dims and brightens.</summary>
    public float Twinkle { get; set; }

    /// <summary>The upper end of <see cref="StartSize"/>; setting it keeps a range's proportions.</summary>
    [Transient]
    public float StartSizeMultiplier
    {
        get => StartSize.Max;
        set => StartSize = StartSize.ScaledTo(value);
    }

    /// <summary>The upper end of <see cref="StartDelay"/>; setting it keeps a range's proportions.</summary>
    [Transient]
    public float StartDelayMultiplier
    {
        get => StartDelay.Max;
        set => StartDelay = StartDelay.ScaledTo(value);
    }

    void IReadsItself.Read(DataNode data, Binder binder)
    {
        binder.FillMembers(this, data);
        if (Array.Exists(Bursts, burst => burst.Time < 0 || burst.Time >= MathF.Max(Duration, ShortestDuration)))
        {
            throw (data["bursts"] ?? data).Error($"A burst would never come: its second must be at least 0 and below the duration, {Duration}.");
        }
    }
}
