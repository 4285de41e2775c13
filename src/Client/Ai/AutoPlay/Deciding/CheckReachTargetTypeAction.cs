/*
 * Chooses the next step of the graph once the player has arrived somewhere. OnEnter goes by the
 * action's own AiType, not by the proxy's mode, and hands over to BranchOnQuest or BranchOnTapped.
 * The first trusts the quest's kind and checks the node against it, while the second has only the
 * node and derives the kind from it.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Branches on the kind of target that has been reached.</summary>
public sealed class CheckReachTargetTypeAction : AIAction
{
    private Entity? _entity;

    public GraphEvent ReachNPC { get; set; }

    public GraphEvent ReachMonster { get; set; }

    public GraphEvent ReachGather { get; set; }

    public MasterAIType AiType { get; set; }

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner:");

    protected override void OnEnter()
    {
        switch (AiType)
        {
            // These modes are accepted but send no event and log nothing.
            case MasterAIType.WILD or MasterAIType.SINGLE_COPY or MasterAIType.TEAM:
                break;
            case MasterAIType.QUEST:
                // The quest's target is read from the owner's entity, the tapped one from the
                // master's player.
                BranchOnQuest(TrackedQuest.Require(), _entity?.TrackTargetGO.Alive());
                break;
            case MasterAIType.TRACK_TARGET:
                BranchOnTapped(ProxyUtil.MasterProxy?.Player?.TrackTargetGO.Alive());
                break;
            default:
                LogManager.LogError($"CheckReachTargetTypeAction.OnEnter. Invalid aiType: {AiType} Owner:{Owner.Name}");
                break;
        }
    }

    private void BranchOnQuest(TrackQuestParam? quest, Node? target)
    {
        // A null quest matches no case and ends here without an event.
        switch (quest?.Kind)
        {
            // Stands first because gathering needs no target node.
            case QuestHrefType.GATHER:
                Send(ReachGather, "'reachGather' is null or empty");
                break;
            // The condition covers both kinds. A vanished target is passed over silently, and the
            // cases below can rely on a node.
            case QuestHrefType.MONSTER or QuestHrefType.NPC when target is null:
                break;
            case QuestHrefType.MONSTER when EntityUtil.IsMonster(target):
                Send(ReachMonster, "'reachMonster' is null or empty");
                break;
            case QuestHrefType.MONSTER:
                LogManager.LogError("'targetGO' is not 'Monster'");
                break;
            case QuestHrefType.NPC when EntityUtil.IsNpc(target):
                Send(ReachNPC, "'reachNPC' is null or empty");
                break;
            case QuestHrefType.NPC:
                LogManager.LogError("'targetGO' is not 'NPC'");
                break;
            case not null:
                TrackedQuest.AlertUnknownKind(quest);
                break;
        }
    }

    /// <summary>
    /// Unlike in a quest, a missing target is an error. The node must also be known to its proxy: a
    /// monster, or an NPC that NpcProxy does not list, ends in the last branch.
    /// </summary>
    private void BranchOnTapped(Node? target)
    {
        if (target is null)
        {
            LogManager.LogError("trackTargetGO is null.");
        }
        else if (EntityUtil.IsNpc(target) && ProxyUtil.NpcProxy?.ContainsNpc(target) == true)
        {
            Send(ReachNPC, "'reachNPC' is null or empty");
        }
        else if (EntityUtil.IsGather(target) && ProxyUtil.GatherProxy?.ContainsGather(target) == true)
        {
            Send(ReachGather, "'reachGather' is null or empty");
        }
        else
        {
            LogManager.LogError("Invalid trackType.");
        }
    }
}
