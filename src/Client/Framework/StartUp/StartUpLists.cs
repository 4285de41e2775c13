/*
 * Lists the proxies, commands and managers of the client and registers them with the facade. An
 * entry joins a place to a delegate, so building the lists registers nothing; the work is done
 * when Register receives a list and runs its delegates by ascending place. Places are compared
 * within one list only, and the order between the lists is up to the caller of Register.
 */
using Client.Platform;
using Client.Ui;

namespace Client.Framework;

/// <summary>
/// What the client registers at start-up. Each line carries its place in the order, and the numbers leave room for
/// what is not built yet. A proxy's constructor and a manager's creation hook can rely on the lower places only.
/// </summary>
internal static class StartUpLists
{
    /// <summary>
    /// A proxy whose constructor uses another one needs the higher place of the two.
    /// </summary>
    public static readonly Entry[] Proxies =
    [
        Proxy<MaterialProxy>(1),
        Proxy<NetProxy>(2),
        Proxy<UDPNetProxy>(3),
        Proxy<GameMainProxy>(4),
        Proxy<MemoryProxy>(5),
        Proxy<AtlasProxy>(26),
        Proxy<ShaderProxy>(30),
    ];

    /// <summary>
    /// The name ties a notification to its command: TimerUtil sends NotiConst.TIMER, and the entry
    /// with that name leads to TimerCommand.
    /// </summary>
    public static readonly Entry[] Commands =
    [
        Command<GameMainCommand>(1, NotiConst.GAME_MAIN),
        Command<MemoryCommand>(2, NotiConst.MEMORY),
        Command<LoadingCommand>(3, NotiConst.LOADING),
        Command<DefaultViewCommand>(4, NotiConst.DEFAULT_VIEW),
        Command<ResourceCommand>(24, NotiConst.RESOURCE),
        Command<TimerCommand>(25, NotiConst.TIMER),
        Command<PromptCommand>(27, NotiConst.PROMPT),
        Command<ShaderCommand>(28, NotiConst.SHADER),
        Command<AtlasCommand>(31, NotiConst.ATLAS),
        Command<ParticleSystemCommand>(32, NotiConst.PARTICLE_SYSTEM),
        Command<ObjectPoolCommand>(33, NotiConst.OBJECT_POOL),
        Command<SoundCommand>(34, NotiConst.SOUND),
        Command<SettingCommand>(36, NotiConst.SETTING),
        Command<DeviceInfoCommand>(38, NotiConst.DEVICE_INFO),
        Command<SDKCommand>(39, NotiConst.SDK),
        Command<WorldBossCommand>(40, NotiConst.WORLD_BOSS),
        Command<PanelCommand>(41, NotiConst.PANEL),
    ];

    /// <summary>
    /// SettingManager writes the preferences' defaults in its creation hook, so a manager that
    /// needs them there must keep a place above 4. The key is the name under which the facade files
    /// the manager.
    /// </summary>
    public static readonly Entry[] Managers =
    [
        Manager<MySceneManager>(1, ManagerName.SCENE),
        Manager<TimerManager>(2, ManagerName.TIMER),
        Manager<LuaManager>(3, ManagerName.LUA),
        Manager<SettingManager>(4, ManagerName.SETTING),
        Manager<QualityManager>(5, ManagerName.QUALITY),
        Manager<ParticleSystemManager>(6, ManagerName.PARTICLE_SYSTEM),
        Manager<PanelManager>(7, ManagerName.PANEL),
        Manager<SoundManager>(8, ManagerName.SOUND),
        Manager<NetworkManager>(9, ManagerName.NETWORK),
        Manager<ResourceManager>(10, ManagerName.RESOURCE),
        Manager<ThreadManager>(11, ManagerName.THREAD),
        Manager<ObjectPoolManager>(12, ManagerName.OBJECT_POOL),
        Manager<CameraManager>(13, ManagerName.CAMERA),
        Manager<SDKManager>(15, ManagerName.SDK),
        Manager<DeviceInfoManager>(16, ManagerName.DEVICE_INFO),
        Manager<GameStateManager>(18, ManagerName.GAME_STATE),
        Manager<ScreenAdaptationManager>(19, ManagerName.SCREEN_ADAPTATION),
        Manager<GameManager>(20, ManagerName.GAME),
    ];

    public static void Register(IEnumerable<Entry> list, Facade facade)
    {
        // The place counts, not the position in the array. Gaps have no effect, and because the
        // sort is stable, entries of equal place would keep their array order.
        foreach (var entry in list.OrderBy(entry => entry.Place))
        {
            entry.Register(facade);
        }
    }

    /// <summary>
    /// The proxy is constructed inside the delegate, hence only when its turn comes and the lower
    /// places are registered. Moving the construction out would run the constructors while the list
    /// is being built.
    /// </summary>
    private static Entry Proxy<T>(int place) where T : IProxy, new() => new(place, typeof(T), facade => facade.RegisterProxy(new T()));

    /// <summary>
    /// Hands over the type, not an instance.
    /// </summary>
    private static Entry Command<T>(int place, string name) where T : ICommand, new() =>
        new(place, typeof(T), facade => facade.RegisterCommand(name, typeof(T)));

    /// <summary>
    /// The facade creates the component; no instance passes through here.
    /// </summary>
    private static Entry Manager<T>(int place, string key) where T : Component, new() =>
        new(place, typeof(T), facade => facade.AddManager<T>(key));

    /// <summary>
    /// Register works with the place and the delegate alone, in which the concrete type is already
    /// bound.
    /// </summary>
    public sealed record Entry(int Place, Type Class, Action<Facade> Register);
}
