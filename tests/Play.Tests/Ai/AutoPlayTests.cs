/*
 * Plays the automatic modes from start to end: hunting, tracking a place, following a leader and
 * running a quest's errand. Each test creates its own Game, starts a mode by key, notification or
 * team message, and runs frames until the client's mode, the hero's place or the server's count of
 * kills shows the result. The client is reached through static proxies and services, so a game
 * must exist before they are used and the tests depend on running one at a time. Eavesdropper
 * stands in for the script notifier where the order of messages matters.
 */
using Client.Ai;
using Client.Entities;
using Engine.Interaction;
using message;
using Play.Tests.Monsters;

namespace Play.Tests.Ai;

/// <summary>The modes of the open maps, each started as a player starts it.</summary>
public sealed class AutoPlayTests
{
    private static readonly Vector3 Frogs = new(-202, 0.5f, 222);

    [Fact]
    public void Another_mode_passes_through_manual_and_ends_the_hunt_and_a_town_allows_none()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = 2, At = (Frogs.X, Frogs.Z + 8) });
        game.Settle();
        game.Press(Key.G);
        game.Step();
        // The hunt keeps the point it started from, and a zero vector means that there is none.
        Assert.NotEqual(Vector3.Zero, ProxyUtil.AIProxy!.WildMonsterPointPosition);

        // Put in place only after the hunt has begun, so that it hears the change of mode alone.
        var scripts = new Eavesdropper();
        Services.Set<ScriptNotifier>(scripts);
        var goal = game.Body.TrackPosition = game.Position + new Vector3(0, 0, 4);
        AppFacade.Instance.SendNotification("AI", MasterAIType.TRACK_TARGET, "StartMasterAI");
        // State 1 is announced first and the signs of battle are switched off before state 2
        // begins the new mode. The order matters, as the end of the hunt must not undo what
        // tracking has set up.
        Assert.Equal(["AI 1 SetMasterAIState", "SetAutoBattle False", "ShowAutoBattleEffect False", "AI 2 SetMasterAIState"], scripts.Heard);
        Assert.Equal(Vector3.Zero, ProxyUtil.AIProxy.WildMonsterPointPosition);

        // Tracking ends by itself on arrival, within 3 of the time limit and 0.3 of the goal.
        game.RunUntil(() => AutoPlay.IsOff, 3);
        Assert.InRange(game.DistanceTo(goal), 0, 0.3f);

        game.Press(Key.G);
        ProxyUtil.QuestProxy!.TrackQuestParam = new(0, 0, 0, 2, 0);
        AppFacade.Instance.SendNotification("Master", null, "StopAI");
        // StopAI must drop the quest's target along with the mode.
        Assert.Equal((true, null), (AutoPlay.IsOff, ProxyUtil.QuestProxy.TrackQuestParam));

        game.Go(1);
        AppFacade.Instance.SendNotification("AI", null, "StartAutoBattle");
        // The refusal is an error in the log, which would fail the test if it were not claimed
        // here.
        Faults.AssertLogged("StartAutoBattle failed. invalid map type. CopyMetaID: 1");
        Assert.True(AutoPlay.IsOff);
    }

    [Theory]
    [InlineData(MasterAIType.WILD)]
    [InlineData(MasterAIType.FACTION)]
    public void The_key_hunts_on_the_spot_until_a_step_takes_over(MasterAIType mode)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = 2, At = (Frogs.X, Frogs.Z + 8) });
        // The faction hunt is started on map 4 by a hero who has a faction, so both are arranged
        // before the same key is pressed.
        if (mode == MasterAIType.FACTION)
        {
            game.Server.World.Factions.Found(game.OnServer, "Reeds");
            game.Go(4);
        }

        game.Settle();

        game.Press(Key.G);
        Assert.Equal(mode, AutoPlay.Mode);
        game.RunUntil(() => game.Kills >= 2, 60);

        // Walking by hand must end the mode and also forget the point of the hunt.
        game.Hold(Key.W, 1.5f);
        Assert.True(AutoPlay.IsOff);
        Assert.Equal(Vector3.Zero, ProxyUtil.AIProxy!.WildMonsterPointPosition);
    }

    [Fact]
    public void A_hunt_goes_past_a_cart_and_a_friend_though_the_player_has_just_clicked_them()
    {
        var setup = new HeroSetup { Quest = 0, Copy = 2, At = (Frogs.X, Frogs.Z + 8) };
        using var game = new Game(setup);
        var friend = game.Join(setup with { Name = "Lan" });
        int cart = Meadow.IdOf(100);
        game.Receive(Meadow.Describe(rowId: 401, game.Position + Vector3.Right, cart, owner: ulong.MaxValue));
        foreach (int bystander in (int[])[cart, friend.Id])
        {
            game.RunUntil(() => EntityUtil.GetEntity(bystander) is not null, 5);
            // The tap picks the bystander just before the hunt starts, which must still go for
            // monsters.
            EntityUtil.GetEntity(bystander)!.OnTap();
            // Kills add up over the whole game, so each round counts from its own start.
            int kills = game.Kills;
            game.Press(Key.G);
            game.RunUntil(() => game.Kills >= kills + 2, 20);
            // Ends the hunt, so that the key starts a new one for the next bystander.
            game.Press(Key.G);
        }
    }

    [Fact]
    public void A_follower_keeps_up_with_the_leader_across_maps_and_lines_but_not_into_a_copy()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        var leader = game.Join(new HeroSetup { Name = "Lan", Quest = 0 });
        game.Run(1);
        leader.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        game.WaitFor("DialogPanel");
        // Accepts the leader's invitation in the dialog; following needs the team that this makes.
        game.Press(Key.Enter);
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.RunUntil(() => AutoPlay.Mode == MasterAIType.TEAM, 3);

        leader.WalkTo(leader.Player.Position + new Vector3(0, 0, -14), game.Run);
        game.RunUntil(() => game.DistanceTo(leader.Player.Position) < 5, 5);

        game.Server.World.Travel.Gates.Go(leader.Player, 2);
        // Waits for the map, for play and for the mode together: during travel the old map's
        // values may still stand, and a distance means little until both heroes are on one map.
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID == 2 && game.IsInPlay && AutoPlay.Mode == MasterAIType.TEAM);
        game.RunUntil(() => game.DistanceTo(leader.Player.Position) < 5, 10);

        leader.Tell(new C2S_ChangeMapLine { line = 2 });
        game.RunUntil(() => ProxyUtil.MapProxy!.MapLine == 2 && game.IsInPlay && AutoPlay.Mode == MasterAIType.TEAM);

        game.Server.World.Travel.Gates.Go(leader.Player, 1101);
        // The text says that the leader is in a copy and cannot be followed.
        game.WaitToRead("队长在副本中，无法跟随");
        Assert.True(AutoPlay.IsOff);
        // The client must also have told the server that it follows no longer, or the two would
        // disagree.
        Assert.False(game.Sent.OfType<C2S_FollowTeam>().Last().follow);
    }

    [Fact]
    public void A_follower_who_is_struck_drinks_in_need_strikes_back_and_then_follows_on()
    {
        const int Robber = 112, Potion = 6001;
        var setup = new HeroSetup { Quest = 0, Copy = 2, At = (Frogs.X, Frogs.Z + 8) };
        using var game = new Game(setup);
        var leader = game.Join(setup with { Name = "Lan" });
        // The team is made on the server directly, without the invitation that another test
        // covers.
        game.Server.World.Teams.Join(leader.Player, game.OnServer);
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.Run(5);

        var pose = new Server.Pose(game.OnServer.Room.OnGround(game.Position + new Vector3(1.5f, 0, 0), radius: 5)!.Value, 0);
        var robber = Server.Spawner.Spawn(game.OnServer.Room, game.Server.World.Content.Row<MonsterMetaData>(Robber), pose);
        // Provoked by hand, so that the fight does not depend on the robber noticing the hero.
        robber.Provoke(game.OnServer, Server.Reaction.None);
        int potions = game.Server.World.Inventory.Give(game.OnServer, game.Server.World.Content.Row<ItemMetaData>(Potion), 1).Count;
        // The change is a difference: from 1000 of 1000 health it would be 250 - 1000 = -750,
        // which leaves a quarter, low enough to need the potion.
        Server.Wounds.Change(game.OnServer, (game.OnServer.MaxHealth / 4) - game.OnServer.Health, robber, new());
        game.RunUntil(() => robber.IsDead);
        // A pile that is used up is no longer found and counts as 0.
        Assert.True((game.OnServer.Hero.FindItem(Potion)?.Count ?? 0) < potions);

        // Following must go on after the fight without being asked for again.
        leader.WalkTo(leader.Player.Position + new Vector3(-20, 0, 0), game.Run);
        game.RunUntil(() => game.DistanceTo(leader.Player.Position) < 5, 10);
        Assert.Equal(MasterAIType.TEAM, AutoPlay.Mode);
    }

    [Fact]
    public void A_place_on_another_map_is_travelled_to_and_a_quests_link_fights_on_in_a_copy()
    {
        using var game = new Game(new HeroSetup { Quest = 10 });
        game.Settle();
        // The link names map 2 and the place -208, 0.5, 236. The hero is elsewhere and has to
        // travel first.
        AppFacade.Instance.SendNotification("Master", "2|1|-208|0.5|236", "StartTrackTarget");
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID == 2 && game.IsInPlay && AutoPlay.IsOff, 60);
        // Only the distance on the ground counts, so the height of 0 here does no harm.
        Assert.InRange(game.DistanceTo(new(-208, 0, 236)), 0, 0.5f);

        AppFacade.Instance.SendNotification("Quest", "2|204|1102|-173|0|230|10|1", "StartQuestAI");
        var scripts = new Eavesdropper();
        Services.Set<ScriptNotifier>(scripts);
        // Asks for the quest mode while the link's errand is under way; it must pass through state
        // 1 and start once.
        AppFacade.Instance.SendNotification("AI", MasterAIType.QUEST, "StartMasterAI");
        Assert.Equal(["AI 1 SetMasterAIState", "AI 2 SetMasterAIState"], scripts.Heard.Where(line => line.EndsWith("SetMasterAIState")));

        // Looks at the modes noted with each message, as this one may have passed by the time a
        // frame ends.
        game.RunUntil(() => scripts.Modes.Contains(MasterAIType.SINGLE_COPY));
        game.RunUntil(() => game.Kills > 0);
    }

    [Fact]
    public void An_errand_that_was_given_up_for_a_hunt_does_not_call_the_hero_back_from_the_next_map()
    {
        const int Town = 1;
        using var game = new Game(new HeroSetup { Quest = 5, Copy = 2, At = (-127, 283) });
        // Starts the quest's errand, which the hunt started by the next key replaces.
        game.Press(Key.E);
        game.Run(1);
        game.Press(Key.G);
        game.WaitToRead("tracker.go");

        var gate = game.OnServer.Room.Objects.OfType<Server.Teleport>().Single(way => way.Target == Town);
        // Walks into the gate to town, so that the hero changes maps by an ordinary journey.
        AppFacade.Instance.SendNotification("Master", gate.Position, "GoToAssignedPos");
        game.RunUntil(() => game.OnServer.Room.Copy.ID == Town && game.IsInPlay);
        // Gives an errand that was only put aside time to start again after arrival.
        game.Run(1);
        Assert.True(AutoPlay.IsOff);
    }

    [Fact]
    public void An_errand_that_was_given_up_for_a_hunt_does_not_call_the_hero_from_the_end_of_an_adventure()
    {
        const int SparringYard = 1101;
        using var game = new Game(new HeroSetup { Quest = 14, Copy = 2, At = (-160, 225) });
        game.Press(Key.E);
        game.Run(1);
        game.Press(Key.G);
        game.Run(1);
        game.Go(SparringYard);
        game.Run(1);
        // Entering the yard starts a mode of its own, so the hero leaves with both an errand and a
        // hunt behind him.
        Assert.Equal(MasterAIType.TEAM_COPY, AutoPlay.Mode);

        AppFacade.Instance.SendNotification("Map", null, "LeaveCopy");
        game.RunUntil(() => game.OnServer.Room.Copy.ID != SparringYard && game.IsInPlay);
        game.Run(1);
        // Back outside, neither the yard's mode nor the old errand may be running.
        Assert.True(AutoPlay.IsOff);
    }

    private sealed class Eavesdropper : ScriptNotifier
    {
        public List<string> Heard { get; } = [];

        public HashSet<MasterAIType> Modes { get; } = [];

        public override void Send(params object?[] arguments)
        {
            // The mode is noted before the message is passed on, so it is the one in force when
            // the client sent it. Passing it on keeps the scripts working as usual.
            Modes.Add(AutoPlay.Mode);
            Heard.Add(string.Join(' ', arguments));
            base.Send(arguments);
        }
    }
}
