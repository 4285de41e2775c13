using System.Buffers.Binary;
using ProtoBuf.Meta;

namespace Net.Message;

public sealed partial class ProtoBufPackageParser
{
    private readonly DataPackage _package = new(capacity);

    /// <summary>A compressed body that claims more is refused. A server sets this; a client takes whatever is valid.</summary>
    public int LongestPlainBody { get; init; } = int.MaxValue;

    /// <summary>
    /// For the end that hands out the key: its peer may have sent packets before it switched.
    /// Those are read as they are, until the first keyed packet clears this.
    /// </summary>
    public bool AwaitsFirstKeyedPacket { get; set; }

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
        var type => RuntimeTypeModel.Default.Deserialize(type, data.AsMemory()),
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
        if (!AwaitsFirstKeyedPacket || !IsUnkeyed(body, claimedSum))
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

    // One packet in 256 has the right sum both ways; then the reading with a known code wins.
    private bool IsUnkeyed(ReadOnlySpan<byte> body, byte claimedSum)
    {
        byte[] keyed = _crypt.Preview(body);
        bool readsKeyed = CheckSum(keyed) == claimedSum
            && BinaryPrimitives.TryReadInt16BigEndian(keyed, out short code)
            && owner.RecordTypeOf(code) is not null;
        return !readsKeyed && CheckSum(body) == claimedSum;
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
