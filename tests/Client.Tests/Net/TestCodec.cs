/*
 * Gives the network tests a parser together with the owner it calls back. The parser asks
 * RecordTypeOf for the type of a code and hands failures to OnDecodeFault, which collects them for
 * the test. Frame builds packets that the encoder would not produce.
 */
using Net.Message;
using Protocol;

namespace Client.Tests.Net;

/// <summary>A codec that knows every record of the schema and keeps its faults.</summary>
internal sealed class TestCodec : ICodecOwner
{
    public TestCodec() => Parser = new ProtoBufPackageParser(this);

    public ProtoBufPackageParser Parser { get; }

    public List<Exception> Faults { get; } = [];

    /// <summary>
    /// Spaces may group the digits as the test likes.
    /// </summary>
    public static byte[] Hex(string bytes) => Convert.FromHexString(bytes.Replace(" ", ""));

    /// <summary>A packet with the right checksum around any body.</summary>
    public static byte[] Frame(byte[] body, bool compressed = false) =>
    [
        ProtoBufPackageParser.CheckSum(body),
        (byte)((compressed ? 0x80 : 0) | (body.Length >> 16)),
        (byte)(body.Length >> 8),
        (byte)body.Length,
        .. body,
    ];

    public byte[] Encode(object record) => Parser.Encode(new NetMessage(MessageCatalog.CodeOf(record.GetType()), record));

    /// <summary>
    /// Returns what this chunk completed. Bytes of an unfinished packet wait in the parser for the
    /// next call, and Faults keeps growing until a test clears it.
    /// </summary>
    public List<NetMessage> Decode(params ReadOnlySpan<byte> chunk)
    {
        List<NetMessage> messages = [];
        Parser.Decode(chunk, messages);
        return messages;
    }

    public Type? RecordTypeOf(int code) => MessageCatalog.TypeOf(code);

    public void OnDecodeFault(Exception fault) => Faults.Add(fault);
}
