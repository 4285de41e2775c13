/*
 * Throws random, cut, mutated and falsely sized packets at the decoder. All input goes through
 * Feed, which empties the result lists, decodes one chunk and fails if that allocated as much as
 * the longest packet. AssertDropped and AssertSurvived put a sound packet behind the bad one and
 * state what must become of both. The tests differ in the layer they hit: header, checksum,
 * compression or record.
 */
using System.Buffers.Binary;
using message;
using Net.Message;
using Protocol;
using static Client.Tests.Net.TestCodec;

namespace Client.Tests.Net;

/// <summary>Whatever comes in, the codec returns, takes less memory than its buffer has, and reads the next sound packet.</summary>
public sealed class CodecFuzzTests
{
    /// <summary>
    /// A body of just the code 0x0602, which is 1538, the code both assertions look for.
    /// </summary>
    private static readonly byte[] Sound = Hex("05 00 00 02 06 02");

    // Decoded once before any measuring: building a record's reader allocates more than any input may.
    private static readonly byte[] UnknownField = Hex("F8 07 00");
    /// <summary>
    /// Order matters: Claims takes the first four as lengths, the smallest of them 80 80 80 08,
    /// which is 16,777,216 as a varint.
    /// </summary>
    private static readonly byte[][] Pieces =
        [.. new[] { "FFFFFFFF07", "FFFFFF7F", "FFFFFFFFFFFFFFFFFF01", "80808008", "00", "03", "0B" }.Select(Hex)];

    /// <summary>
    /// The fixed seed makes a failing input come back on the next run.
    /// </summary>
    private readonly Random _random = new(20260101);
    private readonly TestCodec _codec = new();
    private readonly List<NetMessage> _messages = [];

    [Fact]
    public void Random_bytes_and_cut_packets_only_ever_fill_the_buffer()
    {
        byte[] whole = _codec.Encode(Roster());
        for (int i = 0; i < 1_500_000; i++)
        {
            // The cut is shorter than the whole packet, so it alone can't complete a message.
            // Nothing is asserted here beyond what Feed checks and that no exception escapes.
            Feed(i % 2 == 0 ? Noise(_random.Next(40)) : whole.AsSpan(0, _random.Next(whole.Length)));

            // Mostly a new connection, so that the next input is read as a header; now and then one long stream.
            if (i % 500_000 > 100_000)
            {
                _codec.Parser.ClearDataPackage();
            }
        }
    }

    [Fact]
    public void A_wrong_checksum_always_drops_the_packet()
    {
        for (int i = 0; i < 750_000; i++)
        {
            byte[] packet = Frame(Noise(_random.Next(2, 30)));
            // Adding 1 to 255 modulo 256 can't give the old checksum again.
            packet[0] += (byte)_random.Next(1, 256);
            AssertDropped(packet);
        }
    }

    [Fact]
    public void An_absurd_plain_length_takes_no_memory()
    {
        int[] lengths = [int.MinValue, -1, 0, 1, 3_000_000, int.MaxValue];
        for (int i = 0; i < 500_000; i++)
        {
            // The long blocks could, by their size alone, hold three million bytes.
            byte[] body = Noise(i % 1000 == 0 ? 20_000 : _random.Next(4, 40));
            // The claimed length overwrites the first four body bytes before Frame computes the
            // checksum, so the packet passes that check and fails in decompression.
            BinaryPrimitives.WriteInt32BigEndian(body, i % 1000 == 0 ? 3_000_000 : lengths[i % lengths.Length]);
            AssertDropped(Frame(body, compressed: true));
        }
    }

    [Fact]
    public void A_sound_block_that_unpacks_to_more_than_any_message_is_dropped()
    {
        // 17 MiB of zeros pack into less than 100,000 bytes, so the block is valid and short while
        // its content is too long.
        byte[] plain = new byte[17 << 20], body = new byte[100_000];
        BinaryPrimitives.WriteInt32BigEndian(body, plain.Length);
        int length = K4os.Compression.LZ4.LZ4Codec.Encode(plain, body.AsSpan(4));

        Assert.True(length > 0);
        AssertDropped(Frame(body[..(4 + length)], compressed: true));
    }

    [Fact]
    public void A_hostile_record_is_delivered_or_skipped_and_its_neighbour_is_kept()
    {
        short[] codes = [.. MessageCatalog.Schema.Codes.Values];
        byte[] roster = ProtoBufPackageParser.EncodeProtobuf(1539, Roster());
        foreach (short code in codes)
        {
            // Warms up the reader of each record, so that Feed later measures the input's cost
            // alone.
            _codec.Parser.DecodeProtobuf(code, UnknownField);
        }

        for (int i = 0; i < 250_000; i++)
        {
            short code = codes[_random.Next(codes.Length)];
            AssertSurvived(i % 2 == 0 ? Mutated(roster) : [(byte)(code >> 8), (byte)code, .. HostileField(), .. HostileField()]);
        }

        // Groups within groups, far deeper than a stack.
        AssertSurvived([0x06, 0x03, .. Enumerable.Repeat<byte>(0x7B, 200_000)]);
    }

    [Fact]
    public void No_field_of_any_message_takes_memory_for_a_length_that_it_only_claims()
    {
        var records = MessageCatalog.Schema.Records.ToDictionary(record => record.Name);
        foreach (var message in records.Values.Where(record => record.Code is not null))
        {
            short code = message.Code!.Value;
            _codec.Parser.DecodeProtobuf(code, UnknownField);
            // A claim starts with a two-byte field key of wire type 2. For tag 17 that is 8A 01:
            // the low seven bits with the continuation bit, then the rest. Claims nests into
            // record fields for the fourth length, which would not end if records contained each
            // other in a circle.
            foreach (byte[] claim in Claims(message))
            {
                AssertSurvived([(byte)(code >> 8), (byte)code, .. claim]);
            }
        }

        // Each field with each absurd length, also inside records that claim as much themselves.
        IEnumerable<byte[]> Claims(RecordSchema record) =>
            from field in record.Fields
            from length in Pieces[..4]
            from inner in field.IsRecord && length == Pieces[3] ? Claims(records[field.Type]).Append([1]) : [[1]]
            select (byte[])[(byte)((field.Tag << 3) | 0x82), (byte)(field.Tag >> 4), .. length, .. inner];
    }

    private static S2C_GetCharacterList Roster() => new()
    {
        error = new() { errParams = { "灯河" } },
        characterInfo = { new XCharacterInfo { characterGUID = 9, account = "ann", characterName = "Ann", equipInfo = { new() } } },
    };

    private byte[] Noise(int length)
    {
        var bytes = new byte[length];
        _random.NextBytes(bytes);
        return bytes;
    }

    /// <summary>
    /// A first byte below 128 is a complete field key, so the piece behind it is read as the
    /// field's value or length.
    /// </summary>
    private byte[] HostileField() => [(byte)_random.Next(128), .. Pieces[_random.Next(Pieces.Length)], .. Noise(_random.Next(4))];

    private byte[] Mutated(byte[] body)
    {
        // Starting at 2 spares the code, so the damage hits the record and not the choice of its
        // type.
        int at = _random.Next(2, body.Length);
        return [.. body[..at], .. _random.Next(2) == 0 ? Noise(1) : Pieces[_random.Next(Pieces.Length)], .. body[(at + 1)..]];
    }

    /// <summary>
    /// A damaged packet costs the rest of its chunk, so the sound packet behind it is lost too and
    /// one fault is noted. The second Feed proves that the buffer starts afresh.
    /// </summary>
    private void AssertDropped(byte[] packet)
    {
        Feed([.. packet, .. Sound]);
        Assert.True(_messages is [] && _codec.Faults is [_]);
        Feed(Sound);
        Assert.True(_messages is [{ Code: 1538 }]);
    }

    /// <summary>
    /// A bad record inside an intact packet costs that packet at most. It yields either a message
    /// or a fault, which makes two results together with its neighbour.
    /// </summary>
    private void AssertSurvived(byte[] body)
    {
        Feed([.. Frame(body), .. Sound]);
        Assert.True(_messages is [.., { Code: 1538 }] && _messages.Count + _codec.Faults.Count == 2);
    }

    private void Feed(ReadOnlySpan<byte> chunk)
    {
        _messages.Clear();
        _codec.Faults.Clear();
        // Counts this thread's allocations, so Decode must do its work on the calling thread.
        long before = GC.GetAllocatedBytesForCurrentThread();
        _codec.Parser.Decode(chunk, _messages);
        if (GC.GetAllocatedBytesForCurrentThread() - before is >= ProtoBufPackageParser.MAX_PKG_LEN and var taken)
        {
            Assert.Fail($"{taken} bytes were taken for {Convert.ToHexString(chunk[..Math.Min(chunk.Length, 80)])}.");
        }
    }
}
