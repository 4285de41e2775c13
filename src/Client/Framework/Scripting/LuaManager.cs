namespace LuaLayer;

/// <summary>The script host: one state, made at start-up, started once the resources are there, and never restarted.</summary>
public sealed class LuaManager : Manager
{
    private static readonly string[] OpenedModules = ["pb", "sproto.core", "protobuf.c", "lpeg", "bit", "socket.core", "cjson", "cjson.safe"];
    private static readonly string[] PreloadedModules = ["socket.core", "mime.core"];

    private LuaLoader? _loader;
    private LuaLooper? _looper;

    public bool Inited { get; private set; }

    /// <summary>
    /// The run's open state. It is a service, which ends after every node: the last destroy hook of a quitting program
    /// still reaches the scripts, when this manager is long gone.
    /// </summary>
    internal static LuaState? State => Services.Find<LuaState>() is { IsOpen: true } state ? state : null;

    public void InitStart()
    {
        if (_loader is null || State is not { } state)
        {
            return;
        }

        InitLuaPath(_loader);
        InitLuaBundle(_loader);
        StartMain(state);
        StartLooper(state);
        Inited = true;
    }

    public void DoFile(string filename) => State?.DoFile(filename);

    /// <summary>Calls a global function by its dotted name; results are ignored, and a missing function is reported.</summary>
    public void CallFunction(string funcName) => State?.CallByName(funcName);

    public void CallFunction(string funcName, object? param) => State?.CallByName(funcName, [param]);

    public void CallFunction(string funcName, object? param0, object? param1) => State?.CallByName(funcName, param0, param1);

    public void CallFunction(string funcName, object? param0, object? param1, object? param2) => State?.CallByName(funcName, param0, param1, param2);

    public void LuaGC() => State?.CollectGarbage();

    public void Close()
    {
        _looper.Alive()?.Destroy();
        _looper = null;
        if (!Application.IsQuitting)
        {
            State?.Dispose();
        }

        _loader = null;
        Inited = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _loader = new LuaLoader();
        var state = Services.Set(new LuaState(_loader));
        Array.ForEach(OpenedModules, state.OpenModule);
        Array.ForEach(PreloadedModules, state.PreloadModule);
        ScriptCodec.DefineModule(state);
        state.Bind(Client.ScriptExports.Describe());
    }

    private static void StartMain(LuaState state)
    {
        state.DoFile("Main.lua");
        state.CallByName("Main");
    }

    private void StartLooper(LuaState state) => _looper = Node.Add(new LuaLooper { State = state });

    private static void InitLuaPath(LuaLoader loader)
    {
        switch (AppConst.RES_MODE)
        {
            case AppResMode.ASSET_DATABASE:
                loader.AddSearchPath(AppConst.FrameworkRoot + "/Lua");
                break;
            case AppResMode.ASSET_BUNDLE:
                loader.AddSearchPath(Util.PersistentDataPath + LuaLoader.Folder);
                break;
            default:
                LogManager.LogError("Invalid resource mode: " + AppConst.RES_MODE);
                break;
        }
    }

    private static void InitLuaBundle(LuaLoader loader)
    {
        var folder = new DirectoryInfo(Util.PersistentDataPath + LuaLoader.Folder);
        if (!loader.beZip || !folder.Exists)
        {
            return;
        }

        foreach (var file in folder.EnumerateFiles("*" + LuaLoader.BundleExtension))
        {
            loader.AddBundle($"{LuaLoader.Folder}/{file.Name}");
        }
    }
}
