/*
 * Plays bad links against the server: bots send messages in bunches, fall silent, or claim a
 * reconnect that did not take place. xUnit builds a new instance for each test case, so each case
 * has its own server and disposes it at the end. A test joins bots, sends client messages, lets
 * server time pass with Run or RunUntil, and then reads what a bot has heard or what the world
 * holds. Enter, KillAll and WakeAreas bring a bot into a copy and play it through without walking
 * or fighting.
 */
using message;
using Server;

namespace Play.Tests.Servers;

/// <summary>Links that stall, fall silent or end at the worst moment, and clients that only pretend so.</summary>
public sealed class BadLinkTests : IDisposable
{
    private const ulong Crane = 3001;
    private const int Town = 1, Yard = 4, Cave = 1102, Swarm = 1201, Stair = 1401, DeepCave = 1501;

    private readonly LockstepServer _server = new();

    private Server.World World => _server.World;

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_cart_catches_up_with_steps_that_a_stalled_link_delivers_in_a_bunch()
    {
        var quest = World.Content.Rows<QuestMetaData>().First(row => row.goal == (int)QuestGoal.Escort);
        var ann = _server.Join(new() { Quest = quest.ID, At = (quest.start![0], quest.start[1]) });
        ann.Hero.Quest = ann.Hero.Quest with { IsAccepted = true };
        var cart = ann.Player.Room.Find<Cart>(ann.Ask<S2C_StartEscort>(new C2S_StartEscort()).escortId)!;
        var goal = cart.Position + new Vector3(20, 0, 0);
        // The cart needs 20 / Speed seconds for the 20 units to the goal, so after this wait the
        // position claimed for it is one it can have reached.
        _server.Run(20 / cart.Speed);

        // Its owner's own steps in that bunch are refused, and the owner is being put back.
        ann.Send(new C2S_SyncPos { curX = goal.X, curZ = goal.Z });
        ann.Tell(new C2S_SyncMoveStop { objectID = (uint)cart.Id, curX = goal.X, curZ = goal.Z });

        Assert.InRange(cart.Position.DistanceTo(goal), 0, 1);
    }

    [Fact]
    public void A_level_that_fell_into_a_long_silence_is_told_afterwards()
    {
        var ann = _server.Join(new());
        World.Levels.Set(ann.Player, 7);
        _server.Run(40);
        // Drops whatever was sent during the silence, so the single level message found below must
        // come from the reconnect.
        ann.Heard.Clear();

        ann.Reconnect();

        Assert.Equal(7, Assert.Single(ann.Take<S2C_LevelChanged>()).level);
    }

    [Fact]
    public void A_cleared_floor_waits_for_a_client_that_waits_for_its_end()
    {
        var ann = Enter(Stair);
        ann.Tell(new C2S_WaveEnd());
        // KillAll returns true, so it runs on each check and the second operand alone decides when
        // to stop. Put the other way round, nothing would be killed until the wave had ended.
        _server.RunUntil(() => KillAll(ann) && ann.Heard.OfType<S2C_WaveEnd>().Any());
        _server.Run(20);
        ann.Heard.Clear();

        ann.Reconnect();
        _server.Run(1);

        // Wave 1 is announced again exactly once, and the room is still at wave 1 although 20
        // seconds have passed.
        Assert.Equal((1u, 1), (Assert.Single(ann.Take<S2C_WaveEnd>()).waveID, ann.Player.Room.WaveId));
    }

    [Fact]
    public void A_reconnect_that_never_happened_neither_renews_the_monsters_nor_hides_the_hero_from_them()
    {
        var ann = Enter(Swarm);
        _server.Run(10);
        ann.Heard.Clear();

        // Neither CutLink nor Reconnect comes before this, so the flag is a bare claim.
        ann.Tell(new C2S_EnterScene { reconnectFlag = true });

        Assert.Empty(ann.Take<S2C_AddMonster>());
        Assert.True(ann.Player.Combat.OverlookedUntil < World.Now);
    }

    [Fact]
    public void A_wish_that_has_to_wait_is_judged_when_its_turn_comes()
    {
        var ann = _server.Join(new() { Quest = 10, Level = 10 });
        World.Factions.Found(ann.Player, "Herons");
        ann.Send(new C2S_SyncPos { curX = float.NaN });
        ann.Send(new C2S_TransferMap { metaMapID = Yard });
        // The step to NaN makes the transfer wait, and the quit is through before its turn comes.
        // Judged then, the hero has no faction, so the yard stays shut and she is still in town.
        ann.Tell(new C2S_FactionMemberQuit());
        _server.Run(5);
        Assert.Equal(Town, ann.Player.Room.Copy.ID);

        // Asking for the copy that one is in begins it anew.
        ann.Tell(new C2S_TransferMap { metaMapID = Cave });
        var first = ann.Player.Room;
        ann.Loads = false;
        ann.Send(new C2S_SyncPos { curX = float.NaN });
        ann.Tell(new C2S_TransferMap { metaMapID = Cave });
        _server.Run(5);
        Assert.NotSame(first, ann.Player.Room);
    }

    [Fact]
    public void A_victory_is_paid_to_who_leaves_before_its_verdict_and_who_comes_too_late_hears_that_it_is_over()
    {
        var (ann, bo) = (Enter(DeepCave), _server.Join(new() { Name = "Bo", Level = 10 }));
        World.Teams.Join(ann.Player, bo.Player);
        var room = ann.Player.Room;
        bo.Loads = false;
        bo.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        int owned = ann.Hero.Items.Sum(item => item.Count);
        // Stops as soon as the run is decided, which leaves a gap before the verdict in which Ann
        // can leave. Areas are woken before the killing so that their monsters are there to be
        // killed.
        _server.RunUntil(() => WakeAreas(room) && KillAll(ann) && room.Run!.IsDecided, 120);

        ann.Tell(new C2S_Back2CharacterList());
        _server.Run(5);

        Assert.True(ann.Hero.Items.Sum(item => item.Count) > owned);
        Assert.Empty(bo.Take<S2C_CopyEnd>());
        // Bo asked for the copy before the battle was decided, but enters only now.
        Assert.Equal(CopyRun.Lost, bo.Ask<S2C_CopyEnd>(new C2S_EnterScene()).result);
    }

    [Fact]
    public void Who_rises_on_the_spot_is_put_where_the_server_saw_them_fall()
    {
        var ann = _server.Join(new() { Copy = 2 });
        var fellAt = ann.Player.Position;
        World.Fights.Wounds.Kill(ann.Player, null);

        var order = ann.Ask<S2C_TransferMap>(new C2S_Relive { reliveType = Revival.OnTheSpot });

        Assert.Equal((fellAt.X, fellAt.Z, false), (order.posX, order.posZ, ann.Player.IsDead));
    }

    [Theory]
    [InlineData(5)]
    [InlineData(49)]
    public void Those_who_step_and_change_their_gear_without_a_pause_leave_a_neighbour_on_a_thin_line_room_to_play(int count)
    {
        var ann = _server.Join(new());
        Bot[] others = [.. Enumerable.Range(0, count).Select(number => _server.Join(new() { Name = $"Bo{number}" }))];
        ann.Heard.Clear();
        foreach (var other in others)
        {
            var at = other.Player.Position;
            for (int step = 0; step < 600; step++)
            {
                // The position swings between 0 and 0.01, so each step is a change while the hero
                // stays in place. With 600 steps and a change of gear at every 20th, each bot
                // sends 660 messages.
                other.Send(new C2S_SyncPos { curX = at.X + (step % 2 * 0.01f), curY = at.Y, curZ = at.Z });
                if (step % 20 == 0)
                {
                    other.Send(new C2S_TakeOffEquip { itemGUID = Crane });
                    other.Send(new C2S_TakeOnEquip { itemGUID = Crane });
                }
            }
        }

        _server.Run(3);

        // The upper bound is 125,000 bytes a second over three seconds, the same for 5 neighbours
        // as for 49. The lower bound keeps a server that tells her next to nothing from passing.
        Assert.InRange(ann.Heard.Sum(record => Broadcaster.Encode(record).Length), 10_000, 3 * 125_000);
    }

    /// <summary>
    /// Reports a move from each area's centre to the same point, so nobody has to walk there. The
    /// room's run must be a WaveRun, and a wave without areas is left alone. The constant true lets
    /// it stand in an &amp;&amp; chain.
    /// </summary>
    private static bool WakeAreas(Room room)
    {
        Array.ForEach(room.Wave.triggerAreas ?? [], area => ((WaveRun)room.Run!).OnMoved(area.position.ToVector3(), area.position.ToVector3()));
        return true;
    }

    /// <summary>
    /// Copies the monsters into an array first, because a kill may change the collection being
    /// walked.
    /// </summary>
    private bool KillAll(Bot bot)
    {
        Array.ForEach([.. bot.Player.Room.Objects.OfType<Server.Monster>()], monster => World.Fights.Wounds.Kill(monster, bot.Player));
        return true;
    }

    private Bot Enter(int copy)
    {
        var bot = _server.Join(new() { Level = 10 });
        bot.Tell(new C2S_TransferMap { metaMapID = (uint)copy });
        return bot;
    }
}
