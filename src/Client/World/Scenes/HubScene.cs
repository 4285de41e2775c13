/*
 * Lists the preloads of a map that is no copy and, once they are in, announces the entry and
 * starts the map at once, with no level script to wait for. Taking over the results and tearing
 * down are left to the base class.
 */
namespace Client.World;

/// <summary>Every map that is no copy: the town, the wilds, a faction's ground. The scripts lift its loading screen.</summary>
public sealed class HubScene : MapScene
{
    public override SceneType SceneType => SceneType.HUB;

    private protected override string MapCameraName => CameraConst.HUB_CAMERA;

    public override void GetPreloadRes(List<ResID> resIDList, SceneData? sceneData)
    {
        resIDList.PreloadPlayerRes();
        resIDList.PreloadMorphCutsceneRes();
        // The follow rig must come before the map's camera, which is hung on it.
        resIDList.PreloadCameraRes(CameraConst.NPC_CAMERA, CameraConst.CAMERA_FOLLOW, MapCameraName);
        resIDList.PreloadEffectRes();
        resIDList.PreloadAtlasRes();
        resIDList.PreloadMeshTreeRes(sceneData?.SceneName ?? "");
    }

    public override void FinishToChangeScene()
    {
        if (!AnnounceEntry())
        {
            return;
        }

        Send(NotiConst.MAP, "CopyStart");
        Send(NotiConst.MEMORY, "StartMemoryTimer");
        Facade.SendNotificationToLua("Story", null, "StoryCheck");
        Facade.SendNotificationToLua(NotiConst.GUIDE, null, "StartGuideDetection");
        TellScriptsTheMap();
        Facade.SendNotification(NotiConst.GAME_MAIN, GameStateSection.GameSceneSection, "ChangeGameState");
    }
}
