using System.Buffers.Binary;
using K4os.Compression.LZ4;

namespace Net.Message;

/// <summary>The form of a long body: its plain length as four big-endian bytes, then one LZ4 block.</summary>
internal static class CompressedBody
{
    private const int LengthSize = sizeof(int);
    private const int ShortestMatch = 4;

    public static ReadOnlySpan<byte> Pack(ReadOnlySpan<byte> plain)
    {
        var body = new byte[LengthSize + LZ4Codec.MaximumOutputSize(plain.Length)];
        BinaryPrimitives.WriteInt32BigEndian(body, plain.Length);
        return body.AsSpan(0, LengthSize + LZ4Codec.Encode(plain, body.AsSpan(LengthSize)));
    }

    /// <summary>Null for a damaged body. No memory is taken before the block has proved to be as long as the peer claims.</summary>
    public static byte[]? Unpack(ReadOnlySpan<byte> body, int longestPlain)
    {
        if (!BinaryPrimitives.TryReadInt32BigEndian(body, out int length) || length < sizeof(short) || length > longestPlain)
        {
            return null;
        }

        var block = body[LengthSize..];
        if (Measure(block) != length)
        {
            return null;
        }

        var plain = new byte[length];
        return LZ4Codec.Decode(block, plain) == length ? plain : null;
    }

    /// <summary>Adds up what the block's sequences (token, literals, offset, match) yield; -1 when they do not fit.</summary>
    private static long Measure(ReadOnlySpan<byte> block)
    {
        long total = 0;
        for (int at = 0; at < block.Length;)
        {
            int token = block[at++];
            int literals = ReadCount(block, ref at, token >> 4);
            total += literals;
            at += literals;
            if (at + sizeof(ushort) > block.Length)
            {
                return at == block.Length ? total : -1;
            }

            int offset = BinaryPrimitives.ReadUInt16LittleEndian(block[at..]);
            if (offset == 0 || offset > total)
            {
                return -1;
            }

            at += sizeof(ushort);
            total += ShortestMatch + ReadCount(block, ref at, token & 15);
        }

        return -1;
    }

    private static int ReadCount(ReadOnlySpan<byte> block, ref int at, int count)
    {
        for (bool more = count == 15; more && at < block.Length; at++)
        {
            count += block[at];
            more = block[at] == byte.MaxValue;
        }

        return count;
    }
}
