/*
 * On entering, looks up the gatherable nearest to the living player for the tracked quest's
 * TargetID, keeps it on the player as GatherTargetGO and reports the outcome through one of two
 * events.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Makes the nearest gatherable of the tracked quest the gather target.</summary>
public sealed class GetGatherTargetAction : AIAction
{
    public GraphEvent GetGatherTarget { get; set; }

    public GraphEvent NoTarget { get; set; }

    protected override void OnEnter()
    {
        // Without a tracked quest, a living player or the gather proxy, neither event is sent.
        if (TrackedQuest.Require() is not { } quest || ProxyUtil.MasterProxy?.Player.Alive() is not { } master || ProxyUtil.GatherProxy is not { } gathers)
        {
            return;
        }

        if (gathers.GetNearestGather(master.Transform.Position, quest.TargetID) is { } gather)
        {
            master.GatherTargetGO = gather;
            Send(GetGatherTarget, "'getGatherTarget' is null or empty");
        }
        else
        {
            LogManager.LogAlertDebug($"Can not find the 'gather'. gatherMetaID:{quest.TargetID}");
            Send(NoTarget, "'noTarget' is null or empty");
        }
    }
}
