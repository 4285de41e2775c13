/*
 * Checks where the hero comes to a halt when it follows a leader, visits a person, clicks on the
 * ground or waits at a quest's place. Bots and strangers are walked or warped onto the spots in
 * question, the hero is sent off, and its distance to them is measured once it rests. A lower
 * bound of about 1 means that it stands in nobody, and the upper bound that it still arrived.
 * Outside the following tests, the end of auto-play is the sign of arrival.
 */
using Client.Ai;
using Engine.Interaction;
using message;

namespace Play.Tests.Ai;

/// <summary>Wherever auto-play leads the hero, it comes to stand in nobody.</summary>
public sealed class ElbowRoomTests
{
    private const int Ferryman = 6;

    /// <summary>
    /// Starting point for the walks, to which the hero is put back when a test measures more than
    /// one.
    /// </summary>
    private static readonly (float X, float Z) Square = (-194, 230);

    [Fact]
    public void A_follower_halts_beside_the_leader_and_apart_from_the_others_and_makes_way_for_them()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        Bot[] friends = [.. new[] { "Lan", "Bo" }.Select(name => game.Join(new HeroSetup { Name = name, Quest = 0 }))];
        // Lan is the first argument each time: the first call joins him with the hero, the second
        // with Bo, which brings all three into one team.
        Array.ForEach(friends, friend => game.Server.World.Teams.Join(friends[0].Player, friend == friends[0] ? game.OnServer : friend.Player));
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.RunUntil(() => AutoPlay.Mode == MasterAIType.TEAM, 3);

        var start = friends[0].Player.Position;
        // Offsets count from Lan's starting point and do not add up; the last one takes him back
        // there.
        foreach (var (x, z) in new[] { (0, -14), (6, 0), (-6, -16), (0, 0) })
        {
            friends[0].WalkTo(start + new Vector3(x, 0, z), game.Run);
            // Bo heads for the hero's own position, so the hero has to find room beside both.
            friends[1].WalkTo(game.Position, game.Run);
            game.Run(4);
            Assert.InRange(game.DistanceTo(friends[0].Player.Position), 1, 5);
            Assert.InRange(game.DistanceTo(friends[1].Player.Position), 1, 8);

            // Now the leader himself walks into the halted hero, who has to make way and yet stay
            // near.
            friends[0].WalkTo(game.Position, game.Run);
            game.Run(4);
            Assert.InRange(game.DistanceTo(friends[0].Player.Position), 1, 5);
        }

        // Once everybody rests, no further stop may be sent, which rules out a hero that keeps
        // shuffling between places.
        game.Sent.Clear();
        game.Run(10);
        Assert.Empty(game.Sent.OfType<C2S_SyncMoveStop>());
    }

    [Fact]
    public void A_follower_crosses_a_gate_to_where_the_leader_stands_and_neither_leaves_by_it_nor_halts_in_it()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        var lan = game.Join(new HeroSetup { Name = "Lan", Quest = 0 });
        var gate = game.OnServer.Room.Objects.OfType<Server.Teleport>().First();
        // Puts Lan 3.2 from the centre of the gate, so that a follower who halts near him could
        // easily end up inside it.
        game.Server.World.Travel.Warp(lan.Player, new(gate.Position + new Vector3(0, 0, 3.2f), 0));
        game.Server.World.Teams.Join(lan.Player, game.OnServer);
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.Run(12);

        Assert.True(game.IsInPlay);
        Assert.InRange(game.DistanceTo(lan.Player.Position), 1, 5);
        // At least the radius away means outside the gate; still being in play shows that the hero
        // did not travel by it.
        Assert.InRange(game.DistanceTo(gate.Position), gate.Radius, 7);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_goes_to_a_person_by_a_link_or_the_map_stops_where_nobody_stands_yet(bool byMap)
    {
        using var game = new Game(new HeroSetup { Quest = 2, At = Square });
        var man = FerrymanOf(game);
        List<Vector3> taken = [];
        // Each round starts from the square and leaves a stranger where the hero halted, so the
        // next halt must be more than 1 away from all earlier ones. In the first round there is
        // nothing to compare with.
        while (taken.Count < 4)
        {
            game.Put(Square.X, Square.Z);
            SetOut(man, byMap);
            game.RunUntil(() => AutoPlay.IsOff, 60);
            Assert.InRange(game.DistanceTo(man.Position), 1, 6);
            Assert.All(taken, place => Assert.True(game.DistanceTo(place) > 1));
            // Only the link has to turn the hero towards the man; the map leads merely to a point.
            Assert.True(byMap || game.Body.Transform.Forward.AngleTo((man.Position - game.Position).Flat) < 20);

            taken.Add(game.Position);
            var stranger = game.Join(new HeroSetup { Name = "Bo" + taken.Count });
            game.Server.World.Travel.Warp(stranger.Player, new(game.Position, 0));
            game.Run(1);
        }
    }

    [Fact]
    public void Of_two_who_arrive_together_the_later_hero_finds_another_place()
    {
        using var game = new Game();
        var other = game.Join(new HeroSetup { Name = "Bo", At = Square });
        // The hero enters the game after Bo, which makes it the later of the two, the one who has
        // to yield.
        game.Server.Prepare(new HeroSetup { At = Square });
        game.Enter("Mei");
        game.Run(2);
        var man = FerrymanOf(game);
        game.Server.World.Travel.Warp(other.Player, game.OnServer.Pose);
        other.Tell(new C2S_EnterScene());

        SetOut(man, byMap: false);
        var (way, end) = (new WalkPath(), man.Position);
        game.OnServer.Room.Ground.FindPath(game.Position, end, way);
        // Aims Bo 2.1 before the ferryman on the last stretch of the hero's own path: with the man
        // at 0 and the last bend at 10, he goes to 2.1. This needs a path of at least two corners.
        other.WalkTo(end.MovedTowards(way.Corners[^2], 2.1f), game.Run);
        game.RunUntil(() => AutoPlay.IsOff);
        game.Run(1);

        Assert.InRange(game.DistanceTo(other.Player.Position), 1, 6);
    }

    [Fact]
    public void Who_thinks_better_of_it_and_clicks_beside_somebody_else_goes_there()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = Square });
        game.Run(1);
        Vector3[] places = [game.Position + new Vector3(-4, 0, -7), game.Position + new Vector3(4, 0, -7)];
        foreach (var (i, place) in places.Index())
        {
            var stranger = game.Join(new HeroSetup { Name = "Bo" + i });
            game.Server.World.Travel.Warp(stranger.Player, new(place, 0));
            stranger.Tell(new C2S_EnterScene());
        }

        game.Run(1);
        // The second click comes while the hero is still on its way to the first place, and only
        // the second may count.
        foreach (var place in places)
        {
            AppFacade.Instance.SendNotification("Master", place, "GoToAssignedPos");
            game.Run(0.5f);
        }

        game.RunUntil(() => AutoPlay.IsOff);
        Assert.InRange(game.DistanceTo(places[1]), 1, 3);
    }

    [Fact]
    public void A_rider_halts_farther_from_others_than_who_comes_on_foot()
    {
        using var game = new Game(new HeroSetup { Quest = 0, At = Square });
        var stranger = game.Join(new HeroSetup { Name = "Bo", At = (Square.X, Square.Z - 8) });
        game.Run(1);
        float onFoot = Visit();
        game.Put(Square.X, Square.Z);
        game.Press(Key.H);
        game.RunUntil(() => game.Body.PlayerBasicInfo!.IsRiding);
        // If the hero on foot halts at 1.5, the rider must halt between 1.9 and 5.
        Assert.InRange(Visit(), onFoot + 0.4f, 5);

        float Visit()
        {
            AppFacade.Instance.SendNotification("Master", stranger.Player.Position, "GoToAssignedPos");
            game.RunUntil(() => AutoPlay.IsOff);
            return game.DistanceTo(stranger.Player.Position);
        }
    }

    [Theory]
    [InlineData(6, 1)]
    [InlineData(24, 1)]
    [InlineData(24, 40)]
    public void A_quests_step_counts_beside_friends_who_stand_at_its_place_already_and_also_where_no_place_is_free(int quest, int friends)
    {
        using var game = new Game(new HeroSetup { Quest = quest, Copy = 2, At = (-195, 140) });
        var goal = Server.Quests.PointOf(game.Server.World.Content.Row<QuestMetaData>(quest).at);
        for (int i = 0; i < friends; i++)
        {
            var friend = game.Join(new HeroSetup { Name = "Bo" + i, Quest = 0, Copy = 2 });
            // Spreads the friends in a spiral around the goal: number 0 stands on it, number 1 at
            // 0.6, number 4 at 1.2 and number 39 at about 3.7, so forty of them fill the place.
            var place = goal + (Quaternion.AngleAxis(i * 137.5f, Vector3.Up) * Vector3.Forward * 0.6f * MathF.Sqrt(i));
            game.Server.World.Travel.Warp(friend.Player, new(friend.Player.Room.OnGround(place, radius: 5)!.Value, 0));
        }

        new Newcomer(game).Finish(quest);
        // With one friend there is room, so the hero must keep its distance of 1; in the crowd it
        // may stand in others, as long as the step counts.
        Assert.InRange(game.DistanceTo(goal), friends == 1 ? 1 : 0, 3);
    }

    [Fact]
    public void Who_waits_at_a_quests_place_and_makes_room_for_one_after_the_other_stays_there()
    {
        using var game = new Game(new HeroSetup { Quest = 5, Copy = 2, At = (-208, 236) });
        var (room, place) = (game.OnServer.Room, game.Position);
        // With nothing left to gather, the hero has to wait at the place. The list is copied first
        // because Remove changes it.
        Array.ForEach([.. room.Objects.OfType<Server.Gatherable>()], room.Remove);
        game.Run(1);
        game.Press(Key.E);
        for (int i = 0; i < 4; i++)
        {
            var friend = game.Join(new HeroSetup { Name = "Bo" + i, Quest = 0, Copy = 2 });
            // Each friend lands on the hero's present position and pushes it on. Four moves of 1
            // in one direction would end at 4, so the limit of 3 below catches a steady drift.
            game.Server.World.Travel.Warp(friend.Player, new(game.Position, 0));
            game.Run(2);
        }

        Assert.InRange(game.DistanceTo(place), 1, 3);
    }

    private static Server.Npc FerrymanOf(Game game) => game.OnServer.Room.Objects.OfType<Server.Npc>().Single(npc => npc.RowId == Ferryman);

    /// <summary>
    /// Two ways to the same man: the map gets a point 2 in front of him, the quest link gets his
    /// row id.
    /// </summary>
    private static void SetOut(Server.Npc man, bool byMap)
    {
        var doorstep = man.Position + (man.Pose.Forward * 2);
        if (byMap)
        {
            Util.SendNotification("Map", $"{doorstep.X}|{doorstep.Z}", "MapThumbnailsCalculatePath");
        }
        else
        {
            Util.SendNotification("Quest", $"1|{Ferryman}|0|1|1", "StartQuestAI");
        }
    }
}
