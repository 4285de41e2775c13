namespace Engine.Audio;

/// <summary>How to play a group once. Without <see cref="At"/> or <see cref="AttachedTo"/> the sound has no place.</summary>
public record struct SoundRequest()
{
    public float Volume { get; init; } = 1;

    /// <summary>In place of the variation's own.</summary>
    public float? Pitch { get; init; }

    /// <summary>Seconds before it starts.</summary>
    public float Delay { get; init; }

    /// <summary>Null lets the group choose.</summary>
    public string? Variation { get; init; }

    public Vector3? At { get; init; }

    /// <summary>It follows this transform, and stays where that was last when it is gone.</summary>
    public Transform? AttachedTo { get; init; }
}

/// <summary>A sound that waits for its delay is scheduled, not played.</summary>
public readonly record struct PlayResult(bool Played, bool Scheduled, SoundVariation? Variation);
