/*
 * Notifications about the escort arrive here and are told apart by their type. A new destination
 * is parsed from text and stored in EscortProxy together with the copies of its route, and
 * reaching it makes the proxy ask the server for the end. The command keeps no state of its own.
 */
namespace Client.World;

public sealed class EscortCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "UpdateEscortDst":
                UpdateEscortDst(notification.Body as string);
                break;
            case "ReachTheEscortDst":
                ProxyUtil.EscortProxy?.SendEndEscortMsg();
                break;

            // Nothing here sends these yet.
            case "UpdateEscortQuestQuality" when notification.Body is double quality:
                // The cast drops the fraction, so 2.9 is stored as 2.
                ProxyUtil.EscortProxy?.QuestQuality = (int)quality;
                break;
            case "UpdateEscortQuestQuality":
                LogManager.LogError("param is not double.");
                break;
            default:
                LogManager.LogAlert("Invalid commandType: " + notification.Type, "EscortCommand.Execute");
                break;
        }
    }

    /// <summary>"quest|route|copy|x|z|radius". Nothing is stored unless all of it is good, since a repeated quest is ignored.</summary>
    private static void UpdateEscortDst(string? text)
    {
        if (text?.Split('|') is not { Length: 6 } fields)
        {
            LogManager.LogError(text is null ? "escortDstStr is null." : "invalid escortDst. escortDst.Length:" + text.Split('|').Length);
        }
        else if (Fields.Ints(fields) is not [var questID, var routeNumber, var copyMetaID, var x, var z, var radius] || RouteOf(routeNumber) is not { } route)
        {
            // One field that is no whole number lands here, and so does a route number that finds
            // no entry: 0 looks up index -1, which yields null just like a number past the end.
            LogManager.LogError("invalid escortDst. escortDstStr:" + text);
        }
        else if (ProxyUtil.EscortProxy is { } escort && escort.EscortDst?.QuestID != questID)
        {
            // With "7|2|101|30|45|5", quest 7 leads to copy 101 at x 30, z 45 with radius 5, and
            // route 2 takes the second entry of the table; if that reads "1#2", the copy list
            // becomes 1, 2.
            escort.EscortDst = new EscortDestination { QuestID = questID, CopyMetaID = copyMetaID, PosX = x, PosZ = z, ErrorRadius = radius };
            escort.EscortCopyList = [.. route];
        }
    }

    /// <summary>Routes count from 1; each is a list of copies such as "1#2".</summary>
    private static int[]? RouteOf(int number) =>
        MetaDataManager.Instance.GetGlobalParamMetaData()?.yaBiaoLuJling?.ElementAtOrDefault(number - 1) is { } route ? Fields.Ints(route.Split('#')) : null;
}
