/*
 * Tests how monsters notice, chase, strike, give up, die and return, and how they yield to blows.
 * The bots and their hits come from FightFixture; the monsters act by themselves while the
 * server's time runs. The tests read both the monsters' state and the order of the records that
 * the bots heard.
 */
using message;
using Server;

namespace Play.Tests.Servers;

public sealed class MonsterTests : FightFixture
{
    private const int Bandit = 107;
    private const int Stun = 8;

    [Fact]
    public void A_monster_notices_runs_up_along_the_ground_and_strikes_only_once_it_stands()
    {
        var bot = Join();
        var bandit = Spawn(bot, Bandit, metres: 4.5f);
        Server.Run(15);

        // Keeps the order in which things were told: the bandit's steps, its animations, and the
        // records around a skill.
        var told = bot.Heard.Where(record => record is S2C_SyncPos { objectID: var walker } ? walker == bandit.Id
            : record is S2C_UseSkill or S2C_ReadyForSkill || (record as S2C_SyncAnimator)?.objectID == bandit.Id).ToList();
        // The steps up to the first record of another kind, which is the way from noticing to the
        // first blow.
        var legs = told.TakeWhile(record => record is S2C_SyncPos).Cast<S2C_SyncPos>().ToList();
        Assert.All(legs, leg => Assert.NotNull(bandit.Room.OnGround(new(leg.toX, leg.toY, leg.toZ), radius: 0.01f)));
        var blow = told.OfType<S2C_SyncAnimator>().First();
        // The blow is told from the very place where the last step ended, so the bandit does not
        // strike while it walks.
        Assert.Equal(("Attack", legs[^1].toX, legs[^1].toZ), (blow.animatorParamName, blow.curX, blow.curZ));
        Assert.InRange(bandit.DistanceTo(bot.Player), 1, 2);

        // The three records must follow each other directly: ready, the skill with its target, no
        // longer ready.
        int skill = told.FindIndex(record => record is S2C_UseSkill);
        Assert.Equal((true, bot.Id, false), (((S2C_ReadyForSkill)told[skill - 1]).ready, ((S2C_UseSkill)told[skill]).targetId, ((S2C_ReadyForSkill)told[skill + 1]).ready));
    }

    [Fact]
    public void One_that_is_led_too_far_goes_home_and_is_whole_again()
    {
        var bot = Join();
        var fox = Spawn(bot, Fox);
        Strike(bot, fox);
        Assert.True(fox.Health < fox.MaxHealth);

        // After the first 20 metres the fox is still following. The next 20 are too far for it,
        // and it turns home.
        bot.WalkTo(bot.Player.Position + new Vector3(0, 0, 20));
        Assert.True(fox.Position.DistanceTo(fox.Home.Position) > 5);
        bot.WalkTo(bot.Player.Position + new Vector3(0, 0, 20));
        Server.RunUntil(() => fox.Health == fox.MaxHealth);

        Assert.InRange(fox.Position.DistanceTo(fox.Home.Position), 0, 0.2f);
        Assert.Empty(fox.Foes);
    }

    [Fact]
    public void A_death_is_told_once_pays_all_who_fought_and_the_monster_comes_back_under_a_new_id()
    {
        var (bot, helper, idler) = (Join(), Join("Lan"), Join("Bo"));
        // Taken from those that the room already has, because one made by Spawn does not come
        // back.
        var frog = bot.Player.Room.Objects.OfType<Monster>().First(monster => monster.RowId == Frog);
        foreach (var each in new[] { bot, helper, idler })
        {
            World.Travel.Warp(each.Player, frog.Pose);
        }

        Server.Run(1);
        Strike(helper, frog);
        // Built while the frog lives and sent again after its death, where it must not cause a
        // second one.
        var lastHit = Report(bot.Player, frog, "1001");
        Fell(bot, frog);
        bot.Tell(lastHit);
        var latecomer = Server.Join(new() { Name = "Late", Copy = Valley, At = (frog.Position.X, frog.Position.Z) });
        Server.Run(frog.Row.refreshTime + 1);

        Assert.Equal((frog.Id, bot.Id), idler.Take<S2C_CreatureDie>().Select(death => (death.objectID, death.srcObjectID)).Single());
        // Both fighters get the full power and do not share it; the one who just stood by gets
        // nothing.
        Assert.Equal([frog.Row.power, frog.Row.power, 0], new[] { bot, helper, idler }.Select(each => each.Hero.Experience));
        Assert.Contains(idler.Take<S2C_RemoveObject>(), news => news.objectID == frog.Id);
        Assert.DoesNotContain(latecomer.Take<S2C_AddMonster>(), news => news.monsterID == frog.Id);
        // The spawn point has its full number again without the old id, so the newcomer has an id
        // of its own.
        Assert.Equal(frog.Point!.monsterNum, bot.Player.Room.Objects.OfType<Monster>().Count(other => other.Point == frog.Point && other.Id != frog.Id));
    }

    [Theory]
    [InlineData(Frog, true)]
    [InlineData(Chief, false)]
    public void Only_common_monsters_are_knocked_back_and_stunned(int rowId, bool yields)
    {
        var (seer, fighter) = (Join(heroClass: 4, level: 3), Join("Lan", heroClass: 3, level: 3));
        var monster = Spawn(seer, rowId);
        // Enough health for the monster to outlive both hits, so that the push and the stun can be
        // seen.
        monster.Attributes[AttributeType.MAX_HP] = monster.Attributes[AttributeType.CUR_HP] = 10_000;
        var before = monster.Position;

        // Changes the tables so that the first hit stuns and the second pushes by 3 metres.
        World.Content.Find<DamageMetaData>("3001")!.buffID = Stun;
        World.Content.Find<DamageMetaData>("4001")!.RepelDis = 3;
        Cast(fighter, 3001);
        fighter.Tell(Report(fighter.Player, monster, "3001"));
        Cast(seer, 4001);
        seer.Tell(Report(seer.Player, monster, "4001"));
        Server.Run(0.9f);

        Assert.Equal(yields ? 3 : 0, monster.Position.DistanceTo(before), tolerance: 0.05f);
        // The place told must be where the monster really ended. For the chief no such record may
        // be sent at all.
        Assert.Equal(yields ? [monster.Position.Z] : [], fighter.Take<S2C_SkillDamageInfoResult>().Select(news => news.targetInfos[0].backToZ));
        Assert.Equal(yields, monster.Combat.Has(BuffEffect.Stun));
    }
}
