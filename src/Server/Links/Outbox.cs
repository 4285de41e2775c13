using System.Buffers;
using System.Net.Sockets;
using Net.Message;

namespace Server;

/// <summary>What waits to be written on one link. Packets are keyed in the order of leaving; nobody waits for the peer.</summary>
internal sealed class Outbox(Socket socket, ProtoBufPackageParser codec, TestSwitches switches) : IThreadPoolWorkItem
{
    // A client this far behind has stopped reading, and loses its link.
    private const int MostWaitingBytes = 1 << 20;

    private readonly Lock _gate = new();
    private readonly List<byte[]> _plain = [];
    private ArrayBufferWriter<byte> _waiting = new();
    private ArrayBufferWriter<byte> _leaving = new();
    private bool _isWriting;
    private bool _isHeld;

    /// <summary>Packets are collected but not written.</summary>
    public bool IsHeld
    {
        set
        {
            lock (_gate)
            {
                _isHeld = value;
            }

            Flush();
        }
    }

    public void Add(object record)
    {
        lock (_gate)
        {
            KeyPlainBodies();
            Append(codec.Encode(new NetMessage(MessageCatalog.CodeOf(record.GetType()), record)));
        }

        Flush();
    }

    /// <summary>They are keyed and written on the pool: a thousand writes would be most of a tick's work.</summary>
    public void AddBodies(ReadOnlySpan<byte[]> bodies)
    {
        lock (_gate)
        {
            if (_plain.Count == 0)
            {
                ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
            }

            _plain.AddRange(bodies);
        }
    }

    void IThreadPoolWorkItem.Execute()
    {
        lock (_gate)
        {
            KeyPlainBodies();
        }

        Flush();
    }

    private void KeyPlainBodies()
    {
        foreach (byte[] body in _plain)
        {
            Append(codec.EncodeImpl(body));
        }

        _plain.Clear();
    }

    private void Append(byte[] packet)
    {
        if (_waiting.WrittenCount > MostWaitingBytes)
        {
            socket.Dispose();
            return;
        }

        if (switches.TakeSpoiledChecksum())
        {
            packet[0] ^= 0xFF;
        }

        _waiting.Write(packet);
    }

    private void Flush()
    {
        if (TakeWaiting(isWriter: false))
        {
            _ = WriteAsync();
        }
    }

    /// <summary>Swaps the buffers. True when the caller is now, or is still, the one who writes.</summary>
    private bool TakeWaiting(bool isWriter)
    {
        lock (_gate)
        {
            if (_isWriting && !isWriter)
            {
                return false;
            }

            _isWriting = !_isHeld && _waiting.WrittenCount > 0;
            if (_isWriting)
            {
                (_leaving, _waiting) = (_waiting, _leaving);
                _waiting.ResetWrittenCount();
            }

            return _isWriting;
        }
    }

    private async Task WriteAsync()
    {
        try
        {
            do
            {
                for (var rest = _leaving.WrittenMemory; !rest.IsEmpty;)
                {
                    rest = rest[await socket.SendAsync(switches.SplitBytewise ? rest[..1] : rest).ConfigureAwait(false)..];
                }
            }
            while (TakeWaiting(isWriter: true));
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // The link's reader notices this and tells the lobby.
            socket.Dispose();
        }
    }
}
