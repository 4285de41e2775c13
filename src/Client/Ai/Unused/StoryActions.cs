/*
 * Hands work to the scripts on entering: one action names a panel to pop, the other has the
 * tracked quest's item used and then sends its stop event.
 */
using Engine.Graphs;

namespace Client.Ai;

public sealed class PopPanelAction : AIAction
{
    public Parameter<string?> PanelName { get; set; } = new();

    protected override void OnEnter() => Facade.SendNotificationToLua("PopPanel", PanelName.Value);
}

/// <summary>Asks the scripts to use the tracked quest's item here, and does not wait for it.</summary>
public sealed class GetUseItemAction : AIAction
{
    public GraphEvent StopAI { get; set; }

    public MasterAIType AiType { get; set; }

    protected override void OnEnter()
    {
        if (AiType != MasterAIType.QUEST || ProxyUtil.QuestProxy is not { } quests)
        {
            return;
        }

        if (quests.TrackQuestParam is { IsDone: false } quest)
        {
            LogManager.LogDebug("到达目标点,直接使用道具物品。", "GetUseItemAction.OnEnter");
            TrackedQuest.AskToUseItem(quest);
        }

        // Sent also when no quest is tracked or it is done already; only another AiType or a
        // missing quest proxy prevents it.
        Send(StopAI, "'stopAI' is null or empty", "GetUseItemAction.StopAI");
    }
}
