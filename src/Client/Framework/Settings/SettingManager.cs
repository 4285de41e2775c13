using Engine.Platform;

namespace Client.Framework;

/// <summary>Writes the preferences' defaults, once per installation. Quality and player count are left to the benchmark.</summary>
public sealed class SettingManager : Manager
{
    protected override void OnCreate()
    {
        if (Preferences.GetInt(SettingConst.HAS_SETTING) != 0)
        {
            return;
        }

        Preferences.SetInt(SettingConst.MUSIC_ON, 1);
        Preferences.SetFloat(SettingConst.MUSIC_VOLUME, 1);
        Preferences.SetInt(SettingConst.SOUND_ON, 1);
        Preferences.SetFloat(SettingConst.SOUND_VOLUME, 1);
        Preferences.SetInt(SettingConst.DEVICE_QUALITY, (int)GameQuality.HIGH);
        Preferences.SetInt(SettingConst.BUTTON_STYLE, 1);
        Preferences.SetInt(SettingConst.HAS_SETTING, 1);
    }
}
