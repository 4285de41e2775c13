/*
 * Resamples one clip to the device's rate and adds it to the output, block by block. Steer and End
 * only store values under the lock; AddTo copies them out and works without it, so the remaining
 * playback state belongs to the thread that calls AddTo. Steer must come before the first AddTo,
 * since gain and pitch start at zero.
 */
namespace Engine.Audio;

/// <summary>One playing of one clip. The main thread steers it; the device's thread draws the samples.</summary>
internal sealed class Voice(AudioClip clip)
{
    private readonly Lock _gate = new();
    private readonly float[] _block = new float[1024];
    private Steering _steering;
    private float? _fadeOutSeconds;

    private Task<ISampleSource> _source = clip.Open();
    private Task<ISampleSource>? _nextRound;
    private int _blockLength;
    private int _blockPosition;
    private Vector2 _from;
    private Vector2 _to;
    /// <summary>
    /// At 2, the first output frame pulls two source frames, which fills both _from and _to.
    /// </summary>
    private float _between = 2;
    private Vector2? _gain;
    private float _left = 1;

    public void Steer(Vector2 gain, float pitch, bool loop, bool paused)
    {
        lock (_gate)
        {
            _steering = new(gain, pitch, loop, paused);
        }
    }

    /// <summary>Even a stop "at once" takes one block of samples, so that it does not click.</summary>
    public void End(float fadeOutSeconds)
    {
        lock (_gate)
        {
            _fadeOutSeconds = fadeOutSeconds;
        }
    }

    /// <summary>False when nothing more will come.</summary>
    public bool AddTo(Span<Vector2> frames, int sampleRate)
    {
        Steering steering;
        float? fadeOut;
        lock (_gate)
        {
            (steering, fadeOut) = (_steering, _fadeOutSeconds);
        }

        if (fadeOut is { } seconds)
        {
            // Half a second at 48000 Hz with 480 frames takes 480 / 24000 = 0.02 per block. For 0
            // seconds the divisor is 1, so _left falls to 0 and Resample ramps down within this
            // block. A paused voice is silent already and ends at once.
            _left = steering.Paused ? 0 : MathF.Max(0, _left - frames.Length / MathF.Max(1, seconds * sampleRate));
        }

        try
        {
            // Opened a round ahead, to have time to get ready before ReadBlock asks for its
            // Result.
            _nextRound ??= steering.Loop ? clip.Open() : null;
            bool waits = steering.Paused || !_source.IsCompleted;
            return (waits || Resample(frames, steering, steering.Pitch * clip.SampleRate / sampleRate)) && _left > 0;
        }
        catch (Exception exception)
        {
            Log.Exception(exception, clip);
            return false;
        }
    }

    private bool Resample(Span<Vector2> frames, Steering steering, float step)
    {
        var target = steering.Gain * _left;
        var gain = _gain ?? target;
        // Spreads a change of gain over the block, so that it does not jump.
        var ramp = (target - gain) / frames.Length;
        _gain = target;
        foreach (ref var frame in frames)
        {
            for (; _between >= 1; _between--)
            {
                if (_blockPosition == _blockLength && !ReadBlock(steering.Loop))
                {
                    return false;
                }

                _from = _to;
                // For mono both indices are the same, so the one sample goes to both sides.
                _to = new Vector2(_block[_blockPosition], _block[_blockPosition + clip.Channels - 1]);
                _blockPosition += clip.Channels;
            }

            frame += Vector2.Lerp(_from, _to, _between) * (gain += ramp);
            _between += step;
        }

        return true;
    }

    private bool ReadBlock(bool loop)
    {
        _blockPosition = 0;
        _blockLength = _source.Result.Read(_block);
        // If the new round is empty too, the length stays 0 and the voice ends.
        if (_blockLength == 0 && loop)
        {
            (_source, _nextRound) = (_nextRound ?? clip.Open(), null);
            _blockLength = _source.Result.Read(_block);
        }

        return _blockLength > 0;
    }

    private readonly record struct Steering(Vector2 Gain, float Pitch, bool Loop, bool Paused);
}
