/*
 * Sets heroes against each other on a simulated server and checks who may be hurt, how a killer's
 * PkValue rises and fades, how an escort is flagged and how the fallen get up again. Each test
 * joins two bots through the fixture and has them send client messages with Tell or Ask. It then
 * reads the server's own objects or the records a bot has heard; a second bot in the same place
 * shows what others are told.
 */
using message;
using Server;

namespace Play.Tests.Servers;

public sealed class PkTests : FightFixture
{
    /// <summary>
    /// The map is asked first, then the mode. In Valley even ALL hurts nobody, while in NightValley
    /// PEACE spares a victim whose value is 1, GOODEVIL spares 0 but hurts 1, and ALL hurts 0 as
    /// well.
    /// </summary>
    [Theory]
    [InlineData(Valley, PKState.ALL, 0, false)]
    [InlineData(NightValley, PKState.PEACE, 1, false)]
    [InlineData(NightValley, PKState.GOODEVIL, 0, false)]
    [InlineData(NightValley, PKState.GOODEVIL, 1, true)]
    [InlineData(NightValley, PKState.CAMP, 0, false)]
    [InlineData(NightValley, PKState.ALL, 0, true)]
    public void Map_and_mode_decide_whom_a_hero_can_hurt(int copy, PKState mode, int victimsPkValue, bool hurts)
    {
        var (bot, victim) = (Join(copy: copy), Join("Lan", copy: copy));
        victim.Hero.PkValue = victimsPkValue;
        bot.Tell(new C2S_PkStateChange { pkState = (int)mode });

        Strike(bot, victim.Player);

        Assert.Equal(hurts, victim.Player.Health < victim.Player.MaxHealth);
    }

    [Fact]
    public void Killing_the_innocent_reddens_a_name_for_a_while_and_killing_the_red_does_not()
    {
        var (killer, victim) = (Join(copy: NightValley), Join("Lan", copy: NightValley));
        killer.Tell(new C2S_PkStateChange { pkState = (int)PKState.ALL });
        Fell(killer, victim.Player);
        Assert.True(victim.Take<S2C_SyncVisiblePk>()[^1].pkValue > 0);

        victim.Tell(new C2S_Relive { reliveType = Revival.OnTheSpot });
        // GOODEVIL hurts a victim with a value above 0 and spares one with 0, so this second kill
        // can succeed only because the first one raised the killer's value.
        victim.Tell(new C2S_PkStateChange { pkState = (int)PKState.GOODEVIL });
        Fell(victim, killer.Player);
        Assert.Equal(0, victim.Hero.PkValue);

        // Last throws on an empty sequence, so the killer must already have heard an update by
        // now; the latest one must reach 0 within 130 simulated seconds.
        Server.RunUntil(() => killer.Heard.OfType<S2C_PkStateUpdate>().Last().pkValue == 0, atMostSeconds: 130);
    }

    [Fact]
    public void An_escort_is_flagged_for_all_to_see_and_protected_once_it_has_fallen()
    {
        var (bot, watcher) = (Server.Join(new() { Quest = 7 }), Join("Lan", copy: 1));
        bot.Hero.Quest = bot.Hero.Quest with { IsAccepted = true };
        // The watcher is put on the same spot and a second is run, so that each is in the other's
        // sight before the first flag is sent.
        watcher.Player.Pose = bot.Player.Pose;
        Server.Run(1);

        bot.Tell(new C2S_StartEscort());
        World.Fights.Wounds.Kill(bot.Player, null);
        bot.Tell(new C2S_StartEscort());

        // The whole list is compared: two starts with a death between them must give exactly these
        // two flags in this order.
        Assert.Equal([PKFlag.ESCORT, PKFlag.ESCORT_PROTECT], watcher.Take<S2C_SyncVisiblePk>().Select(news => (PKFlag)news.pkInfo!.pkFlag));
    }

    [Fact]
    public void The_fallen_rise_at_the_revival_point_or_before_they_leave_and_the_living_cannot()
    {
        var (bot, watcher) = (Join(), Join("Lan"));
        Assert.NotNull(bot.Ask<S2C_Relive>(new C2S_Relive { reliveType = Revival.AtRevivalPoint }).error);

        World.Fights.Wounds.Kill(bot.Player, null);
        bot.Tell(new C2S_Relive { reliveType = Revival.AtRevivalPoint });
        Assert.Equal(bot.Hero.Guid, watcher.Take<S2C_Relive>().Single().reliverGuid);
        Assert.Equal(bot.Player.MaxHealth, bot.Player.Health);
        Assert.InRange(bot.Player.Position.DistanceTo(bot.Player.Room.Wave.GetBornPoint(0).position.ToVector3()), 0, 6);

        World.Fights.Wounds.Kill(watcher.Player, null);
        // The watcher is still dead when it asks to travel, so it has to be revived first; the
        // filtered list below fails if the transfer is told before the revival.
        watcher.Tell(new C2S_TransferMap { metaMapID = 1 });
        Assert.Equal(
            [typeof(S2C_Relive), typeof(S2C_TransferMap)],
            watcher.Heard.Where(record => record is S2C_Relive or S2C_TransferMap).Select(record => record.GetType()));
    }
}
