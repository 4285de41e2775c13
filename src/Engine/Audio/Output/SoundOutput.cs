using System.Collections.Concurrent;

namespace Engine.Audio;

/// <summary>
/// Adds up all that sounds into one stereo stream. A host with a sound device sets one as a service and calls
/// <see cref="Fill"/> from the device's thread; without one, sources run on the clock alone and nothing is decoded.
/// </summary>
public sealed class SoundOutput(int sampleRate)
{
    private readonly ConcurrentQueue<Voice> _started = new();
    private readonly List<Voice> _voices = [];

    /// <summary>Overwrites <paramref name="frames"/> with the next left and right samples.</summary>
    public void Fill(Span<Vector2> frames)
    {
        while (_started.TryDequeue(out var voice))
        {
            _voices.Add(voice);
        }

        frames.Clear();
        for (int i = _voices.Count - 1; i >= 0; i--)
        {
            if (!_voices[i].AddTo(frames, sampleRate))
            {
                _voices.RemoveAt(i);
            }
        }

        foreach (ref var frame in frames)
        {
            frame = new Vector2(Limit(frame.X), Limit(frame.Y));
        }
    }

    internal void Start(Voice voice) => _started.Enqueue(voice);

    // Many blows at once bend towards full level instead of crackling.
    private static float Limit(float sample)
    {
        const float Knee = 0.8f;
        float over = MathF.Abs(sample) - Knee;
        return over <= 0 ? sample : MathF.CopySign(Knee + (1 - Knee) * MathF.Tanh(over / (1 - Knee)), sample);
    }
}
