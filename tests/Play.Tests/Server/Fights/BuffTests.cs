/*
 * Tests what buffs do to health, damage and rage, and who is told of them. The tests join bots and
 * spawn monsters through FightFixture, give buffs directly or by skills and items, and move the
 * server's time on with Run or RunUntil. They then compare the records that the bots have heard
 * with figures from the content tables, so a changed table row moves the expectation with it.
 */
using message;
using Protocol;

namespace Play.Tests.Servers;

public sealed class BuffTests : FightFixture
{
    private const int Potion = 6001;
    private const int Gourd = 6002;
    private const int WallOfWaves = 3;
    private const int RisingWater = 5;
    private const int TigersBlood = 13;

    [Fact]
    public void A_bleeding_pulses_to_its_end_and_its_kill_is_the_givers()
    {
        var bot = Join(heroClass: 2);
        var (chief, frog, bleeding) = (Spawn(bot, Chief), Spawn(bot, Frog), World.Content.Row<BuffMetaData>(6));
        // Little enough for the bleeding to kill the frog while the chief lives through all of it.
        frog.Health = 2;
        World.Fights.Buffs.Give(chief, bleeding, bot.Player);
        World.Fights.Buffs.Give(frog, bleeding, bot.Player);
        Server.Run((bleeding.buffTime / 1000f) + 1);

        var pulses = bot.Take<S2C_RoleHPChange>().FindAll(pulse => pulse.targetId == chief.Id);
        // buffTime is in milliseconds and interval in seconds: 6000 and 2 would make 3 pulses.
        Assert.Equal(bleeding.buffTime / 1000f / bleeding.interval, pulses.Count);
        Assert.All(pulses, pulse => Assert.Equal(
            (false, bot.Id, bleeding.BuffEffectParam2 * bot.Player.Attributes[AttributeType.ATTACK]), (pulse.skillOrBuff, pulse.objectId, pulse.blood)));
        // The order counts: the frog loses its buff by dying, before the chief's has run out.
        Assert.Equal([frog.Id, chief.Id], bot.Take<S2C_DeleteBuff>().Select(news => news.objectID));
        Assert.Equal(bot.Id, bot.Take<S2C_CreatureDie>().Single().srcObjectID);
    }

    [Fact]
    public void A_hit_that_crosses_a_buff_on_the_wire_does_what_the_screen_showed_but_only_for_a_moment()
    {
        var bot = Join(heroClass: 3);
        var chief = Spawn(bot, Chief);
        World.Fights.Buffs.Give(bot.Player, World.Content.Row<BuffMetaData>(TigersBlood), bot.Player);
        // Made while the buff lasts, so its figure includes the buff. The same report is sent
        // twice below, after the buff has ended.
        var buffed = Report(bot.Player, chief, "3001");
        Server.RunUntil(() => bot.Player.Combat.Buffs.Count == 0);

        Cast(bot, 3001);
        bot.Tell(buffed);
        // After these five seconds the old figure is no longer believed, and the second hit counts
        // with what the hero deals without the buff.
        Server.Run(5);
        Cast(bot, 3001);
        bot.Tell(buffed);
        Server.Run(0.5f);

        float[] expected = [buffed.targetInfos[0].damage, Report(bot.Player, chief, "3001").targetInfos[0].damage];
        // Makes sure that the buff changes the damage at all, since otherwise the next comparison
        // would prove nothing.
        Assert.True(expected[0] > expected[1]);
        Assert.Equal(expected, bot.Take<S2C_RoleHPChange>().Select(hit => -hit.blood));
    }

    [Fact]
    public void Skill_buffs_and_the_blood_pool_are_told_to_their_carrier_alone()
    {
        // One onlooker is there before the buffs and one joins after them, because they learn of
        // them through different records.
        var (bot, early) = (Join(items: new() { [Gourd] = 1 }), Join("Lan"));
        (World.Content.Row<SkillMetaData>(1001).buffID, World.Content.Row<SkillMetaData>(1002).buffID) = (RisingWater, WallOfWaves);
        Cast(bot, 1001);
        Server.Run(1.2f);
        Cast(bot, 1002);
        bot.Tell(new C2S_ItemUse { itemGUID = Gourd });
        var late = Join("Bo");

        // The carrier hears of four buffs, the onlookers of 3 and 4. Buffs 5 and 1 are kept from
        // them, both as news and in the S2C_SyncBuffInfo that a newcomer gets.
        Assert.Equal([RisingWater, WallOfWaves, 4, 1], bot.Take<S2C_AddBuff>().Select(news => news.buffInfo!.buffId));
        Assert.Equal([WallOfWaves, 4], early.Take<S2C_AddBuff>().Select(news => news.buffInfo!.buffId));
        Assert.Equal([WallOfWaves, 4], late.Take<S2C_SyncBuffInfo>().Single(news => news.targetId == bot.Id).buffs.Select(buff => buff.buffId));
    }

    [Fact]
    public void The_end_of_a_skill_buff_that_fell_into_a_cut_is_told_afterwards()
    {
        var bot = Join();
        World.Content.Row<SkillMetaData>(1001).buffID = RisingWater;
        Cast(bot, 1001);
        bot.CutLink();
        // Lets the buff run out while the link is down, so the bot can learn of its end only after
        // Reconnect.
        Server.RunUntil(() => bot.Player.Combat.Buffs.Count == 0);

        bot.Reconnect();

        Assert.Equal(RisingWater, bot.Take<S2C_DeleteBuff>().Single().buffID);
    }

    [Fact]
    public void A_potion_heals_at_once_a_gourd_until_it_is_empty_and_rest_after_a_while()
    {
        var bot = Join(items: new() { [Gourd] = 1 });
        var (hero, potions) = (bot.Player, bot.Hero.FindItem(Potion)!.Count);
        // The hero has lost no health yet, and the potion is refused.
        Assert.Equal((int)ErrorId.NotNow, bot.Ask<S2C_ItemUse>(new C2S_ItemUse { itemGUID = Potion }).error!.id);
        hero.Health = 10;
        bot.Tell(new C2S_ItemUse { itemGUID = Potion });
        // The potion heals a share of the greatest health, at once and without a run of the
        // server, and one is used up.
        Assert.Equal((10 + (World.Content.Row<BuffMetaData>(2).BuffEffectParam2 * hero.MaxHealth), potions - 1), (hero.Health, bot.Hero.FindItem(Potion)!.Count));

        bot.Heard.Clear();
        bot.Tell(new C2S_ItemUse { itemGUID = Gourd });
        // The condition also does work at each check: it sets health back to 10, so that no sip is
        // cut short by full health, and renews FoughtAt, so that the healing by rest stays out of
        // the sum.
        Server.RunUntil(
            () =>
            {
                (hero.Health, hero.Combat.FoughtAt) = (10, World.Now);
                return hero.Combat.Buffs.Count == 0;
            },
            atMostSeconds: 120);
        Assert.Equal(World.Content.Row<BuffMetaData>(1).buffEffectParam1, bot.Take<S2C_RoleHPChange>().Sum(sip => sip.blood), tolerance: 1);

        // Five seconds after the last fight nothing has healed yet; after seventeen the hero is
        // whole.
        Server.Run(5);
        Assert.Equal(10, hero.Health);
        Server.Run(12);
        Assert.Equal(hero.MaxHealth, bot.Take<S2C_AttributeChanged>()[^1].attrInfo.Single().attrValue);
    }

    [Fact]
    public void Rage_fills_with_hits_calls_the_companion_and_pays_for_one_transformation()
    {
        var (bot, onlooker) = (Join(), Join("Lan"));
        var chief = Spawn(bot, Chief);
        // Strikes until the last rage told reaches its maximum. The chief is made whole before
        // each blow so that it outlives them, and the limit of 100 hits turns rage that does not
        // fill into a failure instead of an endless loop.
        for (int hits = 0; bot.Heard.OfType<S2C_AngryChanged>().Last() is var rage && rage.curAngry < rage.maxAngry; hits++)
        {
            Assert.InRange(hits, 0, 100);
            chief.Health = chief.MaxHealth;
            Strike(bot, chief);
        }

        // The companion may come once at the start and once more for each full cooldown. With 25
        // seconds gone and a CD of 10000, that allows up to 3 calls.
        Assert.InRange(bot.Take<S2C_TriggerSkill>().Count, 1, 1 + (World.Now * 1000 / World.Content.Row<SkillMetaData>(5101).CD));
        onlooker.Heard.Clear();
        Cast(bot, 5001);
        Cast(bot, 5011);
        // The onlooker has not transformed, so this cast must have no effect.
        Cast(onlooker, 5011);
        bot.Tell(Report(bot.Player, chief, "50113"));
        // The rage is spent by now. A second transformation would show as a second broadcast
        // below.
        Cast(bot, 5001);
        Server.Run(5);

        Assert.Equal(5001, onlooker.Take<S2C_BroadcastCastSkill>().Single().skillId);
        Assert.Equal(5011, onlooker.Take<S2C_RoleHPChange>().Single().skillOrBuffID);
        Assert.Equal(0, bot.Take<S2C_AngryChanged>()[^1].curAngry);
        Assert.Empty(Refusals);
    }
}
