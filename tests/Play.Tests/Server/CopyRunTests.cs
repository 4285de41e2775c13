/*
 * Sends a hero into copies and checks that the server alone decides waves, victories, prizes and
 * barriers. Enter brings a bot in, KillAll stands in for the fighting, and RunUntil lets time pass
 * until a verdict has been heard. Take removes the messages it returns, so a later check in the
 * same test sees only newer ones.
 */
using message;
using Protocol;
using Server;

namespace Play.Tests.Servers;

/// <summary>The server's half of the copies, against a client that may claim anything.</summary>
public sealed class CopyRunTests : IDisposable
{
    private const int Yard = 1101, Cave = 1102, Swarm = 1201, BoarRun = 1301, Stair = 1401, Banks = 1702;

    private readonly LockstepServer _server = new();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Claims_bring_neither_a_wave_nor_a_victory_and_kills_bring_both_once()
    {
        var ann = Enter(Swarm);
        ann.Tell(new C2S_NextWave());
        ann.Tell(new C2S_CopyEnd { result = CopyRun.Won });
        _server.Run(20);
        // The claims had 20 seconds to take effect, and the room is still at its first wave with
        // no verdict.
        Assert.Equal((1, 0), (ann.Player.Room.WaveId, ann.Take<S2C_CopyEnd>().Count));

        double begunAt = _server.World.Now;
        _server.RunUntil(() => KillAll(ann) && ann.Heard.OfType<S2C_CopyEnd>().Any(), 60);
        // Monsters die as soon as they are seen here, so the time that passes is the server's own
        // pace between the waves.
        Assert.True(_server.World.Now - begunAt > 10, "Three swarms fell as fast as their kills were reported.");
        var (verdict, owned) = (Assert.Single(ann.Take<S2C_CopyEnd>()), ann.Hero.Items.Sum(item => item.Count));
        // Three waves bring two announcements, since the first begins without one.
        Assert.Equal([2, 3], ann.Take<S2C_NextWave>().Select(news => news.nextWaveID));
        Assert.Equal(CopyRun.Won, verdict.result);

        // Claiming the victory again is answered with a list of the same length, but adds nothing
        // to the hero's items.
        Assert.Equal(verdict.elem.Count, ann.Ask<S2C_CopyEnd>(new C2S_CopyEnd { result = CopyRun.Won }).elem.Count);
        Assert.Equal(owned, ann.Hero.Items.Sum(item => item.Count));
    }

    [Theory]
    [InlineData(1, 2103)]
    [InlineData(2, 2203)]
    [InlineData(3, 2303)]
    [InlineData(4, 2403)]
    public void The_first_victory_wins_the_prize_for_the_heros_class_and_the_next_one_something_else(int job, int prize)
    {
        var ann = _server.Join(new() { Level = 8, Class = job });
        Assert.Equal(prize, Win());
        Assert.NotEqual(prize, Win());

        // Plays the yard once and returns the first award of its verdict. Taking the verdict
        // matters, because one left in Heard would end the second round's RunUntil at once.
        int Win()
        {
            ann.Tell(new C2S_TransferMap { metaMapID = Yard });
            _server.RunUntil(() => KillAll(ann) && ann.Heard.OfType<S2C_CopyEnd>().Any(), 20);
            ann.Tell(new C2S_LeaveCopy());
            return (int)ann.Take<S2C_CopyEnd>()[0].elem[0].awardValue;
        }
    }

    [Theory]
    [InlineData(Yard)]
    [InlineData(Cave)]
    [InlineData(Swarm)]
    [InlineData(BoarRun)]
    [InlineData(Stair)]
    [InlineData(1501)]
    [InlineData(1601)]
    [InlineData(1701)]
    public void Who_does_nothing_loses_by_the_clock_and_gets_home(int copy)
    {
        var ann = Enter(copy);

        // The limit is 910 seconds, so each of these copies has to end by its own clock within
        // that time.
        _server.RunUntil(() => ann.Heard.OfType<S2C_CopyEnd>().Any(), 910);

        Assert.True(Assert.Single(ann.Take<S2C_CopyEnd>()) is { result: CopyRun.Lost, elem: [] });
        ann.Tell(new C2S_LeaveCopy());
        _server.Run(1);
        Assert.Equal((CopyIds.Town, false), (ann.Player.Room.Copy.ID, ann.Player.IsDead));
        // A copy can hold players of the server's own, and none may remain once the hero is home.
        Assert.Single(_server.World.Players);
    }

    /// <summary>
    /// Quest 10, with which Enter joins, opens the cave. The level here is above the one Enter
    /// uses, so only the quest can be the reason for the refusal.
    /// </summary>
    [Theory]
    [InlineData(27)]
    [InlineData(11)]
    public void The_guardians_cave_is_closed_before_the_story_leads_there_and_after_it_has(int quest)
    {
        var ann = _server.Join(new() { Quest = quest, Level = 10 });

        var answer = ann.Ask<S2C_TransferMap>(new C2S_TransferMap { metaMapID = Cave });

        Assert.Equal(ErrorId.NoSuchQuest, (ErrorId)answer.erroMsg!.id);
    }

    /// <summary>
    /// In the swarm, health and attack are multiplied: once at level 5, twice at 17, four times at
    /// 41. In the story's cave the factor stays 1 even at level 50.
    /// </summary>
    [Theory]
    [InlineData(Swarm, 5, 1)]
    [InlineData(Swarm, 17, 2)]
    [InlineData(Swarm, 41, 4)]
    [InlineData(Cave, 50, 1)]
    public void Monsters_keep_up_with_whoever_has_outgrown_an_adventure_and_not_in_the_storys_cave(int copy, int level, int times)
    {
        var ann = Enter(copy, level);
        // Where the wave has trigger areas, monsters appear only when one is entered. With none,
        // or an empty list, the hero stays where she is.
        ann.WalkTo(ann.Player.Room.Wave.triggerAreas is [var area, ..] ? area.position.ToVector3() : ann.Player.Position);

        var wisp = ann.Player.Room.Objects.OfType<Monster>().First();
        Assert.Equal((times * wisp.Row.cs_hp, times * wisp.Row.cs_att), (wisp.MaxHealth, wisp.Attributes[AttributeType.ATTACK]));
    }

    [Fact]
    public void A_barrier_holds_until_its_room_is_cleared_and_a_room_wakes_when_it_is_entered()
    {
        var ann = Enter(Cave);
        var room = ann.Player.Room;
        var nextRoom = _server.World.Content.Wave(Cave, 2)!.triggerAreas![0].position.ToVector3();
        ann.WalkTo(room.Wave.triggerAreas![0].position.ToVector3());
        // Grants extra movement first, so that it is the barrier and not the speed check that
        // turns her back.
        ann.Player.SpeedCheck.Grant(100, _server.World.Now, 5);
        Assert.Null(ann.Ask<S2C_TransferMap>(new C2S_SyncMoveStop { curX = nextRoom.X, curZ = nextRoom.Z }).erroMsg);

        _server.RunUntil(() => KillAll(ann) && room.WaveId == 2);
        ann.Heard.Clear();
        _server.Run(5);
        // The first room is cleared and wave 2 has begun, but the next room sleeps for as long as
        // nobody enters it.
        Assert.Empty(ann.Take<S2C_AddMonster>());

        ann.WalkTo(nextRoom);
        _server.Run(5);
        Assert.Equal(room.Wave.triggerAreas![0].monsterPoints!.Length, ann.Take<S2C_AddMonster>().Count);
        // The same place that sent her back before now lets her in.
        Assert.Empty(ann.Take<S2C_TransferMap>());
    }

    [Fact]
    public void A_reconnect_brings_the_living_under_new_ids_and_the_count_of_the_dead()
    {
        var ann = Enter(Swarm);
        _server.Run(3);
        var before = ann.Take<S2C_AddMonster>().Select(news => news.monsterID).ToList();
        _server.World.Fights.Wounds.Kill(ann.Player.Room.Find<Monster>((int)before[0])!, ann.Player);

        ann.CutLink();
        ann.Reconnect();
        var clock = ann.Ask<S2C_CopyEndTime>(new C2S_EnterScene { reconnectFlag = true });

        var after = ann.Take<S2C_AddMonster>().Select(news => news.monsterID).ToList();
        // One monster was killed before the cut, so the clock reports one dead and one fewer is
        // announced than before.
        Assert.Equal((1, before.Count - 1), (clock.monsterCount, after.Count));
        Assert.Empty(after.Intersect(before));
    }

    [Fact]
    public void The_tutorial_is_begun_again_after_a_logout_and_pays_however_it_is_left()
    {
        _server.Join(new() { Quest = 1 });
        _server.Restart();
        // Names no quest this time, so being in the tutorial comes from what was saved before the
        // restart.
        var ann = _server.Join(new());
        Assert.Equal(CopyIds.Tutorial, ann.Player.Room.Copy.ID);

        ann.Tell(new C2S_LeaveCopy());

        // She leaves without having finished, and still moves on to quest 2 and receives her
        // companion.
        Assert.Equal((CopyIds.Town, 2), (ann.Hero.Home.CopyId, ann.Hero.Quest.Id));
        Assert.NotNull(ann.Hero.WornIn(Slots.Companion));
    }

    [Fact]
    public void Who_comes_back_to_a_battle_beside_the_rivals_camp_is_not_walled_in_there()
    {
        var ann = Enter(Banks);
        var (area, rivals) = (ann.Player.Room.Wave.safeAreas!.First(area => area.camp != ann.Player.Camp), ann.Player.Room.Players.Where(player => player.IsServersOwn));
        ann.Player.Pose = new(new(-212.8f, 0.03f, 200), 180);
        // Index counts from 0, so the rivals stand 0, 2, 4 and more units along X from her, and
        // the first is on her own spot.
        foreach (var (place, rival) in rivals.Index())
        {
            // Where she stood, and towards the middle.
            rival.Pose = new(ann.Player.Position + new Vector3(2 * place, 0, 0), 180);
        }

        ann.Tell(new C2S_UserLogout());
        ann.CutLink();
        ann = _server.Join(new() { Name = ann.Account });

        Assert.Equal(Banks, ann.Player.Room.Copy.ID);
        // With her place taken she has to be put elsewhere, and the rivals' safe area is the one
        // place it must not be.
        Assert.False(area.Contains(ann.Player.Position));
    }

    /// <summary>
    /// Takes the transfer order out of Heard, so that tests which look for a later one do not find
    /// this one.
    /// </summary>
    private Bot Enter(int copy, int level = 8)
    {
        var bot = _server.Join(new() { Quest = 10, Level = level });
        bot.Tell(new C2S_TransferMap { metaMapID = (uint)copy });
        bot.Take<S2C_TransferMap>();
        return bot;
    }

    /// <summary>
    /// Works on a copy of the list, since kills may change the room's objects, and skips the dead
    /// so that none is killed twice. It returns true so that it can precede the real condition in
    /// RunUntil.
    /// </summary>
    private bool KillAll(Bot bot)
    {
        foreach (var monster in bot.Player.Room.Objects.OfType<Monster>().Where(monster => !monster.IsDead).ToArray())
        {
            _server.World.Fights.Wounds.Kill(monster, bot.Player);
        }

        return true;
    }
}
