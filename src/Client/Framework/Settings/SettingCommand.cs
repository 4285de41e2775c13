/*
 * Saves numbers from scripts as device preferences and applies two of them to the running game.
 * The notification's type picks the setting, and Store checks and writes the body. Only a number
 * that Store accepted goes on to the player proxy or the quality manager; where that receiver is
 * absent, the preference is written all the same.
 */
using Engine.Platform;

namespace Client.Framework;

/// <summary>What the scripts' settings panel changes. Every body is a script's number.</summary>
public sealed class SettingCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "SetPlayerCount":
                SetPlayerCount(notification.Body);
                break;
            case "SetGameQuality":
                SetGameQuality(notification.Body);
                break;

            // Nothing here sends these yet.
            case "SetButtonStyle":
                Store(SettingConst.BUTTON_STYLE, notification.Body);
                break;
            default:
                LogManager.LogError("invalid notification type:" + notification.Type);
                break;
        }
    }

    private static void SetPlayerCount(object? body)
    {
        if (Store(SettingConst.PLAYER_COUNT, body) is { } count)
        {
            ProxyUtil.PlayerProxy?.SetPlayerCount(count);
        }
    }

    private static void SetGameQuality(object? body)
    {
        if (Store(SettingConst.GAME_QUALITY, body) is { } level)
        {
            ManagerUtil.QualityManager?.SetGameQuality(level);
        }
    }

    private static int? Store(string key, object? body)
    {
        // The match is exact: null, a boxed int or a numeric string is logged and leaves the
        // preference as it was.
        if (body is not double number)
        {
            LogManager.LogError("param is not double.");
            return null;
        }

        // The cast cuts towards zero, so 2.9 is stored as 2.
        Preferences.SetInt(key, (int)number);
        return (int)number;
    }
}
