/*
 * Prepares a battle map and decides how it starts. GetPreloadRes lists what the copy needs,
 * InstantiateRes keeps the level script's template and hands arena AI to its command, and
 * FinishToChangeScene then either instantiates that template or starts the copy itself. All other
 * results go to the base class. The template field carries the decision from one station to the
 * next, so the loads must have been delivered before the finish.
 */
using Engine.Content;

namespace Client.World;

/// <summary>A copy. One that has a level script is started by that, and stays behind the loading screen until then.</summary>
public sealed class BattleScene : MapScene
{
    private const string ClimbTowerRoot = "SceneRoot yingxiongshilian_001";

    private Template? _gamePlayPrefab;
    private UVAnimationController? _uvAnimationController;

    public override SceneType SceneType => SceneType.BATTLE;

    private protected override string MapCameraName => CameraConst.COPY_CAMERA;

    /// <summary>What scrolls the clouds between two floors of the climb tower.</summary>
    public UVAnimationController? GetUVAnimationController() => _uvAnimationController.Alive();

    public override void GetPreloadRes(List<ResID> resIDList, SceneData? sceneData)
    {
        if (ProxyUtil.MapProxy is { } map)
        {
            PreloadPlayerRes(resIDList, map);
        }

        resIDList.PreloadMorphAndMorphCutsceneRes();
        PreloadLevelGamePlayRes(resIDList, sceneData?.CopyMetaID ?? 0);
        resIDList.PreloadCameraRes(CameraConst.CAMERA_FOLLOW, MapCameraName, CameraConst.NPC_CAMERA);
        resIDList.PreloadEffectRes();
        resIDList.PreloadAtlasRes();
        resIDList.PreloadMeshTreeRes(sceneData?.SceneName ?? "");
        // Asked for only when the AI proxy exists and says that it lacks the template; without a
        // proxy the comparison with false fails and nothing is added.
        if (MapUtil.IsArenaCopy() && ProxyUtil.AIProxy?.GetFsmTemplate(AIConst.ARENA_AI, out _) == false)
        {
            resIDList.Add(new ResID(ResConst.FSM_TEMPLATE_CATEGORY, AIConst.ENTITY_AI, AIConst.ARENA_AI, ResConst.ASSET_PATTERN));
        }
    }

    public override void SceneLoaded()
    {
        // Stays null in a scene without this root, and the getter then returns null.
        _uvAnimationController = Node.Find(ClimbTowerRoot)?.GetComponent<UVAnimationController>();
        base.SceneLoaded();
    }

    public override void InstantiateRes(Res res)
    {
        switch (res.ResID.Category)
        {
            case ResConst.LEVEL_GAMEPLAY_CATEGORY:
                // A failed load leaves this null, and the copy then starts without a level script.
                _gamePlayPrefab = res.Obj as Template;
                break;
            case ResConst.FSM_TEMPLATE_CATEGORY:
                HandOver(res.Obj, NotiConst.AI, "AddFsmTemplate", res.ResID.Name, "obj is null. atlasName:");
                break;
            default:
                base.InstantiateRes(res);
                break;
        }
    }

    public override void FinishToChangeScene()
    {
        // Without the game's main proxy the entry ends here: no start, no map for the scripts and
        // no change of game state.
        if (!AnnounceEntry())
        {
            return;
        }

        if (_gamePlayPrefab.Alive() is { } levelScript)
        {
            InstantiateLevelGamePlay(levelScript);
        }
        else
        {
            StartCopy();
        }

        TellScriptsTheMap();
        Send(NotiConst.MEMORY, "StartMemoryTimer");
        Facade.SendNotification(NotiConst.GAME_MAIN, GameStateSection.CopySection, "ChangeGameState");
    }

    private static void PreloadPlayerRes(List<ResID> wanted, MapProxy map)
    {
        // Copies for several players and the arena need the bodies of all classes. Any other
        // single copy needs the player's own, and the call with onlyJob also drops the others that
        // are held.
        if (!map.IsSingleCopy || map.CopyKind == CopyType.ARENA)
        {
            wanted.PreloadPlayerRes();
        }
        else if (ProxyUtil.MasterProxy?.BasicInfo is { } player)
        {
            wanted.PreloadPlayerRes(onlyJob: player.Job);
        }
    }

    private static void PreloadLevelGamePlayRes(List<ResID> wanted, int copyMetaID)
    {
        // A row with an empty name is reported, while a missing row matches neither case and
        // passes without a message here.
        switch (MetaDataManager.Instance.GetCopyMetaData(copyMetaID))
        {
            case { levelGameplay: { Length: > 0 } name }:
                wanted.AddTemplate(ResConst.LEVEL_GAMEPLAY_CATEGORY, "", name);
                break;
            case not null:
                LogManager.LogAlertDebug("'levelGameplay' is null or empyt. CopyMetaID " + copyMetaID, "BattleScene.PreloadLevelGamePlayRes");
                break;
        }
    }

    /// <summary>
    /// The way without a level script. SetMapCamera leaves a battle's camera disabled, so it has to
    /// be enabled here or the map would stay unseen.
    /// </summary>
    private static void StartCopy()
    {
        PopLoadingPanel();
        EnableMainCamera();
        Send(NotiConst.MAP, "CopyStart");
        Facade.SendNotificationToLua(NotiConst.GUIDE, null, "StartGuideDetection");
        if (GameToolUtil.GameToolMode)
        {
            Send(NotiConst.GAME_TOOL, NotiConst.CREATE_MONSTER_IN_GAME_TOOL);
        }
    }

    private static void EnableMainCamera()
    {
        if (ManagerUtil.CameraManager?.MainCamera is { } camera)
        {
            camera.Enabled = true;
        }
        else
        {
            LogManager.LogError("mainCamera is null.");
        }
    }

    private void InstantiateLevelGamePlay(Template levelScript)
    {
        // The field lets go of the template once it is used; the instance lives on under its
        // parent. Lifting the loading screen and sending "CopyStart" are not done on this way.
        _gamePlayPrefab = null;
        levelScript.InstantiateUnder(GameManager.MISCParent);
        Send(NotiConst.SOUND, "PlayBGM");
    }
}
