/*
 * Forms, changes and dissolves teams, and keeps their members informed. An invitation waits in
 * Offers until Answer takes it and calls Join; leaving, being kicked out and quitting the game all
 * end in Part. Requests that only a leader may make go through AsLeader. The map _byMember and
 * each team's Members list describe the same membership, so Join and Part change both. On each
 * tick, LookAfterTeams replaces leaders who are gone and passes on changes of health.
 */
namespace Server;

/// <summary>A team begins when an invitation is accepted, and ends when only one is left.</summary>
internal sealed class Teams
{
    private const double SecondsBetweenLooks = 0.3;

    // A copy's clock goes on while its leader is waited for.
    private const double LongestCutInCopy = 20;

    /// <summary>
    /// Has an entry for each member, the leader included, and those of one team share one Team
    /// object. A player without an entry is in no team.
    /// </summary>
    private readonly Dictionary<Player, Team> _byMember = [];
    private readonly Offers _invitations;
    private readonly World _world;
    /// <summary>
    /// Raised before use, so the first team is number 1 and 0 can stand for no team in the
    /// messages.
    /// </summary>
    private ulong _lastId;
    private double _lookedAt;

    public Teams(World world)
    {
        (_world, _invitations) = (world, new(world));
        var requests = world.Requests;
        requests.On<C2S_InviteJoinTeam>((player, request) => player.Send(new S2C_InviteJoinTeam { error = Invite(player, request.invitedGuid).ToRecord() }));
        requests.On<C2S_HandleInviteJoinTeam>((player, request) =>
            player.Send(new S2C_HandleInviteJoinTeam { error = Answer(player, request.inviterGuid, request.result).ToRecord() }));
        requests.On<C2S_LeaveTeam>((player, _) => player.Send(new S2C_LeaveTeam { error = Leave(player).ToRecord() }));
        requests.On<C2S_KickoutTeam>((player, request) =>
            player.Send(new S2C_KickoutTeam { error = AsLeader(player, request.teamerId, Remove).ToRecord(), teamerId = request.teamerId }));
        requests.On<C2S_ChangeLeader>((player, request) =>
            player.Send(new S2C_ChangeLeader { error = AsLeader(player, request.teamerId, MakeLeader).ToRecord(), teamerId = request.teamerId }));
        requests.On<C2S_NearbyPlayers>((player, _) => player.Send(new S2C_NearbyPlayers().With(answer => answer.players, Nearby(player))));
        requests.On<C2S_FollowTeam>(OnFollow);
        requests.On<C2S_TeamLeaderPosition>((player, _) => OnLeaderPosition(player));

        world.Events.Describing += (player, info) => (info.teamGuid, info.teamLeader) = ((int)(Of(player)?.Id ?? 0), Of(player)?.Leader == player);
        // The team may have changed or ended while the link was cut, so the client gets either the
        // whole roll or word that there is no team.
        world.Events.Reconnected += player => player.Send(Of(player)?.Roll() ?? (object)new S2C_NotifyDismissTeam());
        world.Events.Arrived += OnArrived;
        world.Events.LevelRaised += CallRoll;
        world.Events.Quit += player => Leave(player);
        world.Events.Ticked += _ => LookAfterTeams();
    }

    public Team? Of(Player player) => _byMember.GetValueOrDefault(player);

    /// <summary>Without asking. The newcomer is in no team, and the leader's has room.</summary>
    public void Join(Player leader, Player newcomer)
    {
        // The inviter becomes leader of a new team here. Others are shown this only now, since an
        // existing team's leader changes nothing by a newcomer.
        if (Of(leader) is not { } team)
        {
            _byMember[leader] = team = new Team(++_lastId, leader);
            ShowToOthers(leader);
        }

        // Sent before the newcomer is added, so it reaches just the older members. The roll that
        // follows goes to the newcomer too.
        team.Tell(new S2C_NotifyJoinTeam { teamerInfo = team.Describe(newcomer) });
        team.Members.Add(newcomer);
        _byMember[newcomer] = team;
        team.Tell(team.Roll());
        ShowToOthers(newcomer);
    }

    public ErrorId Leave(Player player) => Part(player, new S2C_NotifyLeaveTeam { teamerId = player.Hero.Guid });

    /// <summary>A leader who has closed the game hands over to the first who is there. One whose link is cut is waited for, but in a copy not for long.</summary>
    public void ReplaceLeader(Player member)
    {
        // The first mate with a link, in the order of joining, takes over. If nobody has one, the
        // leader stays and a later look tries again.
        if (Of(member) is { } team && IsGone(team.Leader) && team.Members.Find(mate => mate.Link is not null) is { } next)
        {
            MakeLeader(team, next);
        }
    }

    private static void MakeLeader(Team team, Player member)
    {
        team.Leader = member;
        team.Tell(new S2C_NotifyChangeLeader { teamerId = member.Hero.Guid });
        team.Tell(team.Roll());
    }

    /// <summary>
    /// A leader whose journey is over is gone anywhere. One who is merely cut off is gone only in a
    /// copy: cut at 100, after 120.
    /// </summary>
    private bool IsGone(Player leader) => leader.IsAway
        && (leader.Journey.IsOver || (leader.Room.Copy.MapKind == MapType.COPY && _world.Now - leader.Journey.CutAt > LongestCutInCopy));

    private void Remove(Team team, Player member) => Part(member, new S2C_NotifyKickoutTeam { teamerId = member.Hero.Guid });

    /// <summary>
    /// The common way out of a team; the notice tells the members whether the player left or was
    /// kicked out. Afterwards the team is dissolved, gets a new leader, or just receives the new
    /// roll.
    /// </summary>
    private ErrorId Part(Player player, object notice)
    {
        if (!_byMember.Remove(player, out var team))
        {
            return ErrorId.NoTeam;
        }

        // Goes out before the removal, so the one who parts gets the notice as well.
        team.Tell(notice);
        team.Members.Remove(player);
        team.ToldHealth.Remove(player);
        ShowToOthers(player);

        // The server's own heroes keep no team for its own sake.
        if (team.Members.Count == 1 || team.Members.TrueForAll(member => member.IsServersOwn))
        {
            team.Tell(new S2C_NotifyDismissTeam());
            // The entries go before ShowToOthers runs, because it reads the team from _byMember
            // and has to find none.
            team.Members.ForEach(member => _byMember.Remove(member));
            team.Members.ForEach(ShowToOthers);
        }
        else if (team.Leader == player)
        {
            // First finds someone here, since a team of nothing but the server's own heroes was
            // dissolved above. MakeLeader also sends the new roll.
            MakeLeader(team, team.Members.First(member => !member.IsServersOwn));
        }
        else
        {
            team.Tell(team.Roll());
        }

        return ErrorId.None;
    }

    // People first: the server's own heroes are always about.
    private IEnumerable<XTeamerInfo> Nearby(Player player) => player.InSight.OfType<Player>()
        .OrderBy(other => other.IsServersOwn).ThenBy(player.DistanceTo).Select(other => Team.Describe(other, isLeader: Of(other)?.Leader == other));

    /// <summary>
    /// The arms are tried in order, so an invited player who has a team is reported before anything
    /// about the inviter. An inviter without a team passes the other two and may found one.
    /// </summary>
    private ErrorId Obstacle(Player inviter, Player invited) => Of(inviter) switch
    {
        _ when Of(invited) is not null => ErrorId.AlreadyInTeam,
        { } team when team.Leader != inviter => ErrorId.NotLeader,
        { Members.Count: >= Team.Capacity } => ErrorId.TeamFull,
        _ => ErrorId.None,
    };

    /// <summary>
    /// The player must be present and not the inviter. Obstacle is asked now and again in Answer,
    /// since an invitation reserves no place.
    /// </summary>
    private ErrorId Invite(Player player, ulong guid) =>
        _world.FindPlayer(guid) is not { IsPresent: true } invited || invited == player ? ErrorId.NotThere
        : Obstacle(player, invited) is not ErrorId.None and var obstacle ? obstacle
        : _invitations.Make(player, invited, new S2C_NotifyInviteJoinTeam { inviterGuid = player.Hero.Guid, inviterName = player.Hero.Name });

    private ErrorId Answer(Player player, ulong inviterGuid, bool accepts)
    {
        // The offer is used up by either answer. Only a yes that comes too late is reported as
        // lapsed.
        if (_invitations.Take(inviterGuid, player, accepts) is not { } inviter)
        {
            return accepts ? ErrorId.OfferLapsed : ErrorId.None;
        }

        if (Ties.AreTeammates(player, inviter))
        {
            // Both had asked each other.
            return ErrorId.None;
        }

        // Much may have happened since the question: in a team of three with two invitations open,
        // the second to accept finds four members and gets TeamFull.
        var obstacle = accepts ? Obstacle(inviter, player) : ErrorId.None;
        bool joins = accepts && obstacle == ErrorId.None;
        if (joins)
        {
            Join(inviter, player);
        }

        // Whoever has come to another team first has decided against this one.
        if (obstacle is ErrorId.None or ErrorId.AlreadyInTeam)
        {
            // The result is false both for a no and for a player who has meanwhile joined another
            // team.
            inviter.Send(new S2C_NotifyHandleInviteJoinTeam { invitedInfo = new() { teamerId = player.Hero.Guid, teamerName = player.Hero.Name }, result = joins });
        }

        // The other obstacles are worded for who invites.
        return obstacle is ErrorId.None or ErrorId.TeamFull ? obstacle : ErrorId.OfferLapsed;
    }

    /// <summary>
    /// Checks in order that the player has a team, leads it, and names another member of it. A
    /// leader's own GUID gives NotThere, so leaders can neither kick themselves out nor hand over
    /// to themselves.
    /// </summary>
    private ErrorId AsLeader(Player player, ulong memberGuid, Action<Team, Player> act)
    {
        if (Of(player) is not { } team || team.Leader != player)
        {
            return Of(player) is null ? ErrorId.NoTeam : ErrorId.NotLeader;
        }

        if (team.Members.Find(member => member.Hero.Guid == memberGuid && member != player) is not { } other)
        {
            return ErrorId.NotThere;
        }

        act(team, other);
        return ErrorId.None;
    }

    // The client does the following. It also asks unbidden in every team copy, and takes a refusal in silence.
    private void OnFollow(Player player, C2S_FollowTeam request)
    {
        // To stop following, being in a team is enough; CanFollow is asked only when the player
        // wants to start.
        var refusal = Of(player) is not { } team ? ErrorId.NoTeam : request.follow && !CanFollow(player, team.Leader) ? ErrorId.NotNow : ErrorId.None;
        player.Send(new S2C_FollowTeam { error = refusal.ToRecord(), follow = request.follow && refusal == ErrorId.None });
    }

    // Whoever has taken the team to a copy ahead of its leader would be led straight out again.
    private static bool CanFollow(Player player, Player leader) => leader != player && (leader.Room == player.Room || !player.Room.Copy.IsTeamCopy);

    private void OnLeaderPosition(Player player)
    {
        if (Of(player)?.Leader is not { } leader)
        {
            player.Send(new S2C_TeamLeaderPosition { error = ErrorId.NoTeam.ToRecord() });
            return;
        }

        // Names the leader's room by copy, line and wave, and then a place beside the leader
        // rather than the leader's own spot.
        var at = new XTeamerPosition { metaMapId = leader.Room.Copy.ID, line = leader.Room.Line, waveID = leader.Room.WaveId };
        (at.posX, at.posY, at.posZ, at.heading) = leader.Pose with { Position = Formation.PlaceBeside(leader, player) };
        player.Send(new S2C_TeamLeaderPosition { teamerPosition = at });
    }

    private void OnArrived(Player player)
    {
        // Comes before the roll, so that the roll names the right leader. The roll itself is due
        // because it carries the map that each member is on.
        ReplaceLeader(player);
        CallRoll(player);
    }

    private void CallRoll(Player player) => Of(player)?.Tell(Of(player)!.Roll());

    /// <summary>
    /// Reads the team as it is now, so it must follow the change to _byMember. Without a team both
    /// numbers are 0.
    /// </summary>
    private void ShowToOthers(Player player) =>
        player.BroadcastToOthers(new S2C_SyncVisibleTeam { objectId = player.Id, teamGuid = Of(player)?.Id ?? 0, leaderGuid = Of(player)?.Leader.Hero.Guid ?? 0 });

    private void LookAfterTeams()
    {
        if (_world.Now - _lookedAt < SecondsBetweenLooks)
        {
            return;
        }

        _lookedAt = _world.Now;
        // Nothing called in this loop may add or remove members, as that would change the map
        // while it is being walked. ReplaceLeader only sets a team's leader and sends messages.
        foreach (var (member, team) in _byMember)
        {
            ReplaceLeader(member);
            // Someone not yet told of counts as (0, 0), so a new member's health goes out at the
            // next look. After that only a change in health or its maximum does.
            if (team.ToldHealth.GetValueOrDefault(member) != (member.Health, member.MaxHealth))
            {
                team.ToldHealth[member] = (member.Health, member.MaxHealth);
                team.Tell(new S2C_TeamerHpChanged { teamerId = member.Hero.Guid, curHp = member.Health, maxHp = member.MaxHealth });
            }
        }
    }
}
