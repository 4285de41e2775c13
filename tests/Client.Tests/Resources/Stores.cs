using Client.Resources;

namespace Client.Tests.Resources;

/// <summary>A client whose resource manager serves a small package, as after start-up.</summary>
internal sealed class Stores : IDisposable
{
    public Stores(params (string Path, string Text)[] files)
    {
        Client = new TestClient().With(typeof(ResourceManager), typeof(ResourceCommand), typeof(LuaManager));
        Package = new FixturePackage([("scripts/Main.lua", "function Main() end"), .. files]);
        Package.Build().ThrowIfFaulty();
        Client.Serve(Package.Data).Host.ClearLog();
    }

    public TestClient Client { get; }

    public FixturePackage Package { get; }

    public ResourceManager Manager => ManagerUtil.ResourceManager!;

    /// <summary>The reference count of each loaded bundle except the manifest's, as "path:count", sorted.</summary>
    public string[] Counts =>
    [
        .. Manager.Bundles.Loaded.Where(pair => pair.Key != AppConst.STREAMING_ASSETS_DIR)
            .Select(pair => $"{pair.Key}:{pair.Value.ReferencedCount}").Order(StringComparer.Ordinal),
    ];

    public void Settle() => Client.Host.Run(1);

    public void Release(string bundle) => Client.Send(NotiConst.RESOURCE, "UnloadAssetBundle", bundle);

    /// <summary>Starts the scripts and hands the manager to one of their functions.</summary>
    public void RunScript(string function)
    {
        ManagerUtil.LuaManager!.InitStart();
        ManagerUtil.LuaManager.CallFunction(function, Manager);
        Settle();
    }

    public void Dispose()
    {
        Client.Dispose();
        Package.Dispose();
    }
}
