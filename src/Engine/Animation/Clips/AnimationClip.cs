namespace Engine.Animation;

public enum BoneProperty
{
    Position,
    Rotation,
    Scale,
}

/// <summary>One moved value: a part of the local pose of the node of that name.</summary>
public readonly record struct Channel(string Bone, BoneProperty Property);

/// <summary>Movement of named nodes, as evenly spaced frames with straight lines between them.</summary>
public sealed class AnimationClip : Asset
{
    private readonly Vector4[] _samples;

    /// <param name="samples">Frame after frame, each with one value a channel; the last frame lies at the clip's end.</param>
    public AnimationClip(string name, float length, Channel[] channels, Vector4[] samples)
    {
        (Name, Length, Channels, _samples) = (name, length, channels, samples);
        FrameCount = channels.Length == 0 ? 1 : samples.Length / channels.Length;

        // A rotation and its negative are the same; neighbours of one sign can be mixed without a test.
        for (int i = channels.Length; i < samples.Length; i++)
        {
            bool isRotation = channels[i % channels.Length].Property == BoneProperty.Rotation;
            if (isRotation && Vector4.Dot(samples[i], samples[i - channels.Length]) < 0)
            {
                samples[i] = -samples[i];
            }
        }
    }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    public bool Loops { get; init; }

    /// <summary>The seconds at which blows land.</summary>
    public IReadOnlyList<float> Strikes { get; init; } = [];

    /// <summary>For a gait played on the spot: the metres a second at which no foot slides.</summary>
    public float GaitSpeed { get; init; }

    public IReadOnlyList<Channel> Channels { get; }

    public int FrameCount { get; }

    internal ReadOnlySpan<Vector4> FrameAt(int index) => _samples.AsSpan(Math.Min(index, FrameCount - 1) * Channels.Count, Channels.Count);
}
