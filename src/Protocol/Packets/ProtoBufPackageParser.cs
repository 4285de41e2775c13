using System.Buffers;
using System.Buffers.Binary;
using ProtoBuf.Meta;

namespace Net.Message;

/// <summary>
/// Turns messages into packets and a byte stream back into messages; it does no input or output.
/// A packet is a big-endian word (checksum in bits 31-24, "compressed" in bit 23, length in bits 20-0) and a body:
/// the big-endian code and the record. One thread may encode while another decodes.
/// </summary>
/// <param name="capacity">Of the receive buffer, which must hold a whole packet and the chunk that completes it.</param>
public sealed partial class ProtoBufPackageParser(ICodecOwner owner, int capacity = ProtoBufPackageParser.MAX_PKG_LEN)
{
    public const int MAX_PKG_LEN = 0x1FFFFF;
    public const int MIN_PKG_LEN = HeaderSize + CodeSize;
    public const int COMPRESS_LEN = 0xFFFF;

    private const int HeaderSize = sizeof(int);
    private const int CodeSize = sizeof(short);
    private const int CompressedFlag = 0x800000;

    private static readonly RuntimeTypeModel Model = PatientModel();

    // Where plain bodies are put together; nothing stays in it between two calls.
    [ThreadStatic]
    private static ArrayBufferWriter<byte>? _scratch;

    private readonly Crypt _crypt = new();

    /// <summary>Each byte is added to the sum so far, rotated right by one bit.</summary>
    public static byte CheckSum(ReadOnlySpan<byte> bytes)
    {
        byte sum = 0;
        foreach (byte value in bytes)
        {
            sum = (byte)(byte.RotateRight(sum, 1) + value);
        }

        return sum;
    }

    public static short ReverseValue(short value) => BinaryPrimitives.ReverseEndianness(value);

    public static int ReverseValue(int value) => BinaryPrimitives.ReverseEndianness(value);

    public void EnableCrypt(int key) => _crypt.enableCrypt(key);

    public void DisableCrypt() => _crypt.disableCrypt();

    /// <summary>The packet of a message whose content is a record.</summary>
    public byte[] Encode(NetMessage data) => EncodeImpl(WritePlain(data.Code, data.Content));

    /// <summary>The packet of a message whose content is a memory stream of record bytes.</summary>
    public byte[] EncodeForLua(NetMessage data)
    {
        var record = data.Content as MemoryStream ?? throw new ArgumentException("The content is no memory stream.", nameof(data));
        var plain = BeginPlain(data.Code);
        plain.Write(record.ToArray());
        return EncodeImpl(plain.WrittenSpan);
    }

    /// <summary>The plain body: code and record.</summary>
    public static byte[] EncodeProtobuf(short code, object data) => WritePlain(code, data).ToArray();

    /// <summary>The packet of a plain body: compressed if long, then summed, then keyed.</summary>
    public byte[] EncodeImpl(ReadOnlySpan<byte> bytes)
    {
        bool compressed = bytes.Length > COMPRESS_LEN;
        var body = compressed ? CompressedBody.Pack(bytes) : bytes;
        if (body.Length > MAX_PKG_LEN)
        {
            throw new InvalidDataPackageException($"invalid data length:{bytes.Length}");
        }

        var packet = new byte[HeaderSize + body.Length];
        BinaryPrimitives.WriteInt32BigEndian(packet, (CheckSum(body) << 24) | (compressed ? CompressedFlag : 0) | body.Length);
        body.CopyTo(packet.AsSpan(HeaderSize));
        _crypt.encrypt(packet.AsSpan(HeaderSize));
        return packet;
    }

    // A class is compiled under one lock at its first use. Who waits for that gives up after 5 s, and on a busy machine loses a message.
    private static RuntimeTypeModel PatientModel()
    {
        RuntimeTypeModel.Default.MetadataTimeoutMilliseconds = int.MaxValue;
        return RuntimeTypeModel.Default;
    }

    private static ReadOnlySpan<byte> WritePlain(short code, object? record)
    {
        var plain = BeginPlain(code);
        if (record is not null)
        {
            Model.Serialize(plain, record);
        }

        return plain.WrittenSpan;
    }

    private static ArrayBufferWriter<byte> BeginPlain(short code)
    {
        var plain = _scratch ??= new();
        plain.ResetWrittenCount();
        BinaryPrimitives.WriteInt16BigEndian(plain.GetSpan(CodeSize), code);
        plain.Advance(CodeSize);
        return plain;
    }
}
