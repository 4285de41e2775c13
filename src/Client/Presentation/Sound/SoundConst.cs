/*
 * Names the sounds and their groups in one place, so that callers share a spelling. InterfaceSound
 * uses a sound's name both to look up the cache and to load the asset, so a changed value must
 * match the asset's name.
 */
namespace Client.Presentation;

public static class SoundConst
{
    /// <summary>The group of the interface's sounds and of their source.</summary>
    public const string SOUND_2 = "Sound2";

    /// <summary>The group of the rain.</summary>
    public const string SOUND_4 = "Sound4";

    public const string UI_AUDIO_SOURCE = "UI_AudioSource";
    public const string RAIN_01 = "Rain01";
    public const string RAIN_02 = "Rain02";
    public const string RAIN_03 = "Rain03";
    public const string CLICK_SOUND = "UI_ButtonClick";
    public const string SKILL_LEVEL_UP = "UI_SkillLevelUp";
    public const string STAR_UP = "UI_StarUp";
    public const string UI_ADVANCED = "UI_Advanced";
    /// <summary>
    /// SoundCommand plays this one and the next two for its gold, item and bag notifications.
    /// </summary>
    public const string UI_GOLD_DROPPED = "UI_GoldDropped";
    public const string UI_ITEM_DROPPED = "UI_ItemDropped";
    public const string UI_OPEN_BAG = "UI_OpenBag";
}
