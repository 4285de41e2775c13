/*
 * A locked first-in, first-out queue: NetProxy adds the decoded messages other than pongs,
 * NetworkManager drains them each frame, and NetProxy.Close discards what is left.
 */
using Net.Message;

namespace Client.Net;

/// <summary>Where received messages cross from the socket's thread to the main thread.</summary>
public sealed class NetMessageQueue : Singleton<NetMessageQueue>
{
    private readonly Lock _msgLock = new();
    private readonly Queue<NetMessage> _messageQueue = new();

    public int Count
    {
        get
        {
            lock (_msgLock)
            {
                return _messageQueue.Count;
            }
        }
    }

    public void EnQueue(NetMessage msg)
    {
        lock (_msgLock)
        {
            _messageQueue.Enqueue(msg);
        }
    }

    /// <summary>Test <see cref="Count"/> first.</summary>
    public NetMessage DeQueue()
    {
        lock (_msgLock)
        {
            // Throws InvalidOperationException when empty; a preceding Count test holds only while
            // nothing else dequeues or clears in between.
            return _messageQueue.Dequeue();
        }
    }

    internal void Clear()
    {
        lock (_msgLock)
        {
            _messageQueue.Clear();
        }
    }
}
