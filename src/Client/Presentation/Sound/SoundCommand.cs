/*
 * Turns sound notifications into calls on SoundManager and InterfaceSound, chosen by the
 * notification's type. The helpers check the body's type first, and log an error instead of
 * throwing when it does not fit. The four settings share Switch and SetVolume, which apply a value
 * to the manager and then store it in Preferences. InterfaceSound reads the sound settings from
 * there at each request, so storing them is what makes the interface sounds follow a change.
 */
using Engine.Platform;

namespace Client.Presentation;

public sealed class SoundCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "PlayBGM":
                PlayBGM(body);
                break;
            case "PlayUISound":
                PlayUISound(body);
                break;
            case "MusicOn":
                Switch(SettingConst.MUSIC_ON, body, static (sounds, on) => sounds.SetMusicOn(on));
                break;
            case "MusicVolume":
                SetVolume(SettingConst.MUSIC_VOLUME, body, static (sounds, volume) => sounds.SetMusicVolume(volume));
                break;
            case "SoundOn":
                Switch(SettingConst.SOUND_ON, body, static (sounds, on) => sounds.SetSoundOn(on));
                break;
            case "SoundVolume":
                SetVolume(SettingConst.SOUND_VOLUME, body, static (sounds, volume) => sounds.SetSoundVolume(volume));
                break;

            // Nothing here sends these yet.
            case "StopBGM":
                break;
            case "GoldDropSound":
                // The 1 is the despawn time: how long the source is held once the sound has
                // started.
                InterfaceSound.Play(SoundConst.UI_GOLD_DROPPED, 1);
                break;
            case "ItemDropSound":
                InterfaceSound.Play(SoundConst.UI_ITEM_DROPPED, 1);
                break;
            case "OpenBagSound":
                InterfaceSound.Play(SoundConst.UI_OPEN_BAG, 1);
                break;
            case "SoundMute":
                ManagerUtil.SoundManager?.Mute();
                break;
            case "SoundResume":
                ManagerUtil.SoundManager?.Resume();
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type);
                break;
        }
    }

    // No body asks for the music of the current map.
    private static void PlayBGM(object? body)
    {
        if (body is null)
        {
            // Without a map there is no music to look up, and the request is dropped without a log
            // entry.
            if (ProxyUtil.MapProxy is not { } map)
            {
                return;
            }

            body = map.BGMID;
        }

        if (body is not string { Length: > 0 } bgmID)
        {
            // Reached for an empty string, for a body of another type, and for a map whose BGMID
            // is null or empty.
            LogManager.LogError("bgmName is null or empty.");
        }
        else if (bgmID.Split('/') is [var group, var name])
        {
            ManagerUtil.SoundManager?.PlayBGM(group, name, canPlay: true);
        }
        else
        {
            LogManager.LogError("bgmArgs.Length != 2. bgmID:" + bgmID);
        }
    }

    private static void PlayUISound(object? body)
    {
        // The array must hold exactly a name and a number, such as "UI_StarUp" and 2. Float,
        // double and int are all accepted because the number arrives boxed, and a boxed value
        // matches only its own type.
        if (body is object?[] and [string name, (float or double or int) and var despawnTime])
        {
            InterfaceSound.Play(name, Convert.ToSingle(despawnTime));
        }
        else
        {
            LogManager.LogError("PlayUISound failed. args is null.");
        }
    }

    /// <summary>
    /// Stores the flag as 1 or 0, the form that the readers compare with 1. Without a sound manager
    /// the setting is neither applied nor stored.
    /// </summary>
    private static void Switch(string key, object? body, Action<SoundManager, bool> apply)
    {
        if (body is not bool on)
        {
            LogManager.LogError("param is not bool.");
        }
        else if (ManagerUtil.SoundManager is { } sounds)
        {
            apply(sounds, on);
            Preferences.SetInt(key, on ? 1 : 0);
        }
    }

    private static void SetVolume(string key, object? body, Action<SoundManager, float> apply)
    {
        // Only a boxed double matches, so a float or an int is refused here, unlike in
        // PlayUISound.
        if (body is not double volume)
        {
            LogManager.LogError("param is not double.");
        }
        else if (ManagerUtil.SoundManager is { } sounds)
        {
            apply(sounds, (float)volume);
            Preferences.SetFloat(key, (float)volume);
        }
    }
}
