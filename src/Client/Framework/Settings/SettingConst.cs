namespace Client.Framework;

/// <summary>The keys of the device preferences.</summary>
public static class SettingConst
{
    public const string HAS_SETTING = "HasSetting";
    public const string MUSIC_ON = "MusicOn";
    public const string MUSIC_VOLUME = "MusicVolume";
    public const string SOUND_ON = "SoundOn";
    public const string SOUND_VOLUME = "SoundVolume";
    public const string PLAYER_COUNT = "PlayerCount";
    public const string BUTTON_STYLE = "ButtonStyle";
    public const string GAME_QUALITY = "GameQuality";
    public const string DEVICE_QUALITY = "DeviceQuality";

    /// <summary>How many other players are shown, by quality level.</summary>
    public static readonly IReadOnlyList<int> QUALITY_PLAYER_COUNT = [10, 10, 15, 20];
}
