/*
 * Pins the byte layout of ByteBuffer by writing one value of each kind, comparing the bytes and
 * reading them back in the same order, and checks that impossible counts are refused.
 */
namespace Client.Tests.Net;

public sealed class ByteBufferTests
{
    [Fact]
    public void Integers_and_counts_are_little_endian_and_floating_point_numbers_big_endian()
    {
        var written = new ByteBuffer(null);
        written.WriteString("abc");
        written.WriteFloat(1);
        written.WriteInt(1);
        written.WriteDouble(-2);
        written.WriteLong(2);
        written.WriteByte(9);
        written.WriteBytes([7]);
        // A text has a two-byte count in front (03 00), a byte array a four-byte one (01 00 00
        // 00).
        Assert.Equal(TestCodec.Hex("0300616263 3F800000 01000000 C000000000000000 0200000000000000 09 0100000007"), written.ToBytes());

        var read = new ByteBuffer(written.ToBytes());
        Assert.Equal(
            ("abc", 1f, 1, -2.0, 2L, 9),
            (read.ReadString(), read.ReadFloat(), read.ReadInt(), read.ReadDouble(), read.ReadLong(), read.ReadByte()));
        Assert.Equal([7], read.ReadBuffer());
    }

    [Fact]
    public void A_text_that_its_count_cannot_hold_and_a_count_beyond_the_data_are_refused()
    {
        var buffer = new ByteBuffer();
        // The character takes three bytes in UTF-8, so the text needs 65,538, just above the
        // 65,535 that two bytes can count.
        Assert.Throws<ArgumentException>(() => buffer.WriteString(new string('灯', 21_846)));
        Assert.Empty(buffer.ToBytes());
        // The count claims int.MaxValue bytes and one follows.
        Assert.Throws<EndOfStreamException>(new ByteBuffer(TestCodec.Hex("FF FF FF 7F 01")).ReadBytes);
    }
}
