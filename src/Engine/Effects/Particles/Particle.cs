namespace Engine.Effects;

/// <summary>One particle, in its emitter's space or in the world.</summary>
internal struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float Lifetime;
    public float Size;

    /// <summary>Degrees.</summary>
    public float Angle;

    /// <summary>Degrees a second.</summary>
    public float Spin;

    /// <summary>0 to 1: keeps its wandering, twinkling and tumbling out of step with the others'.</summary>
    public float Seed;
    public Color Color;

    /// <summary>0 at birth, 1 at death.</summary>
    public readonly float Progress => Age / Lifetime;
}
