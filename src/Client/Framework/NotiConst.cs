/*
 * Supplies the texts by which senders and commands find each other. A notification's name selects
 * the command, and its type selects the job inside that command. The compiler checks only the C#
 * uses, so a changed value must be changed in the scripts as well.
 */
namespace Client.Framework;

/// <summary>The words of notifications. Scripts use the same texts.</summary>
public static class NotiConst
{
    // Names, in the order in which their commands are registered.
    public const string START_UP = "StartUp";
    public const string GAME_MAIN = "GameMain";
    /// <summary>
    /// The types that MemoryCommand switches on, such as "ClearMemory", are literals in that class
    /// and have no constants here.
    /// </summary>
    public const string MEMORY = "Memory";
    public const string LOADING = "Loading";
    public const string DEFAULT_VIEW = "DefaultView";
    public const string ENTITY = "Entity";
    public const string MASTER = "Master";
    public const string PLAYER = "Player";
    public const string MONSTER = "Monster";
    public const string GATHER = "Gather";
    public const string MOUNT = "Mount";
    public const string BUFF = "Buff";
    public const string AI = "AI";
    public const string WAVE = "Wave";
    public const string QUEST = "Quest";
    /// <summary>
    /// The text is not always the constant's spelling: this one is "Npc", while AI and SDK stay in
    /// capitals. Scripts must match the text, including its case.
    /// </summary>
    public const string NPC = "Npc";
    public const string MAP = "Map";
    public const string TEAM = "Team";
    public const string SKILL = "Skill";
    public const string GUIDE = "Guide";
    public const string CUTSCENE = "Cutscene";
    public const string CAMERA = "Camera";
    public const string ESCORT = "Escort";
    public const string WU_HUN = "WuHun";
    public const string RESOURCE = "Resource";
    /// <summary>
    /// MemoryCommand sends this name with REMOVE_TIMER as the type to end its repeating clean-up.
    /// </summary>
    public const string TIMER = "Timer";
    public const string BAG = "Bag";
    public const string PROMPT = "Prompt";
    public const string SHADER = "Shader";
    public const string EFFECT = "Effect";
    public const string AVATAR = "Avatar";
    public const string ATLAS = "Atlas";
    public const string PARTICLE_SYSTEM = "ParticleSystem";
    public const string OBJECT_POOL = "ObjectPool";
    public const string SOUND = "Sound";
    public const string SHADOW = "Shadow";
    public const string SETTING = "Setting";
    /// <summary>
    /// A name, whereas START_NOTIFICATION and CHECK_NOTIFICATION below are types; the two kinds go
    /// into different arguments of SendNotification.
    /// </summary>
    public const string NOTIFICATION = "Notification";
    public const string DEVICE_INFO = "DeviceInfo";
    public const string SDK = "SDK";
    public const string WORLD_BOSS = "WorldBoss";
    public const string PANEL = "Panel";
    public const string WEATHER = "Weather";
    public const string TITLE = "Title";
    public const string GAME_TOOL = "GameTool";
    public const string VOICE = "Voice";

    // Types.
    public const string ADD_TIMER = "AddTimer";
    /// <summary>
    /// The body is the index of the timer to remove, as MemoryCommand passes it.
    /// </summary>
    public const string REMOVE_TIMER = "RemoveTimer";
    public const string START_GAME_TOOL = "StartGameTool";
    public const string CREATE_MONSTER_IN_GAME_TOOL = "CreateMonsterInGameTool";
    public const string START_NOTIFICATION = "StartNotification";
    public const string CHECK_NOTIFICATION = "CheckNotification";
    /// <summary>
    /// This text is also the beginning of "VoiceLoginSuccess", so a receiver has to compare whole
    /// texts and not prefixes.
    /// </summary>
    public const string VOICE_LOGIN = "VoiceLogin";
    public const string VOICE_LOGOUT = "VoiceLogout";
    public const string VOICE_LOGIN_SUCCESS = "VoiceLoginSuccess";
    public const string VOICE_LOGOUT_SUCCESS = "VoiceLogoutSuccess";
    public const string VOICE_PLAY_COMPLETION = "VoicePlayCompletion";
    public const string VOICE_PLAY_FAILED = "VoicePlayFailed";
}
