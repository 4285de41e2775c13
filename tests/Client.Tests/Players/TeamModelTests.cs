/*
 * Drives the team proxy with server messages, without a server, and reads the team state that
 * results.
 */
using Client.Ai;
using Client.Entities;
using Client.Players;
using Client.World;
using message;
using Message;

namespace Client.Tests.Players;

public sealed class TeamModelTests
{
    [Fact]
    public void The_last_flagged_member_leads_and_a_refusal_changes_nothing()
    {
        using var client = new TestClient().With(typeof(TeamProxy), typeof(MapProxy), typeof(MasterProxy), typeof(AIProxy));
        var (team, refusal) = (ProxyUtil.TeamProxy!, new XErrorInfo { id = 1 });

        // There is no map here whose names could turn red.
        Faults.Expect("_copyMetaData is null.");
        // Members 5 and 6 are both flagged, so the later one, 6, becomes leader. Member 7 carries
        // no flag yet.
        var members = new XTeamInfo { teamers = { new() { teamerId = 5, isLeader = true }, new() { teamerId = 6, isLeader = true }, new() { teamerId = 7 } } };

        team.HandleMessage(MessageCode.S2C_CreateTeam, new S2C_CreateTeam { error = refusal, teamInfo = members });
        Assert.False(team.IsInTeam);
        team.HandleMessage(MessageCode.S2C_CreateTeam, new S2C_CreateTeam { teamInfo = members });
        // Member 7 is already in the team and now arrives flagged, yet 6 must stay leader. The
        // refused dismissal that follows must not empty the team either, so the state is read
        // after both.
        team.HandleMessage(MessageCode.S2C_NotifyJoinTeam, new S2C_NotifyJoinTeam { teamerInfo = new() { teamerId = 7, isLeader = true } });
        team.HandleMessage(MessageCode.S2C_DismissTeam, new S2C_DismissTeam { error = refusal });
        Assert.Equal((6, true), (team.TeamLeaderGUID, team.IsTeammate(7)));

        team.HandleMessage(MessageCode.S2C_DismissTeam, new S2C_DismissTeam());
        Assert.Equal((false, false), (team.IsInTeam, team.IsTeammate(7)));
    }
}
