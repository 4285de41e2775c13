/*
 * Gives the auto-play actions one way to read the tracked quest, to report a kind they cannot
 * handle, and to ask the scripts to use a quest item.
 */
namespace Client.Ai;

/// <summary>The quest link that auto-play follows.</summary>
internal static class TrackedQuest
{
    extension(TrackQuestParam quest)
    {
        // The cast checks nothing: an undefined number becomes a nameless kind, so callers need a
        // branch for it.
        public QuestHrefType Kind => (QuestHrefType)quest.QuestHrefType;
    }

    /// <summary>Null, with that error, when there is none.</summary>
    public static TrackQuestParam? Require(string errorWhenNone = "'trackQuestParam' is not inited.")
    {
        var quests = ProxyUtil.QuestProxy;
        // Matches only when the proxy exists. Without the proxy the result is null and nothing is
        // logged.
        if (quests is { TrackQuestParam: null })
        {
            LogManager.LogError(errorWhenNone);
        }

        return quests?.TrackQuestParam;
    }

    public static void AlertUnknownKind(TrackQuestParam quest) => LogManager.LogAlertDebug($"Invalid QuestHrefType: {quest.QuestHrefType}");

    public static void AskToUseItem(TrackQuestParam quest) =>
        AppFacade.Instance.SendNotificationToLua(NotiConst.QUEST, $"{quest.QuestID}|{quest.TargetID}", "QuestUseItem");
}
