/*
 * Compares the time to serialize and deserialize a fixed mix of messages with the time the package
 * codec needs to encode and decode the same mix. Records supplies the mix, Bare and Framed each
 * take it through once, and Run reports the median of their ratios. The class is also the codec's
 * owner: it resolves message codes to record types and receives decoding faults.
 */
using System.Buffers;
using message;
using Net.Message;
using ProtoBuf.Meta;
using Protocol;

namespace Bench;

/// <summary>What framing, checksum and key cost on top of the serializer, on the traffic of a busy map.</summary>
internal sealed class CodecBenchmark : IBenchmark, ICodecOwner
{
    private const int Comparisons = 5;

    public string Name => "codec";

    public IEnumerable<Figure> Run()
    {
        // Twelve messages, half of them position updates, are built once, so making them costs
        // neither side time.
        NetMessage[] mix = [.. Records().Select(record => new NetMessage(MessageCatalog.CodeOf(record.GetType()), record))];
        var codec = new ProtoBufPackageParser(this);
        codec.EnableCrypt(0x1234567);
        var scratch = new ArrayBufferWriter<byte>();
        List<NetMessage> decoded = [];

        // In turns, so that both sides meet the same load on the machine.
        double share = Enumerable.Range(0, Comparisons)
            .Select(_ => Measure.Microseconds(500, Bare) / Measure.Microseconds(500, Framed))
            .Order()
            .ElementAt(Comparisons / 2);
        // The share is bare time over framed time: 80 µs bare against 100 µs framed gives 80 %, so
        // higher means a cheaper codec.
        yield return Figure.AtLeast("encode and decode, against the serializer alone", 100 * share, 70, "%");

        void Bare()
        {
            foreach (var item in mix)
            {
                // Empties the buffer but keeps its memory. Without this, WrittenMemory would still
                // hold the earlier records in front of the current one.
                scratch.ResetWrittenCount();
                RuntimeTypeModel.Default.Serialize(scratch, item.Content);
                RuntimeTypeModel.Default.Deserialize(item.Content!.GetType(), scratch.WrittenMemory);
            }
        }

        void Framed()
        {
            // Decoded messages pile up over one pass only; otherwise the list would grow through
            // the whole measurement and its cost would count against the codec.
            decoded.Clear();
            foreach (var item in mix)
            {
                codec.Decode(codec.Encode(item), decoded);
            }
        }
    }

    public Type? RecordTypeOf(int code) => MessageCatalog.TypeOf(code);

    /// <summary>
    /// Throwing ends the benchmark, so a message that fails to decode can't pass for a fast one.
    /// </summary>
    public void OnDecodeFault(Exception fault) => throw fault;

    private static IEnumerable<object> Records()
    {
        var player = new XPlayerVisibleInfo { characterGUID = 1UL << 50, account = "", characterName = "灯河行者", level = 31, posX = 4.5f };
        player.attrInfo.AddRange(Enumerable.Range(1, 12).Select(i => new XAttributeInfo { attrType = (uint)i, attrValue = i * 9 }));
        player.equipInfo.AddRange(Enumerable.Range(1, 6).Select(item => new XItemInfo { itemGUID = (ulong)item }));
        yield return new S2C_AddPlayer { playerID = 0x10001, visibleInfo = player };

        var changed = new S2C_AttributeChanged();
        changed.attrInfo.AddRange(player.attrInfo.Take(3));
        yield return changed;

        for (int x = 1; x <= 6; x++)
        {
            yield return new S2C_SyncPos { objectID = 65540, curX = x, curY = 1, curZ = 3, curHeading = 90, toX = 9, toY = 1, toZ = 4 };
        }

        yield return new C2S_SyncMoveStop { objectID = 0x10001, curX = 9, curY = 1, curZ = 4 };
        yield return new S2C_BroadcastChat { chatInfo = new() { chatText = "Anyone for the cave tonight?", senderName = "Ann" } };
        yield return new S2C_RemoveObject { objectID = 0x10002 };
        yield return new C2S_Ping { serverTime = 1_767_268_800_000 };
    }
}
