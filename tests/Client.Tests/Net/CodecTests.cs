/*
 * Fixes the packet format and the behaviour of the codec: header, compression, rolling key,
 * reassembly of split packets and recovery from faults. A packet is a checksum, three bytes of
 * flag and length, and a body that starts with a two-byte code. Most tests work on one TestCodec,
 * whose parser keeps unread bytes and key state between calls, so the order of calls within a test
 * matters. Tests that need two ends of a link create a second codec.
 */
using message;
using Net.Message;
using static Client.Tests.Net.TestCodec;

namespace Client.Tests.Net;

public sealed class CodecTests
{
    /// <summary>
    /// Length 5, code 0x061C (1564), then field 1 with the varint E8 07, which is 104 + 7 * 128 =
    /// 1000.
    /// </summary>
    private static readonly byte[] Ping = Hex("E0 00 00 05 06 1C 08 E8 07");

    private readonly TestCodec _codec = new();

    [Fact]
    public void Packets_have_the_agreed_bytes()
    {
        Assert.Equal(Hex("05 00 00 02 06 02"), _codec.Encode(new C2S_GetCharacterList()));
        Assert.Equal(Ping, _codec.Encode(new C2S_Ping { serverTime = 1000 }));
        Assert.Equal(Ping, _codec.Parser.EncodeForLua(new NetMessage(1564, new MemoryStream(Hex("08 E8 07")))));
    }

    [Fact]
    public void Only_a_body_above_65535_bytes_is_compressed_and_one_that_stays_too_long_is_refused()
    {
        Assert.Equal(Hex("00 00 FF FF"), _codec.Parser.EncodeImpl(new byte[65535])[..4]);

        byte[] packet = _codec.Parser.EncodeImpl(new byte[65536]);
        // The top bit of the second byte marks a compressed body, which opens with its plain
        // length in big-endian order, here 65,536.
        Assert.Equal(0x80, packet[1]);
        Assert.Equal(Hex("00 01 00 00"), packet[4..8]);

        // Random bytes don't shrink, so compression can't save this body.
        var noise = new byte[2_100_000];
        new Random(1).NextBytes(noise);
        var refusal = Assert.Throws<InvalidDataPackageException>(() => _codec.Parser.EncodeImpl(noise));
        Assert.Equal("invalid data length:2100000", refusal.Message);
    }

    [Fact]
    public void Each_direction_of_the_key_advances_by_its_own_bodies()
    {
        // Zero bodies expose the key itself. Its bytes are applied from the lowest, FE 02 03 04,
        // and start over. After five bytes the key has grown by 5 to 0x04030303, and after seven
        // more to 0x0403030A.
        _codec.Parser.EnableCrypt(0x040302FE);
        Assert.Equal(Hex("FE 02 03 04 FE"), _codec.Parser.EncodeImpl(new byte[5])[4..]);
        Assert.Equal(Hex("03 03 03 04 03 03 03"), _codec.Parser.EncodeImpl(new byte[7])[4..]);
        Assert.Equal(Hex("0A 03"), _codec.Parser.EncodeImpl(new byte[2])[4..]);

        // Three packets were sent, yet the receiving key still stands at its start: F8 00 XOR FE
        // 02 gives 06 02. The checksum is that of the plain body.
        Assert.Equal(1538, Assert.Single(_codec.Decode(Hex("05 00 00 02 F8 00"))).Code);
    }

    [Fact]
    public void Under_an_offered_key_the_packets_from_before_and_after_the_switch_are_never_confused()
    {
        // Often enough for packets whose checksum and code both hold with and without the key.
        var peer = new TestCodec();
        for (int i = 0; i < 500_000; i++)
        {
            int key = ProtoBufPackageParser.NewKey();
            // A new offer makes the parser accept plain packets again, although the previous round
            // ended with a keyed one.
            _codec.Parser.OfferKey(key);
            peer.Parser.EnableCrypt(key);

            Assert.True(_codec.Decode(Ping) is [{ Code: 1564 }] && _codec.Parser.AwaitsFirstKeyedPacket);
            // The body is encoded anew without its four header bytes. The first packet that fits
            // the key ends the waiting.
            Assert.True(_codec.Decode(peer.Parser.EncodeImpl(Ping.AsSpan(4))) is [{ Code: 1564 }] && !_codec.Parser.AwaitsFirstKeyedPacket);
        }
    }

    [Fact]
    public void A_packet_is_delivered_with_its_last_byte_wherever_it_is_split()
    {
        // The first two chunks may be empty but the third has at least one byte, so nothing may be
        // delivered before it.
        for (int first = 0; first < Ping.Length; first++)
        {
            for (int second = first; second < Ping.Length; second++)
            {
                Assert.Empty(_codec.Decode(Ping[..first]));
                Assert.Empty(_codec.Decode(Ping[first..second]));
                Assert.Equal(1000, Assert.IsType<C2S_Ping>(Assert.Single(_codec.Decode(Ping[second..])).Content).serverTime);
            }
        }
    }

    [Fact]
    public void An_unknown_code_comes_as_bytes_an_empty_body_as_defaults_and_a_broken_record_not_at_all()
    {
        // In the second packet field 1 claims 127 bytes that are not there. It is skipped with one
        // fault, and the packet behind it still arrives.
        var messages = _codec.Decode([.. Frame(Hex("00 07 AA")), .. Frame(Hex("06 1C 0A 7F")), .. Frame(Hex("06 18"))]);

        Assert.Equal(2, messages.Count);
        Assert.Null(messages[0].Content);
        Assert.Equal(Hex("AA"), messages[0].LuaContent);
        Assert.True(Assert.IsType<C2S_UserLogout>(messages[1].Content).exitGame);
        Assert.Single(_codec.Faults);
    }

    /// <summary>
    /// The first ping is delivered and the one behind the damage is lost with it. In the last case
    /// the checksum is right, but two bytes are too few to hold a plain length.
    /// </summary>
    [Theory]
    [InlineData("06 00 00 02 06 02", "check sum failed! [s:6, c:5]")]
    [InlineData("06 00 00 01 06", "the body is shorter than its code")]
    [InlineData("05 80 00 02 06 02", "decompression failed")]
    public void A_damaged_packet_takes_what_lies_behind_it_and_the_next_chunk_is_read_again(string damaged, string fault)
    {
        Assert.Single(_codec.Decode([.. Ping, .. Hex(damaged), .. Ping]));
        Assert.Equal(fault, Assert.Single(_codec.Faults).Message);
        Assert.Single(_codec.Decode(Ping));
    }

    [Fact]
    public void A_packet_that_outgrows_the_buffer_clears_it()
    {
        // The header announces 2,097,151 bytes. After 2,097,004 have come in 147 are free, while
        // the packet still lacks 151.
        _codec.Decode([.. Hex("00 1F FF FF"), .. new byte[2_097_000]]);
        _codec.Decode(new byte[151]);

        Assert.Equal("numBytes(151) exceeds WritableBytes(147)", Assert.Single(_codec.Faults).Message);
        Assert.Single(_codec.Decode(Ping));
    }

    [Fact]
    public void The_receive_buffer_rewinds_compacts_and_refuses_what_it_does_not_hold()
    {
        var buffer = new DataPackage(6);
        buffer.WriteBytes(Hex("01 00 02 00 00"));
        Assert.Equal(1, buffer.MarkReaderIndex().ReadInt16());
        Assert.Equal(1, buffer.ResetReaderIndex().ReadInt16());
        Assert.Equal("numBytes(4) exceeds ReadableBytes(3)", Assert.Throws<IndexOutOfRangeException>(() => buffer.ReadInt32()).Message);

        // One byte is free at the end and two have been read, so three fit only after the unread
        // bytes move to the front. The failed ReadInt32 must have consumed nothing, or the 2 below
        // would not come out.
        buffer.WriteBytes(Hex("00 09 09"));
        Assert.False(buffer.IsWritable());
        Assert.Equal(2, buffer.ReadInt32());
    }

    [Fact]
    public void Ten_thousand_keyed_messages_of_any_length_pass_both_ways_in_random_chunks()
    {
        var random = new Random(5);
        byte[] material = random.GetItems<byte>([1, 2, 3, 250], 260_000);
        TestCodec[] ends = [_codec, new()];
        // So close to int.MaxValue, the growing key overflows after the first thousand bytes.
        Array.ForEach(ends, end => end.Parser.EnableCrypt(int.MaxValue - 1000));
        for (int i = 0; i < 10_000; i++)
        {
            // The first two rounds force the empty record and one of 200,000 bytes. After that
            // about a quarter of the lengths are drawn from the whole range.
            int length = i < 2 ? i * 200_000 : random.Next(random.Next(4) == 0 ? 200_001 : 300);
            byte[] record = material.AsSpan(random.Next(60_000), length).ToArray();
            int from = random.Next(2);

            List<NetMessage> arrived = [];
            byte[] packet = ends[from].Parser.EncodeForLua(new NetMessage(7, new MemoryStream(record)));
            foreach (byte[] chunk in packet.Chunk(random.Next(1, Math.Min(packet.Length, 65535) + 1)))
            {
                ends[1 - from].Parser.Decode(chunk, arrived);
            }

            // Code 7 has no record type, so the body arrives as plain bytes.
            Assert.True(record.SequenceEqual((byte[])Assert.Single(arrived).LuaContent!));
        }

        Assert.Empty(ends.SelectMany(end => end.Faults));
    }
}
