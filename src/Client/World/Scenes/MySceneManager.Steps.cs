/*
 * Carries a scene change through a table of states, where the step for _loadingState does its part
 * and names the next state. UpdateLoading calls UpdateChangingScene once per tick while
 * IsChangingState is set, so at most one table step runs per tick. START steps launch work, WAIT
 * steps poll it, and FINISH steps fill a progress slot through Complete. The scene bundle is the
 * exception: its callback, not its WAIT step, moves the state on. The path skips what a change
 * does not need: the null scene, bundles, preloading, or the master outside maps.
 */
using Engine.Content;
using Engine.Rendering;
using static Client.World.LoadSceneState;

namespace LuaLayer;

// A step that sets no next state is tried again at the next tick.
public sealed partial class MySceneManager
{
    private const float ShadowDistance = 30;

    /// <summary>
    /// Static, so the entries take the manager as an argument instead of capturing one. A new
    /// LoadSceneState that a change can reach needs an entry here, or UpdateChangingScene only logs
    /// it at each tick.
    /// </summary>
    private static readonly Dictionary<LoadSceneState, Action<MySceneManager>> Steps = new()
    {
        [INIT_TO_LOAD_SCENE] = m => m.InitToLoadScene(),
        [LOAD_NULL_SCENE] = m => m.LoadNullScene(),
        [UNLOAD_UNUSED_ASSETS] = m => m.UnloadUnusedAssets(),
        [START_TO_LOAD_SCENE_ASSET_BUNDLE] = m => m.StartToLoadSceneAssetBundle(),
        [WAIT_TO_LOAD_SCENE_ASSET_BUNDLE] = _ => LogManager.LogDebug(
            $"WAIT_TO_LOAD_SCENE_ASSET_BUNDLE {Time.RealSinceStart.ToText()}", "SceneManager.UpdateLoadingScene"),
        [FINISH_TO_LOAD_SCENE_ASSET_BUNDLE] = m => m.Complete(LOAD_SCENE_ASSET_BUNDLE_PROGRESS, START_TO_LOAD_SCENE),
        [START_TO_LOAD_SCENE] = m => m.StartToLoadScene(),
        [WAIT_TO_LOAD_SCENE] = m => m.WaitToLoadScene(),
        [FINISH_TO_LOAD_SCENE] = m => m.FinishToLoadScene(),
        [START_TO_PRELOAD_RES] = m => m.StartToPreloadRes(),
        [WAIT_TO_PRELOAD_RES] = m => m.WaitToPreloadRes(),
        [FINISH_TO_PRELOAD_RES] = m => m.Complete(PRELOAD_RES_PROGRESS, START_TO_INSTANTIATE_RES, "资源加载完成..."),
        [START_TO_INSTANTIATE_RES] = m => m.StartToInstantiateRes(),
        [WAIT_TO_INSTANTIATE_RES] = m => m.WaitToInstantiateRes(),
        [FINISH_TO_INSTANTIATE_RES] = m => m.Complete(
            INSTANTIATE_RES_PROGRESS, m.Scene.IsMap ? START_TO_CREATE_MASTER : FINISH_TO_CHANGE_SCENE, "资源初始化完成..."),
        [START_TO_CREATE_MASTER] = m => m.StartToCreateMaster(),
        [WAIT_TO_CREATE_MASTER] = m => m.WaitToCreateMaster(),
        [FINISH_TO_CREATE_MASTER] = m => m.Complete(CREATE_MASTER_PROGRESS, FINISH_TO_CHANGE_SCENE, "加载角色资源完成..."),
        [FINISH_TO_CHANGE_SCENE] = m => m.FinishToChangeScene(),
    };

    /// <summary>Null stands for a scene that the engine does not know; it holds nothing up.</summary>
    private readonly List<Operation?> _sceneLoads = [];

    private BasicScene Scene => _nextScene ?? throw new InvalidOperationException("No change has begun.");

    /// <summary>
    /// Set only when ChangeScene was called with needToLoadRes. FinishToLoadScene skips the preload
    /// and instantiate states otherwise, so their steps may read this without a check.
    /// </summary>
    private ScenePreloader Preloader => _preloader ?? throw new InvalidOperationException("This change preloads nothing.");

    private void UpdateChangingScene()
    {
        if (Steps.TryGetValue(_loadingState, out var step))
        {
            step(this);
        }
        else
        {
            LogManager.LogAlertDebug("Invalid loading state: " + _loadingState, "StageManager.UpdateLoading");
        }
    }

    /// <summary>
    /// Fills one of the seven equal progress slots and moves on. With slots 0 to 2 preset to 1 by
    /// Prepare, finishing LOAD_SCENE_PROGRESS gives 4 / 7, about 0.57.
    /// </summary>
    private void Complete(int slot, LoadSceneState next, string? content = null)
    {
        if (content is not null)
        {
            UpdateProgressContent(content);
        }

        UpdateProgressValue(slot, 1);
        SetLoadingState(next);
    }

    private void InitToLoadScene()
    {
        // UpdateProgressValue recomputes this only when a slot is written, so without the reset
        // the first notification would carry the last change's progress.
        _currProgress = 0;
        UpdateProgressContent("加载场景准备中...");
        // Unloading goes by way of the null scene and always reaches the bundle step, even without
        // bundles, which is why that step handles !UsesBundles itself. Without unloading, a change
        // that uses no bundles goes straight to the scene.
        SetLoadingState(_needToUnloadUnuseAsset ? LOAD_NULL_SCENE : UsesBundles ? START_TO_LOAD_SCENE_ASSET_BUNDLE : START_TO_LOAD_SCENE);
    }

    private void LoadNullScene()
    {
        BuiltIn.LoadScene(CommonFunc.GetStringValue(SceneType.NULL)!);
        Complete(LOAD_NULL_SCENE_PROGRESS, UNLOAD_UNUSED_ASSETS);
    }

    private void UnloadUnusedAssets()
    {
        Complete(UNLOAD_UNUSED_ASSETS_PROGRESS, START_TO_LOAD_SCENE_ASSET_BUNDLE, "卸载无用资源...");
        AppFacade.Instance.SendNotification(NotiConst.MEMORY, null, "ClearMemory");
    }

    private void StartToLoadSceneAssetBundle()
    {
        UpdateProgressContent("初始化场景资源...");
        if (!UsesBundles)
        {
            SetLoadingState(FINISH_TO_LOAD_SCENE_ASSET_BUNDLE);
        }
        else if (ManagerUtil.ResourceManager is { } resources)
        {
            // First, because a bundle that is open already answers inside the request.
            SetLoadingState(WAIT_TO_LOAD_SCENE_ASSET_BUNDLE);
            resources.LoadSceneAssetBundle(_sceneName, OnSceneBundle);
        }
    }

    /// <summary>
    /// The WAIT step for the bundle only logs, so this callback is what leads out of that state.
    /// </summary>
    private void OnSceneBundle(object? obj)
    {
        if (obj is Bundle)
        {
            SetLoadingState(FINISH_TO_LOAD_SCENE_ASSET_BUNDLE);
        }
        else
        {
            LogManager.LogError("'obj' is not 'AssetBundle'.");
        }
    }

    private void StartToLoadScene()
    {
        UpdateProgressContent("开始加载场景...");
        // The list is reused, and loads left from the last change would distort the average in
        // WaitToLoadScene.
        _sceneLoads.Clear();
        if (_sceneName.Length == 0)
        {
            LogManager.LogError("_sceneName is null or empty.");
            return;
        }

        // The result is added even when null: it then counts as progress 0 but as done, so the
        // change goes on without the scene.
        _sceneLoads.Add(Scenes.LoadAsync(_sceneName));
        if (_sceneLoads is [null])
        {
            LogManager.LogError($"There is no scene '{_sceneName}'");
        }

        _loadAdditiveScenes.ForEach(LoadAdditive);
        // Prepare hands this same list to GetAdditiveScene without emptying it, so names left here
        // would be loaded again by the next change.
        _loadAdditiveScenes.Clear();
        SetLoadingState(WAIT_TO_LOAD_SCENE);
    }

    private void LoadAdditive(string name)
    {
        if (Scenes.LoadAsync(name, additive: true) is { } load)
        {
            // Unlike the main scene, an unknown additive scene is left out of the list, so it does
            // not pull the average down.
            _sceneLoads.Add(load);
        }
        else
        {
            LogManager.LogAlertDebug($"Can't found scene '{name}' in Editor Build Settings.", "StageManager:DoLoadScene");
        }
    }

    private void WaitToLoadScene()
    {
        // Average throws on an empty list. Two loads at 0.5 and 1 give 0.75, shown as 75.0%.
        if (_sceneLoads.Count > 0)
        {
            float progress = _sceneLoads.Average(load => load?.Progress ?? 0);
            UpdateProgressValue(LOAD_SCENE_PROGRESS, progress);
            UpdateProgressContent($"加载场景中({progress * 100:F1}%)...");
        }

        if (_sceneLoads.TrueForAll(load => load?.IsDone ?? true))
        {
            SetLoadingState(FINISH_TO_LOAD_SCENE);
        }
    }

    // Here and below the state moves on before foreign code runs: if that fails, the step must not come again.
    private void FinishToLoadScene()
    {
        // Without a preloader the change is over after this step, so preloading, instantiating and
        // creating the master are all passed over.
        Complete(LOAD_SCENE_PROGRESS, _preloader is null ? FINISH_TO_CHANGE_SCENE : START_TO_PRELOAD_RES, "加载场景完成...");
        if (UsesBundles)
        {
            AppFacade.Instance.SendNotification(NotiConst.RESOURCE, _sceneName + ResConst.UPK_EXT, "UnloadAssetBundle");
        }

        Scene.SceneLoaded();
    }

    private void StartToPreloadRes()
    {
        UpdateProgressContent("开始加载资源...");
        if (ManagerUtil.ResourceManager is { } resources)
        {
            SetLoadingState(WAIT_TO_PRELOAD_RES);
            Preloader.Request(resources);
        }
    }

    private void WaitToPreloadRes()
    {
        // A scene that asks for nothing has 0 of 0 and leaves here, before the division below.
        // Otherwise 3 of 8 gives 0.375, shown as 37.5%.
        if (Preloader.Arrived >= Preloader.Count)
        {
            SetLoadingState(FINISH_TO_PRELOAD_RES);
            return;
        }

        float progress = (float)Preloader.Arrived / Preloader.Count;
        UpdateProgressValue(PRELOAD_RES_PROGRESS, progress);
        UpdateProgressContent($"资源加载中({progress * 100:F1}%)...");
    }

    private void StartToInstantiateRes()
    {
        UpdateProgressContent("开始初始化资源...");
        SetLoadingState(WAIT_TO_INSTANTIATE_RES);
        StartRoutine(Preloader.OnInstantiateRes());
    }

    private void WaitToInstantiateRes()
    {
        // Measured against Arrived, the number of results to hand over. Zero results end the step
        // here, ahead of both divisions.
        if (Preloader.Instantiated >= Preloader.Arrived)
        {
            SetLoadingState(FINISH_TO_INSTANTIATE_RES);
            return;
        }

        UpdateProgressValue(INSTANTIATE_RES_PROGRESS, (float)Preloader.Instantiated / Preloader.Arrived);
        // Integer arithmetic, so the multiplication must come first: 2 of 3 gives 200 / 3 = 66,
        // while 2 / 3 would already be 0.
        UpdateProgressContent($"资源初始化中({Preloader.Instantiated * 100 / Preloader.Arrived}%)...");
    }

    private void StartToCreateMaster()
    {
        UpdateProgressContent("加载角色资源开始...");
        SetLoadingState(WAIT_TO_CREATE_MASTER);
        AppFacade.Instance.SendNotification(NotiConst.MASTER, null, "CreateMasterInstance");
    }

    private void WaitToCreateMaster()
    {
        // Polled at each tick; the change stays in this state until the master's node is alive.
        if (ProxyUtil.MasterProxy?.MasterGO.IsAlive() == true)
        {
            SetLoadingState(FINISH_TO_CREATE_MASTER);
        }
    }

    private void FinishToChangeScene()
    {
        Loading.UnloadUnused();
        // The state, CurScene and the flag must be settled before the scene's hook runs, because
        // the hook may call ChangeScene. That call is refused while IsChangingState is true, takes
        // PreScene from CurScene, and sets a state that a later NONE would wipe out.
        SetLoadingState(NONE);
        CurScene = Scene;
        IsChangingState = false;
        Guard.Run(CurScene, CurScene.FinishToChangeScene);
        Quality.Current.ShadowDistance = ShadowDistance;
        // True here means that the hook has begun another change, which still needs the high
        // priority.
        Loading.Priority = IsChangingState ? LoadPriority.High : LoadPriority.Normal;
    }
}
