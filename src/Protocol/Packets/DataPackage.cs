using System.Buffers.Binary;

namespace Net.Message;

/// <summary>The receive buffer: one array of fixed size that is compacted in place. Numbers are read little-endian.</summary>
public sealed class DataPackage
{
    private readonly byte[] _buff;
    private int _readerIndex;
    private int _writerIndex;
    private int _markedReaderIndex;
    private int _markedWriterIndex;

    public DataPackage(int capacity)
    {
        if (capacity < 1)
        {
            throw new ArgumentException("capacity mast be greater than zero", nameof(capacity));
        }

        _buff = GC.AllocateUninitializedArray<byte>(capacity);
    }

    public int Capacity => _buff.Length;

    /// <summary>Guards the indices and the bytes. The codec holds it over a whole chunk.</summary>
    internal Lock BuffLock { get; } = new();

    /// <summary>The unread bytes in place, for the holder of <see cref="BuffLock"/>.</summary>
    internal Span<byte> Unread => _buff.AsSpan(_readerIndex.._writerIndex);

    public void Clear()
    {
        lock (BuffLock)
        {
            _readerIndex = _writerIndex = _markedReaderIndex = _markedWriterIndex = 0;
        }
    }

    public bool IsReadable(int numBytes = 1) => ReadableBytes() >= numBytes;

    public bool IsWritable(int numBytes = 1) => WritableBytes() >= numBytes;

    public int ReadableBytes() => _writerIndex - _readerIndex;

    public int WritableBytes() => Capacity - _writerIndex;

    public DataPackage MarkReaderIndex() => Copy(ref _readerIndex, ref _markedReaderIndex);

    public DataPackage MarkWriterIndex() => Copy(ref _writerIndex, ref _markedWriterIndex);

    public DataPackage ResetReaderIndex() => Copy(ref _markedReaderIndex, ref _readerIndex);

    public DataPackage ResetWriterIndex() => Copy(ref _markedWriterIndex, ref _writerIndex);

    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(ReadBytes(sizeof(short)));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(ReadBytes(sizeof(int)));

    public byte[] ReadBytes(int numBytes)
    {
        lock (BuffLock)
        {
            return Take(numBytes).ToArray();
        }
    }

    public void WriteBytes(byte[] data) => WriteBytes(data, 0, data?.Length ?? 0);

    public void WriteBytes(byte[]? data, int offset, int count)
    {
        ArgumentNullException.ThrowIfNull(data);
        lock (BuffLock)
        {
            Append(data.AsSpan(offset, count));
        }
    }

    public void CheckReadable(int numBytes)
    {
        if (!IsReadable(numBytes))
        {
            throw new IndexOutOfRangeException($"numBytes({numBytes}) exceeds ReadableBytes({ReadableBytes()})");
        }
    }

    public void CheckWritable(int numBytes)
    {
        if (IsWritable(numBytes))
        {
            return;
        }

        CalculateAndMerge();
        if (!IsWritable(numBytes))
        {
            throw new IndexOutOfRangeException($"numBytes({numBytes}) exceeds WritableBytes({WritableBytes()})");
        }
    }

    /// <summary>Moves the unread bytes to the front. The marks stay where they are.</summary>
    public void CalculateAndMerge()
    {
        lock (BuffLock)
        {
            Unread.CopyTo(_buff);
            _writerIndex -= _readerIndex;
            _readerIndex = 0;
        }
    }

    /// <summary>For the holder of <see cref="BuffLock"/>.</summary>
    internal void Append(ReadOnlySpan<byte> data)
    {
        CheckWritable(data.Length);
        data.CopyTo(_buff.AsSpan(_writerIndex));
        _writerIndex += data.Length;
    }

    /// <summary>For the holder of <see cref="BuffLock"/>: the next bytes in place, valid until the next write.</summary>
    internal Span<byte> Take(int numBytes)
    {
        CheckReadable(numBytes);
        var taken = Unread[..numBytes];
        _readerIndex += numBytes;
        return taken;
    }

    private DataPackage Copy(ref int from, ref int to)
    {
        lock (BuffLock)
        {
            to = from;
            return this;
        }
    }
}
