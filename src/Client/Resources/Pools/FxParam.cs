namespace Client.Resources;

/// <summary>An effect that has gone back to its pool, and the real second since start-up at which it did.</summary>
public readonly record struct FxParam(Node Go, float Time)
{
    public ParticleSystemMonitor? Monitor { get; } = Go.GetComponent<ParticleSystemMonitor>();
}
