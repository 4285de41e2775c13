using System.Buffers.Binary;
using System.Text;

namespace LuaLayer;

/// <summary>
/// The bytes that pass between the compiled layer and the scripts; one is either for writing or for reading.
/// Integers and counts are little-endian, floating-point numbers big-endian.
/// </summary>
[Exported]
public sealed class ByteBuffer
{
    private readonly MemoryStream _stream;
    private BinaryWriter? _writer;
    private BinaryReader? _reader;

    public ByteBuffer() : this(null)
    {
    }

    /// <summary>For reading <paramref name="data"/>; with null, for writing.</summary>
    public ByteBuffer(byte[]? data)
    {
        _stream = data is null ? new MemoryStream() : new MemoryStream(data);
        _writer = data is null ? new BinaryWriter(_stream) : null;
        _reader = data is null ? null : new BinaryReader(_stream);
    }

    private BinaryWriter Writer => _writer ?? throw new InvalidOperationException("The buffer is not open for writing.");

    private BinaryReader Reader => _reader ?? throw new InvalidOperationException("The buffer is not open for reading.");

    public void WriteByte(byte value) => Writer.Write(value);

    public void WriteShort(ushort value) => Writer.Write(value);

    public void WriteInt(int value) => Writer.Write(value);

    public void WriteLong(long value) => Writer.Write(value);

    public void WriteFloat(float value) => WriteInt(BinaryPrimitives.ReverseEndianness(BitConverter.SingleToInt32Bits(value)));

    public void WriteDouble(double value) => WriteLong(BinaryPrimitives.ReverseEndianness(BitConverter.DoubleToInt64Bits(value)));

    /// <summary>A 16-bit count, then UTF-8.</summary>
    public void WriteString(string value)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(value);
        if (bytes.Length > ushort.MaxValue)
        {
            throw new ArgumentException($"A text of {bytes.Length} bytes does not fit a 16-bit count.", nameof(value));
        }

        WriteShort((ushort)bytes.Length);
        Writer.Write(bytes);
    }

    /// <summary>A 32-bit count, then the bytes.</summary>
    public void WriteBytes(byte[] value)
    {
        WriteInt(value.Length);
        Writer.Write(value);
    }

    /// <summary>To a script, a byte array is a string.</summary>
    public void WriteBuffer(byte[] value) => WriteBytes(value);

    public byte ReadByte() => Reader.ReadByte();

    public ushort ReadShort() => Reader.ReadUInt16();

    public int ReadInt() => Reader.ReadInt32();

    public long ReadLong() => Reader.ReadInt64();

    public float ReadFloat() => BinaryPrimitives.ReadSingleBigEndian(Read(sizeof(float)));

    public double ReadDouble() => BinaryPrimitives.ReadDoubleBigEndian(Read(sizeof(double)));

    public string ReadString() => Encoding.UTF8.GetString(Read(ReadShort()));

    public byte[] ReadBytes() => Read(ReadInt());

    public byte[] ReadBuffer() => ReadBytes();

    /// <summary>A copy of everything written.</summary>
    public byte[] ToBytes() => _stream.ToArray();

    public void Flush() => _writer?.Flush();

    public void Close()
    {
        _stream.Dispose();
        _writer = null;
        _reader = null;
    }

    private byte[] Read(int count) =>
        count >= 0 && count <= Reader.BaseStream.Length - _stream.Position ? Reader.ReadBytes(count) : throw new EndOfStreamException();
}
