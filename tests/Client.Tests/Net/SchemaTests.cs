/*
 * Guards the contract with the server: the bytes of records, the numbering of message codes and
 * the errors of the schema reader. The examples are data for one test that writes each record,
 * compares the bytes and reads them back. The code tests run over the whole catalog, so a new
 * message is checked without a new test. SchemaReader gets small faulty texts and must name file
 * and line.
 */
using message;
using Message;
using Protocol;

namespace Client.Tests.Net;

public sealed class SchemaTests
{
    /// <summary>
    /// The number 5 as a fixed 64-bit field, lowest byte first.
    /// </summary>
    private const string Five = "05 00 00 00 00 00 00 00";
    private const string Ones = "FF FF FF FF FF FF FF FF";

    /// <summary>
    /// Three rules show here. An optional field that was not set is left out, but one set to its
    /// default is written, as with dogzExp = 0, which gives 10 00. A required field is written even
    /// if untouched, so a new C2S_FollowTeam gives 08 00. Repeated numbers are not packed: each
    /// item repeats its key, as in 10 01 10 02 10 03. A negative varint takes ten bytes.
    /// </summary>
    private static readonly (object Record, string Bytes)[] Examples =
    [
        (new XErrorInfo(), ""),
        (new XErrorInfo { id = 5, errParams = { "abc" } }, "08 05 12 03 61 62 63"),
        (new XAttributeInfo(), "08 00 15 00 00 00 00"),
        (new XAttributeInfo { attrType = 3, attrValue = 1.5f }, "08 03 15 00 00 C0 3F"),
        (new XFactionDogzInfo(), ""),
        (new XFactionDogzInfo { dogzExp = 0 }, "10 00"),
        (new XCharacterInfo { characterGUID = 5 }, $"09 {Five}"),
        (new XCharacterInfo { characterGUID = 5, level = 0 }, $"09 {Five} 30 00"),
        (new XNumPair(), ""),
        (new XNumPair { key = 1.5 }, "09 00 00 00 00 00 00 F8 3F"),
        (new XWorshipRecord { worship = false }, "18 00"),
        (new XWrapInt64 { guid1 = ulong.MaxValue, guid2 = -1, guid3 = -1 }, $"09 {Ones} 10 FF {Ones} 01 19 {Ones}"),
        (new C2S_ArrayInt64 { guids1 = { 5, 5 }, guids2 = { 1, 2, 3 }, guids3 = { 5 } },
            $"09 {Five} 09 {Five} 10 01 10 02 10 03 19 {Five}"),
        (new C2S_SendMirrorBatttleResult(), "08 00"),
        (new C2S_FactionCreate(), ""),
        (new C2S_FactionCreate { type = 2 }, "08 02"),
        (new C2S_FactionDonate { type = 0 }, "08 00"),
        (new C2S_FactionApply { factionGuid = 5, cancel = true }, $"09 {Five} 18 01"),
        (new C2S_WorshipSquareDancer(), ""),
        (new C2S_WorshipSquareDancer { worship = false }, "08 00"),
        (new C2S_WorshipSquareDancer { multiNum = 10 }, "10 0A"),
        (new S2C_FactionExpRank { members = { new() } }, "12 00"),
        (new C2S_HandleInviteJoinTeam { inviterGuid = 5, result = true }, $"11 {Five} 18 01"),
        (new C2S_HandleApplyJoinTeam { applyGuid = 5, result = true }, $"09 {Five} 10 01"),
        (new C2S_FollowTeam(), "08 00"),
        (new C2S_AutoJoinTeam(), "08 00"),
        (new C2S_CreateTeam { copyId = 1001, minLv = 10, maxLv = 60 }, "08 E9 07 10 0A 18 3C"),
        (new C2S_TeamReadyEnterCopy(), "10 00"),
        (new S2C_TeamerHpChanged { teamerId = 5, maxHp = 100, curHp = 50 }, $"09 {Five} 15 00 00 C8 42 1D 00 00 48 42"),
        (new S2C_MailInfoList { end = false }, "18 00"),
        (new C2S_SendMail { receiverGuid = 5 }, $"11 {Five}"),
        (new C2S_SendMail { receiverGuid = 5, byGuid = false }, $"08 00 11 {Five}"),
        (new C2S_MarriageProposal { suitorGuid = 5 }, $"09 {Five}"),
        (new C2S_MarriageProposal { suitorGuid = 5, result = false }, $"09 {Five} 10 00"),
        (new C2S_Chat { chatText = "" }, "08 00 12 00"),
        (new XMonsterInfo { level = 0 }, "08 00 18 00"),
        (new XPetInfo { petGUID = 5 }, $"09 {Five}"),
        (new XPetInfo { petGUID = 5, petTrainPos = 0 }, $"09 {Five} 40 00"),
        (new XPetInfo { petGUID = 5, petTrainPos = -2 }, $"09 {Five} 40 FE {Ones} 01"),
    ];

    /// <summary>
    /// The bytes are compared before reading back, because a mistake made alike in writing and
    /// reading would survive a mere round trip.
    /// </summary>
    [Fact]
    public void Records_are_written_and_read_as_peers_expect() => Assert.All(Examples, example =>
    {
        byte[] bytes = TestCodec.Hex(example.Bytes);
        Assert.Equal(bytes, NetworkManager.SetMessage(example.Record));
        Assert.Equivalent(example.Record, ProtoBuf.Serializer.Deserialize(example.Record.GetType(), new MemoryStream(bytes)));
    });

    [Fact]
    public void An_unknown_field_is_written_back_behind_the_known_ones()
    {
        // Field 1 is not known to this record, whose members are field 2. Its three bytes must
        // outlive the change to members and come last.
        var rank = NetworkManager.GetMessage<S2C_FactionExpRank>(TestCodec.Hex("0A 01 07"));
        Assert.Empty(rank.members);

        rank.members.Add(new());
        Assert.Equal(TestCodec.Hex("12 00 0A 01 07"), NetworkManager.SetMessage(rank));
    }

    [Fact]
    public void Codes_are_dense_within_their_groups_and_all_but_one_have_a_record()
    {
        var codes = MessageCatalog.Schema.Codes;
        // The key of a group is its first code, so the sorted codes of a group must run from that
        // key without a gap. A new code therefore has to continue its group.
        Assert.All(codes.Values.Order().GroupBy(MessageUtils.getGroup), group =>
            Assert.Equal(Enumerable.Range(group.Key, group.Count()), group.Select(code => (int)code)));
        // Lists each code whose record is missing or has another name. Adding a code without its
        // record breaks this line.
        Assert.Equal(["C2S_UseSkill"], codes.Where(code => MessageCatalog.TypeOf(code.Value)?.Name != code.Key).Select(code => code.Key));
        Assert.Equal(MessageGroup.MSG_SKILL, MessageUtils.getGroup(MessageCode.C2S_UseSkill));
        Assert.Equal(MessageGroup.MSG_MARRIAGE, MessageUtils.getGroup(MessageCode.S2C_SyncMarrage));
    }

    [Theory]
    [InlineData("message A {} // 7\nmessage B {} // 7", "a.proto(2): error SCHEMA: code 7 is used twice")]
    [InlineData("message A {\n  optional XNone x = 1;\n}", "a.proto(2): error SCHEMA: there is no type XNone")]
    [InlineData("message A {\n  optional bool x = 1;\n  optional bool y = 1;\n}", "a.proto(3): error SCHEMA: tag 1 is used twice")]
    [InlineData("enum A {", "a.proto(1): error SCHEMA: cannot read \"enum A {\"")]
    public void A_faulty_schema_is_refused_with_its_place(string text, string error) =>
        Assert.Equal(error, Assert.Throws<FormatException>(() => SchemaReader.Read([("a.proto", text)])).Message);
}
