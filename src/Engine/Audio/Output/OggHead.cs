using static System.Buffers.Binary.BinaryPrimitives;

namespace Engine.Audio;

/// <summary>What a clip must know before it is heard. Making the decoder ready would cost the frame a millisecond for each sound.</summary>
internal readonly record struct OggHead(int SampleRate, int Channels, long Frames)
{
    private const int HeaderLength = 16;
    private const int PageStartLength = 14;

    public static OggHead Read(ReadOnlySpan<byte> file)
    {
        int header = file.IndexOf("\u0001vorbis"u8);
        int lastPage = file.LastIndexOf("OggS"u8);
        if (header < 0 || lastPage < 0 || file.Length < Math.Max(header + HeaderLength, lastPage + PageStartLength))
        {
            throw new InvalidDataException("This is no Ogg Vorbis file.");
        }

        // Each page says how many sample frames there are up to its end.
        return new(ReadInt32LittleEndian(file[(header + 12)..]), file[header + 11], ReadInt64LittleEndian(file[(lastPage + 6)..]));
    }
}
