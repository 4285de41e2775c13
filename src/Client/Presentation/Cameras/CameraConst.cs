/*
 * Holds the names and sizes that the camera code shares. CameraManager registers cameras under
 * these names, and CameraCommand removes them by the same ones.
 */
namespace Client.Presentation;

public static class CameraConst
{
    public const string HUB_CAMERA = "HubCamera";
    public const string COPY_CAMERA = "CopyCamera";
    public const string NPC_CAMERA = "NpcCamera";
    public const string NPC_BACKGROUND_CAMERA = "NpcBackgroundCamera";
    /// <summary>
    /// Used both as the node's name in the scene and as the key in CameraManager.
    /// </summary>
    public const string CUTSCENE_CAMERA = "CutsceneCamera";
    public const string CAPTURE_MAP_CAMERA = "CaptureMapCamera";

    /// <summary>The child of the cutscene camera's node that holds the camera.</summary>
    public const string RENDER_CAMERA = "Render Camera";

    public const string CAMERA_FOLLOW = "CameraFollow";
    public const string CAMERA_HELPER = "CameraHelper";
    public const string BATTLE_SCENE_BASE = "BattleSceneBase";

    // The interface's reference size.
    public const float MAIN_WIDTH = 1920;
    /// <summary>
    /// CameraUtil divides the screen's height by this: 2160 pixels give a scale of 2.
    /// </summary>
    public const float MAIN_HEIGHT = 1080;
    public const float MAIN_WIDTH_HALF = MAIN_WIDTH / 2;
    public const float MAIN_HEIGHT_HALF = MAIN_HEIGHT / 2;

    public const float CAPTURE_MAP_WIDTH = 1800;
    public const float CAPTURE_MAP_HEIGHT = 1080;
}
