/*
 * Checks the records of an entity directly: attributes with their modifiers, buffs in order, and
 * skills with cooldowns, health conditions and follow-ups. Tests that depend on table rows load
 * them first through MetaDataManager. Time passes through the host of _client, which also collects
 * the log lines and notifications that some tests compare.
 */
using System.Globalization;
using Client.Entities;
using Client.Resources;
using LuaLayer.Attribute;
using LuaLayer.Buff;

namespace Client.Tests.Entities;

public sealed class RecordTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers();

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Temporary_modifiers_lie_on_top_survive_a_new_base_and_are_not_cloned()
    {
        var set = new EntityAttributeInfo(1);
        // The lasting value is (100 + 20) * 1.1 = 132, and the temporary part lies on top: 132 *
        // 1.5 + 5 = 203. The clone shows 132, without the temporary part.
        set.InitAttribute(AttributeType.ATTACK, 100, 0.1f, 20);
        set.AddTemporaryModifyValueByType(AttributeType.ATTACK, 5, 0.5f);
        Assert.Equal(("2-203|", EntityAttributeState.Add), (set.ToString(), set.GetAttributeStateByType(AttributeType.ATTACK)));
        Assert.Equal("2-132|", set.Clone().ToString());

        // The new base drops the old 0.1 and 20 but keeps the temporary part: 10 * 1.5 + 5 = 20.
        // The reset then leaves the bare 10.
        set.InitAttribute(AttributeType.ATTACK, 10);
        Assert.Equal("2-20|", set.ToString());
        set.ResetAllAttribute();
        Assert.Equal(("2-10|", EntityAttributeState.Revert), (set.ToString(), set.GetAttributeStateByType(AttributeType.ATTACK)));
    }

    [Fact]
    public void Scripts_get_the_attributes_in_the_order_of_their_coming_with_seven_digits_and_a_point_in_any_culture()
    {
        var set = new EntityAttributeInfo(1);
        // MAX_HP is number 1 and CUR_HP number 0, so output sorted by number would be noticed.
        set.InitAttribute(AttributeType.MAX_HP, 250.5f);
        set.InitAttribute(AttributeType.CUR_HP, 1 / 3f);
        var usual = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        string text = set.ToString();
        // Put back before the assertion, so that a failure does not leave the comma to later code.
        CultureInfo.CurrentCulture = usual;

        Assert.Equal("1-250.5|0-0.3333333|", text);
    }

    [Fact]
    public void A_buff_without_a_row_hides_only_those_that_came_after_it()
    {
        MetaDataManager.Instance.ParseMetaData(MetaDataConst.BUFF, """{"8":{"buffEffectType":3},"9":{"buffEffectType":11},"10":{"buffEffectType":2}}""");
        var record = new EntityBasicInfo();
        Array.ForEach([8, 9, 7], id => record.AddBuff(new BuffInfo { BuffID = id }));

        // The newcomer must not take the freed first place.
        record.RemoveBuff(8);
        // The order is now 9, 7, 10. The search finds the effect of 9 but ends at 7, which has no
        // row, so 10 behind it stays hidden.
        record.AddBuff(new BuffInfo { BuffID = 10 });

        Assert.True(record.ContainsBuffEffectType(BuffEffectType.DING_SHEN));
        Assert.False(record.ContainsBuffEffectType(BuffEffectType.GIDDINESS));
        _client.AssertLogged("Invalid buffID: 7");
    }

    [Fact]
    public void Cooldowns_share_one_timer_that_runs_only_while_it_is_needed()
    {
        // CD is in milliseconds: after 1.3 seconds the 1500 still runs and the 500 is over. A CD
        // of 0 makes no entry at all.
        MetaDataManager.Instance.ParseMetaData(MetaDataConst.SKILL, """{"1":{"CD":1500},"2":{"CD":500},"3":{"CD":0}}""");
        var skills = new EntitySkillInfo();
        Array.ForEach([1, 2, 3], skills.AddSkillCD);
        _client.Host.Run(1.3f);
        Assert.Equal([true, false, false], [skills.IsSkillInCD(1), skills.IsSkillInCD(2), skills.ContainSkillCD(3)]);

        // Starts the full 1.5 seconds again, so the skill is still cooling down 1.3 seconds later
        // and free after 1.7.
        skills.AddSkillCD(1);
        _client.Host.Run(1.3f);
        Assert.True(skills.IsSkillInCD(1));
        _client.Host.Run(0.4f);
        Assert.False(skills.IsSkillInCD(1));
        // One timer was added and one removed over all these cooldowns, the restarted one
        // included.
        Assert.Equal(["AddTimer", "RemoveTimer"], _client.Notifications.Select(sent => sent.Type));
    }

    /// <summary>
    /// Sorted from the highest health down, the skills are 11, 12, 13, 14. Using 12 removes 11 and
    /// 12. Using 14, whose health is 0, or the unknown 99 removes nothing.
    /// </summary>
    [Theory]
    [InlineData(12, new[] { 13, 14 })]
    [InlineData(14, new[] { 11, 12, 13, 14 })]
    [InlineData(99, new[] { 11, 12, 13, 14 })]
    public void A_used_condition_skill_takes_those_of_higher_health_with_it(int used, int[] left)
    {
        var skills = new EntitySkillInfo();
        skills.InitConditionSkills(new() { [20] = 13, [90] = 11, [0] = 14, [50] = 12 }, monsterMetaID: 1);
        skills.CheckAndRemoveConditionSkill(used);
        Assert.Equal(left, skills.ConditionSkills.Select(entry => entry.SkillID));
    }

    [Fact]
    public void A_faulty_after_skill_is_reported_and_the_others_are_kept()
    {
        var skills = new EntitySkillInfo();
        // The list is read in threes of state, time and rate. "soon" is no time and "Rest" lacks
        // its other two parts, so Side alone remains.
        skills.InitAfterSkills(["Back", "soon", "1", "Side", "1.5", "0.25", "Rest"], monsterMetaID: 7);

        Assert.Equal(("Side", 1.5f, 0.25f), skills.AfterSkills.Select(after => (after.State, after.StateTime, after.Rate)).Single());
        _client.AssertLogged("Invalid afterSkill");
    }
}
