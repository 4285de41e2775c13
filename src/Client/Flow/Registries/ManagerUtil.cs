/*
 * Gives typed access to the managers that AppFacade holds. Each getter pairs a class with its key
 * from ManagerName and asks the facade again on every read, through Get; nothing is cached here.
 * Code that needs a manager several times does well to read it once into a local, as LoginFlow
 * does, and has to handle null.
 */
namespace Client.Flow;

/// <summary>The registered managers by class. An absent one is null, with an error line once the client runs.</summary>
[Exported]
public static class ManagerUtil
{
    public static LuaManager? LuaManager => Get<LuaManager>(ManagerName.LUA);

    public static PanelManager? PanelManager => Get<PanelManager>(ManagerName.PANEL);

    public static TimerManager? TimerManager => Get<TimerManager>(ManagerName.TIMER);

    public static NetworkManager? NetworkManager => Get<NetworkManager>(ManagerName.NETWORK);

    public static GameStateManager? GameStateManager => Get<GameStateManager>(ManagerName.GAME_STATE);

    public static GameManager? GameManager => Get<GameManager>(ManagerName.GAME);

    public static ResourceManager? ResourceManager => Get<ResourceManager>(ManagerName.RESOURCE);

    public static ThreadManager? ThreadManager => Get<ThreadManager>(ManagerName.THREAD);

    public static ObjectPoolManager? ObjectPoolManager => Get<ObjectPoolManager>(ManagerName.OBJECT_POOL);

    /// <summary>
    /// Here the class and the key differ in name: the key's text is "SceneManager", without the
    /// prefix.
    /// </summary>
    public static MySceneManager? MySceneManager => Get<MySceneManager>(ManagerName.SCENE);

    public static QualityManager? QualityManager => Get<QualityManager>(ManagerName.QUALITY);

    public static ParticleSystemManager? ParticleSystemManager => Get<ParticleSystemManager>(ManagerName.PARTICLE_SYSTEM);

    public static CameraManager? CameraManager => Get<CameraManager>(ManagerName.CAMERA);

    public static ShadowManager? ShadowManager => Get<ShadowManager>(ManagerName.SHADOW);

    public static SoundManager? SoundManager => Get<SoundManager>(ManagerName.SOUND);

    public static SDKManager? SDKManager => Get<SDKManager>(ManagerName.SDK);

    public static DeviceInfoManager? DeviceInfoManager => Get<DeviceInfoManager>(ManagerName.DEVICE_INFO);

    public static ScreenAdaptationManager? ScreenAdaptationManager => Get<ScreenAdaptationManager>(ManagerName.SCREEN_ADAPTATION);

    /// <summary>
    /// StartUpLists does not add this manager or DebugDrawManager, so start-up alone does not make
    /// either getter return one.
    /// </summary>
    public static VoiceManager? VoiceManager => Get<VoiceManager>(ManagerName.VOICE);

    public static DebugDrawManager? DebugDrawManager => Get<DebugDrawManager>(ManagerName.DEBUG_DRAW);

    /// <summary>
    /// The compiler does not check that key and class belong together. A new getter must repeat the
    /// pair used in StartUpLists.Managers.
    /// </summary>
    private static T? Get<T>(string key) where T : class => AppFacade.Instance.GetManager<T>(key);
}
