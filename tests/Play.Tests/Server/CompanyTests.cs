/*
 * Plays teams, factions and marriages through client messages and compares the answers with what
 * the server itself holds. Invite, Accept and Found each send one request and return its error as
 * an ErrorId, so they serve both as preparation and as the thing asserted. Where the answer is not
 * enough, Ties, Factions and Marriages are asked directly. Restart checks what outlasts the
 * server; after it the bots have to join again, and the same name brings back the same hero.
 */
using message;
using Protocol;
using Server;

namespace Play.Tests.Servers;

/// <summary>Teams, factions and marriages, against clients that may claim anything.</summary>
public sealed class CompanyTests : IDisposable
{
    private readonly LockstepServer _server = new(options => options with { Travellers = 5 });

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Only_a_standing_invitation_opens_a_team_and_only_while_it_has_room()
    {
        var (ann, others) = (Join("Ann"), new[] { "Bo", "Cy", "Di", "Ed" }.Select(Join).ToList());
        // Nobody has invited Bo yet, and he reads the same error as for an invitation that has run
        // out, which the next lines bring about by waiting 301 seconds.
        Assert.Equal(ErrorId.OfferLapsed, Accept(others[0], ann));
        Invite(ann, others[0]);
        _server.Run(301);
        Assert.Equal(ErrorId.OfferLapsed, Accept(others[0], ann));

        others.ForEach(other => Invite(ann, other));
        // Asking again at once is refused, but the first invitation still stands, as Bo's
        // acceptance on the next line shows.
        Assert.Equal(ErrorId.JustAsked, Invite(ann, others[0]));
        // A team holds four. Ann, Bo, Cy and Di fill it, so Ed is turned away although his
        // invitation is valid. Select runs in list order, which makes Ed the last to answer.
        Assert.Equal([ErrorId.None, ErrorId.None, ErrorId.None, ErrorId.TeamFull], others.Select(other => Accept(other, ann)));
        Assert.Equal(ErrorId.NotLeader, Result(others[0].Ask<S2C_KickoutTeam>(new C2S_KickoutTeam { teamerId = ann.Hero.Guid }).error));

        ann.Tell(new C2S_KickoutTeam { teamerId = others[2].Hero.Guid });
        ann.Tell(new C2S_LeaveTeam());
        // With Di kicked out and Ann gone, the lead has passed to Bo. The last sync is read
        // because each change before it may have sent one too.
        Assert.Equal([("Bo", true), ("Cy", false)], others[1].Take<S2C_SyncTeam>()[^1].teamInfo!.teamers.Select(member => (member.teamerName, member.isLeader)));
        others[0].Tell(new C2S_LeaveTeam());
        // When Bo leaves, Cy would be alone, so the team is dissolved and she belongs to none.
        Assert.Single(others[1].Take<S2C_NotifyDismissTeam>());
        Assert.Equal(ErrorId.NoTeam, Result(others[1].Ask<S2C_LeaveTeam>(new C2S_LeaveTeam()).error));
    }

    /// <summary>
    /// The second answer arrives when the first yes has already tied the two together. It is tried
    /// as yes and as no, and neither may undo the tie or bring an error.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_two_who_have_asked_each_other_the_first_yes_counts_and_neither_reads_a_refusal(bool secondAnswer)
    {
        var (ann, bo, cy) = (Join("Ann"), Join("Bo"), Join("Cy"));
        Assert.Equal([ErrorId.None, ErrorId.None], [Invite(ann, bo), Invite(bo, ann)]);
        bo.Tell(new C2S_HandleInviteJoinTeam { inviterGuid = ann.Hero.Guid, result = true });
        ann.Tell(new C2S_HandleInviteJoinTeam { inviterGuid = bo.Hero.Guid, result = secondAnswer });
        Assert.True(Ties.AreTeammates(ann.Player, bo.Player));

        Found(ann, "Tide");
        // Each friend now has both an invitation from Ann and an application to her faction open.
        // Bo's invitation is answered first and Cy's application first, so both orders are
        // covered.
        foreach (var friend in new[] { bo, cy })
        {
            ann.Tell(new C2S_FactionInvite { characterGuid = friend.Hero.Guid });
            friend.Tell(new C2S_FactionApply { factionGuid = FactionOf(ann)!.Id });
        }

        bo.Tell(new C2S_FactionInviteRespond { inviterGuid = ann.Hero.Guid, agreed = true });
        ann.Tell(new C2S_FactionApplyOperate { characterGuid = bo.Hero.Guid, agreed = secondAnswer });
        ann.Tell(new C2S_FactionApplyOperate { characterGuid = cy.Hero.Guid, agreed = true });
        cy.Tell(new C2S_FactionInviteRespond { inviterGuid = ann.Hero.Guid, agreed = secondAnswer });
        Assert.All([bo, cy], friend => Assert.True(Ties.ShareFaction(ann.Player, friend.Player)));

        Array.ForEach([ann, bo], suitor => suitor.Tell(new C2S_MarriageApply()));
        ann.Tell(new C2S_MarriageProposal { suitorGuid = bo.Hero.Guid, result = true });
        bo.Tell(new C2S_MarriageProposal { suitorGuid = ann.Hero.Guid, result = secondAnswer });
        Assert.Same(ann.Hero, _server.World.Marriages.SpouseOf(bo.Hero));

        // A refusal can reach a client in two ways, as an error in the answer to its own message
        // or as news that the other side said no. The pattern looks for both, for all three
        // friends.
        Assert.All([ann, bo, cy], friend => Assert.DoesNotContain(friend.Heard, record => record
            is S2C_HandleInviteJoinTeam { error: not null } or S2C_NotifyHandleInviteJoinTeam { result: false }
            or S2C_FactionInviteRespond { error: not null } or S2C_FactionApplyOperate { error: not null } or S2C_FactionInviteRespondNotify { aggreed: false }
            or S2C_MarriageApply { error: not null } or S2C_MarriageApply { promised: false }));
    }

    [Fact]
    public void Who_accepts_an_invitation_too_late_reads_that_it_no_longer_stands()
    {
        var (ann, bo, cy, di) = (Join("Ann"), Join("Bo"), Join("Cy"), Join("Di"));
        Array.ForEach([ann, cy, di], friend => Invite(friend, bo));
        Invite(cy, ann);
        // The order matters, since the list is evaluated from left to right. Ann joins Cy's team,
        // which makes her own invitation to Bo lapse; Bo then joins Cy as well, and that ends
        // Di's.
        Assert.Equal([ErrorId.None, ErrorId.OfferLapsed, ErrorId.None, ErrorId.OfferLapsed], [Accept(ann, cy), Accept(bo, ann), Accept(bo, cy), Accept(bo, di)]);
        // Di is told just once, and as a refusal, although Bo tried to accept.
        Assert.False(Assert.Single(di.Take<S2C_NotifyHandleInviteJoinTeam>()).result);
    }

    [Fact]
    public void Whoever_declines_a_proposal_is_not_wed_by_their_own()
    {
        var (ann, bo) = (Join("Ann"), Join("Bo"));
        Invite(ann, bo);
        Accept(bo, ann);
        // A proposal names no partner, so the two are made a team of two beforehand; a hero
        // without a team gets NotACouple.
        Array.ForEach([ann, bo], suitor => suitor.Tell(new C2S_MarriageApply()));
        ann.Tell(new C2S_MarriageProposal { suitorGuid = bo.Hero.Guid, result = false });
        bo.Tell(new C2S_MarriageProposal { suitorGuid = ann.Hero.Guid, result = true });
        Assert.Null(_server.World.Marriages.SpouseOf(ann.Hero));
        // Bo's own proposal brought no error, which reads as 0. His later yes to Ann's proposal
        // finds it lapsed, because her no settled both.
        Assert.Equal([0, (int)ErrorId.OfferLapsed], bo.Take<S2C_MarriageApply>().Select(answer => answer.error?.id ?? 0));
    }

    [Fact]
    public void A_new_link_brings_again_what_has_not_been_answered_and_nothing_else()
    {
        var (ann, bo, cy) = (Join("Ann"), Join("Bo"), Join("Cy"));
        Invite(bo, ann);
        Decline(bo);
        ann.CutLink();
        Invite(cy, ann);
        // Cy's invitation was made while the link was down. Clearing here ensures that what is
        // found after the return was sent because of the return.
        ann.Heard.Clear();
        Return();
        // Bo's question was answered before the cut and stays away, while Cy's comes again.
        Assert.Equal(["Cy"], ann.Take<S2C_NotifyInviteJoinTeam>().Select(question => question.inviterName));

        ann.Tell(new C2S_TransferMap { metaMapID = 2 });
        // A change of map on a living link does not repeat the question, although Cy's is still
        // open.
        Assert.Empty(ann.Take<S2C_NotifyInviteJoinTeam>());
        Decline(cy);
        ann.CutLink();
        Return();
        Assert.Empty(ann.Take<S2C_NotifyInviteJoinTeam>());

        void Decline(Bot inviter) => ann.Tell(new C2S_HandleInviteJoinTeam { inviterGuid = inviter.Hero.Guid, result = false });

        // A real return takes both steps, the new link and then the scene entered with the
        // reconnect flag.
        void Return()
        {
            ann.Reconnect();
            ann.Tell(new C2S_EnterScene { reconnectFlag = true });
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_leader_who_closes_the_game_in_a_copy_passes_the_lead_on_and_one_whose_link_is_cut_keeps_it(bool isFriendCutOff)
    {
        var (ann, bo, cy) = (Join("Ann"), Join("Bo"), Join("Cy"));
        Invite(ann, bo);
        Accept(bo, ann);
        Array.ForEach([ann, bo], friend => friend.Tell(new C2S_TransferMap { metaMapID = 1701 }));
        ann.CutLink();
        _server.Run(5);
        // Five seconds after the cut Ann still leads, so Bo may not invite anyone.
        Assert.Equal(ErrorId.NotLeader, Invite(bo, cy));
        ann.Reconnect();

        // Bo's link may be down at the very moment the lead passes, and he must still hold it when
        // he is back.
        if (isFriendCutOff)
        {
            bo.CutLink();
        }

        // The logout before the cut is what tells closing the game from losing the link. No time
        // is run afterwards, so the lead has to pass without a wait.
        ann.Tell(new C2S_UserLogout());
        ann.CutLink();
        if (isFriendCutOff)
        {
            bo.Reconnect();
            bo.Tell(new C2S_EnterScene { reconnectFlag = true });
        }

        Assert.Equal(ErrorId.None, Invite(bo, cy));
        // Ann is still a member of the team, only no longer its leader.
        Assert.Equal(bo.Player, Ties.LeaderOf(ann.Player));
    }

    /// <summary>
    /// The cases enclose the moment at which the lead passes. In copy 1701 that is between 15 and
    /// 25 seconds after a cut, and between 25 and 35 when the link dies during loading. In map 2
    /// the leader still leads after 25 seconds.
    /// </summary>
    [Theory]
    [InlineData("cut", 1701, 25, ErrorId.None)]
    [InlineData("cut", 1701, 15, ErrorId.NotLeader)]
    [InlineData("cut", 2, 25, ErrorId.NotLeader)]
    [InlineData("dead in the middle of loading", 1701, 35, ErrorId.None)]
    [InlineData("dead in the middle of loading", 1701, 25, ErrorId.NotLeader)]
    public void A_leader_whose_link_stays_lost_passes_the_lead_on_only_in_a_copy(string link, int copy, float seconds, ErrorId expected)
    {
        var (ann, bo, cy) = (Join("Ann"), Join("Bo"), Join("Cy"));
        Invite(ann, bo);
        Accept(bo, ann);
        ann.Tell(new C2S_Ping());
        ann.Loads = link == "cut";
        Array.ForEach([ann, bo], friend => friend.Tell(new C2S_TransferMap { metaMapID = (uint)copy }));
        Action lose = link == "cut" ? ann.CutLink : ann.SilenceLink;
        lose();
        _server.Run(seconds);
        Assert.Equal(expected, Invite(bo, cy));
    }

    [Fact]
    public void A_faction_outlasts_the_server_and_its_founder_and_ends_with_its_last_member()
    {
        var (ann, bo, cy) = (Join("Ann"), Join("Bo"), Join("Cy"));
        // Four attempts, of which only the last founds a faction. No bot has used "night ferry",
        // so that name is taken from the server's start.
        Assert.Equal([ErrorId.NameInvalid, ErrorId.NameInvalid, ErrorId.NameTaken, ErrorId.None], new[] { "a|b", "<b>x", "night ferry", "Tide" }.Select(name => Found(ann, name)));
        Found(cy, "Ebb");
        var (tide, ebb) = (FactionOf(ann)!.Id, FactionOf(cy)!.Id);
        bo.Tell(new C2S_FactionApply { factionGuid = tide });
        ann.Tell(new C2S_FactionApplyOperate { characterGuid = bo.Hero.Guid, agreed = true });
        // Bo is a member but not the leader, so he cannot declare war.
        Assert.Equal(ErrorId.NotLeader, Result(bo.Ask<S2C_FactionEnemyWar>(new C2S_FactionEnemyWar { factionGuid = ebb }).error));

        cy.Tell(new C2S_FactionEnemyOperate { factionGuid = tide, add = true });
        cy.Tell(new C2S_FactionEnemyWar { factionGuid = tide });
        // Cy declared the war, yet it holds for Bo too, who did nothing. It is over one second
        // after the configured duration.
        Assert.True(Ties.AreAtWar(bo.Player, cy.Player));
        _server.Run(_server.World.Content.Global.xuanZhanTime + 1);
        Assert.False(Ties.AreAtWar(bo.Player, cy.Player));

        ann.Tell(new C2S_FactionMemberQuit());
        _server.Restart();
        (bo, cy) = (Join("Bo"), Join("Cy"));
        Assert.Equal("Bo", Assert.Single(bo.Take<S2C_SyncFactionInfo>()).factionInfo!.bangZhuName);
        // Enmity runs one way and outlasts both the war and the restart. Cy's faction listed Bo's
        // as an enemy, while Bo's never listed Cy's.
        Assert.Equal((true, false), (Ties.CountsAsEnemy(cy.Player, bo.Player), Ties.CountsAsEnemy(bo.Player, cy.Player)));

        bo.Tell(new C2S_FactionMemberQuit());
        _server.Restart();
        // With its last member gone the faction has ended. It has vanished from the enemies of
        // Cy's faction, and its name is free to be founded again.
        Assert.Empty(FactionOf(Join("Cy"))!.Enemies);
        Assert.Equal(ErrorId.None, Found(Join("Ann"), "Tide"));
    }

    [Fact]
    public void The_travellers_factions_take_the_language_of_each_start_and_a_persons_keeps_its_name()
    {
        Found(Join("Ann"), "Tide");
        foreach (var names in new[] { TravellerNames.Chinese, TravellerNames.English })
        {
            _server.Restart(options => options with { TravellerNames = names });
            var told = Join("Ann").Ask<S2C_FactionRank>(new C2S_FactionRank()).factionInfos;
            // The comparison includes the order: the travellers' factions as their names are
            // listed, then Ann's. On the second pass the first language's names must be gone and
            // not merely joined by the new ones.
            Assert.Equal([.. names.Factions, "Tide"], told.Select(faction => faction.factionName));
        }
    }

    [Fact]
    public void Each_faction_has_a_yard_to_itself_and_others_have_none()
    {
        var (ann, bo, cy) = (Join("Ann"), Join("Bo"), Join("Cy"));
        var gates = _server.World.Travel.Gates;
        // Asks the gates directly instead of sending a message, so the reason for the refusal is
        // the return value.
        Assert.Equal(ErrorId.NoFaction, gates.Go(ann.Player, 4));

        Found(ann, "Tide");
        Found(cy, "Ebb");
        _server.World.Factions.Join(bo.Player, FactionOf(ann)!);
        Array.ForEach([ann, bo, cy], bot => gates.Go(bot.Player, 4));
        // All three asked for the same map, but the room depends on the faction, so only Ann and
        // Bo meet.
        Assert.Equal((true, false), (ann.Player.Room == bo.Player.Room, ann.Player.Room == cy.Player.Room));
    }

    [Fact]
    public void A_traveller_teams_up_joins_and_marries_and_the_marriage_lasts_until_one_ends_it()
    {
        var (ann, traveller) = (Join("Ann"), _server.World.Travellers.Residents[0]);
        _server.Run(1);
        Assert.Equal(ErrorId.NotACouple, Result(ann.Ask<S2C_MarriageApply>(new C2S_MarriageApply()).error));
        Found(ann, "Tide");
        // The order counts, because the marriage needs the team that the first offer brings about.
        // The traveller gets two seconds for each answer.
        foreach (object offer in new object[] { new C2S_InviteJoinTeam { invitedGuid = traveller.Hero.Guid }, new C2S_FactionInvite { characterGuid = traveller.Hero.Guid }, new C2S_MarriageApply() })
        {
            ann.Tell(offer);
            _server.Run(2);
        }

        _server.Run(10);
        // Puts Ann on the very spot where the traveller stands. Five seconds later it must be
        // about three units away, neither inside her nor left behind.
        ann.Player.Pose = traveller.Pose;
        _server.Run(5);
        Assert.InRange(traveller.DistanceTo(ann.Player), 2.5f, 3.5f);
        Assert.True(Ties.ShareFaction(ann.Player, traveller));
        _server.Restart();
        ann = Join("Ann");
        // The traveller variable still refers to the world before the restart, so only its name is
        // used here. The marriage has also given Ann title 2.
        Assert.Equal((traveller.Hero.Name, 2), (ann.Take<S2C_SyncMarrage>()[^1].spouseName, ann.Hero.Title));

        ann.Tell(new C2S_ApplyDivorce());
        // The divorce takes the title away as well, so it can no longer be chosen.
        Assert.Equal(ErrorId.NoSuchItem, Result(ann.Ask<S2C_ChangeTitle>(new C2S_ChangeTitle { titleId = 2 }).error));
        _server.Restart();
        ann = Join("Ann");
        Assert.Equal((0UL, 0), (ann.Take<S2C_SyncMarrage>()[^1].marriageId, ann.Hero.Title));
    }

    [Fact]
    public void Who_casts_off_again_and_again_asks_the_others_no_more_than_a_few_times_and_the_last_time_counts()
    {
        Bot[] friends = [.. new[] { "Ann", "Bo", "Cy" }.Select(name => _server.Join(new HeroSetup { Name = name, Level = name == "Cy" ? 7 : 8 }))];
        Array.ForEach(friends[1..], friend => _server.World.Teams.Join(friends[0].Player, friend.Player));
        for (int journey = 0; journey < 20; journey++)
        {
            friends[0].Tell(new C2S_TransferMap { metaMapID = 1501 });
            _server.Run(0.3f);
            // Nineteen journeys are broken off after 0.3 seconds. On the twentieth a ping takes
            // the place of leaving, so Ann stays in the copy.
            friends[0].Tell(journey < 19 ? new C2S_LeaveCopy() : new C2S_Ping());
            _server.Run(0.3f);
        }

        _server.Run(5);
        // Twenty departures within 12 seconds may bring each friend four questions at most, but at
        // least one.
        Assert.All(friends[1..], friend => Assert.InRange(friend.Take<S2C_NotifyTeamEnterCopy>().Count, 1, 4));
        friends[1].Tell(new C2S_TeamReadyEnterCopy { copyId = 1501, isReady = 1 });
        // Bo's yes must lead into the room of the last journey and not into one that Ann has left.
        Assert.Same(friends[0].Player.Room, friends[1].Player.Room);
    }

    [Fact]
    public void Travellers_come_along_to_a_copy_also_when_one_of_them_leads()
    {
        var (ann, travellers) = (_server.Join(new HeroSetup { Name = "Ann", Level = 8 }), _server.World.Travellers.Residents);
        _server.Run(1);
        _server.World.Teams.Join(ann.Player, travellers[0]);
        _server.World.Teams.Join(ann.Player, travellers[1]);
        // Hands the lead to a traveller, so the journey that follows is begun by a member who does
        // not lead.
        ann.Tell(new C2S_ChangeLeader { teamerId = travellers[0].Hero.Guid });

        ann.Tell(new C2S_TransferMap { metaMapID = 1501 });
        _server.Run(5);
        Assert.All(travellers.Take(2), traveller => Assert.Same(ann.Player.Room, traveller.Room));
        ann.Tell(new C2S_LeaveCopy());
        _server.RunUntil(() => travellers.Take(2).All(traveller => traveller.Room.Copy.MapKind != MapType.COPY));
    }

    /// <summary>
    /// An answer without an error object counts as id 0, which is ErrorId.None.
    /// </summary>
    private static ErrorId Result(XErrorInfo? error) => (ErrorId)(error?.id ?? 0);

    private static ErrorId Invite(Bot from, Bot to) => Result(from.Ask<S2C_InviteJoinTeam>(new C2S_InviteJoinTeam { invitedGuid = to.Hero.Guid }).error);

    private static ErrorId Accept(Bot bot, Bot inviter) =>
        Result(bot.Ask<S2C_HandleInviteJoinTeam>(new C2S_HandleInviteJoinTeam { inviterGuid = inviter.Hero.Guid, result = true }).error);

    private static ErrorId Found(Bot bot, string name) => Result(bot.Ask<S2C_FactionCreate>(new C2S_FactionCreate { factionName = name }).error);

    /// <summary>
    /// Null for a bot without a faction, so callers use the result unchecked only after founding or
    /// joining one.
    /// </summary>
    private Faction? FactionOf(Bot bot) => _server.World.Factions.Of(bot.Player);

    private Bot Join(string name) => _server.Join(new HeroSetup { Name = name, Level = 5 });
}
