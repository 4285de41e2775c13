/*
 * Tests how far the server believes what a client reports about casts, hits, damage and movement.
 * Most tests send a cast, then a Report that is honest or altered in one point, let the server's
 * time run, and look at health, at the records heard or at the noted refusals. Time is part of the
 * rules: casts grow old, blows have their moment, and a stun or a bond binds a client only after
 * it must have heard of it. The last tests weigh whole fights and long rows of dice rolls, where a
 * single claim proves nothing.
 */
using message;
using Server;

namespace Play.Tests.Servers;

public sealed class CheatingTests : FightFixture
{
    private const int Bound = 10;

    [Theory]
    [InlineData("honest")]
    [InlineData("no cast")]
    [InlineData("old cast")]
    [InlineData("another's id")]
    [InlineData("a monster's id")]
    [InlineData("another class's skill")]
    [InlineData("a skill above its level")]
    [InlineData("a form's blow untransformed")]
    [InlineData("a transformation without rage")]
    [InlineData("an uncalled companion")]
    [InlineData("a great skill's row under a combo's cast")]
    [InlineData("out of reach")]
    [InlineData("too wide a spread")]
    [InlineData("no number as spread")]
    [InlineData("no number as place")]
    [InlineData("while dead")]
    public void Only_an_honest_hit_takes_health(string cheat)
    {
        // Each case differs from the honest one in a single point, so that the name of a failing
        // case tells which check let it through.
        var (bot, bystander) = (Join(level: 4), Join("Lan"));
        var frog = Spawn(bot, Frog, metres: cheat == "out of reach" ? 16 : 2);
        // Chooses the skill that is cast and the damage row that is reported. Most cases keep the
        // honest pair and are altered after the report is built.
        var (cast, damageId) = cheat switch
        {
            "no cast" => (0, "1001"),
            "another class's skill" => (3010, "3011"),
            "a skill above its level" => (1040, "1041"),
            "a form's blow untransformed" => (5011, "50111"),
            "a transformation without rage" => (5001, "50111"),
            "an uncalled companion" => (5101, "5101"),
            "a great skill's row under a combo's cast" => (1001, "1031"),
            _ => (1001, "1001"),
        };
        Cast(bot, cast, frog);
        // Gives the bystander a real cast too, so a report under the bystander's id cannot fail
        // merely for want of a cast.
        Cast(bystander, 1001, frog);
        var report = Report(bot.Player, frog, damageId);
        var claim = report.targetInfos[0];
        switch (cheat)
        {
            case "old cast": Server.Run(7); break;
            case "another's id": report.attackerId = bystander.Id; break;
            case "a monster's id": report.attackerId = Spawn(bot, Fox).Id; break;
            // Report takes the skill from the damage row. Here it is overwritten with the skill
            // that was really cast, so that the mismatch lies in the row alone.
            case "a great skill's row under a combo's cast": report.skillId = 1001; break;
            // Claims that the frog stood where the bot stands, which would hide the 16 metres
            // between them.
            case "out of reach": (claim.backToX, claim.backToY, claim.backToZ, _) = bot.Player.Pose; break;
            case "too wide a spread": claim.attackFixed = 0.5f; break;
            case "no number as spread": claim.attackFixed = float.NaN; break;
            case "no number as place": claim.backToX = float.NaN; break;
            case "while dead": World.Fights.Wounds.Kill(bot.Player, null); break;
        }

        bot.Tell(report);
        Server.Run(0.5f);

        Assert.Equal(cheat == "honest" ? claim.damage : 0, frog.MaxHealth - frog.Health, tolerance: 0.01f);
        Assert.Equal(cheat == "honest", bystander.Take<S2C_RoleHPChange>().Count > 0);
    }

    [Theory]
    [InlineData(1e9f)]
    [InlineData(float.NaN)]
    [InlineData(-500)]
    public void Invented_damage_counts_as_what_the_dice_give(float invented)
    {
        var bot = Join();
        var chief = Spawn(bot, Chief);
        var report = Report(bot.Player, chief, "1001");
        float honest = report.targetInfos[0].damage;
        // The rest of the report stays honest. The server must put its own figure in place of the
        // huge, the undefined and the negative one, and the hit still counts.
        report.targetInfos[0].damage = invented;

        Cast(bot, 1001);
        bot.Tell(report);
        Server.Run(0.5f);

        Assert.Equal(honest, chief.MaxHealth - chief.Health, tolerance: 0.01f);
    }

    [Fact]
    public void A_cast_counts_that_has_overtaken_the_arrival()
    {
        var bot = Join(copy: 1);
        // Keeps the bot from reporting its arrival by itself, so that the cast can be sent before
        // C2S_EnterScene.
        bot.Loads = false;
        World.Travel.Transfer(bot.Player, World.Rooms.Public(World.Content.Row<CopyMetaData>(Valley)));
        Cast(bot, 1001);
        bot.Tell(new C2S_EnterScene());
        var chief = Spawn(bot, Chief, metres: -2);
        bot.Tell(Report(bot.Player, chief, "1001"));
        Server.Run(0.5f);

        Assert.True(chief.Health < chief.MaxHealth);
    }

    [Theory]
    [InlineData(8, true)]
    [InlineData(15, false)]
    public void What_is_cast_in_a_stun_or_silence_counts_after_it_once_the_client_must_have_heard_of_it(int buff, bool isCombo)
    {
        var bot = Join();
        var skills = SkillsOf(bot.Hero.Class);
        // The first skill is used straight after the buff, the other one later. A combo move is
        // taken from row 1001, which fits the class 1 that Join gives by default.
        var (early, late, blow) = (skills[0], isCombo ? 1001 : skills[1].Id, isCombo ? "1001" : skills[1].Blows[0].Row);
        var chief = Spawn(bot, Chief);
        World.Fights.Buffs.Give(bot.Player, World.Content.Row<BuffMetaData>(buff), chief);
        Cast(bot, early.Id);
        bot.Tell(Report(bot.Player, chief, early.Blows[0].Row));
        // The client may not have known of the buff when it cast this, so the hit counts although
        // the buff is on.
        Server.Run(1.4f);
        Assert.Equal(early.Id, bot.Take<S2C_RoleHPChange>().Single().skillOrBuffID);

        // By now, 1.4 seconds later, the client must know. The hit is held back: nothing is heard
        // until the buff is gone, and then it counts.
        Cast(bot, late);
        bot.Tell(Report(bot.Player, chief, blow));
        Server.RunUntil(() => !bot.Player.Combat.Buffs.Exists(carried => carried.Row.ID == buff));
        Assert.Empty(bot.Take<S2C_RoleHPChange>());
        Server.Run(1.5f);
        Assert.Equal(late, bot.Take<S2C_RoleHPChange>().Single().skillOrBuffID);
    }

    [Fact]
    public void A_new_link_frees_nobody()
    {
        var bot = Join();
        var start = bot.Player.Position;
        World.Fights.Buffs.Give(bot.Player, World.Content.Row<BuffMetaData>(Bound), bot.Player);
        // Five links with a stride of 2 metres each would carry the hero 10 metres if a new link
        // lifted the bond. At most 4 are allowed.
        for (int link = 0; link < 5; link++)
        {
            bot.CutLink();
            Server.Run(0.5f);
            bot.Reconnect();
            bot.Tell(new C2S_EnterScene { reconnectFlag = true });
            var goal = bot.Player.Position + new Vector3(0, 0, 2);
            bot.Tell(new C2S_SyncMoveStop { curX = goal.X, curY = goal.Y, curZ = goal.Z });
        }

        Assert.InRange(bot.Player.Position.DistanceTo(start), 0, 4);
    }

    [Fact]
    public void A_bound_hero_comes_one_stride_farther_once_the_client_must_have_heard_of_it()
    {
        var bot = Join();
        World.Fights.Buffs.Give(bot.Player, World.Content.Row<BuffMetaData>(Bound), bot.Player);
        // The query is lazy, so the moves are made while the assertion walks through it. They come
        // at 0.6, 1.2, 1.8, 2.4 and 3.0 seconds, and a S2C_TransferMap means that the hero was put
        // back.
        var isBelieved = Enumerable.Range(0, 5).Select(_ =>
        {
            Server.Run(0.6f);
            var goal = bot.Player.Position + new Vector3(0, 0, 2);
            bot.Tell(new C2S_SyncMoveStop { curX = goal.X, curY = goal.Y, curZ = goal.Z });
            return bot.Take<S2C_TransferMap>().Count == 0;
        });

        Assert.Equal([true, true, false, false, true], isBelieved);
    }

    [Fact]
    public void A_hit_whose_cast_was_lost_with_the_link_counts_once_at_the_price_of_the_cast()
    {
        var bot = Join();
        var (chief, skill) = (Spawn(bot, Chief), SkillsOf(bot.Hero.Class)[0]);
        bot.CutLink();
        bot.Reconnect();
        bot.Tell(new C2S_EnterScene { reconnectFlag = true });

        // The hit arrives without its cast, as if that had been lost with the link. The cast that
        // follows must not open the way for another hit, and neither must the report seven seconds
        // later.
        bot.Tell(Report(bot.Player, chief, skill.Blows[0].Row));
        Cast(bot, skill.Id);
        Server.Run(7);
        bot.Tell(Report(bot.Player, chief, skill.Blows[0].Row));

        Assert.Equal(skill.Id, bot.Take<S2C_RoleHPChange>().Single(hit => hit.targetId == chief.Id).skillOrBuffID);
        Assert.Equal(skill.Id, bot.Take<S2C_CastSkillResult>().Single().skillId);
    }

    [Fact]
    public void A_cast_has_each_of_its_blows_once_and_what_comes_too_soon_waits_for_its_time()
    {
        // Whichever class has the skill with the most blows.
        int heroClass = Enumerable.Range(1, 4).MaxBy(id => SkillsOf(id).Max(skill => skill.Blows.Length));
        // The blows are ordered by their seconds, which the reversal and the comparison with the
        // hits below rely on.
        var (skill, blows) = SkillsOf(heroClass).MaxBy(skill => skill.Blows.Length);
        var bot = Join(heroClass: heroClass);
        var chief = Spawn(bot, Chief);
        double castAt = World.Now;
        Cast(bot, skill);
        // Reports the blows backwards and then the first and the last again. Three blows would
        // arrive as 3, 2, 1, 1, 3, all at the moment of the cast.
        Array.ForEach([.. blows.Reverse(), blows[0], blows[^1]], blow => bot.Tell(Report(bot.Player, chief, blow.Row)));

        // A move of the combo that the line has delivered in the same bunch.
        int move = (heroClass * 1000) + 1;
        Cast(bot, move);
        bot.Tell(Report(bot.Player, chief, $"{move}"));
        List<(int Skill, double Seconds)> hits = [];
        // Sixty ticks of 0.05 seconds cover three seconds. Reading the hits after each tick dates
        // them to within a tick, and the tolerance below is two.
        for (int tick = 0; tick < 60; tick++)
        {
            Server.Run(0.05f);
            hits.AddRange(bot.Take<S2C_RoleHPChange>().Where(hit => hit.skillOrBuff).Select(hit => (hit.skillOrBuffID, World.Now - castAt)));
        }

        Assert.Equal([.. blows.Select(_ => skill), move], hits.Select(hit => hit.Skill));
        // Zip ends with the shorter list, so the combo move, which comes last, is left out of the
        // comparison of times.
        Assert.All(blows.Zip(hits), pair => Assert.Equal(pair.First.Seconds, pair.Second.Seconds, tolerance: 0.1));
        Assert.Equal(2, Refusals.Count(refusal => refusal.EndsWith("is one too many for its cast.")));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void In_a_fight_of_twenty_seconds_a_client_that_knows_no_pause_gains_little_on_the_best_player(int heroClass)
    {
        // Fights for 400 ticks of 0.05 seconds and returns the damage done. The chief is made
        // whole before each tick, so the losses can be added up and it does not die of them.
        float Fight(string name, float pace)
        {
            var bot = Join(name, heroClass, level: 10);
            var chief = Spawn(bot, Chief);
            var striker = new Striker(World, bot.Hero, pace);
            return Enumerable.Range(0, 400).Sum(_ =>
            {
                chief.Health = chief.MaxHealth;
                striker.Act(skill => Cast(bot, skill, chief), blow => bot.Send(Report(bot.Player, chief, blow)));
                Server.Run(0.05f);
                return chief.MaxHealth - chief.Health;
            });
        }

        float honest = Fight("Mei", pace: 1);
        // Must come before the faster fights, because they write to the same list of refusals.
        Assert.DoesNotContain(Refusals, refusal => refusal.Contains("cast"));
        Assert.InRange(Fight("Lan", pace: 1.3f) / honest, 0.9f, 1.15f);
        // Haste may cost up to half of the damage, but it must not gain more than 15 per cent.
        Assert.InRange(Fight("Bo", pace: 10) / honest, 0.5f, 1.15f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Loaded_dice_are_soon_found_out_and_fair_ones_never(bool areLoaded)
    {
        var (luck, dice) = (new Luck(), new Random(1));
        var (claimed, believed, spread) = (0, 0, 0f);
        for (int roll = 0; roll < 20_000; roll++)
        {
            bool crits = areLoaded || dice.NextSingle() < 0.1f;
            float fair = dice.Between(-1, 1);
            claimed += crits ? 1 : 0;
            believed += luck.Critical.Believe(crits, chance: 0.1f) ? 1 : 0;
            // Adds up what is believed of loaded rolls, but for fair ones the difference from the
            // roll, which has to come to exactly 0.
            spread += luck.Spread.Believe(areLoaded ? 1 : fair) - (areLoaded ? 0 : fair);
        }

        // At a chance of 0.1, 20,000 rolls should give about 2000 criticals. Of the 20,000 that
        // loaded dice claim, at most twice that many may pass, while fair dice keep each one.
        Assert.InRange(believed, areLoaded ? 2000 : claimed, areLoaded ? 4000 : claimed);
        Assert.InRange(spread / 20_000, 0, areLoaded ? 0.2f : 0);
    }

    [Fact]
    public void Nobody_can_report_a_monsters_blow_on_somebody_else_or_one_that_it_never_struck()
    {
        var (bot, bystander) = (Join(), Join("Lan"));
        var frog = Spawn(bot, Frog);
        // The frog has not struck yet, so the blow must not count.
        bot.Tell(Report(frog, bot.Player, "6010"));
        Assert.Equal(bot.Player.MaxHealth, bot.Player.Health);

        Strike(bot, frog);
        // The frog's attack has to have begun before its blow can be reported.
        Server.RunUntil(() => bot.Heard.OfType<S2C_SyncAnimator>().Any(news => news.animatorParamName == "Attack"));
        // Sent before the rightful report, so this also shows that a false victim does not use up
        // the blow.
        bot.Tell(Report(frog, bystander.Player, "6010"));
        bot.Tell(Report(frog, bot.Player, "6010"));

        Assert.Equal(bystander.Player.MaxHealth, bystander.Player.Health);
        Assert.True(bot.Player.Health < bot.Player.MaxHealth);
    }
}
