namespace Client.Ai;

/// <summary>Asks for the story check of the NPC that has been reached, which leads to the talk and its camera.</summary>
public sealed class ChangeCameraPositionAction : AIAction
{
    private Entity? _entity;

    public MasterAIType AiType { get; set; }

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner:");

    protected override void OnEnter()
    {
        if (_entity?.TrackTargetGO.Alive() is not { } target)
        {
            LogManager.LogError("'targetGO' is null. _entity:" + Owner.Name);
        }
        else if (EntityUtil.IsNpc(target) && Talk(target) is { } talk)
        {
            Facade.SendNotification(NotiConst.NPC, talk, "StoryCheck");
        }
    }

    /// <summary>The NPC's table id, the quest's id and the NPC's object id.</summary>
    private int[]? Talk(Node target)
    {
        switch (AiType)
        {
            case MasterAIType.TRACK_TARGET:
                return ProxyUtil.NpcProxy?.GetNpc(target) is { } tapped ? [tapped.MetaID, 0, tapped.ObjID] : null;
            case MasterAIType.QUEST:
                return ProxyUtil.QuestProxy?.TrackQuestParam is { Kind: QuestHrefType.NPC } quest
                    && ProxyUtil.NpcProxy?.GetNpcByMetaID(quest.TargetID) is { } npc ? [quest.TargetID, quest.QuestID, npc.ObjID] : null;
            default:
                LogManager.LogError($"ChangeCameraPositionAction.OnEnter. Invalid aiType:{AiType}; Owner:{Owner.Name}.");
                return null;
        }
    }
}
