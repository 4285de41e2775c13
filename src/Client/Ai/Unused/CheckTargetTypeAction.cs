/*
 * Sends at most one event, on entering, by the kind of the tracked quest. Only the QUEST type
 * leads to Branch; WILD, SINGLE_COPY, TEAM and TRACK_TARGET are accepted in silence, and any other
 * type is logged as an error.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Branches on what the tracked quest asks for, before its target is chosen.</summary>
public sealed class CheckTargetTypeAction : AIAction
{
    public GraphEvent GoToNPC { get; set; }

    public GraphEvent GetAttackTarget { get; set; }

    public GraphEvent GetGatherTarget { get; set; }

    public MasterAIType AiType { get; set; }

    protected override void OnEnter()
    {
        if (AiType == MasterAIType.QUEST)
        {
            Branch(TrackedQuest.Require());
        }
        else if (AiType is not (MasterAIType.WILD or MasterAIType.SINGLE_COPY or MasterAIType.TEAM or MasterAIType.TRACK_TARGET))
        {
            LogManager.LogError($"CheckTargetTypeAction.OnEnter. Invalid aiType: {AiType} Owner:{Owner.Name}");
        }
    }

    private void Branch(TrackQuestParam? quest)
    {
        // Without a quest the kind is null, which matches no case, so nothing is sent.
        switch (quest?.Kind)
        {
            case QuestHrefType.GATHER:
                Send(GetGatherTarget, "'getGatherTarget' is null or empty");
                break;
            case QuestHrefType.MONSTER:
                Send(GetAttackTarget, "'getAttackTarget' is null or empty");
                break;
            case QuestHrefType.NPC:
                Send(GoToNPC, "'goToNPC' is null or empty");
                break;
            // Reached only by a quest of a kind not named above, which is reported instead of
            // sent.
            case not null:
                TrackedQuest.AlertUnknownKind(quest);
                break;
        }
    }
}
