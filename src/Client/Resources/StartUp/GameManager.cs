using Engine.Content;
using Engine.Platform;

namespace LuaLayer;

/// <summary>
/// Leads start-up from the first scene to the scripts: configuration, then extraction, verification or update,
/// then the manifest and the permanent resources. It also turns scene changes into notifications.
/// </summary>
public sealed partial class GameManager : Manager
{
    public const int EXTRACT_FILE_COUNT_ONE_TIME = 5;
    public const int DOWNLOAD_FILE_COUNT_ONE_TIME = 5;
    public const string UPDATE_FILES_NAME = "updateFiles.txt";
    public const string TEMP_FILES_NAME = "temp_files.txt";
    public const string DISK_FULL = "Disk full";
    public const float UPDATE_SPEED_INTERVAL = 1;

    /// <summary>Seconds between creation and the first step.</summary>
    internal const float StartDelay = 0.5f;

    private const float FirstProgress = 0.03f;
    private const string LoadingPanelPath = "UI/Loading/LoadingPanel";

    /// <summary>The stages take turns at it; it is kept here so that quitting closes it.</summary>
    internal ListWriter ListWriter { get; } = new();

    private static AppFacade Facade => AppFacade.Instance;

    private static bool OnAndroid => Device.Current.Platform == PlatformKind.Android;

    /// <summary>Has the worker fetch one file. Start-up itself does not go this way.</summary>
    public void BeginDownload(string url, string file) =>
        ManagerUtil.ThreadManager?.AddEvent(new() { Key = ThreadManager.UPDATE_DOWNLOAD, evParams = [url, file] }, OnThreadCompleted);

    /// <summary>The end of extraction: on to the update, where there is one.</summary>
    internal void PackageInstalled(object progress, string debugLine)
    {
        if (AppConst.UPDATE_MODE)
        {
            StartUpdate(progress, debugLine);
        }
        else
        {
            ResourceInited();
        }
    }

    /// <summary>All files are in their places, and the resource manager knows which lies where.</summary>
    internal void ResourceInited()
    {
        InstallTurn.End();
        StartUpScreen.Show(VersionCommonConst.init_done, 1);
        LogManager.LogDebug("资源初始化结束");
        switch (AppConst.RES_MODE)
        {
            case AppResMode.ASSET_BUNDLE when ManagerUtil.ResourceManager is { } resources:
                resources.Initialize(AppConst.STREAMING_ASSETS_DIR, () => OnManifestLoaded(resources));
                break;
            case AppResMode.ASSET_BUNDLE:
                break;
            case AppResMode.ASSET_DATABASE:
                ScriptStart.OnResourceInitialized();
                break;
            default:
                LogManager.LogError("Invalid resource mode: " + AppConst.RES_MODE);
                break;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        AdoptMiscNode();
        Scenes.Unloaded += OnSceneUnloaded;
        Scenes.Loaded += OnSceneLoaded;
        TimerUtil.Once(StartDelay, InitRes);
        Facade.SendNotification(NotiConst.GAME_MAIN, null, "PushMaskPanel");
        Facade.SendNotification(NotiConst.GAME_MAIN, null, "InitResolution");
        Device.Current.NeverSleep = true;
        Time.TargetFrameRate = AppConst.GAME_FRAME_RATE;
        StartRoutine(ReadLoadingPanelAhead());
    }

    protected override void OnQuit() => ListWriter.Dispose();

    protected override void OnDestroy()
    {
        ListWriter.Dispose();
        Scenes.Unloaded -= OnSceneUnloaded;
        Scenes.Loaded -= OnSceneLoaded;
        if (ManagerUtil.NetworkManager is { } network)
        {
            network.Unload();
            ManagerUtil.LuaManager?.Close();
            LogManager.LogDebug("~GameManager was destroyed");
        }
    }

    private static void OnThreadCompleted(NotiData data)
    {
        if (data.evName is not (ThreadManager.UPDATE_EXTRACT or ThreadManager.UPDATE_DOWNLOAD or ThreadManager.UPDATE_PROGRESS))
        {
            LogManager.LogError("OnThreadCompleted failed. invalid evName:" + data.evName);
        }
    }

    private static void OnManifestLoaded(ResourceManager resources)
    {
        if (resources.Bundles.Manifest is null)
        {
            StartUpScreen.DataError(StartUpScreen.Text(VersionCommonConst.failed_to_load_resource));
        }
        else
        {
            ScriptStart.OnResourceInitialized();
        }
    }

    private static void OnSceneLoaded(string scene) => Facade.SendNotification(NotiConst.MAP, null, "SceneLoaded");

    private static void OnSceneUnloaded(string scene)
    {
        Facade.SendNotification(NotiConst.MAP, null, "SceneUnloaded");
        Facade.SendNotification(NotiConst.PARTICLE_SYSTEM, null, "ClearParticleSystem");
    }

    // Its picture takes longer to decode than all of a second start's own work, and the start delay has time to spare.
    private static IEnumerator<Wait> ReadLoadingPanelAhead()
    {
        yield return Wait.NextFrame;
        BuiltIn.Load<Template>(LoadingPanelPath);
    }

    private static void BehindLoadingPanel(Action stage)
    {
        if (Facade.GetManager<object>(ManagerName.PANEL) is not null)
        {
            Action<Node> onShown = _ =>
            {
                Facade.SendNotification(NotiConst.GAME_MAIN, null, "PopMaskPanel");
                stage();
            };
            Facade.SendNotification(NotiConst.LOADING, onShown, "PushLoadingPanel");
        }
    }

    private void InitRes(object? param, float passTime) => CheckExtractResource();

    private void CheckExtractResource()
    {
        MetaDataManager.Instance.InitLanguageData();
        MetaDataManager.Instance.InitVersionCommonMetaData();
        switch (AppConst.RES_MODE)
        {
            case AppResMode.ASSET_BUNDLE:
                StartRoutine(CheckIfNeedToExtractRes());
                break;
            case AppResMode.ASSET_DATABASE:
                LogManager.IsDebug = AppConst.DEBUG_MODE;
                ResourceInited();
                break;
            default:
                LogManager.LogError("CheckExtractResource failed. invalid resMode:" + AppConst.RES_MODE);
                break;
        }
    }

    private IEnumerator<Wait> CheckIfNeedToExtractRes()
    {
        AppConfigReader.InitAppConfig();

        // The player's own language goes before the one that the configuration names first.
        MetaDataManager.Instance.InitLanguageData();
        while (!InstallTurn.Take())
        {
            yield return Wait.NextFrame;
        }

        if (!File.Exists(DataFolder.InstalledList) || !File.Exists(DataFolder.InstalledVersion))
        {
            ReadyToExtractRes();
            yield break;
        }

        using var request = WebRequest.Get(DataFolder.Packaged(GameConst.DATA_VERSION));
        while (!request.IsDone)
        {
            yield return Wait.NextFrame;
        }

        if (request.Error is not null && !OnAndroid)
        {
            Installer.FailForMissingVersion(code: "");
        }
        else if (ContentVersion.ParseOrFail(
                request.Text, "internalVersion is null or empty.", "internalVersionArgs.Length != 3") is { } packaged
            && ContentVersion.ParseOrFail(
                DataFolder.ReadInstalledVersion(), "persistentVersion is null or empty.", "persistentVersionArgs.Length != 3")
                is { } installed)
        {
            Action next = packaged.ExceedsInAnyPlace(installed) ? ReadyToExtractRes
                : AppConst.UPDATE_MODE ? ReadyToUpdateRes
                : ReadyToVerifyRes;
            next();
        }
    }

    private void ReadyToExtractRes() => BehindLoadingPanel(() => StartInstaller(installer => installer.OnExtractRes()));

    private void ReadyToVerifyRes() => BehindLoadingPanel(() => StartInstaller(installer => installer.OnVerifyRes()));

    private void ReadyToUpdateRes() => BehindLoadingPanel(() => StartUpdate(FirstProgress, "开始启动更新资源"));

    private void StartInstaller(Func<Installer, IEnumerator<Wait>> stage)
    {
        StartUpScreen.Show(VersionCommonConst.data_loading_first_time, FirstProgress, 1);
        LogManager.LogDebug("资源加载中...<color=#baff00>(1%)</color>");
        if (ManagerUtil.ResourceManager is { } resources)
        {
            StartRoutine(stage(OnAndroid ? new AndroidInstaller(this, resources) : new PlainInstaller(this, resources)));
        }
    }

    private void StartUpdate(object progress, string debugLine)
    {
        StartUpScreen.Show(VersionCommonConst.check_game_version, progress);
        LogManager.LogDebug(debugLine);
        if (ManagerUtil.ResourceManager is { } resources)
        {
            StartRoutine(new UpdateCheck(this, resources).CheckToUpdateResource(showPrompt: !OnAndroid));
        }
    }
}
