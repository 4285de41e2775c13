/*
 * Carries out camera requests that arrive as notifications, choosing the action by the
 * notification's Type. It holds no state: cameras and the follow rig come from CameraManager, and
 * the target from MasterProxy. When the manager or the rig is missing, the request is dropped
 * quietly.
 */
namespace Client.Presentation;

public sealed class CameraCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "ClearCameraInHubScene":
                Clear(CameraConst.HUB_CAMERA, CameraConst.NPC_BACKGROUND_CAMERA, CameraConst.NPC_CAMERA, CameraConst.CAPTURE_MAP_CAMERA);
                break;
            case "ClearCameraInBattleScene":
                Clear(CameraConst.COPY_CAMERA);
                break;
            case "SetCameraTarget":
                SetCameraTarget();
                break;
            // The body must be an array of exactly a Vector3 and a float. A boxed int for the
            // seconds does not match and ends in the error case below.
            case "CameraShake" when notification.Body is object?[] and [Vector3 range, float seconds]:
                ManagerUtil.CameraManager?.CameraFollow?.Shake(range, seconds);
                break;
            case "CameraShake":
                LogManager.LogError("args is null.");
                break;
            default:
                LogManager.LogAlertDebug("Invalid CommandType: " + notification.Type, "CameraCommand.Execute");
                break;
        }
    }

    private static void Clear(params string[] names)
    {
        if (ManagerUtil.CameraManager is { } cameras)
        {
            Array.ForEach(names, cameras.RemoveCamera);
            // Later shakes and target requests then find no rig and do nothing until another is
            // set.
            cameras.CameraFollow = null;
        }
    }

    private static void SetCameraTarget()
    {
        if (ManagerUtil.CameraManager?.CameraFollow is not { } rig || ProxyUtil.MasterProxy is not { } master)
        {
            return;
        }

        if (master.MasterTF is { } target)
        {
            rig.SetTarget(target);
        }
        else
        {
            LogManager.LogError("masterTF is null.");
        }
    }
}
