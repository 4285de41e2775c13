/*
 * Looks a proxy up in the facade's registry by the NAME constant of its class on each read.
 * Nothing is cached here, so callers must be ready for null every time.
 */
namespace Client.Framework;

/// <summary>The registered proxies by class. An absent one is null, with the registry's error lines.</summary>
public static class ProxyUtil
{
    public static NetProxy? NetProxy => Get<NetProxy>(NetProxy.NAME);

    public static UDPNetProxy? UDPNetProxy => Get<UDPNetProxy>(UDPNetProxy.NAME);

    public static GameMainProxy? GameMainProxy => Get<GameMainProxy>(GameMainProxy.NAME);

    public static MemoryProxy? MemoryProxy => Get<MemoryProxy>(MemoryProxy.NAME);

    public static AtlasProxy? AtlasProxy => Get<AtlasProxy>(AtlasProxy.NAME);

    public static ShaderProxy? ShaderProxy => Get<ShaderProxy>(ShaderProxy.NAME);

    public static MaterialProxy? MaterialProxy => Get<MaterialProxy>(MaterialProxy.NAME);

    /// <summary>
    /// The cast with "as" makes a proxy of another class under this name come out as null instead
    /// of throwing.
    /// </summary>
    private static T? Get<T>(string name) where T : class => AppFacade.Instance.RetrieveProxy(name) as T;
}
