/*
 * Asks Lua to gather the reached object and, for quests, polls for the outcome. OnEnter sends a
 * single request for TRACK_TARGET and leaves it at that. For QUEST it clears
 * QuestProxy.CurrGatherDone and asks for the gather panel, after which OnFrame looks at that flag
 * at intervals. Both check first whether the quest is done, in which case StopAI is sent instead.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Has the scripts gather, and for a quest waits, without a time limit, until they report the answer.</summary>
public sealed class GatherTargetAction : AIAction
{
    private const float UPDATE_TIME = 0.5f;

    /// <summary>
    /// Not reset on entry: with 0.3 s left over from the last visit, the first check comes after
    /// another 0.2 s. It must not be readonly, or each tick would change a copy.
    /// </summary>
    private Tally _clock;
    private Entity? _entity;

    public GraphEvent NoTarget { get; set; }

    public GraphEvent CurrGatherDone { get; set; }

    public GraphEvent StopAI { get; set; }

    public MasterAIType AiType { get; set; }

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner;");

    protected override void OnEnter()
    {
        if (AiType == MasterAIType.TRACK_TARGET)
        {
            AskScripts(GatherAt(ProxyUtil.MasterProxy?.Player?.TrackTargetGO), "CheckGatherQuest");
        }
        else if (AiType != MasterAIType.QUEST)
        {
            LogManager.LogError($"GatherTargetAction.OnEnter. Invalid aiType:{AiType} Owner:{Owner.Name}");
        }
        else if (ProxyUtil.QuestProxy is { TrackQuestParam: { } quest } quests && !StopIfDone(quest))
        {
            // Cleared before the request, so that an earlier answer is not taken for this one.
            quests.CurrGatherDone = false;
            GatherFor(quest);
        }
    }

    protected override void OnFrame()
    {
        // The conditions run in order and StopIfDone may send StopAI, so a done quest leaves that
        // way even if the gathering has been reported too.
        if (_clock.Tick(UPDATE_TIME) && AiType == MasterAIType.QUEST && TrackedQuest.Require() is { } quest && !StopIfDone(quest)
            && ProxyUtil.QuestProxy is { CurrGatherDone: true })
        {
            if (_entity is null)
            {
                LogManager.LogError("Failed to gather. _entity is null.");
            }

            // Forgotten before the event, so that the next state does not find the used target.
            _entity?.GatherTargetGO = null;
            Send(CurrGatherDone, "'currGatherDone' is null or empty");
        }
    }

    private static Gather? GatherAt(Node? node) => node.Alive() is { } present ? ProxyUtil.GatherProxy?.GetGather(present) : null;

    private static void AskScripts(Gather? gather, string type)
    {
        if (gather is not null)
        {
            Facade.SendNotificationToLua(NotiConst.QUEST, $"{gather.MetaID}|{gather.ObjID}", type);
        }
    }

    /// <summary>
    /// Sends an event as well as giving an answer; callers must do nothing more after true.
    /// </summary>
    private bool StopIfDone(TrackQuestParam quest)
    {
        if (quest.IsDone)
        {
            Send(StopAI, "'stopAI' is null or empty", "GatherTargetAction.StopAI");
        }

        return quest.IsDone;
    }

    private void GatherFor(TrackQuestParam quest)
    {
        if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is not { } control)
        {
            return;
        }

        control.StopMoving();
        // An id below 1 sends NoTarget. A valid id without a gatherable object sends nothing, and
        // OnFrame goes on polling.
        if (quest.QuestID < 1)
        {
            Send(NoTarget, "'noTarget' is null or empty", "GatherTargetAction.OnNoTarget");
        }
        else if (GatherAt(_entity?.GatherTargetGO) is { } gather)
        {
            LogManager.LogDebug("点击任务链接采集物寻路结束时可以直接收集。", "GatherTargetAction.OnEnter");
            AskScripts(gather, "ShowGatherPanel");
        }
    }
}
