/*
 * Chooses the goal when the player follows somebody. ChooseLeader walks to the leader if that
 * player is in sight, otherwise uses the position held in TeamProxy, and failing that asks for it
 * and waits. ChooseForEscort keeps the player with the cart and sends it ahead to the end of the
 * leg once the cart is there.
 */
namespace Client.Ai;

// After the team's leader, and beside the own cart.
public sealed partial class GetTrackTargetAction
{
    private const float OnTheSpot = 0.1f;

    private void ChooseLeader(Player master, MapProxy map, bool onEntry)
    {
        if (ProxyUtil.TeamProxy is not { } team)
        {
            return;
        }

        if (ProxyUtil.PlayerProxy?.GetPlayer(team.TeamLeaderGUID) is { } leader)
        {
            if (onEntry)
            {
                GoTo(master, leader.Node);
            }
            else if (!master.TrackTargetGO.IsAlive())
            {
                team.LeaderPosition = null;
                GoTo(master, leader.Node);
            }
        }
        else if (!onEntry && team.LeaderPosition is { } known)
        {
            GoToLeaderPosition(master, map, team, known);
        }
        else
        {
            if (!onEntry)
            {
                LogManager.LogDebug("没有找到队长", "GetTeamLeaderTarget");
            }

            // On entry this is reached even if a position is stored, so the walk does not start
            // from an old one.
            team.SendTeamLeaderPositionMsg();
            Send(WaitTrackPosition, "'waitTrackPosition' is null or empty");
        }
    }

    private void GoToLeaderPosition(Player master, MapProxy map, TeamProxy team, TeamerPosition leader)
    {
        // Map and line are compared first, because the position means something only where both
        // agree. It is kept through Travel and ChangeLine for use after them, and cleared once the
        // walk to it starts, so that the next search asks afresh.
        if (leader.CopyMetaID != map.CopyMetaID)
        {
            Travel();
        }
        else if (leader.Line != map.MapLine)
        {
            Send(ChangeLine, "'changeLine' is null or empty");
        }
        else
        {
            var position = leader.Position;
            NavMeshUtil.SamplePosition(ref position);
            GoTo(master, position);
            team.LeaderPosition = null;
        }
    }

    private void ChooseForEscort(Player master, AIProxy ai, MapProxy map)
    {
        if (ProxyUtil.EscortProxy is not { EscortDst: { } goal } escort)
        {
            return;
        }

        bool lastLeg = map.CopyMetaID == goal.CopyMetaID;
        if (ProxyUtil.MonsterProxy?.GetEscortTarget() is not { } cart)
        {
            // Without a cart in sight, the stored track position is used only on the goal's map or
            // on the escort's current one. Elsewhere the player travels, if a target across maps
            // is known.
            if ((lastLeg || map.CopyMetaID == escort.CurEscortCopyMetaID) && HasTrackPosition(master))
            {
                GoToPosition();
            }
            else if (ai.EscortTargetAcrossMap is not null)
            {
                Travel();
            }
        }
        else if ((lastLeg ? Routes.PointOf(goal) : Routes.NextEscortExit(escort, goal, map)) is { } end)
        {
            // On a transfer point, the point itself moves the player on.
            if (GeoUtil.IsNearDst(master.Transform.Position, end, OnTheSpot))
            {
                if (lastLeg)
                {
                    Stop();
                }
            }
            else if (GeoUtil.IsNearDst(cart.Transform.Position, end, goal.ErrorRadius))
            {
                // Before the last leg the player is about to leave this map, so ESCORT is noted as
                // the mode to resume. On the last leg the value stays as it was.
                ai.NeedToResumeAI = lastLeg ? ai.NeedToResumeAI : MasterAIType.ESCORT;
                GoTo(master, end);
            }
            else
            {
                GoTo(master, cart);
            }
        }
    }
}
