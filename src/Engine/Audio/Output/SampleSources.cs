using NVorbis;

namespace Engine.Audio;

/// <summary>Interleaved samples of one clip, from its beginning.</summary>
internal interface ISampleSource
{
    /// <summary>Returns how many samples were written; 0 at the end.</summary>
    int Read(float[] samples);
}

internal sealed class MemorySamples(float[] all) : ISampleSource
{
    private int _position;

    public int Read(float[] samples)
    {
        int count = Math.Min(samples.Length, all.Length - _position);
        Array.Copy(all, _position, samples, 0, count);
        _position += count;
        return count;
    }
}

/// <summary>It holds nothing but memory, and so needs no closing.</summary>
internal sealed class OggSamples(byte[] file) : ISampleSource
{
    private readonly VorbisReader _reader = new(new MemoryStream(file, writable: false), closeOnDispose: true);
    private long _samplesRead;

    public int SampleRate => _reader.SampleRate;

    public int Channels => _reader.Channels;

    public long Frames => field > 0 ? field : field = _reader.TotalSamples;

    public static float[] DecodeAll(byte[] file)
    {
        var source = new OggSamples(file);
        var all = new float[source.Frames * source.Channels];
        for (int filled = 0, read = 1; filled < all.Length && read > 0; filled += read)
        {
            read = source._reader.ReadSamples(all, filled, all.Length - filled);
        }

        return all;
    }

    // The decoder can hand out the padding of the last packet, which would click in a loop.
    public int Read(float[] samples)
    {
        int count = (int)Math.Min(_reader.ReadSamples(samples, 0, samples.Length), Frames * Channels - _samplesRead);
        _samplesRead += count;
        return count;
    }
}
