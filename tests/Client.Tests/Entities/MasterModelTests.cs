/*
 * Feeds the local player's proxies with server messages and script notifications and checks the
 * record, the buffs and what is passed on. The constructor loads small tables, and Introduce then
 * sends the basic record, which most tests need first. Receive hands a message straight to a
 * proxy, while _client.Send plays the part of the scripts. Results are read from Master, from
 * _client.ToLua and from _client.Notifications.
 */
using Client.Combat;
using Client.Entities;
using Client.Monsters;
using Client.Players;
using Client.Resources;
using Client.World;
using LuaLayer.Buff;
using message;
using Protocol;

namespace Client.Tests.Entities;

/// <summary>The local player's record and buffs, fed by messages, with no scene and no body.</summary>
public sealed class MasterModelTests : IDisposable
{
    private const int Own = 0x10007;
    /// <summary>
    /// Must equal xueChiBuffId in the global parameters below and have a row in the BUFF table.
    /// </summary>
    private const int BloodPool = 1;

    private readonly TestClient _client = new TestClient().WithTimers().With(
        typeof(MasterProxy), typeof(EntityProxy), typeof(MapProxy), typeof(SkillProxy), typeof(WuHunProxy), typeof(BuffProxy), typeof(PlayerProxy),
        typeof(MasterCommand), typeof(BuffCommand), typeof(MySceneManager));

    public MasterModelTests()
    {
        var tables = MetaDataManager.Instance;
        // The tests read the cs values as the real attributes and the yd values as those of the
        // tutorial. There, entries 11 and 12 give an AngryValue of 40 / 50 = 0.8; the real set has
        // no entry 11 and gives 0.
        tables.ParseMetaData(MetaDataConst.ROLE, """
            {"1":{"ID":1,"att":[1000],"skill":[],"csAttribute":{"1":100,"2":10,"12":50},"czAttribute":{},"ydAttribute":{"1":9000,"11":40,"12":50},"ydTreasure":[3001]}}
            """);
        tables.ParseMetaData(MetaDataConst.SKILL, """{"1000":{}}""");
        tables.ParseMetaData(MetaDataConst.ITEM, """{"1101":{"equipType":14}}""");
        tables.ParseMetaData(MetaDataConst.COPY, """{"1":{"ID":1,"mapType":1}}""");
        tables.ParseMetaData(MetaDataConst.WAVE, """{"1#1":{"CopyID":1,"ID":1}}""");
        tables.ParseMetaData(MetaDataConst.BUFF, """{"1":{"ID":1},"7":{"ID":7,"isShow":1},"8":{"ID":8},"9":{"ID":9,"isShow":1,"buffEffectType":51}}""");
        tables.ParseMetaData(MetaDataConst.GLOBAL_PARAM, """{"__global":{"xueChiBuffId":1}}""");
    }

    private static MasterProxy Master => ProxyUtil.MasterProxy!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void What_comes_before_the_record_is_folded_into_it_and_a_later_record_brings_nothing_old_back()
    {
        // Both messages come before there is a record. The later one replaces the earlier, so
        // DEFENCE 99 is lost and reads 0, while ATTACK 77 wins over the 10 of the role's row.
        Receive(Master, new S2C_AttributeChanged { attrInfo = { Pair(AttributeType.DEFENCE, 99) } });
        Receive(Master, new S2C_AttributeChanged { attrInfo = { Pair(AttributeType.ATTACK, 77) } });
        _client.Send("Master", "SyncMasterEquipInfo", "1101");
        _client.Send("Master", "InitMasterWing", "5001");
        _client.Send("Master", "UpdateMasterMarriageInfo", "42|Lan");
        Assert.False(EntityUtil.IsMaster(Own));

        Introduce();
        Assert.Equal((77, 0, 100), (Value(AttributeType.ATTACK), Value(AttributeType.DEFENCE), Master.BasicInfo!.CurHP));
        Assert.Equal((1101, 5001, "Lan"), (Master.EquipInfo!.ItemIn(EquipType.WEAPON), Master.BasicInfo.WingMetaID, Master.BasicInfo.SpouseName));

        // Wing and marriage are cleared after the early values were used. A second record must not
        // apply 5001 and Lan again, while ATTACK keeps its 77.
        _client.Send("Master", "UpdateMasterWing", "0");
        _client.Send("Master", "UpdateMasterMarriageInfo", "0|");
        Introduce();
        Assert.Equal((77, 0, 0), (Value(AttributeType.ATTACK), Master.BasicInfo.WingMetaID, Master.BasicInfo.SpouseGUID));
    }

    [Fact]
    public void The_real_attributes_come_back_after_the_tutorial_however_often_its_character_was_made()
    {
        Introduce();
        Master.SetGuideMasterData(true);
        // Called twice on purpose: if the second call saved the current values as the real ones,
        // the tutorial's 9000 would come back below instead of 100.
        Master.SetGuideMasterData(true);
        Assert.Equal((9000, 3001, 0.8f), (Master.BasicInfo!.CurHP, Master.EquipInfo!.ItemIn(EquipType.WU_HUN), ProxyUtil.SkillProxy!.AngryValue));

        Master.SetGuideMasterData(false);
        Assert.Equal((100, null, 0), (Value(AttributeType.MAX_HP), Master.EquipInfo.ItemIn(EquipType.WU_HUN), ProxyUtil.SkillProxy.AngryValue));
    }

    /// <summary>
    /// Fields are split at the bar and counted from 0, so Field 1 of "1|x|" is the x. NaN is
    /// refused although a float can hold it, and a wing sent as a number instead of text counts as
    /// an empty string.
    /// </summary>
    [Theory]
    [InlineData("UpdateMasterPkState", "1|x|", "Field 1 is not a number")]
    [InlineData("UpdateMasterPkState", "1", "args.Length != 3")]
    [InlineData("StartTrackTarget", "1|0|NaN|0|0", "Field 2 is not a number")]
    [InlineData("SyncMasterEquipInfo", "1|2", "'args.Length' is less than 1.")]
    [InlineData("UpdateMasterWing", 5001d, "'str' is null or empty.")]
    [InlineData("UpdateMasterPkValue", "many", "UpdateMasterPkValue failed. invalid param:many")]
    public void A_faulty_body_from_the_scripts_is_logged_and_changes_nothing(string type, object body, string error)
    {
        Introduce();
        // A tuple of values taken before the faulty message, so the comparison sees a change to
        // any of the three.
        var before = (Master.BasicInfo!.PkState, Master.BasicInfo.PkValue, Master.BasicInfo.WingMetaID);
        _client.Send("Master", type, body);

        _client.AssertLogged(error);
        Assert.Equal(before, (Master.BasicInfo.PkState, Master.BasicInfo.PkValue, Master.BasicInfo.WingMetaID));
    }

    [Fact]
    public void Scripts_hear_of_shown_buffs_only_and_the_skills_of_those_that_change_them()
    {
        Introduce();
        Receive(ProxyUtil.BuffProxy!, new S2C_AddBuff { objectID = Own, buffInfo = new() { buffId = 7, endTime = 123 } });
        Receive(ProxyUtil.BuffProxy!, new S2C_BuffChanged { objectID = Own, oldBuffId = 7, buffInfo = new() { buffId = 8 } });
        // Buff 7 is shown, so its coming and going are both told. Buff 8, which replaces it, has
        // no isShow and is not announced.
        Assert.Equal([new("Buff", $"{Own}|7|123", "AddBuff"), new Sent("Buff", $"{Own}|7", "DeleteBuff")], _client.ToLua);

        // A sync replaces the whole set: 8 is not in it and goes, 9 stays alone.
        Receive(ProxyUtil.BuffProxy!, new S2C_SyncBuffInfo { targetId = Own, buffs = { new() { buffId = 9 } } });
        Assert.Equal([false, false, true], [.. Enumerable.Range(7, 3).Select(Master.BasicInfo!.ContainsBuff)]);
        // Buff 9 alone has a buffEffectType, and its kind is one that concerns skills, so a single
        // notification goes to them.
        Assert.Equal([new Sent("Skill", 9, "AddSkillEffectBuff")], _client.Notifications.Where(sent => sent.Name == "Skill"));
    }

    [Fact]
    public void The_blood_pool_shows_its_effect_when_it_sinks_and_not_when_it_is_filled()
    {
        Introduce();
        // The first 500 has no earlier level to sink from, 300 is a fall and the second 500 a
        // rise. The scripts get all three levels, but the effect is spawned once.
        foreach (float left in (float[])[500, 300, 500])
        {
            Receive(ProxyUtil.BuffProxy!, new S2C_BuffChanged { objectID = Own, buffInfo = new() { buffId = BloodPool, currAttributes = { Pair(0, left) } } });
        }

        Assert.Equal([500f, 300f, 500f], _client.ToLua.Select(sent => sent.Body));
        Assert.Equal(["SpawnBuffEffect"], _client.Notifications.Where(sent => sent.Name == "Buff").Select(sent => sent.Type));
    }

    /// <summary>
    /// The kind has to be found among other bits. The monster's id carries further high bits, and
    /// 0x14008 contains the 0x4000 of the npc's id but is still a player because of 0x10000.
    /// </summary>
    [Theory]
    [InlineData(0x4001, "Npc", "DespawnNpc")]
    [InlineData(0x7C0000 | 0x8005, "Monster", "RemoveMonsterInNetMode")]
    [InlineData(0x10008, "Player", "RemovePlayer")]
    [InlineData(0x14008, "Player", "RemovePlayer")]
    public void A_removal_goes_to_the_command_of_the_kind_in_the_id(int objID, string name, string type)
    {
        Introduce();
        Receive(ProxyUtil.EntityProxy!, new S2C_RemoveObject { objectID = (uint)objID });
        // The last notification is taken because those sent during Introduce are still in the
        // list.
        Assert.Equal(new Sent(name, objID, type), _client.Notifications[^1]);
    }

    private static XAttributeInfo Pair(AttributeType type, float value) => new() { attrType = (uint)type, attrValue = value };

    private static float Value(AttributeType type) => Master.AttributeInfo!.GetAttributeFinalValueByType(type);

    /// <summary>
    /// Looks up the code by the message's type and calls the proxy's own handler, so no connection
    /// is needed.
    /// </summary>
    private static void Receive(BaseProxy proxy, object message) => proxy.HandleMessage(MessageCatalog.CodeOf(message.GetType()), message);

    /// <summary>
    /// The characterType of 1 selects the role row loaded above. What the scripts were told
    /// meanwhile is cleared, so tests can compare ToLua as a whole; Notifications is kept, and
    /// tests filter it or take its last entry.
    /// </summary>
    private void Introduce()
    {
        Receive(Master, new S2C_CharacterBasicInfo { basicInfo = new() { objectID = Own, characterType = 1, level = 1, mapID = 1 << 16 | 1 } });
        _client.ToLua.Clear();
    }
}
