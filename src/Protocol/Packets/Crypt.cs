using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Net.Message;

/// <summary>
/// The stream key: one for each direction, XORed over every body and then advanced by the body's length.
/// It travels in the clear, so it scrambles and does not protect.
/// </summary>
public sealed class Crypt
{
    // Switched on the main thread and read on the socket's.
    private volatile bool _enable;
    private int _sendKey;
    private int _receiveKey;

    public bool enable => _enable;

    public void enableCrypt(int key)
    {
        _sendKey = _receiveKey = key;
        _enable = true;
    }

    public void disableCrypt()
    {
        _enable = false;
        _sendKey = _receiveKey = 0;
    }

    public void encrypt(Span<byte> data) => Apply(data, ref _sendKey);

    public bool decrypt(Span<byte> data)
    {
        Apply(data, ref _receiveKey);
        return true;
    }

    private void Apply(Span<byte> data, ref int key)
    {
        if (!_enable)
        {
            return;
        }

        int word = BitConverter.IsLittleEndian ? key : BinaryPrimitives.ReverseEndianness(key);
        foreach (ref int four in MemoryMarshal.Cast<byte, int>(data))
        {
            four ^= word;
        }

        for (int i = data.Length & ~3; i < data.Length; i++)
        {
            data[i] ^= (byte)(key >> (8 * (i & 3)));
        }

        key = unchecked(key + data.Length);
    }
}
