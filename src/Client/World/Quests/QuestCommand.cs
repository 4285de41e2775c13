/*
 * Takes three notifications from the scripts and keeps the tracked target in QuestProxy in step
 * with them. StartQuestAI parses the link, stores it as TrackQuestParam and sends auto-play out in
 * the way that suits the present map. GatherResponse and QuestModuleComplete report back later:
 * they set flags on the proxy or its target, or stop auto-play in a single copy.
 */
namespace Client.World;

/// <summary>The scripts hand a quest link to auto-play, and say when its step is done.</summary>
public sealed class QuestCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "StartQuestAI":
                StartQuestAI(notification.Body as string);
                break;
            case "QuestModuleComplete":
                QuestModuleComplete(notification.Body as string);
                break;
            case "GatherResponse":
                OnGatherResponse(notification.Body);
                break;
            default:
                LogManager.LogAlert("Invalid CommandType: " + notification.Type, "QuestCommand.Execute");
                break;
        }
    }

    /// <summary>"1|npc|quest|copy|transfer" or "kind|target|copy|x|y|z|quest|transfer". What is no number reads as 0.</summary>
    private static TrackQuestParam? ParseLink(string[] fields)
    {
        // Splitting a string gives at least one field, so this index exists even before the length
        // is checked.
        int kind = Int(0);
        switch ((QuestHrefType)kind)
        {
            // A link that is too short fails the guard and falls to the next case of its kind,
            // which logs it. Fields beyond those needed are ignored. "1|30|77|1003|2" gives target
            // 30, quest 77, copy 1003 and transfer 2.
            case QuestHrefType.NPC when fields.Length >= 5:
                return new(kind, targetID: Int(1), questID: Int(2), copyMetaID: Int(3), transferType: Int(4));
            case QuestHrefType.NPC:
                LogManager.LogError("questArgs.Length is less than 5.");
                return null;
            case QuestHrefType.MONSTER or QuestHrefType.GATHER or QuestHrefType.USE_ITEM when fields.Length >= 8:
                // The order differs from an NPC's link: "2|501|1003|10|0|20|77|1" gives target
                // 501, copy 1003, position (10, 0, 20), quest 77 and transfer 1.
                return new(kind, targetID: Int(1), questID: Int(6), copyMetaID: Int(2), transferType: Int(7), new(Float(3), Float(4), Float(5)));
            case QuestHrefType.MONSTER or QuestHrefType.GATHER or QuestHrefType.USE_ITEM:
                LogManager.LogError("questArgs.Length is less than 8.");
                return null;
            default:
                LogManager.LogAlert("Invalid questHrefType: " + kind);
                return null;
        }

        // Does not check the index; the length guards above keep it in range.
        int Int(int index) => Fields.Int(fields[index]) ?? 0;

        float Float(int index) => Fields.Float(fields[index]) ?? 0;
    }

    private static void OnGatherResponse(object? body)
    {
        if (Fields.Number(body) is { } errorCode)
        {
            LogManager.LogDebug($"errorCode: {errorCode}", "QuestCommand.OnGatherResponse");
            // Set for whatever number arrives, since the flag means only that an answer came, not
            // that the gathering succeeded.
            ProxyUtil.QuestProxy?.CurrGatherDone = true;
        }
        else
        {
            LogManager.LogError("'errorData' is not 'int'.");
        }
    }

    private void StartQuestAI(string? link)
    {
        if (string.IsNullOrEmpty(link))
        {
            LogManager.LogError("StartQuestAI failed. questStr is null or empty.");
            return;
        }

        if (ProxyUtil.MasterProxy is not { } master || !Require.That(master.BasicInfo, "StartQuestAI failed. masterBasicInfo is null.")
            || MasterUtil.RefuseIfStunned(master.BasicInfo))
        {
            return;
        }

        if (ParseLink(link.Split('|')) is not { } target || ProxyUtil.QuestProxy is not { } quests)
        {
            // ParseLink has already logged what is wrong with a bad link; this adds the whole
            // text. A missing QuestProxy ends here too.
            LogManager.LogAlertDebug("questArgs is invalid. questStr:" + link);
            return;
        }

        // Stored before the player is looked up, so the target is kept even when there is no live
        // player to set out.
        quests.TrackQuestParam = target;
        if (master.Player.Alive() is { } player)
        {
            // The old target has to go before SetOut, which starts auto-play on the new one.
            player.ClearAITarget();
            SetOut();
        }
    }

    private void SetOut()
    {
        if (ProxyUtil.MapProxy is not { CurCopyMetaData: { } copy } map)
        {
            return;
        }

        // Tested first, because a single copy is played by auto-battle instead of by walking to
        // the quest's target.
        if (map.IsSingleCopy)
        {
            SendNotification(NotiConst.AI, null, "StartAutoBattle");
        }
        else if (map.IsWild || map.IsMainCity || map.IsProfession || map.IsFaction || map.IsCountryWarCopy)
        {
            SendNotification(NotiConst.AI, MasterAIType.QUEST, "StartMasterAI");
        }
        else
        {
            LogManager.LogAlert("invalid mapType: " + copy.mapType, level: LogManager.AlertLevel.HIGH);
        }
    }

    /// <summary>"quest|kind".</summary>
    private void QuestModuleComplete(string? step)
    {
        if (string.IsNullOrEmpty(step))
        {
            LogManager.LogError("questStr is string or empty.");
        }
        else if (Fields.Ints(step.Split('|')) is not [var questID, var kind])
        {
            LogManager.LogAlert("'args.Length' is not 2.");
        }
        else if (ProxyUtil.QuestProxy?.TrackQuestParam is { } tracked && tracked.QuestID == questID && tracked.QuestHrefType == kind
            && ProxyUtil.MapProxy is { } map)
        {
            if (map.IsSingleCopy)
            {
                SendNotification(NotiConst.AI, null, "StopMasterAI");
            }
            else
            {
                // Elsewhere auto-play is not stopped from here; the target is only marked.
                tracked.IsDone = true;
            }
        }
    }
}
