namespace Engine.Pooling;

/// <summary>How many instances of one template are made ahead, and how many idle ones are kept.</summary>
public sealed record PoolSettings
{
    public static PoolSettings Default { get; } = new();

    public int Preload { get; init; }

    /// <summary>One a frame in place of all at once.</summary>
    public bool PreloadOverTime { get; init; }

    /// <summary>Idle instances beyond this number are destroyed by and by; without it all are kept.</summary>
    public int? CullAbove { get; init; }

    /// <summary>Scaled seconds before the first pass, and between two passes.</summary>
    public float CullDelay { get; init; } = 5;

    public int CullPerPass { get; init; } = 5;
}
