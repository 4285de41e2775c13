/*
 * Turns the bytes of a WAV file into float samples, with the channels still interleaved. Decode
 * finds the "fmt " and "data" chunks through Chunk, then either copies floats as they are or has
 * FromWholeNumbers scale integers to the range from -1 to 1. A file without a "data" chunk gives
 * no samples and no error.
 */
using System.Runtime.InteropServices;
using static System.Buffers.Binary.BinaryPrimitives;

namespace Engine.Audio;

/// <summary>Uncompressed WAV: whole numbers of 8 to 32 bits, or 32-bit floats.</summary>
internal static class WavFile
{
    private const int Whole = 1;
    private const int Floating = 3;
    private const int Extensible = 0xFFFE;

    public static (float[] Samples, int SampleRate, int Channels) Decode(ReadOnlySpan<byte> file)
    {
        // The length is tested first, because the slices here and in Chunk need 12 bytes.
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8) || Chunk(file, "fmt "u8) is not { Length: >= 16 } format)
        {
            throw new InvalidDataException("This is no WAV file.");
        }

        int kind = ReadUInt16LittleEndian(format);
        // The extensible form keeps the real kind at byte 24 of the chunk.
        kind = kind == Extensible && format.Length >= 26 ? ReadUInt16LittleEndian(format[24..]) : kind;
        var data = Chunk(file, "data"u8);
        var samples = (kind, Bits: ReadUInt16LittleEndian(format[14..])) switch
        {
            (Floating, 32) => MemoryMarshal.Cast<byte, float>(data).ToArray(),
            (Whole, 8 or 16 or 24 or 32) whole => FromWholeNumbers(data, whole.Bits / 8),
            _ => throw new InvalidDataException("Only uncompressed WAV files can be played."),
        };
        return (samples, ReadInt32LittleEndian(format[4..]), ReadUInt16LittleEndian(format[2..]));
    }

    private static float[] FromWholeNumbers(ReadOnlySpan<byte> data, int width)
    {
        var samples = new float[data.Length / width];
        for (int i = 0; i < samples.Length; i++)
        {
            int value = 0;
            foreach (byte part in data.Slice(i * width, width))
            {
                // Each byte enters at the top and pushes the earlier ones down, so every width
                // ends up filling the highest bits. The 16-bit bytes 00 40 become 0x40000000,
                // which is 0.5 after the division.
                value = value >>> 8 | part << 24;
            }

            // Only one-byte samples are stored without a sign.
            samples[i] = (width == 1 ? value ^ int.MinValue : value) / -(float)int.MinValue;
        }

        return samples;
    }

    private static ReadOnlySpan<byte> Chunk(ReadOnlySpan<byte> file, ReadOnlySpan<byte> name)
    {
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            // A size that reaches past the end of the file is cut to what is there.
            int size = (int)Math.Min(ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8);
            if (rest.StartsWith(name))
            {
                return rest.Slice(8, size);
            }

            // Chunks start at even offsets: a size of 5 moves on by 8 + 5 + 1 = 14.
            rest = rest[Math.Min(rest.Length, 8 + size + size % 2)..];
        }

        return [];
    }
}
