/*
 * Gives typed access to the proxies that AppFacade holds, each found by the NAME of its own class.
 * The getters keep nothing: every read goes through Get to the registry, so it reflects what is
 * registered at that moment. Callers have to expect null, and usually do so with a conditional
 * access.
 */
namespace Client.Flow;

/// <summary>The registered proxies by class. An absent one is null, with the registry's error lines.</summary>
public static class ProxyUtil
{
    public static MaterialProxy? MaterialProxy => Get<MaterialProxy>(MaterialProxy.NAME);

    /// <summary>
    /// BaseStateHandler.Link keeps the first instance it gets from here for the handler's whole
    /// life, so a NetProxy registered later in its place would not reach a handler that has already
    /// used the link.
    /// </summary>
    public static NetProxy? NetProxy => Get<NetProxy>(NetProxy.NAME);

    public static UDPNetProxy? UDPNetProxy => Get<UDPNetProxy>(UDPNetProxy.NAME);

    public static GameMainProxy? GameMainProxy => Get<GameMainProxy>(GameMainProxy.NAME);

    public static MemoryProxy? MemoryProxy => Get<MemoryProxy>(MemoryProxy.NAME);

    /// <summary>
    /// During start-up a getter finds only what is registered so far. The constructor of MapProxy
    /// can read NetProxy, for instance, but not EntityProxy, which follows it in
    /// StartUpLists.Proxies.
    /// </summary>
    public static MapProxy? MapProxy => Get<MapProxy>(MapProxy.NAME);

    public static EntityProxy? EntityProxy => Get<EntityProxy>(EntityProxy.NAME);

    public static MasterProxy? MasterProxy => Get<MasterProxy>(MasterProxy.NAME);

    public static PlayerProxy? PlayerProxy => Get<PlayerProxy>(PlayerProxy.NAME);

    public static MonsterProxy? MonsterProxy => Get<MonsterProxy>(MonsterProxy.NAME);

    public static GatherProxy? GatherProxy => Get<GatherProxy>(GatherProxy.NAME);

    public static SkillProxy? SkillProxy => Get<SkillProxy>(SkillProxy.NAME);

    public static BuffProxy? BuffProxy => Get<BuffProxy>(BuffProxy.NAME);

    public static NpcProxy? NpcProxy => Get<NpcProxy>(NpcProxy.NAME);

    public static QuestProxy? QuestProxy => Get<QuestProxy>(QuestProxy.NAME);

    public static TeamProxy? TeamProxy => Get<TeamProxy>(TeamProxy.NAME);

    public static CutsceneProxy? CutsceneProxy => Get<CutsceneProxy>(CutsceneProxy.NAME);

    public static AIProxy? AIProxy => Get<AIProxy>(AIProxy.NAME);

    public static WaveProxy? WaveProxy => Get<WaveProxy>(WaveProxy.NAME);

    public static MountProxy? MountProxy => Get<MountProxy>(MountProxy.NAME);

    public static BagProxy? BagProxy => Get<BagProxy>(BagProxy.NAME);

    public static FactionProxy? FactionProxy => Get<FactionProxy>(FactionProxy.NAME);

    public static MarriageProxy? MarriageProxy => Get<MarriageProxy>(MarriageProxy.NAME);

    public static EffectProxy? EffectProxy => Get<EffectProxy>(EffectProxy.NAME);

    public static AvatarProxy? AvatarProxy => Get<AvatarProxy>(AvatarProxy.NAME);

    public static AtlasProxy? AtlasProxy => Get<AtlasProxy>(AtlasProxy.NAME);

    public static EscortProxy? EscortProxy => Get<EscortProxy>(EscortProxy.NAME);

    public static WuHunProxy? WuHunProxy => Get<WuHunProxy>(WuHunProxy.NAME);

    public static TitleProxy? TitleProxy => Get<TitleProxy>(TitleProxy.NAME);

    public static ShaderProxy? ShaderProxy => Get<ShaderProxy>(ShaderProxy.NAME);

    /// <summary>
    /// The cast with "as" also yields null when the name is held by an object of another class, so
    /// null does not prove that the name is free.
    /// </summary>
    private static T? Get<T>(string name) where T : class => AppFacade.Instance.RetrieveProxy(name) as T;
}
