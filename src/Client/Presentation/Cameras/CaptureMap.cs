using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Sits on a map's top-down camera, which draws nothing and only projects positions onto the minimap.</summary>
public sealed class CaptureMap : Component
{
    protected override void OnStart()
    {
        if (GetComponent<Camera>() is not { } camera)
        {
            LogManager.LogError("_captureCamera is null. transform:" + Name);
        }
        else if (ManagerUtil.CameraManager is { } cameras)
        {
            // Its rectangle is left unset: that is the whole screen, also after the window has changed its size.
            camera.CullingMask = 0;
            camera.Clear = ClearMode.DepthOnly;
            Transform.SetParent(GameManager.CameraParent);
            cameras.AddCamera(CameraConst.CAPTURE_MAP_CAMERA, camera);
        }
        else
        {
            camera.PixelRect = new Rect(0, 0, CameraConst.CAPTURE_MAP_WIDTH, CameraConst.CAPTURE_MAP_HEIGHT);
        }
    }
}
