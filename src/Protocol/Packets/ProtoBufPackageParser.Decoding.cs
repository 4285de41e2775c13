using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Net.Message;

public sealed partial class ProtoBufPackageParser
{
    // A key's lowest byte meets the first byte of a body, in which no code and no plain length sets this bit.
    private const int KeyMark = 0x80;

    private readonly DataPackage _package = new(capacity);

    /// <summary>A compressed body that claims more is refused. The default lies far beyond any message; a server allows less.</summary>
    public int LongestPlainBody { get; init; } = 16 << 20;

    /// <summary>From <see cref="OfferKey"/> until the peer has shown that it uses the key.</summary>
    public bool AwaitsFirstKeyedPacket { get; private set; }

    /// <summary>A random key under which the first packet can be told from an unkeyed one. The checksum is too short for that.</summary>
    public static int NewKey() => RandomNumberGenerator.GetInt32(int.MaxValue) | KeyMark;

    /// <summary>For the end that hands out a <see cref="NewKey"/>: what its peer has sent before switching is read as it is.</summary>
    public void OfferKey(int key)
    {
        EnableCrypt(key);
        AwaitsFirstKeyedPacket = true;
    }

    public void ClearDataPackage() => _package.Clear();

    /// <summary>Takes the next chunk of the stream and appends the messages that it completes. Faults go to the owner.</summary>
    public void Decode(ReadOnlySpan<byte> data, List<NetMessage> outList)
    {
        lock (_package.BuffLock)
        {
            var fault = Append(data) ?? ReadPackets(outList);
            if (fault is null && _package.IsReadable())
            {
                owner.OnBytesLeft(_package.ReadableBytes());
                return;
            }

            // Also after a clean end, so that a link of small packets keeps to the first page of its buffer.
            _package.Clear();
            if (fault is not null)
            {
                owner.OnDecodeFault(fault);
            }
        }
    }

    /// <summary>The record of one body; null for a code that has no type at this end.</summary>
    public object? DecodeProtobuf(int code, byte[]? data) => owner.RecordTypeOf(code) switch
    {
        null => null,
        var type when data is null or [] => Activator.CreateInstance(type),
        var type => Model.Deserialize(type, data.AsMemory()),
    };

    private Exception? Append(ReadOnlySpan<byte> data)
    {
        try
        {
            _package.Append(data);
            return null;
        }
        catch (IndexOutOfRangeException overflow)
        {
            return overflow;
        }
    }

    private InvalidDataPackageException? ReadPackets(List<NetMessage> outList)
    {
        while (_package.IsReadable(MIN_PKG_LEN))
        {
            int header = BinaryPrimitives.ReadInt32BigEndian(_package.Unread);
            int size = HeaderSize + (header & MAX_PKG_LEN);
            if (!_package.IsReadable(size))
            {
                break;
            }

            if (ReadPacket(header, _package.Take(size)[HeaderSize..], outList) is { } fault)
            {
                return new InvalidDataPackageException(fault);
            }
        }

        return null;
    }

    /// <returns>What is wrong with the packet, if the stream cannot be trusted behind it.</returns>
    private string? ReadPacket(int header, Span<byte> body, List<NetMessage> outList)
    {
        byte claimedSum = (byte)(header >>> 24);
        bool isUnkeyed = AwaitsFirstKeyedPacket && body is [< KeyMark, ..] && CheckSum(body) == claimedSum;
        if (!isUnkeyed)
        {
            AwaitsFirstKeyedPacket = false;
            _crypt.decrypt(body);
        }

        byte sum = CheckSum(body);
        if (sum != claimedSum)
        {
            return $"check sum failed! [s:{claimedSum}, c:{sum}]";
        }

        bool compressed = (header & CompressedFlag) != 0;
        ReadOnlySpan<byte> plain = compressed ? CompressedBody.Unpack(body, LongestPlainBody) : body;
        if (plain.Length < CodeSize)
        {
            return compressed ? "decompression failed" : "the body is shorter than its code";
        }

        Deliver(BinaryPrimitives.ReadInt16BigEndian(plain), plain[CodeSize..].ToArray(), outList);
        return null;
    }

    private void Deliver(short code, byte[] record, List<NetMessage> outList)
    {
        try
        {
            outList.Add(new NetMessage(code, DecodeProtobuf(code, record), record));
        }
        catch (Exception fault)
        {
            owner.OnDecodeFault(fault);
        }
    }
}
