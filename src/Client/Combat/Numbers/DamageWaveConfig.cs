namespace Client.Combat;

/// <summary>The body of "show_damage": one number to float over a character.</summary>
public sealed class DamageWaveConfig
{
    public const int SELF = 1;
    public const int ENEMY = 2;

    /// <summary><see cref="SELF"/> over the local player, <see cref="ENEMY"/> over anybody else.</summary>
    public int targetType;

    public bool isMiss;
    public bool isCritical;
    public bool isCombo;
    public int combo;

    /// <summary>On oneself, 0 or less is a healing.</summary>
    public float damage;

    public Vector3 pos;
}

/// <summary>The seconds at which a number has grown, has shrunk again, has stopped moving and ends.</summary>
public sealed record DamageWaveProgress(
    float magnifyEnd = 0.2f, float reduceEnd = 0.3f, float fadeTime = 0.8f, float lifeTime = 1.1f, float initialVelocity = 3, float magnifyScale = 3)
{
    internal const float SmallestScale = 0.1f;

    /// <summary>Fixed steps for which a text hangs still before it drops or rises.</summary>
    private const int HangingSteps = 10;

    internal float StartScale => magnifyEnd > 0 ? SmallestScale : magnifyScale;

    internal bool HasHung(float age) => age > HangingSteps * Time.FixedStep + reduceEnd;
}
