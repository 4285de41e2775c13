/*
 * Plays heroes as bots against a LockstepServer and checks what a room tells them: who is near,
 * which steps count, how transfers are ordered, and what a lost link or a restart leaves behind. A
 * test joins one bot, or two through Meet, sends packets with Tell, Send or Ask, lets server time
 * pass with Run and then looks at what the bots have heard. Take uses up what it returns, so a
 * later check sees only what is new.
 */
using message;
using Protocol;
using Server;

namespace Play.Tests.Servers;

public sealed class RoomTests : IDisposable
{
    private const int Town = 1, Valley = 2, NightValley = 3;

    /// <summary>
    /// Checks below expect the numbers -200 and 196 back, so they have to change together with this
    /// start.
    /// </summary>
    private static readonly HeroSetup OnTheSquare = new() { At = (-200, 196) };

    private readonly LockstepServer _server = new();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Players_hear_of_each_other_while_they_are_near()
    {
        var (ann, bo) = Meet();
        var seen = Assert.Single(bo.Take<S2C_AddPlayer>()).visibleInfo!;
        Assert.Equal(("Ann", "", ann.Id), (seen.characterName, seen.account, seen.objectID));

        // The goal is about 63 m away. Bo hears steps until Ann is out of range, then her removal,
        // and no stop, because she stops where he no longer hears her.
        ann.WalkTo(new(-190, 0, 258));
        _server.Run(1);
        Assert.All(bo.Take<S2C_SyncPos>(), step => Assert.Equal(ann.Id, step.objectID));
        Assert.Equal((uint)ann.Id, Assert.Single(bo.Take<S2C_RemoveObject>()).objectID);
        Assert.Empty(bo.Take<S2C_SyncMoveStop>());
        Assert.Empty(ann.Take<S2C_TransferMap>());

        ann.WalkTo(new(-198, 0, 198));
        Assert.Single(bo.Take<S2C_AddPlayer>());
        Assert.Equal(ann.Player.Position.X, Assert.Single(bo.Take<S2C_SyncMoveStop>()).curX);
    }

    [Fact]
    public void A_burst_of_steps_is_spread_over_ticks_and_none_is_lost()
    {
        var (ann, bo) = Meet();
        _server.Run(1);
        // Steps of 1/32 m, up to -196.875, are exact in a float, so the last check can compare
        // them for equality.
        float[] steps = [.. Enumerable.Range(1, 100).Select(step => -200 + (step / 32f))];
        Array.ForEach(steps, x => ann.Send(new C2S_SyncPos { curX = x, curZ = 196 }));

        _server.Run(0.05f);
        // Reads Heard without taking, or the full comparison below would miss these first steps.
        // At most half of the hundred may have come through by now.
        Assert.InRange(bo.Heard.OfType<S2C_SyncPos>().Count(), 1, 50);
        _server.Run(1);
        Assert.Equal(steps, bo.Take<S2C_SyncPos>().Select(step => step.curX));
    }

    [Theory]
    [InlineData(-190, 240)]
    [InlineData(-240, 215)]
    [InlineData(float.NaN, 196)]
    public void A_step_too_far_or_off_the_ground_puts_the_hero_back_however_long_it_has_stood(float x, float z)
    {
        var (ann, bo) = Meet();
        // A minute of standing still must not add up to leave for one long step.
        _server.Run(60);

        // The first two goals are some 45 m away. NaN makes every ordered comparison false, so it
        // would slip through a plain check for too great a distance.
        var order = ann.Ask<S2C_TransferMap>(new C2S_SyncMoveStop { curX = x, curZ = z });

        Assert.Equal(((uint)ann.Player.Room.MapId, -200, 196), (order.mapID, order.posX, order.posZ));
        Assert.Empty(bo.Take<S2C_SyncPos>());
    }

    [Fact]
    public void Neither_being_put_back_nor_entering_again_nor_changing_the_line_gains_a_metre()
    {
        var ann = _server.Join(OnTheSquare);
        for (int round = 0; round < 20; round++)
        {
            // Each round tries for one more metre, then changes the line (2, 1, 2 and so on),
            // leaves and enters again. A gain in any of these would add up over twenty rounds.
            ann.Tell(new C2S_SyncMoveStop { curX = ann.Player.Position.X, curZ = ann.Player.Position.Z + 1 });
            ann.Tell(new C2S_ChangeMapLine { line = 2 - (round % 2) });
            ann.Tell(new C2S_Back2CharacterList());
            ann.Tell(new C2S_EnterGame { characterGUID = ann.Hero.Guid });
            ann.Tell(new C2S_EnterScene());
        }

        Assert.Equal(196, ann.Player.Position.Z, 0.01f);
    }

    [Fact]
    public void A_teleport_takes_who_stands_in_it_and_sets_them_down_clear_of_the_way_back()
    {
        var ann = _server.Join(OnTheSquare);
        var gate = ann.Take<S2C_AddTeleportation>().Select(news => news.teleportInfo!).First(info => info.teleportMetaId == Valley);
        // Sent from the square, before she has walked to the gate, so it must move nobody.
        ann.Tell(new C2S_TeleportTrigger { teleportId = gate.objectId });
        Assert.Equal(Town, ann.Player.Room.Copy.ID);

        ann.WalkTo(new(gate.posX, gate.posY, gate.posZ));
        ann.Tell(new C2S_TeleportTrigger { teleportId = gate.objectId });

        var wayBack = ann.Player.Room.Objects.OfType<Teleport>().Single(teleport => teleport.Target == Town);
        Assert.Equal(Valley, ann.Hero.Home.CopyId);
        // More than a metre outside the teleport back, so that the arrival does not already stand
        // in it.
        Assert.InRange(ann.Player.DistanceTo(wayBack), wayBack.Radius + 1, 12);
    }

    [Theory]
    [InlineData(NightValley, ErrorId.LevelTooLow)]
    [InlineData(100, ErrorId.NoSuchPlace)]
    [InlineData(77, ErrorId.NoSuchPlace)]
    [InlineData(Town, ErrorId.NotNow)]
    public void A_transfer_is_refused_with_its_reason(int copy, ErrorId reason)
    {
        var answer = _server.Join(OnTheSquare).Ask<S2C_TransferMap>(new C2S_TransferMap { metaMapID = (uint)copy, line = 0 });
        Assert.Equal((int)reason, answer.erroMsg!.id);
    }

    [Fact]
    public void No_second_order_comes_under_the_loading_screen_and_one_that_was_lost_is_repeated()
    {
        var ann = _server.Join(OnTheSquare);
        ann.Loads = false;
        ann.Tell(new C2S_TransferMap { metaMapID = Valley });
        // Asked for on the server while the first transfer is still loading, so the bot may hear
        // of one order only.
        _server.World.Travel.Gates.Go(ann.Player, Town);
        _server.Run(5);
        uint valley = Assert.Single(ann.Take<S2C_TransferMap>()).mapID;

        ann.CutLink();
        ann.Reconnect();
        // With the flag the lost order to the valley is repeated. The plain packet after it brings
        // an order to Town, the goal of the Go above; the copy is in the upper 16 bits of the
        // map's number.
        Assert.Equal(valley, ann.Ask<S2C_TransferMap>(new C2S_EnterScene { reconnectFlag = true }).mapID);
        Assert.Equal(Town, (int)ann.Ask<S2C_TransferMap>(new C2S_EnterScene()).mapID >> 16);
    }

    [Fact]
    public void A_hero_whose_link_is_lost_stands_there_until_the_time_for_a_reconnect_is_over()
    {
        var (ann, bo) = Meet();
        int id = ann.Id;
        ann.CutLink();
        _server.Run(60);
        ann.Heard.Clear();
        ann.Reconnect();
        ann.Tell(new C2S_EnterScene { reconnectFlag = true });
        Assert.Single(ann.Take<S2C_AddPlayer>());
        Assert.NotEmpty(ann.Take<S2C_AddTeleportation>());

        ann.CutLink();
        // The wait is counted from the latest cut: the hero goes between 290 and 310 seconds after
        // it, and the minute of the first cut does not count.
        _server.Run(290);
        Assert.Empty(bo.Take<S2C_RemoveObject>());
        _server.Run(20);
        Assert.Equal((uint)id, Assert.Single(bo.Take<S2C_RemoveObject>()).objectID);
    }

    [Fact]
    public void An_empty_room_ends_and_a_place_outlasts_a_restart()
    {
        var ann = _server.Join(OnTheSquare);
        ann.Tell(new C2S_TransferMap { metaMapID = Valley });
        // Moves off the arrival point, so that the place found after the restart can only be the
        // saved one.
        ann.WalkTo(ann.Player.Position + new Vector3(-4, 0, -4));
        var place = ann.Player.Position;
        Assert.Equal(Valley, Assert.Single(_server.World.Rooms.All).Copy.ID);

        _server.Restart();

        // The setup names the square again, yet the saved place wins.
        var again = _server.Join(OnTheSquare).Player;
        Assert.Equal(Valley, again.Room.Copy.ID);
        Assert.InRange(again.Position.DistanceTo(place), 0, 0.01f);
    }

    private (Bot Ann, Bot Bo) Meet() => (_server.Join(OnTheSquare with { Name = "Ann" }), _server.Join(OnTheSquare with { Name = "Bo" }));
}
