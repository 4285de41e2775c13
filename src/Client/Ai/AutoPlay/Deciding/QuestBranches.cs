/*
 * Sends the graph on by the kind of the tracked quest alone, without looking at a target node.
 * OnEnter first has Lua hide the path finding effect, then reads the quest from QuestProxy and
 * sends the matching event, or an alert in debug mode if that event is unset.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Ends the sign of path finding, and branches on all four kinds of quest link.</summary>
public sealed class CheckAttackOrGatherTargetAction : AIAction
{
    private const string Tag = "CheckAttackOrGatherTargetAction.OnEnter";

    public GraphEvent GoToAttackMonster { get; set; }

    public GraphEvent GoToGather { get; set; }

    public GraphEvent GoToUseItem { get; set; }

    public GraphEvent GoToNPC { get; set; }

    protected override void OnEnter()
    {
        // Happens even when no quest is tracked.
        Facade.SendNotificationToLua("ShowAutoFindingPathEffect", false);
        switch (ProxyUtil.QuestProxy?.TrackQuestParam?.Kind)
        {
            case QuestHrefType.NPC:
                Send(GoToNPC, "'goToNPC' is null or empty", Tag);
                break;
            case QuestHrefType.MONSTER:
                Send(GoToAttackMonster, "'goToAttackMonster' is null or empty", Tag);
                break;
            case QuestHrefType.GATHER:
                Send(GoToGather, "'goToGather' is null or empty", Tag);
                break;
            case QuestHrefType.USE_ITEM:
                Send(GoToUseItem, "'goToUseItem' is null or empty", Tag);
                break;
            // Matches whatever kind is left but not null, so a missing quest ends without event or
            // alert.
            case { } unknown:
                LogManager.LogAlertDebug($"Invalid TrackQuestParam: {(int)unknown}", Tag);
                break;
        }
    }
}
