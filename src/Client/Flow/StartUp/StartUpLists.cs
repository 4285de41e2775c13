/*
 * Holds the three start-up lists as data and the loop that carries them out. Building the lists
 * creates no proxy, command or manager: the small factories at the end only wrap each registration
 * in a delegate. StartUpCommand.Init then passes the lists to Register one after another, proxies,
 * commands, managers, and there the objects come to life. To add a class, put its line in the
 * matching list, below everything that its construction needs.
 */
namespace Client.Flow;

/// <summary>
/// What the client registers at start-up, in this order. A proxy's constructor and a manager's creation hook can rely
/// on the lines above their own only.
/// </summary>
internal static class StartUpLists
{
    /// <summary>
    /// Position counts here, because each constructor runs just before its own registration.
    /// UDPNetProxy, the third line, can find MaterialProxy and NetProxy in its constructor, but
    /// neither GameMainProxy nor itself. ProxyUtil needs a getter for each proxy that other code is
    /// to reach by class.
    /// </summary>
    public static readonly Entry[] Proxies =
    [
        Proxy<MaterialProxy>(),
        Proxy<NetProxy>(),
        Proxy<UDPNetProxy>(),
        Proxy<GameMainProxy>(),
        Proxy<MemoryProxy>(),
        Proxy<MapProxy>(),
        Proxy<EntityProxy>(),
        Proxy<MasterProxy>(),
        Proxy<PlayerProxy>(),
        Proxy<MonsterProxy>(),
        Proxy<GatherProxy>(),
        Proxy<SkillProxy>(),
        Proxy<BuffProxy>(),
        Proxy<NpcProxy>(),
        Proxy<QuestProxy>(),
        Proxy<TeamProxy>(),
        Proxy<CutsceneProxy>(),
        Proxy<AIProxy>(),
        Proxy<WaveProxy>(),
        Proxy<MountProxy>(),
        Proxy<BagProxy>(),
        Proxy<FactionProxy>(),
        Proxy<MarriageProxy>(),
        Proxy<EffectProxy>(),
        Proxy<AvatarProxy>(),
        Proxy<AtlasProxy>(),
        Proxy<EscortProxy>(),
        Proxy<WuHunProxy>(),
        Proxy<TitleProxy>(),
        Proxy<ShaderProxy>(),
    ];

    /// <summary>
    /// Each line ties a notification name to the class that answers it. Only the class is handed
    /// over and no command is constructed here, so no line depends on one above it. The proxies are
    /// registered by then, but the managers are not.
    /// </summary>
    public static readonly Entry[] Commands =
    [
        Command<GameMainCommand>(NotiConst.GAME_MAIN),
        Command<MemoryCommand>(NotiConst.MEMORY),
        Command<LoadingCommand>(NotiConst.LOADING),
        Command<DefaultViewCommand>(NotiConst.DEFAULT_VIEW),
        Command<EntityCommand>(NotiConst.ENTITY),
        Command<MasterCommand>(NotiConst.MASTER),
        Command<PlayerCommand>(NotiConst.PLAYER),
        Command<MonsterCommand>(NotiConst.MONSTER),
        Command<GatherCommand>(NotiConst.GATHER),
        Command<MountCommand>(NotiConst.MOUNT),
        Command<BuffCommand>(NotiConst.BUFF),
        Command<AICommand>(NotiConst.AI),
        Command<WaveCommand>(NotiConst.WAVE),
        Command<QuestCommand>(NotiConst.QUEST),
        Command<NpcCommand>(NotiConst.NPC),
        Command<MapCommand>(NotiConst.MAP),
        Command<TeamCommand>(NotiConst.TEAM),
        Command<SkillCommand>(NotiConst.SKILL),
        Command<GuideCommand>(NotiConst.GUIDE),
        Command<CutsceneCommand>(NotiConst.CUTSCENE),
        Command<CameraCommand>(NotiConst.CAMERA),
        Command<EscortCommand>(NotiConst.ESCORT),
        Command<WuHunCommand>(NotiConst.WU_HUN),
        Command<ResourceCommand>(NotiConst.RESOURCE),
        Command<TimerCommand>(NotiConst.TIMER),
        Command<BagCommand>(NotiConst.BAG),
        Command<PromptCommand>(NotiConst.PROMPT),
        Command<ShaderCommand>(NotiConst.SHADER),
        Command<EffectCommand>(NotiConst.EFFECT),
        Command<AvatarCommand>(NotiConst.AVATAR),
        Command<AtlasCommand>(NotiConst.ATLAS),
        Command<ParticleSystemCommand>(NotiConst.PARTICLE_SYSTEM),
        Command<ObjectPoolCommand>(NotiConst.OBJECT_POOL),
        Command<SoundCommand>(NotiConst.SOUND),
        Command<ShadowCommand>(NotiConst.SHADOW),
        Command<SettingCommand>(NotiConst.SETTING),
        Command<NotificationCommand>(NotiConst.NOTIFICATION),
        Command<DeviceInfoCommand>(NotiConst.DEVICE_INFO),
        Command<SDKCommand>(NotiConst.SDK),
        Command<WorldBossCommand>(NotiConst.WORLD_BOSS),
        Command<PanelCommand>(NotiConst.PANEL),
        Command<WeatherCommand>(NotiConst.WEATHER),
        Command<TitleCommand>(NotiConst.TITLE),
        Command<GameToolCommand>(NotiConst.GAME_TOOL),
    ];

    /// <summary>
    /// Each manager is created as its line is carried out, with all proxies and commands in place.
    /// LuaManager, the third, can rely on the scene and timer managers in its creation hook;
    /// GameManager, the last, on the nineteen before it. A line moved up may therefore leave its
    /// hook with a null manager.
    /// </summary>
    public static readonly Entry[] Managers =
    [
        Manager<MySceneManager>(ManagerName.SCENE),
        Manager<TimerManager>(ManagerName.TIMER),
        Manager<LuaManager>(ManagerName.LUA),
        Manager<SettingManager>(ManagerName.SETTING),
        Manager<QualityManager>(ManagerName.QUALITY),
        Manager<ParticleSystemManager>(ManagerName.PARTICLE_SYSTEM),
        Manager<PanelManager>(ManagerName.PANEL),
        Manager<SoundManager>(ManagerName.SOUND),
        Manager<NetworkManager>(ManagerName.NETWORK),
        Manager<ResourceManager>(ManagerName.RESOURCE),
        Manager<ThreadManager>(ManagerName.THREAD),
        Manager<ObjectPoolManager>(ManagerName.OBJECT_POOL),
        Manager<CameraManager>(ManagerName.CAMERA),
        Manager<ShadowManager>(ManagerName.SHADOW),
        Manager<SDKManager>(ManagerName.SDK),
        Manager<DeviceInfoManager>(ManagerName.DEVICE_INFO),
        Manager<NotificationManager>(ManagerName.NOTIFICATION),
        Manager<GameStateManager>(ManagerName.GAME_STATE),
        Manager<ScreenAdaptationManager>(ManagerName.SCREEN_ADAPTATION),
        Manager<GameManager>(ManagerName.GAME),
    ];

    /// <summary>
    /// Works strictly from first to last. An exception from one entry ends the loop: the earlier
    /// entries stay registered and the later ones are not reached.
    /// </summary>
    public static void Register(IEnumerable<Entry> list, Facade facade)
    {
        foreach (var entry in list)
        {
            entry.Register(facade);
        }
    }

    /// <summary>
    /// The constructor call stands inside the delegate, so the proxy is made when Register runs,
    /// not when the list is built. It takes no name, as RegisterProxy receives only the object.
    /// </summary>
    private static Entry Proxy<T>() where T : IProxy, new() => new(typeof(T), facade => facade.RegisterProxy(new T()));

    /// <summary>
    /// Passes the type instead of an instance; the constraint makes sure that it has a public
    /// constructor without parameters.
    /// </summary>
    private static Entry Command<T>(string name) where T : ICommand, new() => new(typeof(T), facade => facade.RegisterCommand(name, typeof(T)));

    /// <summary>
    /// Leaves the creation to AddManager, unlike Proxy. The key must be the one that ManagerUtil
    /// uses for the same class.
    /// </summary>
    private static Entry Manager<T>(string key) where T : Component, new() => new(typeof(T), facade => facade.AddManager<T>(key));

    /// <summary>
    /// Class tells which type an entry stands for, which the delegate alone would not show.
    /// </summary>
    public sealed record Entry(Type Class, Action<Facade> Register);
}
