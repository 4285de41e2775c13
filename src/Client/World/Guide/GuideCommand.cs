/*
 * Passes a press of the guide's button on as a global message and keeps the list of finished guide
 * steps. The list is one '|'-separated string in the client data, which SaveGuideKey extends and
 * then asks the main proxy to send for saving. A missing proxy ends the save silently, while
 * missing client data or a repeated key is logged.
 */
namespace Client.World;

/// <summary>The scripts' guide reports a press of the button that it points at, and the steps that are done for good.</summary>
public sealed class GuideCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "ClickGuideBtn":
                Messenger.SendGlobalMsg(MessageNameEunm.GuideBtnClick);
                break;
            case "SaveGuideKey" when notification.Body is string key:
                SaveGuideKey(key);
                break;
            case "SaveGuideKey":
                LogManager.LogError("SaveGuideKey failed. guideKey is null.");
                break;
            default:
                LogManager.LogAlert("Invalid command type " + notification.Type, "GuideCommand.Execute");
                break;
        }
    }

    private static void SaveGuideKey(string key)
    {
        if (ProxyUtil.GameMainProxy is not { } game)
        {
            return;
        }

        if (game.ClientData is not { } data)
        {
            LogManager.LogError("clientData is null.");
        }
        else if (data.completedGuideKeys is { Length: > 0 } done && done.Split('|').Contains(key))
        {
            LogManager.LogError("The guideKey has been already saved. guideKey:" + key);
        }
        else
        {
            // An empty list takes the key bare, so that no empty entry leads it: "" and "a" give
            // "a", then "b" gives "a|b".
            data.completedGuideKeys = string.IsNullOrEmpty(data.completedGuideKeys) ? key : $"{data.completedGuideKeys}|{key}";
            game.SendSaveClientDataMsg();
        }
    }
}
