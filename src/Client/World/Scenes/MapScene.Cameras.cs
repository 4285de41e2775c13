/*
 * Turns the loaded camera templates into nodes and registers their cameras with the camera
 * manager. InstantiateCamera picks the way by name: the follow rig goes under the common camera
 * parent, the map's camera under the rig, and the talk pair beside the rig. The rig must therefore
 * be set up before the map's camera. Picture effects come last, from the map's row and the quality
 * level.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.World;

// The follow rig, the map's camera on it, and the pair that shows a talk.
public abstract partial class MapScene
{
    private static void SetNPCCamera(Template template)
    {
        var pair = template.InstantiateUnder(GameManager.CameraParent, CameraConst.NPC_CAMERA);
        // The talk camera is registered only if its background was found, so a broken pair never
        // leaves the talk camera registered alone.
        if (Register("Background", CameraConst.NPC_BACKGROUND_CAMERA, "npcBackgroundCamera is null."))
        {
            Register("NPC", CameraConst.NPC_CAMERA, "npcCamera is null.");
        }

        bool Register(string child, string name, string error)
        {
            if (pair.FindChild(child)?.GetComponent<Camera>() is not { } camera)
            {
                LogManager.LogError(error);
                return false;
            }

            // Both cameras of the pair start disabled, so that a talk's view does not cover the
            // map.
            camera.Enabled = false;
            ManagerUtil.CameraManager?.AddCamera(name, camera);
            return true;
        }
    }

    /// <summary>The row's glow is "intensity;iterations;spread;RRGGBBAA".</summary>
    private static void SetPictureEffects(CameraManager cameras, string cameraName)
    {
        if (ManagerUtil.QualityManager is not { } quality || ProxyUtil.MapProxy is not { } map
            || MetaDataManager.Instance.GetMapResMetaData(map.CopyMetaID) is not { } row)
        {
            return;
        }

        bool isAffordable = quality.Quality != (int)GameQuality.LOW;
        // Only a row with exactly four fields touches the glow. "2", "3", "0.5" and a colour give
        // intensity 2, 3 iterations and spread 0.5; a number that cannot be read counts as 0. At
        // the lowest quality the values are still set, but the effect is off.
        if (row.glowEffect is [var intensity, var iterations, var spread, var tint])
        {
            if (cameras.GlowEffect is not { } glow)
            {
                LogManager.LogError("glowEffect is null. cameraGO:" + cameraName);
                // Leaves the depth mode untouched as well.
                return;
            }

            (glow.Intensity, glow.BlurIterations) = (Fields.Int(intensity) ?? 0, Fields.Int(iterations) ?? 0);
            (glow.BlurSpread, glow.Tint, glow.Enabled) = (Fields.Float(spread) ?? 0, ColorUtil.HexToColor(tint), isAffordable);
        }

        // On only if the row says 1 and the quality is above the lowest; a camera without this
        // effect is passed over.
        cameras.CameraDepthMode?.Enabled = row.cameraDepthMode == 1 && isAffordable;
    }

    private void InstantiateCamera(string cameraName, Template? template)
    {
        // The map's camera name differs between hub and battle, so it is compared apart from the
        // two constants. A battle's camera that arrives in a hub is refused here.
        if (cameraName is not (CameraConst.CAMERA_FOLLOW or CameraConst.NPC_CAMERA) && cameraName != MapCameraName)
        {
            LogManager.LogError("Invalid camera " + cameraName);
        }
        else if (template is null)
        {
            LogManager.LogError("obj is null.");
        }
        else if (cameraName == CameraConst.CAMERA_FOLLOW)
        {
            SetCameraFollow(template);
        }
        else if (cameraName == CameraConst.NPC_CAMERA)
        {
            SetNPCCamera(template);
        }
        else
        {
            SetMapCamera(template);
        }
    }

    private void SetCameraFollow(Template template)
    {
        var rig = template.InstantiateUnder(GameManager.CameraParent, CameraConst.CAMERA_FOLLOW);
        if (rig.GetComponent<CameraFollow>() is not { } follow)
        {
            LogManager.LogError(SceneType == SceneType.HUB ? "cameraFollow is null." : "cameraFollow is null. cameraFollowGO:" + rig.Name);
        }
        else if (ManagerUtil.CameraManager is { } cameras)
        {
            cameras.CameraFollow = follow;
            // Input is added only once the rig is in place, and Dispose removes it again.
            Facade.AddManager<InputManager>(ManagerName.INPUT);
        }
    }

    // The rig is there by now: it was asked for first, and one bundle answers in order.
    private void SetMapCamera(Template template)
    {
        // Without the rig there is no parent to hang the camera on, and the map's camera is not
        // created.
        if (ManagerUtil.CameraManager is not { } cameras || cameras.CameraFollow.Alive() is not { } follow)
        {
            return;
        }

        var eye = template.InstantiateUnder(follow.Transform, MapCameraName);
        // Clears the local pose, so the camera sits exactly on the rig and moves with it.
        eye.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
        if (eye.GetComponent<Camera>() is not { } camera)
        {
            LogManager.LogError("camera is null. cameraGO:" + eye.Name);
            return;
        }

        // A copy is not shown before its start, which may be a cutscene's end.
        camera.Enabled = SceneType == SceneType.HUB;
        follow.MainCamera = camera;
        cameras.AddCamera(MapCameraName, camera);
        SetPictureEffects(cameras, eye.Name);
    }
}
