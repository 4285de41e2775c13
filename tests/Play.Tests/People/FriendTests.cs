/*
 * Plays the real client against bots on one server, to see that teams, journeys, questions and
 * auto play fit together. A bot speaks in messages (Tell, or Ask for a reply), while the hero acts
 * through keys, clicks and proxies. Most tests first form a team: TeamUp makes the hero the
 * leader, FollowInto makes the hero a follower who has already arrived in a copy. After that they
 * let game time run until a sentence is on the screen, and compare the client's auto play with the
 * room the server has the hero in.
 */
using Client.Ai;
using Client.Combat;
using Engine.Interaction;
using Engine.Ui;
using message;
using Play.Tests.Ai;
using Protocol;

namespace Play.Tests.People;

/// <summary>What two friends on one server meet with: the real client, and a bot who leads or comes along.</summary>
public sealed class FriendTests
{
    /// <summary>
    /// Numbers of maps and copies, used alike as the target of a journey, as the starting place in
    /// HeroSetup and for comparison with Room.Copy.ID.
    /// </summary>
    private const int Town = 1, Valley = 2, Yard = 4, SparringYard = 1101, BoarRun = 1301, DeepCave = 1501, Duel = 1601, FreeForAll = 1701, Banks = 1702, GuildStrife = 1704;

    [Fact]
    public void A_journey_of_the_team_is_a_question_and_ends_the_way_that_one_was_on()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });
        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        game.WaitToRead("company.accept");
        // The friend's wish alone moves nobody: the hero is still in town while the question is
        // open.
        Assert.Equal(Town, game.OnServer.Room.Copy.ID);
        game.Press(Key.Escape);
        game.Run(0.5f);
        // Escape counts as an answer: the friend is told once, with isReady 0.
        Assert.Equal(0, Assert.Single(friend.Take<S2C_NotifyTeamReadyEnterCopy>()).isReady);

        friend.Tell(new C2S_LeaveCopy());
        game.Run(5);
        // Starts an errand under auto play, so that the second journey has something to end.
        game.Press(Key.E);
        game.RunUntil(() => !Ai.AutoPlay.IsOff);
        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        game.WaitToRead("company.accept");
        game.Press(Key.Enter);
        game.RunUntil(() => game.IsInPlay && game.OnServer.Room == friend.Player.Room);
        game.Run(1);
        // The errand belonged to the old map and must not go on in the cave.
        Assert.True(Ai.AutoPlay.IsOff);
    }

    [Fact]
    public void A_journey_that_begins_while_the_link_is_dead_is_still_a_question()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });
        // Silenced before the friend sets out, so the question cannot get through in the ordinary
        // way and has to reach the hero all the same.
        game.SilenceLink();
        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        game.WaitToRead("company.accept");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Any_member_takes_the_team_to_a_copy_and_goes_on_there_when_the_leader_leaves(bool wasFollowing)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var leader = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Teams.Join(leader.Player, game.OnServer);
        // Sent with false as well, so that both cases begin with a known state of following.
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(wasFollowing);
        game.Run(1);

        game.Go(DeepCave);
        game.Run(8);
        // The hero has gone ahead of the leader, so auto play must rest even if the hero was
        // following before.
        Assert.Equal((DeepCave, true), (game.OnServer.Room.Copy.ID, Ai.AutoPlay.IsOff));
        Assert.False(Game.Reads(Game.Sentence("team.follow")));
        // The bot accepts by message, as a player would with the button. No time runs before the
        // next check, so the server has to move the leader at once.
        leader.Tell(new C2S_TeamReadyEnterCopy { copyId = DeepCave, isReady = 1 });
        Assert.Same(game.OnServer.Room, leader.Player.Room);
        game.WaitToRead("team.follow");

        ProxyUtil.TeamProxy.SendFollowTeamMsg(true);
        game.RunUntil(() => !Ai.AutoPlay.IsOff);
        leader.Tell(new C2S_LeaveCopy());
        game.WaitToRead("team.leaderLeft", "Lan");
        game.Run(5);
        // Following turns into fighting on in the copy: the hero is neither pulled out after the
        // leader nor left standing.
        Assert.Equal((DeepCave, MasterAIType.TEAM_COPY), (game.OnServer.Room.Copy.ID, Ai.AutoPlay.Mode));
        Assert.False(Game.Reads(Game.Sentence("team.stopFollowing")));

        // A movement key takes over from auto play, and it must not start again once the key is
        // let go.
        game.Hold(Key.W, 0.2f);
        game.Run(2);
        Assert.True(Ai.AutoPlay.IsOff);
    }

    /// <summary>
    /// Three ways to lose the leader, one after the other in the same copy: the hero is given the
    /// lead, somebody outside is given it, and the leader leaves. In between, the lead goes back to
    /// Lan and the hero follows again, since the next case needs a follower.
    /// </summary>
    [Theory]
    [InlineData(DeepCave)]
    [InlineData(Banks)]
    public void A_follower_fights_on_when_the_lead_is_passed_on_or_the_leader_leaves(int copy)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var lan = FollowInto(copy, game);
        // Bo joins the team but is never sent into the copy, so when the lead passes to Bo there
        // is no leader here to follow.
        var bo = game.Join(new() { Name = "Bo", Quest = 0 });
        game.Server.World.Teams.Join(lan.Player, bo.Player);

        lan.Tell(new C2S_ChangeLeader { teamerId = game.OnServer.Hero.Guid });
        FightsOn("team.youLead");

        // Handled on the server in the hero's name, because only the one who leads now can give
        // the lead back.
        game.Server.World.Requests.Handle(game.OnServer, new C2S_ChangeLeader { teamerId = lan.Hero.Guid });
        Follow(lan, game);
        lan.Tell(new C2S_ChangeLeader { teamerId = bo.Hero.Guid });
        FightsOn("team.leaderLeft", "Bo");

        bo.Tell(new C2S_ChangeLeader { teamerId = lan.Hero.Guid });
        Follow(lan, game);
        lan.Loads = false;
        lan.Tell(new C2S_LeaveCopy());
        FightsOn("team.leaderLeft", "Lan");

        // The news has to be read first and the fighting after it; the last check rules out that
        // the hero left the copy on the way.
        void FightsOn(string news, string name = "")
        {
            game.WaitToRead(news, name);
            game.WaitToRead("hud.auto.fighting");
            Assert.Equal((copy, true), (game.OnServer.Room.Copy.ID, Ai.AutoPlay.Mode.IsAutoBattle()));
        }
    }

    [Fact]
    public void A_follower_who_becomes_the_leader_while_transformed_fights_on_afterwards()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var lan = FollowInto(DeepCave, game);
        // The transformation has to come before the change of leader: the news then arrives while
        // following is interrupted, and must not be lost when auto play takes up again.
        Transform(game);
        lan.Tell(new C2S_ChangeLeader { teamerId = game.OnServer.Hero.Guid });
        game.WaitToRead("hud.auto.fighting");
    }

    [Fact]
    public void Who_turns_from_an_errand_of_their_own_to_the_leader_follows_on_also_after_a_change_of_map()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var lan = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Teams.Join(lan.Player, game.OnServer);
        // The errand is begun first and then given up for the leader; after the change of map it
        // is the later choice that has to hold.
        game.Press(Key.E);
        Follow(lan, game);
        lan.Tell(new C2S_TransferMap { metaMapID = Valley });
        game.RunUntil(() => game.OnServer.Room == lan.Player.Room && game.IsInPlay);
        game.Run(2);
        Assert.Equal(MasterAIType.TEAM, Ai.AutoPlay.Mode);
    }

    /// <summary>
    /// Town with E gives an errand, the valley with G a hunt. Both must end the following, which is
    /// seen from the button offering it again.
    /// </summary>
    [Theory]
    [InlineData(Town, Key.E, MasterAIType.QUEST)]
    [InlineData(Valley, Key.G, MasterAIType.WILD)]
    public void Who_turns_from_the_leader_to_an_errand_or_a_hunt_can_follow_again_with_one_click(int copy, Key key, MasterAIType mode)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10, Copy = copy });
        var lan = game.Join(new() { Name = "Lan", Quest = 0, Level = 10, Copy = copy });
        game.Server.World.Teams.Join(lan.Player, game.OnServer);
        Follow(lan, game);
        game.Press(key);
        game.WaitToRead("team.follow");
        game.Run(1);
        Assert.Equal(mode, Ai.AutoPlay.Mode);
        game.Click("Hud", "TeamList/Box/Follow");
        game.RunUntil(() => Ai.AutoPlay.Mode == MasterAIType.TEAM, 3);
        game.Run(1);
        // Looked at again a second later, so that a mode which held only for a moment does not
        // pass.
        Assert.True(Game.Reads(Game.Sentence("team.stopFollowing")));
    }

    [Fact]
    public void A_follower_who_has_been_transformed_follows_on_also_after_a_change_of_map()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var lan = FollowInto(Valley, game);
        Transform(game);
        // Transforming stops auto play for a while; following has to return by itself before the
        // leader moves on.
        game.RunUntil(() => !Ai.AutoPlay.IsOff);
        game.WaitToRead("team.stopFollowing");
        lan.Tell(new C2S_TransferMap { metaMapID = Town });
        game.RunUntil(() => game.OnServer.Room == lan.Player.Room && game.IsInPlay);
        game.Run(2);
        Assert.Equal(MasterAIType.TEAM, Ai.AutoPlay.Mode);
    }

    [Fact]
    public void A_follower_who_goes_home_while_transformed_stays_there_also_after_the_next_transformation()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        FollowInto(Valley, game);
        Transform(game);
        // Calls the client's own travel script, so that the hero goes home by choice and not
        // because the leader did.
        LuaManager.State!.DoString("local World = require 'Logic/World' World.Travel(World.TOWN)");
        game.RunUntil(() => game.OnServer.Room.Copy.ID == Town && game.IsInPlay);
        game.Run(2);
        // The first transformation broke off a following that was given up since. If it were still
        // remembered, the end of the second one would send the hero back to the valley.
        Transform(game);
        game.Run(10);
        Assert.Equal((Town, true), (game.OnServer.Room.Copy.ID, Ai.AutoPlay.IsOff));
    }

    [Fact]
    public void A_follower_wins_alone_when_the_leader_closes_the_game_in_the_midst_of_a_fight()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var lan = FollowInto(DeepCave, game);
        // The leader walks into the first area that sets off the wave, and the foes are then
        // provoked against the hero, so that the fight is surely on when the leader goes.
        lan.WalkTo(game.OnServer.Room.Wave.triggerAreas![0].position.ToVector3(), game.Run);
        foreach (var foe in game.OnServer.Room.Objects.OfType<Server.Monster>())
        {
            foe.Provoke(game.OnServer, Server.Reaction.None);
        }

        // Lost health is the proof that blows are falling; logging out sooner would test an empty
        // room.
        game.RunUntil(() => game.OnServer.Health < game.OnServer.MaxHealth);
        lan.Tell(new C2S_UserLogout());
        game.RunUntil(() => game.Verdict is not null, 300);
        Assert.Equal(Server.CopyRun.Won, game.Verdict!.result);
    }

    /// <summary>
    /// Follows one question after another through what can hold it back or take it away: blows, the
    /// friend's return, the end of a copy, the hero's own arrival at the goal, and its time running
    /// out.
    /// </summary>
    [Fact]
    public void A_question_waits_for_peace_steps_aside_for_blows_and_a_copys_end_and_goes_with_its_reason_or_after_its_minute()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Go(SparringYard);
        var foe = game.OnServer.Room.Objects.OfType<Server.Monster>().First();
        // Tells the client of a blow each half second, so that it keeps believing in a fight, and
        // checks after each that no question is up. Fight(1) is two blows, Fight(70) is 140. Only
        // the client hears of them; the server's health is not touched.
        void Fight(float seconds)
        {
            for (; seconds > 0; seconds -= 0.5f)
            {
                game.Receive(new S2C_RoleHPChange { objectId = foe.Id, targetId = game.OnServer.Id, blood = -1 });
                game.Run(0.5f);
                Assert.DoesNotContain(Game.Sentence("company.accept"), Game.Screen());
            }
        }

        Fight(1);
        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        // Longer than the minute a question stays up, so the time spent waiting for peace must not
        // count against it.
        Fight(70);
        game.WaitToRead("company.accept");
        Assert.Contains("Your own run here would be lost", Game.Screen());
        // The question is open now, and half a second after the first blow it must already be out
        // of the way; it returns after the last one.
        Fight(5);
        game.WaitToRead("company.accept");
        // With the friend out of the cave there is nothing left to join, so the question has to go
        // unanswered.
        friend.Tell(new C2S_LeaveCopy());
        game.RunUntil(() => !Game.Reads(Game.Sentence("company.accept")), 2);

        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        game.WaitToRead("company.accept");
        game.Run(30);
        // Ends the hero's run as lost, to bring up the closing panel while the question is open.
        game.OnServer.Room.Run!.OnClaim(game.OnServer, hasWon: false);
        game.WaitFor("CopyEndPanel");
        game.Run(3);
        Assert.False(Game.Reads(Game.Sentence("company.accept")));
        // The hero goes to the cave alone, so the question whether to come there has lost its
        // reason and must not return.
        game.Go(DeepCave);
        game.Run(3);
        Assert.False(Game.Reads(Game.Sentence("company.accept")));

        friend.Tell(new C2S_LeaveTeam());
        game.Run(6);
        friend.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        game.WaitToRead("company.accept");
        // The question has to be there after 58 seconds and gone within the next 3, which puts its
        // life at about a minute.
        game.Run(58);
        Assert.True(Game.Reads(Game.Sentence("company.accept")));
        game.RunUntil(() => !Game.Reads(Game.Sentence("company.accept")), 3);
    }

    [Theory]
    [InlineData(BoarRun)]
    [InlineData(Duel)]
    [InlineData(FreeForAll)]
    public void A_question_waits_until_the_last_foe_is_beaten_and_the_prize_seen(int copy)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Go(copy);
        game.Press(Key.G);
        game.Run(1);
        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        // Runs in steps of a tenth of a second, so that a question which flashes up between the
        // last blow and the closing panel is caught.
        while (!Game.Shows("CopyEndPanel"))
        {
            RunUnasked(0.1f);
        }

        // The panel is not enough: the cards show that there is a prize to be seen, and the
        // question must leave time for it.
        Assert.True(Game.Widget("CopyEnd", "Cards").ActiveSelf);
        RunUnasked(3);
        game.Go(Town);
        game.WaitToRead("company.accept");

        void RunUnasked(float seconds)
        {
            // Refilled on the server before each step, so that the hero lives to see the end
            // however the fight goes.
            game.OnServer.Health = game.OnServer.MaxHealth;
            game.Run(seconds);
            Assert.DoesNotContain(Game.Sentence("company.accept"), Game.Screen());
        }
    }

    [Fact]
    public void A_follower_reads_who_leads_now_and_after_a_click_elsewhere_that_nobody_does()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        Bot[] friends = [.. new[] { "Lan", "Bo" }.Select(name => game.Join(new() { Name = name, Quest = 0 }))];
        game.Server.World.Teams.Join(friends[0].Player, friends[1].Player);
        game.Server.World.Teams.Join(friends[0].Player, game.OnServer);
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.WaitToRead("hud.auto.following", "Lan");

        friends[0].Tell(new C2S_ChangeLeader { teamerId = friends[1].Hero.Guid });
        game.WaitToRead("hud.auto.following", "Bo");

        // Sends the hero to a point 20 units away, as a click on the ground elsewhere would; the
        // line must then speak of walking and no longer name a leader.
        AppFacade.Instance.SendNotification("Master", game.Position + new Vector3(0, 0, -20), "GoToAssignedPos");
        game.WaitToRead("hud.auto.walking");
    }

    [Fact]
    public void Who_may_not_come_along_and_who_has_cast_off_both_read_why()
    {
        // Level 7 is one short of the cave's 8, so the hero is refused a journey that the friend
        // at level 10 may make.
        using var game = new Game(new HeroSetup { Quest = 0, Level = 7 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });

        friend.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        game.RunUntil(() => Game.Reads("from level 8"));

        Assert.Single(friend.Take<S2C_NotifyTeamReadyEnterCopy>());
        // The same refusal must meet a client that sends its consent regardless, so the server
        // checks the level itself.
        Assert.Equal((int)ErrorId.LevelTooLow, Answer(game));
    }

    /// <summary>
    /// From town, the click on Follow is consent enough and the hero goes at once. From the
    /// sparring yard a run would be lost, so the question returns with its warning and has to be
    /// accepted.
    /// </summary>
    [Theory]
    [InlineData(Town)]
    [InlineData(SparringYard)]
    public void Who_has_declined_a_journey_and_then_follows_the_leader_goes_there_but_leaves_no_run_unasked(int from)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var lan = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Teams.Join(lan.Player, game.OnServer);
        lan.Tell(new C2S_TransferMap { metaMapID = DeepCave });
        game.WaitToRead("company.accept");
        game.Press(Key.Escape);
        game.Settle();
        if (from != Town)
        {
            game.Go(from);
            game.Run(1);
        }

        game.Click("Hud", "TeamList/Box/Follow");
        if (from != Town)
        {
            game.WaitToRead("company.accept");
            Assert.Contains("Your own run here would be lost", Game.Screen());
            game.Press(Key.Enter);
        }

        game.RunUntil(() => game.OnServer.Room == lan.Player.Room && game.IsInPlay);
        game.WaitToRead("hud.auto.following", "Lan");
    }

    [Fact]
    public void Auto_play_fights_on_where_the_leader_cannot_be_followed()
    {
        const int WispSwarm = 1201;
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var leader = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Teams.Join(leader.Player, game.OnServer);
        game.Go(WispSwarm);
        leader.Tell(new C2S_TransferMap { metaMapID = WispSwarm });
        // Auto play must be on before the click: the refused wish to follow may not switch it off.
        game.Press(Key.G);
        game.Run(1);
        game.Click("Hud", "TeamList/Box/Follow");
        // The sentence tells the hero that the leader is in a copy and cannot be followed.
        game.WaitToRead("队长在副本中，无法跟随");
        game.Run(1);
        Assert.True(ProxyUtil.AIProxy!.IsAutoBattle);
    }

    [Fact]
    public void A_follower_reads_how_to_come_after_the_leader_and_not_that_it_cannot_be()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var leader = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        var world = game.Server.World;
        world.Teams.Join(leader.Player, game.OnServer);
        world.Factions.Found(leader.Player, "Tide");
        // Both belong to the same guild, so that the yard the leader goes to is the hero's as
        // well.
        world.Factions.Join(game.OnServer, world.Factions.Of(leader.Player)!);
        foreach (var (copy, words) in new[] { (Yard, "team.inYard"), (DeepCave, "company.accept") })
        {
            game.Run(1);
            ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
            game.RunUntil(() => !Ai.AutoPlay.IsOff);
            leader.Tell(new C2S_TransferMap { metaMapID = (uint)copy });
            // Waits for either sentence, so that the wrong one fails at the check below and not by
            // running out of time.
            game.RunUntil(() => Game.Reads("where you cannot follow") || Game.Reads(Game.Sentence(words)));
            Assert.True(Game.Reads(Game.Sentence(words)));
            // Back to town, so that the second round starts with the leader within reach again.
            leader.Tell(new C2S_TransferMap { metaMapID = Town });
        }
    }

    [Fact]
    public void Friends_of_two_guilds_strive_against_each_other_with_allies_at_their_side()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Factions.Found(game.OnServer, "Reeds");
        game.Server.World.Factions.Found(friend.Player, "Herons");
        friend.Tell(new C2S_TransferMap { metaMapID = GuildStrife });
        game.Go(GuildStrife);
        game.Run(2);

        var others = game.OnServer.Room.Players.Where(player => player != game.OnServer).ToList();
        Assert.Contains(friend.Player, others);
        // The client must allow an attack exactly on those whom the server has put in the other
        // camp, the friend included.
        Assert.All(others, other =>
            Assert.Equal(other.Camp != game.OnServer.Camp, SkillUtil.CanPK(ProxyUtil.PlayerProxy!.GetPlayer((long)other.Hero.Guid)!.PlayerBasicInfo!)));
        // Without this, a room with nothing but rivals would satisfy the check above.
        Assert.Contains(others, other => other.Camp == game.OnServer.Camp);

        // Else the own side would turn on whoever leaves.
        Assert.Equal((int)ErrorId.NotNow, friend.Ask<S2C_FactionMemberQuit>(new C2S_FactionMemberQuit()).error?.id);
    }

    [Theory]
    [InlineData(FreeForAll)]
    [InlineData(Banks)]
    [InlineData(GuildStrife)]
    public void Auto_play_leaves_a_friend_in_the_safe_area_for_rivals_whom_it_can_hurt(int battle)
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Factions.Found(game.OnServer, "Reeds");
        game.Server.World.Factions.Found(friend.Player, "Herons");
        friend.Tell(new C2S_TransferMap { metaMapID = (uint)battle });
        game.Go(battle);
        game.Press(Key.G);
        while (!Game.Shows("CopyEndPanel"))
        {
            game.OnServer.Health = game.OnServer.MaxHealth;
            game.Run(1);
            // Having no target passes too, since null differs from the friend's number; only
            // aiming at the friend fails.
            Assert.NotEqual(friend.Player.Id, ProxyUtil.MasterProxy!.Player!.AttackTargetEntity?.ObjID);
        }

        Assert.True(Game.Widget("CopyEnd", "Cards").ActiveSelf);
    }

    [Fact]
    public void Auto_play_comes_out_of_the_safe_area_to_a_friend_who_waits_in_reach()
    {
        using var game = new Game(new HeroSetup { Class = 4, Quest = 0, Level = 10 });
        var friend = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        friend.Tell(new C2S_TransferMap { metaMapID = FreeForAll });
        game.Go(FreeForAll);
        // The friend stands six units from the hero, near enough to be a target but not moving, so
        // the hero has to make the first step.
        friend.WalkTo(game.OnServer.Position + new Vector3(-6, 0, 0), game.Run);
        game.Press(Key.G);
        game.Run(3);

        var hero = ProxyUtil.MasterProxy!.Player!;
        Assert.Equal(friend.Player.Id, hero.AttackTargetEntity?.ObjID);
        Assert.False(hero.IsSheltered);
    }

    [Fact]
    public void Friends_arrive_beside_each_other_wherever_there_is_one_point_for_all()
    {
        // No client is needed: bots alone are placed by the server, and their messages take effect
        // without running any time.
        using var server = new LockstepServer();
        Bot[] friends = [.. Enumerable.Range(1, 5).Select(number => server.Join(new() { Name = "Friend" + number, Quest = 0, Level = 10 }))];
        server.World.Factions.Found(friends[0].Player, "Tide");
        // The range leaves out index 4, so four make up team and guild while the fifth stays a
        // stranger to them.
        foreach (var other in friends[1..4])
        {
            server.World.Teams.Join(friends[0].Player, other.Player);
            server.World.Factions.Join(other.Player, server.World.Factions.Of(friends[0].Player)!);
        }

        foreach (int copy in new[] { Valley, Town, Yard, DeepCave, Town })
        {
            Array.ForEach(friends[..4], friend => friend.Tell(new C2S_TransferMap { metaMapID = (uint)copy }));
            Assert.All(friends[..4], friend => Assert.Equal(copy, friend.Player.Room.Copy.ID));
            // At least 1 apart, so that nobody stands inside another, and at most 12, so that they
            // arrive together. Four friends make six pairs.
            Assert.All(Pairs(friends[..4]), pair => Assert.InRange(pair.First.Player.DistanceTo(pair.Second.Player), 1, 12));
        }

        var leader = friends[0].Player;
        var told = friends[1].Ask<S2C_TeamLeaderPosition>(new C2S_TeamLeaderPosition()).teamerPosition!;
        // The place told to a follower is near the leader but not the leader's own, so that
        // whoever goes there does not end up on top of them.
        Assert.InRange((leader.Position - new Vector3(told.posX, told.posY, told.posZ)).Flat.Length(), 1, 4);

        Bot[] crowd = [.. Enumerable.Range(1, 24).Select(number => server.Join(new() { Name = "Guest" + number, Copy = Valley }))];
        // A crowd on one map has to find room as well: 24 guests make 276 pairs, and none may be
        // closer than 1.
        Assert.All(Pairs(crowd), pair => Assert.True(pair.First.Player.DistanceTo(pair.Second.Player) > 1));
    }

    [Theory]
    [InlineData(DeepCave, false)]
    [InlineData(DeepCave, true)]
    [InlineData(Banks, false)]
    public void Who_restarts_the_game_in_a_copy_is_back_in_team_and_copy(int copy, bool saysGoodbye)
    {
        // Started without a hero: Mei begins as a bot, and the client takes her over later through
        // Enter.
        using var game = new Game();
        var (mei, lan) = (game.Join(new() { Name = "Mei", Quest = 0, Level = 10 }), game.Join(new() { Name = "Lan", Quest = 0, Level = 10 }));
        game.Server.World.Teams.Join(lan.Player, mei.Player);
        Array.ForEach([mei, lan], friend => friend.Tell(new C2S_TransferMap { metaMapID = (uint)copy }));
        // Kept from before the break, because the return is judged by the same player object and
        // the same camp, not by an equal one.
        var (player, camp) = (mei.Player, mei.Player.Camp);
        game.Run(5);

        // Logging out first and merely losing the link have to lead to the same return.
        if (saysGoodbye)
        {
            mei.Tell(new C2S_UserLogout());
        }

        mei.CutLink();
        game.Run(10);
        game.Enter("Mei");
        game.Run(3);

        Assert.Same(player, game.OnServer);
        Assert.Equal((lan.Player.Room, camp), (player.Room, player.Camp));
        Assert.True(ProxyUtil.TeamProxy!.IsTeammate((long)lan.Hero.Guid));
        Assert.NotNull(ProxyUtil.PlayerProxy!.GetPlayer((long)lan.Hero.Guid));
        Assert.Contains(ProxyUtil.MapProxy!.IsTeamCopy ? "Deep Cave" : "Two Banks", Game.Screen());
    }

    [Fact]
    public void A_restart_in_a_copy_forgets_neither_its_time_nor_a_fall()
    {
        using var game = new Game();
        var (mei, fights) = (game.Join(new() { Name = "Mei", Quest = 0, Level = 10 }), game.Server.World.Fights);
        mei.Tell(new C2S_TransferMap { metaMapID = SparringYard });
        game.Run(40);
        // One fall before the restart, followed by a rise on the spot, so that there is something
        // for the closing panel to remember.
        fights.Wounds.Kill(mei.Player, null);
        fights.Revival.Raise(mei.Player, Server.Revival.OnTheSpot);
        mei.CutLink();
        game.Enter("Mei");
        game.Run(3);

        Array.ForEach([.. game.OnServer.Room.Objects.OfType<Server.Monster>()], foe => fights.Wounds.Kill(foe, game.OnServer));
        game.WaitFor("CopyEndPanel");
        game.Run(1);
        // The 40 seconds before the restart have to count: the time must read between 0:40 and
        // 0:59. A clock begun anew would show only a few seconds.
        Assert.Matches("in 0:[45]", Game.Screen());
        // Two stars of three: the fall before the restart still costs one.
        Assert.Equal(["star_on", "star_on", "star_off"], Enumerable.Range(1, 3).Select(place => Game.Widget("CopyEnd", "Star" + place).GetComponent<Image>()!.Sprite!.Name));
    }

    [Fact]
    public void Questions_wait_for_their_turn_and_a_change_of_map_only_puts_them_off()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var (lan, bo) = (game.Join(new() { Name = "Lan", Quest = 0 }), game.Join(new() { Name = "Bo", Quest = 0 }));
        game.Run(1);
        lan.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        bo.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        game.WaitToRead("team.invitation", "Lan");

        // Leaves with Lan's question open. It has to come back on the new map, and still ahead of
        // Bo's.
        game.Go(Valley);
        game.WaitToRead("team.invitation", "Lan");
        game.Press(Key.Escape);
        game.WaitToRead("team.invitation", "Bo");
        // The refusal goes to Lan alone; Bo's question is opened only now and gets its own answer.
        Assert.False(Assert.Single(lan.Take<S2C_NotifyHandleInviteJoinTeam>()).result);
        game.Press(Key.Enter);
        game.Run(1);
        Assert.True(Assert.Single(bo.Take<S2C_NotifyHandleInviteJoinTeam>()).result);
    }

    [Fact]
    public void A_question_goes_when_there_is_nothing_left_to_answer()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var (lan, world) = (game.Join(new() { Name = "Lan", Quest = 0, Level = 10 }), game.Server.World);
        game.Run(1);
        lan.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        // The question is settled by other means than its buttons, here by joining on the server,
        // and then has to close by itself.
        AssertGoes("invites you to a team", () => world.Teams.Join(game.OnServer, lan.Player));

        lan.Tell(new C2S_MarriageApply());
        // The hero proposes in turn and Lan accepts, so Lan's older proposal has no one left to
        // ask.
        AssertGoes("asks for your hand", () =>
        {
            world.Requests.Handle(game.OnServer, new C2S_MarriageApply());
            lan.Tell(new C2S_MarriageProposal { suitorGuid = game.OnServer.Hero.Guid, result = true });
        });

        world.Factions.Found(lan.Player, "Tide");
        lan.Tell(new C2S_FactionInvite { characterGuid = game.OnServer.Hero.Guid });
        AssertGoes("invites you to the guild", () => world.Factions.Join(game.OnServer, world.Factions.Of(lan.Player)!));

        // Lan founded the guild and leaves it to the hero, who is then the one asked about Lan's
        // wish to come back.
        lan.Tell(new C2S_FactionMemberQuit());
        lan.Tell(new C2S_FactionApply { factionGuid = world.Factions.Of(game.OnServer)!.Id });
        AssertGoes("asks to join", () => world.Factions.Join(lan.Player, world.Factions.Of(game.OnServer)!));

        void AssertGoes(string question, Action settle)
        {
            game.RunUntil(() => Game.Reads(question));
            // Lets the dialog come to rest first, so that it is an open question that vanishes and
            // not one still arriving.
            game.Settle();
            settle();
            game.RunUntil(() => !Game.Shows("DialogPanel"), 2);
        }
    }

    [Fact]
    public void Two_who_part_at_the_same_time_are_both_free_and_read_no_refusal()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10 });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10 });
        friend.Tell(new C2S_MarriageApply());
        game.WaitToRead("spouse.proposal", "Lan");
        game.Press(Key.Enter);
        game.Run(1);
        game.Press(Key.T);
        game.WaitFor("CompanyPanel");
        game.Click("Company", "Window/Tab3");
        game.Click("Company", "Window/Action1");
        game.WaitToRead("spouse.part.question", "Lan");
        // The friend parts while the hero's own confirmation is open, so the hero confirms
        // something that has already happened.
        friend.Tell(new C2S_ApplyDivorce());
        game.WaitToRead("spouse.parted", "Lan");

        // Emptied before the click, so that the single reply counted below belongs to it.
        game.Heard.Clear();
        game.Click("Dialog", "Window/Confirm");
        game.Settle();
        Assert.Null(Assert.Single(game.Heard.OfType<S2C_ApplyDivorce>()).error);
    }

    [Fact]
    public void Escape_reaches_the_open_window_while_an_invitation_loads()
    {
        using var game = new Game(new HeroSetup { Quest = 0 });
        var lan = game.Join(new() { Name = "Lan", Quest = 0 });
        game.Press(Key.B);
        game.WaitFor("BagPanel");
        lan.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        // The script already counts the dialog as open although nothing is shown yet; this gap is
        // the moment in which Escape could go to the wrong window.
        game.RunUntil(() => LuaManager.State!.DoString("return require('Ui/Panels').IsOpen 'Dialog'") is true);
        Assert.False(Game.Shows("DialogPanel"));

        game.Press(Key.Escape);
        game.WaitToRead("team.invitation", "Lan");
        game.Run(1);
        Assert.True(Game.Shows("DialogPanel") && !Game.Shows("BagPanel"));
        // An answer here would mean that Escape had declined an invitation the hero never saw.
        Assert.Empty(lan.Take<S2C_NotifyHandleInviteJoinTeam>());
    }

    [Fact]
    public void What_comes_unbidden_takes_no_key_or_click_before_it_can_be_noticed()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = 2 });
        var lan = game.Join(new() { Name = "Lan", Quest = 0 });
        lan.Tell(new C2S_InviteJoinTeam { invitedGuid = game.OnServer.Hero.Guid });
        AssertStays("Dialog", Key.Escape, "Window/Cancel");
        Assert.Empty(lan.Take<S2C_NotifyHandleInviteJoinTeam>());
        // The same key works once the dialog has been up for a while, so the delay holds input
        // back only at the start.
        game.Press(Key.Escape);
        game.RunUntil(() => !Game.Shows("DialogPanel"), 2);

        game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
        AssertStays("Fallen", Key.Enter, "Window/Away");
        Assert.True(game.OnServer.IsDead);

        // Key and click follow at once on the first sight of the panel, with no Settle between;
        // both must be ignored and not kept for later.
        void AssertStays(string panel, Key key, string button)
        {
            game.RunUntil(() => Game.Shows(panel + "Panel"));
            game.Press(key);
            game.Click(panel, button);
            game.Settle();
            Assert.True(Game.Shows(panel + "Panel"));
        }
    }

    [Fact]
    public void What_a_friend_has_done_is_said()
    {
        // Both start at the same spot of the valley, where there are herbs to gather.
        using var game = new Game(new HeroSetup { Quest = 0, Level = 10, Copy = Valley, At = (-202, 226) });
        var friend = TeamUp(game, new() { Name = "Lan", Quest = 0, Level = 10, Copy = Valley, At = (-202, 226) });
        friend.Tell(new C2S_MarriageApply());
        game.WaitToRead("spouse.proposal", "Lan");
        game.Press(Key.Enter);
        game.Run(1);
        friend.Tell(new C2S_ApplyDivorce());
        game.WaitToRead("spouse.parted", "Lan");

        var herb = game.OnServer.Room.Objects.OfType<Server.Gatherable>().First(thing => thing.IsThereFor(game.OnServer));
        (friend.Player.Pose, game.OnServer.Pose) = (herb.Pose, herb.Pose);
        // The friend starts first, and the hero's attempt a moment later must name who was
        // quicker.
        friend.Tell(new C2S_CollectItem { monsterId = herb.Id, start = true });
        game.Run(0.1f);
        AppFacade.Instance.SendNotificationToLua("Quest", $"0|{herb.Id}", "ShowGatherPanel");
        game.WaitToRead("problem.TakenBySomebody", "Lan");

        // TeamUp made the hero the leader, so the lead has to go to the friend before the friend
        // can hand it over.
        game.Server.World.Requests.Handle(game.OnServer, new C2S_ChangeLeader { teamerId = friend.Hero.Guid });
        friend.Tell(new C2S_LeaveTeam());
        game.Run(1);
        game.Server.World.Teams.Join(friend.Player, game.OnServer);
        friend.Tell(new C2S_ChangeLeader { teamerId = game.OnServer.Hero.Guid });
        game.WaitToRead("team.youLead");
        // A lead that is given must not be reported as one that was inherited from somebody who
        // left.
        Assert.False(Game.Reads(Game.Sentence("team.inherited", "Lan")));
    }

    /// <summary>
    /// Pairs each bot only with those after it, so no pair comes twice and none with itself: four
    /// bots give 3 + 2 + 1 = 6.
    /// </summary>
    private static IEnumerable<(Bot First, Bot Second)> Pairs(Bot[] friends) =>
        friends.SelectMany((first, place) => friends[(place + 1)..].Select(second => (first, second)));

    /// <summary>
    /// Sends the consent past the client's own checks and returns the number of the error. It
    /// expects a refusal: a reply without an error would fail here. Heard is emptied first, so that
    /// Single can only find this reply.
    /// </summary>
    private static int Answer(Game game)
    {
        game.Heard.Clear();
        game.Server.World.Requests.Handle(game.OnServer, new C2S_TeamReadyEnterCopy { copyId = DeepCave, isReady = 1 });
        return game.Heard.OfType<S2C_TeamReadyEnterCopy>().Single().error!.id;
    }

    /// <summary>
    /// The leader goes first and the hero travels separately, so both are in the copy before
    /// following starts; the hero then needs no question to get there.
    /// </summary>
    private static Bot FollowInto(int copy, Game game)
    {
        var leader = game.Join(new() { Name = "Lan", Quest = 0, Level = 10 });
        game.Server.World.Teams.Join(leader.Player, game.OnServer);
        leader.Tell(new C2S_TransferMap { metaMapID = (uint)copy });
        game.Go(copy);
        Follow(leader, game);
        return leader;
    }

    /// <summary>
    /// Returns only when the screen names this leader, so callers can rely on the following being
    /// under way. The second before it lets the client learn of changes made on the server.
    /// </summary>
    private static void Follow(Bot leader, Game game)
    {
        game.Run(1);
        ProxyUtil.TeamProxy!.SendFollowTeamMsg(true);
        game.WaitToRead("hud.auto.following", leader.Hero.Name);
    }

    /// <summary>
    /// Rage is filled on the server; the short run lets the client hear of it, since the key is of
    /// use only after that.
    /// </summary>
    private static void Transform(Game game)
    {
        Server.Rage.Add(game.OnServer, 100);
        game.Run(0.3f);
        game.Press(Key.R);
        game.Run(1);
    }

    /// <summary>
    /// The first argument of Join leads, so here it is the hero; FollowInto passes the two the
    /// other way round.
    /// </summary>
    private static Bot TeamUp(Game game, HeroSetup setup)
    {
        var friend = game.Join(setup);
        game.Server.World.Teams.Join(game.OnServer, friend.Player);
        game.Run(1);
        return friend;
    }
}
