using System.Buffers.Binary;

namespace VezuzaDadeDodido.Socket;

/// <summary>A record that begins with a command code. Its frame has six bytes of header and is padded to a multiple of eight.</summary>
public class stCmdBase : myStruct
{
    private const int HeaderSize = 6;
    private const byte CompressedFlag = 0x80;

    public ushort cmd;

    /// <summary>The length in the header of the last frame.</summary>
    public int packsize;

    public stCmdBase() => AddVariable<ushort>(nameof(cmd));

    /// <summary>The record without a frame. Like the others, null when its variable "cmd" has been removed.</summary>
    public byte[]? GetProcessData() => SetVariable(nameof(cmd), cmd) ? GetStructBytes() : null;

    public byte[]? GetSendData() => GetProcessData() is { } record ? Enframe(record, FrameSize(record) - HeaderSize, flags: 0) : null;

    public byte[]? GetRarSendData() => GetProcessData() is { } record && MsgProcess.ByteToRar(record) is var packed
        ? Enframe(packed, packed.Length - sizeof(int), CompressedFlag)
        : null;

    private static int FrameSize(byte[] body) => (HeaderSize + body.Length + 7) / 8 * 8;

    private byte[] Enframe(byte[] body, int declaredSize, byte flags)
    {
        var frame = new byte[FrameSize(body)];
        BinaryPrimitives.WriteInt32LittleEndian(frame, packsize = declaredSize);
        frame[HeaderSize - 1] = flags;
        body.CopyTo(frame, HeaderSize);
        return frame;
    }
}
