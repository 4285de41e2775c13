using message;
using Message;
using Net.Message;

namespace Client.Players;

/// <summary>Where the server last saw the team's leader.</summary>
public sealed class TeamerPosition(int copyMetaID, int line, int mapInstanceID, Vector3 position, float heading)
{
    public int CopyMetaID { get; set; } = copyMetaID;

    public int Line { get; set; } = line;

    public int MapInstanceID { get; set; } = mapInstanceID;

    public Vector3 Position { get; set; } = position;

    public float Heading { get; set; } = heading;
}

/// <summary>The local player's team, as far as fights, red names and following need it. The scripts run its menus.</summary>
public sealed partial class TeamProxy() : BaseProxy(NAME)
{
    public new const string NAME = "TeamProxy";

    private List<XTeamerInfo>? _members;
    private long _leaderGUID;

    public bool IsInTeam => _leaderGUID != 0;

    public bool IsLeader => ProxyUtil.MasterProxy?.BasicInfo?.GUID == _leaderGUID;

    public long TeamLeaderGUID
    {
        get
        {
            if (_leaderGUID == 0)
            {
                LogManager.LogAlertDebug($"Invalid leaderGUID: {_leaderGUID}", "TeamProxy.TeamLeaderGUID");
            }

            return _leaderGUID;
        }
    }

    /// <summary>The answer to <see cref="SendTeamLeaderPositionMsg"/>, until auto-play has used it.</summary>
    public TeamerPosition? LeaderPosition { get; set; }

    /// <summary>Whom the leader attacks, and so the followers too.</summary>
    public Entity? AttackTarget { get; set; }

    /// <summary>As the server has confirmed it.</summary>
    public bool IsFollowLeader { get; set; }

    public bool IsTeammate(long playerGUID)
    {
        for (int i = 0; i < _members?.Count; i++)
        {
            if ((long)_members[i].teamerId == playerGUID)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The local player is its own teammate, also without a team.</summary>
    public bool IsTeammate(Node? playerGO) =>
        ProxyUtil.PlayerProxy is { } players && (EntityUtil.IsMaster(playerGO) || IsTeammate(players.GetPlayerGUID(playerGO)));

    public void ClearAIData() => (LeaderPosition, IsFollowLeader, AttackTarget) = (null, false, null);

    public void SendTeamLeaderPositionMsg()
    {
        LeaderPosition = null;
        LogManager.LogDebug("SendTeamLeaderPositionMsg 请求队长位置");
        SendPocket(new NetMessage(MessageCode.C2S_TeamLeaderPosition, new C2S_TeamLeaderPosition()));
    }

    public void SendFollowTeamMsg(bool isFollow)
    {
        Trace($"<color=#99FFFF>Send a msg</color>: <color=#7FFF00>C2S_FollowTeam</color>. isFollow:{isFollow}.");
        SendPocket(new NetMessage(MessageCode.C2S_FollowTeam, new C2S_FollowTeam { follow = isFollow }));
    }

    public override void OnClear()
    {
        (_members, _leaderGUID) = (null, 0);
        ClearAIData();
    }

    private static void UpdateRedNameState()
    {
        if (RedNames.MapAllowsFights && ProxyUtil.MasterProxy?.BasicInfo?.PkState == (int)PKState.TEAM)
        {
            RedNames.RefreshAll();
        }
    }

    private static void StopFollowing(AIProxy? ai)
    {
        if (ai is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.TEAM })
        {
            AppFacade.Instance.SendNotification(NotiConst.AI, null, "StopMasterAI");
            AppFacade.Instance.SendNotificationToLua("FollowTeam", false);
        }
    }
}
