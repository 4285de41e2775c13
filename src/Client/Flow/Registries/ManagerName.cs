/*
 * Ties the two ends of a manager's life together: StartUpLists adds a manager under one of these
 * keys, and ManagerUtil asks for it under the same one. The start-up order itself comes from
 * StartUpLists.Managers, so moving a line here changes nothing at run time.
 */
namespace Client.Flow;

/// <summary>The keys of the managers, which are also the names of their nodes.</summary>
public static class ManagerName
{
    // In the order of start-up.
    public const string SCENE = "SceneManager";
    /// <summary>
    /// The values are constants, which the compiler copies into their users, so another assembly
    /// sees a changed value only once it is rebuilt.
    /// </summary>
    public const string TIMER = "TimerManager";
    public const string LUA = "LuaManager";
    public const string SETTING = "SettingManager";
    public const string QUALITY = "QualityManager";
    public const string PARTICLE_SYSTEM = "ParticleSystemManager";
    public const string PANEL = "PanelManager";
    public const string SOUND = "SoundManager";
    public const string NETWORK = "NetworkManager";
    public const string RESOURCE = "ResourceManager";
    public const string THREAD = "ThreadManager";
    public const string OBJECT_POOL = "ObjectPoolManager";
    public const string CAMERA = "CameraManager";
    public const string SHADOW = "ShadowManager";
    public const string SDK = "SDKManager";
    public const string DEVICE_INFO = "DeviceInfoManager";
    public const string NOTIFICATION = "NotificationManager";
    public const string GAME_STATE = "GameStateManager";
    public const string SCREEN_ADAPTATION = "ScreenAdaptationManager";
    public const string GAME = "GameManager";

    // Not added at start-up.
    public const string MANAGER = "Manager";
    public const string INPUT = "InputManager";
    public const string QUALITY_OLD = "QualityManager_Old";
    /// <summary>
    /// ManagerUtil has getters for this key and DEBUG_DRAW, which find nothing until some code adds
    /// those managers.
    /// </summary>
    public const string VOICE = "VoiceManager";
    public const string DEBUG_DRAW = "DebugDrawManager";
    public const string GM_COMMAND = "GmCommandManager";
}
