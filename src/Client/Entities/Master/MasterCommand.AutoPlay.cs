/*
 * Sends the hero to a point and carries auto-play on after a change of map. GoToAssignedPos takes
 * a point on the present map, StartTrackTarget one that may lie on another; both leave the goal in
 * TrackPosition or TrackTargetAcrossMap and start the TRACK_TARGET mode by a notification.
 * CheckMasterAI later reads what AIProxy, QuestProxy and TeamProxy still hold, and from it follows
 * the team, resumes the quest or the journey, or stops.
 */
namespace Client.Entities;

// Walking to a point is a mode of auto-play, and auto-play goes on after a change of map.
public sealed partial class MasterCommand
{
    // Clear of the ground, with which it would flicker.
    private const float MarkerLift = 0.1f;

    /// <summary>
    /// The same mode also runs with a TrackTargetGO. Only without one is a bare point the goal,
    /// which can be swapped on the way.
    /// </summary>
    private static bool IsWalkingToPoint(AIProxy ai, Player player) =>
        ai is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.TRACK_TARGET } && player.TrackTargetGO is null;

    private void StartAutoPlay(MasterAIType mode) => SendNotification(NotiConst.AI, mode, "StartMasterAI");

    private void StopAutoPlay() => SendNotification(NotiConst.AI, null, "StopMasterAI");

    private void StopAI()
    {
        if (ProxyUtil.AIProxy?.MasterAIState == PlayerAIState.AUTO)
        {
            StopAutoPlay();
        }

        // Dropped even when auto-play was not running. Without it CheckMasterAI no longer takes
        // its quest branch.
        ProxyUtil.QuestProxy?.TrackQuestParam = null;
    }

    /// <summary>Before the player sends the hero to a new place.</summary>
    internal static void DropOtherAims(AIProxy ai, Player player)
    {
        if (ai.MasterAIState == PlayerAIState.AUTO)
        {
            AppFacade.Instance.SendNotification(NotiConst.AI, null, "StopMasterAI");
        }

        // Auto-play keeps them when its mode changes.
        ai.TrackTargetAcrossMap = null;
        ProxyUtil.QuestProxy?.TrackQuestParam = null;
        player.ClearAITarget();
    }

    private void GoToAssignedPos(Vector3 point)
    {
        // The point is passed by ref and may be moved, so the marker and the walk both use the
        // sampled place. If none is found, not even the marker appears.
        if (!NavMeshUtil.SamplePosition(ref point))
        {
            return;
        }

        // Marked before the hero's state is checked, so the marker also shows for a dead or
        // stunned hero who then stays where he is.
        MarkDestination(point);
        if (Master is not { BasicInfo: { IsDead: false } record } master || MasterUtil.RefuseIfStunned(record)
            || master.Player is not { } player || ProxyUtil.AIProxy is not { } ai)
        {
            return;
        }

        if (IsWalkingToPoint(ai, player))
        {
            // On such a walk only the destination changes, and auto-play is neither stopped nor
            // started again.
            player.TrackPosition = point;
            master.MasterCtrl?.ChangeMoveDestination(point);
        }
        else
        {
            // The old aims go before the new point is stored, so that clearing them cannot take it
            // along.
            DropOtherAims(ai, player);
            player.TrackPosition = point;
            StartAutoPlay(MasterAIType.TRACK_TARGET);
        }

        Facade.SendNotificationToLua("StopGather");
    }

    private void MarkDestination(Vector3 point)
    {
        // A marker that still shows goes back to its pool before the next one is asked for.
        if (ProxyUtil.EffectProxy?.GetEffectGO(EffectConst.DST_POS_EFFECT) is { ActiveSelf: true } marker)
        {
            EffectPool.GiveBack(marker);
        }

        var effect = new SpawnEffectParam { Name = EffectConst.DST_POS_EFFECT, Pos = point + Vector3.Up * MarkerLift, IsSingle = true };
        SendNotification(NotiConst.EFFECT, effect, "SpawnEffect");
    }

    private void StartTrackTarget(object? body)
    {
        // The body holds copyMetaID, line, x, y and z, in that order. If one cannot be read, or a
        // proxy or the player is missing, the call ends before anything has changed.
        if (ScriptFields.Of(body, 5, "args.Length != 5") is not { } fields
            || !fields.TryRead(0, out int copyMetaID) || !fields.TryRead(1, out int line)
            || !fields.TryRead(2, out float x) || !fields.TryRead(3, out float y) || !fields.TryRead(4, out float z)
            || ProxyUtil.MapProxy is not { } map || ProxyUtil.AIProxy is not { } ai || Master?.Player is not { } player)
        {
            return;
        }

        if (!IsWalkingToPoint(ai, player))
        {
            DropOtherAims(ai, player);
        }

        Facade.SendNotificationToLua("StopGather");
        // On this map the point can be walked to directly. Otherwise it is stored with its map and
        // line, and ResumeJourney makes it the TrackPosition after the change of map.
        if (copyMetaID == map.CopyMetaID)
        {
            player.TrackPosition = new Vector3(x, y, z);
        }
        else
        {
            ai.TrackTargetAcrossMap = new TrackTargetAcrossMap { copyMetaID = copyMetaID, line = line, trarckPos = new Vector3(x, y, z) };
        }

        StartAutoPlay(MasterAIType.TRACK_TARGET);
    }

    private void CheckMasterAI()
    {
        if (ProxyUtil.MapProxy is not { CurCopyMetaData: { } copy } map)
        {
            return;
        }

        // What the hero's own skills have interrupted stays behind. Only a cart goes along.
        if (ProxyUtil.AIProxy is { NeedToResumeAI: not MasterAIType.ESCORT } or { MasterAIState: PlayerAIState.MANUAL })
        {
            // In the MANUAL state even an ESCORT is forgotten; in other states it is kept for
            // ResumeJourney.
            ProxyUtil.AIProxy.NeedToResumeAI = MasterAIType.NONE;
        }

        // On a map with a teamNum of 1 or more the team comes first: stored journeys and quests
        // are not resumed here, and whoever is not the leader is set to follow.
        if (copy.teamNum >= 1)
        {
            // Whoever was on the way somewhere else has come along with the team.
            if (ProxyUtil.AIProxy is { MasterAIState: PlayerAIState.AUTO, MasterAIType: not MasterAIType.TEAM } ai)
            {
                ai.TrackTargetAcrossMap = null;
                Master?.Player?.ClearAITarget();
                StopAutoPlay();
            }

            if (ProxyUtil.TeamProxy is { IsLeader: false } team)
            {
                team.SendFollowTeamMsg(true);
            }
        }
        else if (ProxyUtil.AIProxy is { MasterAIState: PlayerAIState.AUTO } autoPlay && Master?.Player is { } player && ProxyUtil.QuestProxy is { } quests)
        {
            if (autoPlay.MasterAIType == MasterAIType.TEAM && ProxyUtil.TeamProxy is { IsFollowLeader: true } team)
            {
                // Whatever else the hero was up to before.
                team.SendFollowTeamMsg(true);
            }
            else if (autoPlay.MasterAIType == MasterAIType.QUEST && quests.TrackQuestParam is not null)
            {
                player.ClearAITarget();
                ResumeQuest(map, copy);
            }
            else
            {
                // Also reached by a QUEST without its parameter and by a TEAM mode whose leader is
                // not followed. If nothing is stored for them, auto-play ends there.
                ResumeJourney(autoPlay, player);
            }
        }
    }

    private void ResumeQuest(MapProxy map, CopyMetaData copy)
    {
        // Asked first, so a single copy gets its own mode whatever its mapType says.
        if (map.IsSingleCopy)
        {
            StartAutoPlay(MasterAIType.SINGLE_COPY);
        }
        else if ((MapType)copy.mapType is MapType.WILD or MapType.MAIN_CITY or MapType.PROFESSION or MapType.FACTION)
        {
            StartAutoPlay(MasterAIType.QUEST);
        }
        else
        {
            // Auto-play is neither started nor stopped here, though the caller has already cleared
            // the player's target.
            LogManager.LogAlertDebug($"CheckMasterAI exception. invalid mapType: {(MapType)copy.mapType} id:{copy.ID}");
        }
    }

    private void ResumeJourney(AIProxy ai, Player player)
    {
        // The order decides when several apply: a stored goal comes before an escort, and an
        // escort before following the leader. With none of them auto-play stops.
        if (ai.TrackTargetAcrossMap is { } goal)
        {
            // The graph starts inside the call, and would travel again.
            (player.TrackPosition, ai.TrackTargetAcrossMap) = (goal.trarckPos, null);
            StartAutoPlay(MasterAIType.TRACK_TARGET);
        }
        else if (ai.NeedToResumeAI == MasterAIType.ESCORT || ai.EscortTargetAcrossMap is not null)
        {
            // The cart's place is optional. When only NeedToResumeAI asks for the escort,
            // TrackPosition stays as it is.
            if (ai.EscortTargetAcrossMap is { } cart)
            {
                player.TrackPosition = cart.trarckPos;
                ai.EscortTargetAcrossMap = null;
            }

            // Used up before the start, so that one interruption resumes the escort only once.
            ai.NeedToResumeAI = ai.NeedToResumeAI == MasterAIType.ESCORT ? MasterAIType.NONE : ai.NeedToResumeAI;
            StartAutoPlay(MasterAIType.ESCORT);
        }
        else if (ProxyUtil.TeamProxy is { IsFollowLeader: true } team)
        {
            team.SendFollowTeamMsg(true);
        }
        else
        {
            StopAutoPlay();
        }
    }
}
