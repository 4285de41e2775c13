using Engine.Rendering;
using Engine.Ui;

namespace LuaLayer;

/// <summary>
/// Converts between world, screen, interface and minimap. Interface coordinates count from the screen's centre,
/// in units of which 1080 make its height. Where a camera is missing, the answer is zero.
/// </summary>
[Exported]
public static class CameraUtil
{
    private const float RefreshDelay = 0.05f;

    /// <summary>Screen pixels per unit of the interface, as of its first use or the last refresh.</summary>
    internal static float MainHeigthScale
    {
        get
        {
            var cache = Services.Get<ScaleCache>();
            return MathF.Abs(cache.Scale) <= 0.001f ? cache.Measure() : cache.Scale;
        }
    }

    /// <summary>What carries the map's camera.</summary>
    public static CameraFollow? FollowRig => ManagerUtil.CameraManager?.CameraFollow;

    private static Camera? CaptureMapCamera => ManagerUtil.CameraManager?.CaptureMapCamera;

    /// <summary>A moment later, since a new resolution is in force only from the next frame on.</summary>
    public static void RefreshMainHeigthScale() => TimerUtil.Once(RefreshDelay, static (_, _) =>
    {
        Services.Get<ScaleCache>().Measure();
        LogManager.LogDebug($"Screen.width:{Screen.Width} Screen.height:{Screen.Height}", "RefreshMainHeigthScale");
        AppFacade.Instance.SendNotification("SetResolution");
    });

    /// <summary>The depth is dropped, so a point behind the camera lands mirrored on the screen.</summary>
    public static Vector3 GetPositionInMainCamera(Vector3 worldPos) => new(Project(ManagerUtil.CameraManager?.MainCamera, worldPos), 0);

    public static Vector3 GetPositionInMainCamera(float x, float y, float z) => GetPositionInMainCamera(new Vector3(x, y, z));

    public static Vector2 GetPositionInCaptureMap(float x, float y, float z) => Project(CaptureMapCamera, new Vector3(x, y, z));

    public static Vector2 GetMasterPositionInCaptureMap() =>
        ProxyUtil.MasterProxy?.MasterTF is { } master ? Project(CaptureMapCamera, master.Position) : Vector2.Zero;

    public static float GetMasterPosXInCaptureMap() => GetMasterPositionInCaptureMap().X;

    public static float GetMasterPosYInCaptureMap() => GetMasterPositionInCaptureMap().Y;

    public static Vector2 GetPositionInCaptureMapByObjID(int entityObjID) =>
        EntityUtil.GetEntity(entityObjID) is { } entity ? Project(CaptureMapCamera, entity.Transform.Position) : Vector2.Zero;

    /// <summary>Takes screen pixels, not what <see cref="GetPositionInCaptureMap"/> gives.</summary>
    public static Vector3 GetWorldPositionFromCaptureMap(float x, float y) =>
        CaptureMapCamera?.ScreenToWorld(new Vector3(x, y, 0)) ?? Vector3.Zero;

    /// <summary>In [-360, 0).</summary>
    public static float GetCaptureMapCameraRotateAngleY() => CaptureMapCamera?.Transform.EulerAngles.Y - 360 ?? 0;

    /// <summary>The point of the rectangle under that screen point, as the interface camera sees it.</summary>
    public static Vector2 ScreenPointToLocalPointInRectangle(UiRect rect, float posX, float posY) =>
        ManagerUtil.PanelManager?.GuiCamera is { } camera && rect.ScreenToLocal(new Vector2(posX, posY), camera, out var local)
            ? local
            : Vector2.Zero;

    private static Vector2 Project(Camera? camera, Vector3 point) =>
        camera is null ? Vector2.Zero : (camera.WorldToScreen(point).AsVector2() - Screen.Size / 2) / MainHeigthScale;

    private sealed class ScaleCache
    {
        public float Scale { get; private set; }

        public float Measure() => Scale = Screen.Height / CameraConst.MAIN_HEIGHT;
    }
}
