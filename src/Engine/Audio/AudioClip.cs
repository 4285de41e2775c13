namespace Engine.Audio;

/// <summary>A sound. Short ones are decoded once, when first heard; music is decoded while it plays.</summary>
public sealed class AudioClip : Asset
{
    private const float LongestKeptDecoded = 10;

    private readonly Func<Task<ISampleSource>> _open;

    private AudioClip(int sampleRate, int channels, long frames, Func<Task<ISampleSource>> open)
    {
        if (channels is not (1 or 2) || sampleRate <= 0 || frames <= 0)
        {
            throw new InvalidDataException("A sound must have one or two channels and must not be empty.");
        }

        (SampleRate, Channels, Length, _open) = (sampleRate, channels, (float)frames / sampleRate, open);
    }

    public int SampleRate { get; }

    public int Channels { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>Its place in the mix, 0 to 1; whoever plays it multiplies this.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>From interleaved samples between -1 and 1.</summary>
    public static AudioClip FromSamples(float[] samples, int sampleRate, int channels) =>
        new(sampleRate, channels, samples.Length / Math.Max(1, channels), () => Task.FromResult<ISampleSource>(new MemorySamples(samples)));

    public static AudioClip FromWav(ReadOnlySpan<byte> file)
    {
        var (samples, sampleRate, channels) = WavFile.Decode(file);
        return FromSamples(samples, sampleRate, channels);
    }

    public static AudioClip FromOgg(byte[] file)
    {
        var head = OggHead.Read(file);
        if (head.Frames > LongestKeptDecoded * head.SampleRate)
        {
            return new(head.SampleRate, head.Channels, head.Frames, () => Task.Run<ISampleSource>(() => new OggSamples(file)));
        }

        var decoded = new Lazy<Task<float[]>>(() => Task.Run(() => OggSamples.DecodeAll(file)));
        return new(head.SampleRate, head.Channels, head.Frames, async () => new MemorySamples(await decoded.Value.ConfigureAwait(false)));
    }

    /// <summary>Opening and decoding take longer than the device or a frame can wait, so they are done on a thread of the pool.</summary>
    internal Task<ISampleSource> Open() => _open();
}
