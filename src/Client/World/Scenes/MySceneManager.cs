using Engine.Content;

namespace LuaLayer;

/// <summary>Every change of the shown world goes through here: one step every tenth of a second.</summary>
[Exported]
public sealed partial class MySceneManager : Manager
{
    public const float UPDATE_INTERVAL = 0.1f;

    private const int LOAD_NULL_SCENE_PROGRESS = 0;
    private const int UNLOAD_UNUSED_ASSETS_PROGRESS = 1;
    private const int LOAD_SCENE_ASSET_BUNDLE_PROGRESS = 2;
    private const int LOAD_SCENE_PROGRESS = 3;
    private const int PRELOAD_RES_PROGRESS = 4;
    private const int INSTANTIATE_RES_PROGRESS = 5;
    private const int CREATE_MASTER_PROGRESS = 6;
    private const int PROGRESS_COUNT = 7;

    private readonly float[] _loadingProgresses = new float[PROGRESS_COUNT];
    private readonly List<string> _loadAdditiveScenes = [];
    private BasicScene? _nextScene;
    private SceneData? _sceneData;
    private ScenePreloader? _preloader;
    private string _sceneName = "";
    private bool _needToUnloadUnuseAsset;
    private LoadSceneState _loadingState;
    private float _currProgress;
    private float _updateTime;

    /// <summary>The scene that is shown; null while a change runs.</summary>
    public BasicScene? CurScene { get; private set; }

    /// <summary>The scene that was shown when the last change began.</summary>
    public BasicScene? PreScene { get; private set; }

    /// <summary>The scene that is being loaded, or was last.</summary>
    public BasicScene? NextScene
    {
        get
        {
            if (_nextScene is null)
            {
                LogManager.LogError("_nextScene is null.");
            }

            return _nextScene;
        }
    }

    public bool IsChangingState { get; private set; }

    public int CurCopyMetaID => _sceneData?.CopyMetaID ?? 0;

    private static bool UsesBundles => AppConst.RES_MODE == AppResMode.ASSET_BUNDLE;

    /// <summary>Refused, with an error, while another change runs.</summary>
    public void ChangeScene<T>(bool needToLoadRes, SceneData? sceneData, bool needToUnloadUnuseAsset) where T : BasicScene, new()
    {
        if (IsChangingState)
        {
            LogManager.LogError("changeStage Error : Changing Stage Now.");
            return;
        }

        Loading.Priority = LoadPriority.High;
        (_sceneData, _needToUnloadUnuseAsset) = (sceneData, needToUnloadUnuseAsset);
        Guard.Run(CurScene, CurScene, static scene => scene?.Dispose());
        Prepare(_nextScene = new T(), needToLoadRes);
        (PreScene, CurScene) = (CurScene, null);
        IsChangingState = true;
        SetLoadingState(LoadSceneState.INIT_TO_LOAD_SCENE);
    }

    public void SetLoadingState(LoadSceneState state) => _loadingState = state;

    // Unscaled, so that leaving a frozen scene does not freeze the loading too.
    protected override void OnFrame()
    {
        _updateTime -= Time.UnscaledDelta;
        if (_updateTime <= 0)
        {
            _updateTime = UPDATE_INTERVAL;
            UpdateLoading();
        }
    }

    private static void UpdateProgressContent(string content) => LogManager.LogDebug(content);

    private void Prepare(BasicScene scene, bool needToLoadRes)
    {
        _sceneName = (scene.IsMap ? _sceneData?.SceneName : CommonFunc.GetStringValue(scene.SceneType)) ?? "";
        LogManager.LogDebug("_sceneName:" + _sceneName);
        _preloader = needToLoadRes ? new ScenePreloader(this, scene, _sceneData) : null;
        if (needToLoadRes)
        {
            scene.GetAdditiveScene(_loadAdditiveScenes, _sceneData);
        }

        // What this change skips counts as done from the start.
        _loadingProgresses.AsSpan(LOAD_NULL_SCENE_PROGRESS..LOAD_SCENE_ASSET_BUNDLE_PROGRESS).Fill(_needToUnloadUnuseAsset ? 0 : 1);
        _loadingProgresses[LOAD_SCENE_ASSET_BUNDLE_PROGRESS] = UsesBundles ? 0 : 1;
        _loadingProgresses[LOAD_SCENE_PROGRESS] = 0;
        _loadingProgresses.AsSpan(PRELOAD_RES_PROGRESS).Fill(needToLoadRes ? 0 : 1);
    }

    private void UpdateLoading()
    {
        if (IsChangingState)
        {
            UpdateChangingScene();
        }

        // A change that a finishing scene has just begun has no progress yet.
        if (IsChangingState && _loadingState != LoadSceneState.INIT_TO_LOAD_SCENE)
        {
            AppFacade.Instance.SendNotification("UpdateLoadingProgress", _currProgress);
        }
    }

    private void UpdateProgressValue(int progressState, float progress)
    {
        _loadingProgresses[progressState] = progress;
        _currProgress = _loadingProgresses.Sum() / PROGRESS_COUNT;
    }
}
