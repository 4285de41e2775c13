/*
 * Applies the server's team messages to _members and _leaderGUID, which the rest of the class
 * reads for teammates, leadership and red names. Create and sync replace the whole team, while
 * join, leave and kick-out change one member. Changes in membership end in UpdateRedNameState, and
 * losing the team also stops following. The answers about the leader's position and the follow
 * state are stored for auto-play, and the latter is passed on to TeamCommand.
 */
using message;
using Message;

namespace Client.Players;

public sealed partial class TeamProxy
{
    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_CreateTeam:
                Handle<S2C_CreateTeam>(msgData, OnCreateTeam);
                break;
            case MessageCode.S2C_LeaveTeam:
                Handle<S2C_LeaveTeam>(msgData, OnLeaveTeam);
                break;
            case MessageCode.S2C_DismissTeam:
                Handle<S2C_DismissTeam>(msgData, OnDismissTeam);
                break;
            case MessageCode.S2C_NotifyDismissTeam:
                // The message carries nothing that is needed, so its data is not looked at.
                ClearMyTeam();
                break;
            case MessageCode.S2C_NotifyJoinTeam:
                Handle<S2C_NotifyJoinTeam>(msgData, OnNotifyJoinTeam);
                break;
            case MessageCode.S2C_SyncTeam:
                Handle<S2C_SyncTeam>(msgData, OnSyncTeam);
                break;
            case MessageCode.S2C_NotifyGatherTeam:
                Handle<S2C_NotifyGatherTeam>(msgData, OnNotifyGatherTeam);
                break;
            case MessageCode.S2C_TeamLeaderPosition:
                Handle<S2C_TeamLeaderPosition>(msgData, OnTeamLeaderPositon);
                break;
            case MessageCode.S2C_FollowTeam:
                Handle<S2C_FollowTeam>(msgData, OnFollowTeam);
                break;
            case MessageCode.S2C_NotifyLeaveTeam:
                Handle<S2C_NotifyLeaveTeam>(msgData, OnNotifyLeaveTeam);
                break;
            case MessageCode.S2C_NotifyKickoutTeam:
                Handle<S2C_NotifyKickoutTeam>(msgData, OnNotifyKickouTeam);
                break;
            case MessageCode.S2C_NotifyChangeLeader:
                // Cast here without Handle, because the method reports a null record itself.
                OnNotifyChangeLeader(msgData as S2C_NotifyChangeLeader);
                break;
            default:
                LogManager.LogError("Invalid msgCode: " + msgCode);
                break;
        }
    }

    /// <summary>
    /// Each code has to match a case in HandleMessage with the same type.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_CreateTeam, typeof(S2C_CreateTeam));
        RegisterProto(MessageCode.S2C_LeaveTeam, typeof(S2C_LeaveTeam));
        RegisterProto(MessageCode.S2C_DismissTeam, typeof(S2C_DismissTeam));
        RegisterProto(MessageCode.S2C_NotifyDismissTeam, typeof(S2C_NotifyDismissTeam));
        RegisterProto(MessageCode.S2C_NotifyJoinTeam, typeof(S2C_NotifyJoinTeam));
        RegisterProto(MessageCode.S2C_SyncTeam, typeof(S2C_SyncTeam));
        RegisterProto(MessageCode.S2C_NotifyGatherTeam, typeof(S2C_NotifyGatherTeam));
        RegisterProto(MessageCode.S2C_TeamLeaderPosition, typeof(S2C_TeamLeaderPosition));
        RegisterProto(MessageCode.S2C_FollowTeam, typeof(S2C_FollowTeam));
        RegisterProto(MessageCode.S2C_NotifyLeaveTeam, typeof(S2C_NotifyLeaveTeam));
        RegisterProto(MessageCode.S2C_NotifyKickoutTeam, typeof(S2C_NotifyKickoutTeam));
        RegisterProto(MessageCode.S2C_NotifyChangeLeader, typeof(S2C_NotifyChangeLeader));
    }

    /// <summary>
    /// No error object and an id of 0 both mean success. A failure is logged under the caller's
    /// tag, and the callers then leave their state alone.
    /// </summary>
    private static bool Failed(XErrorInfo? error, string tag)
    {
        if (error is { id: not 0 })
        {
            LogManager.LogAlertDebug($"errorID: {error.id}", tag);
        }

        return error is { id: not 0 };
    }

    private void OnCreateTeam(S2C_CreateTeam record)
    {
        if (!Failed(record.error, "TeamProxy.OnCreateTeam"))
        {
            TakeTeam(record.teamInfo);
        }
    }

    private void OnSyncTeam(S2C_SyncTeam record) => TakeTeam(record.teamInfo);

    private void TakeTeam(XTeamInfo? team)
    {
        // A message without a team leaves the present one as it is.
        if (team is not null)
        {
            // The message's own list becomes the member list, and later joins and departures
            // change it in place.
            _members = team.teamers;
            // Reads _members, so it has to come after the assignment.
            _leaderGUID = GetTeamLeaderGUID();
            UpdateRedNameState();
        }
    }

    /// <summary>
    /// If several members are flagged the last one wins, and 0 is the answer without a list or a
    /// flagged member. IsInTeam takes that 0 as having no team.
    /// </summary>
    private long GetTeamLeaderGUID() => (long)(_members?.FindLast(member => member.isLeader)?.teamerId ?? 0);

    private void OnLeaveTeam(S2C_LeaveTeam record) => ClearMyTeamUnless(record.error);

    private void OnDismissTeam(S2C_DismissTeam record) => ClearMyTeamUnless(record.error);

    /// <summary>
    /// Clears on success, which is a null error or id 0. With a refusal such as id 5 the player is
    /// still in the team.
    /// </summary>
    private void ClearMyTeamUnless(XErrorInfo? error)
    {
        if (error is not { id: not 0 })
        {
            ClearMyTeam();
        }
    }

    private void ClearMyTeam()
    {
        (_members, _leaderGUID) = (null, 0);
        // After the fields are emptied, so that the redraw no longer finds the old teammates.
        UpdateRedNameState();
        // Acts only if auto-play is running in TEAM mode; other auto-play goes on.
        StopFollowing(ProxyUtil.AIProxy);
    }

    private void OnNotifyJoinTeam(S2C_NotifyJoinTeam record)
    {
        if (record.teamerInfo is not { } member)
        {
            return;
        }

        long guid = (long)member.teamerId;
        // A second notice for the same member would list it twice, so it is dropped whole, its
        // leader flag included.
        if (IsTeammate(guid))
        {
            LogManager.LogAlertDebug($"已包含队员 {guid}");
            return;
        }

        (_members ??= []).Add(member);
        // With leader 5, a joining member 8 leaves 5 in place unless 8 is flagged as leader.
        _leaderGUID = member.isLeader ? guid : _leaderGUID;
        UpdateRedNameState();
    }

    private void OnNotifyLeaveTeam(S2C_NotifyLeaveTeam record) => MemberLeft((long)record.teamerId);

    private void OnNotifyKickouTeam(S2C_NotifyKickoutTeam record) => MemberLeft((long)record.teamerId);

    /// <summary>
    /// Used for leaving and for being kicked out alike. If it is the local player who goes, the
    /// whole team is forgotten, not just one entry.
    /// </summary>
    private void MemberLeft(long guid)
    {
        if (ProxyUtil.MasterProxy?.BasicInfo is not { } master)
        {
            return;
        }

        if (guid == master.GUID)
        {
            ClearMyTeam();
        }
        else
        {
            RemoveTeamMember(guid);
        }
    }

    private void RemoveTeamMember(long memberGUID)
    {
        if (_members is not null)
        {
            // _leaderGUID stays even if the leader has gone; OnNotifyChangeLeader or the next sync
            // names the new one.
            _members.RemoveAll(member => (long)member.teamerId == memberGUID);
            UpdateRedNameState();
        }
    }

    private void OnNotifyChangeLeader(S2C_NotifyChangeLeader? record)
    {
        if (record is null)
        {
            LogManager.LogError("OnNotifyChangeLeader. msgData is null.");
            return;
        }

        Trace("<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_NotifyChangeLeader</color>.");
        long leader = (long)record.teamerId;
        if (leader == _leaderGUID)
        {
            LogManager.LogError("curLeaderGUID == orgLeaderGUID.:" + leader);
            return;
        }

        if (ProxyUtil.MasterProxy?.BasicInfo is not { } master)
        {
            return;
        }

        // A player who becomes leader cannot go on following, so the AI is stopped before the id
        // changes.
        if (leader == master.GUID)
        {
            if (ProxyUtil.AIProxy is not { } ai)
            {
                return;
            }

            StopFollowing(ai);
        }

        // The isLeader flags in _members keep their old values, so this field tells who leads. No
        // redraw is needed, as red names depend on who is in the team and not on who leads it.
        _leaderGUID = leader;
    }

    private void OnNotifyGatherTeam(S2C_NotifyGatherTeam record)
    {
        LogManager.LogDebug("OnNotifyGatherTeam 通知队员集合");
        // Only checks that the call came from the known leader; no state changes here.
        if (!IsLeader && (long)record.teamerId != _leaderGUID && ProxyUtil.MasterProxy?.BasicInfo is not null)
        {
            LogManager.LogError("teamGUID != _teamLeaderGUID.");
        }
    }

    private void OnTeamLeaderPositon(S2C_TeamLeaderPosition record)
    {
        LogManager.LogDebug("OnTeamLeaderPositon 请求队长位置结果返回");
        if (!Failed(record.error, "TeamProxy.OnTeamLeaderPositon") && record.teamerPosition is { } at)
        {
            // Ends the wait begun by SendTeamLeaderPositionMsg, which sets LeaderPosition to null.
            // After a failed answer it stays null.
            LeaderPosition = new TeamerPosition(at.metaMapId, at.line, at.mapInstanceID, new Vector3(at.posX, at.posY, at.posZ), at.heading);
            Trace($"OnTeamLeaderPositon copyMetaID:{at.metaMapId} line: {at.line} mapInstanceID: {at.mapInstanceID} waveID: {at.waveID} position: {LeaderPosition.Position.ToText()}");
        }
    }

    private void OnFollowTeam(S2C_FollowTeam record)
    {
        LogManager.LogDebug("OnFollowTeam 跟随状态结果返回");
        if (!Failed(record.error, "TeamProxy.OnFollowTeam"))
        {
            // Set before the notification, so that its receivers already see the confirmed state.
            IsFollowLeader = record.follow;
            // TeamCommand accepts only a bool as the body of this type.
            AppFacade.Instance.SendNotification(NotiConst.TEAM, record.follow, "FollowLeader");
            Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_FollowTeam</color>. follow:{record.follow}.");
        }
    }
}
