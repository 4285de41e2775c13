/*
 * Keeps a registry of cameras by name, and on top of it cached properties for the main, cutscene
 * and minimap cameras and for components of the main camera. Each cached property returns its
 * object while that lives, and otherwise looks it up again. A lookup succeeds only after AddCamera
 * has registered the name, as OnStart does for the cutscene camera and CaptureMap for its own.
 * CameraCommand removes names when a scene's cameras are cleared.
 */
using Engine.Rendering;

namespace LuaLayer;

/// <summary>The cameras that the game addresses by name. Caches refill by themselves once their scene is gone.</summary>
public sealed class CameraManager : Manager
{
    private readonly Dictionary<string, Camera> _cameras = [];

    public Camera? MainCamera
    {
        get
        {
            // The map decides between the copy and hub camera only when nothing living is cached.
            // A cached camera stays the answer while it lives, even if IsCopy has changed since.
            field = field.Alive() ?? (ProxyUtil.MapProxy is { } map ? GetCamera(map.IsCopy ? CameraConst.COPY_CAMERA : CameraConst.HUB_CAMERA) : null);
            if (field is null)
            {
                LogManager.LogAlertDebug("_mainCamera is null.");
            }

            return field;
        }
    }

    /// <summary>
    /// A destroyed rig reads as null, so callers need only a null check.
    /// </summary>
    [Transient]
    public CameraFollow? CameraFollow { get => field.Alive(); set; }

    public Transform? MainCameraTF => MainCamera?.Transform;

    public BlurEffect? MainCameraBlurEffect => OnMainCamera(ref field, "_mainCameraBlurEffect is null.");

    public DepthTexture? CameraDepthMode => OnMainCamera(ref field, "_cameraDepthMode is null.");

    public GlowEffect? GlowEffect => OnMainCamera(ref field, "_glowEffect is null.");

    public PostVolume? ScreenEffectVolume => OnMainCamera(ref field, "_screenEffectVolume is null.");

    public PostLayer? ScreenEffectLayer => OnMainCamera(ref field, "_screenEffectLayer is null.");

    public Camera? CutsceneCamera =>
        field = field.Alive() ?? Require.Found(GetCamera(CameraConst.CUTSCENE_CAMERA), "'_cutsceneCamera' is null.");

    public Camera? CaptureMapCamera =>
        field = field.Alive() ?? Require.Found(GetCamera(CameraConst.CAPTURE_MAP_CAMERA), "'_capturemapCamera' is null.");

    public Transform? CaptureMapCameraTransform => Require.Found(CaptureMapCamera?.Transform, "'_capturemapCameraTransform' is null.");

    /// <summary>A name whose camera still lives keeps it.</summary>
    public void AddCamera(string name, Camera camera)
    {
        // Tests for a living camera, not for the key, so an entry whose camera has been destroyed
        // is overwritten.
        if (CameraIsExisted(name))
        {
            LogManager.LogAlertDebug($"Camera ({name}) is already existed.", "AddCamera");
        }
        else
        {
            _cameras[name] = camera;
        }
    }

    public void RemoveCamera(string name)
    {
        // A destroyed camera counts as missing here: it is reported, and its entry stays until
        // AddCamera replaces it.
        if (Find(name, "RemoveCamera") is not null)
        {
            _cameras.Remove(name);
        }
    }

    public Camera? GetCamera(string name) => Find(name, "");

    /// <summary>
    /// Asks without the alert that GetCamera writes for a missing camera.
    /// </summary>
    public bool CameraIsExisted(string name) => _cameras.GetValueOrDefault(name).IsAlive();

    protected override void OnStart()
    {
        if (!GameToolUtil.GameToolMode)
        {
            InitCutsceneCamera();
        }
    }

    /// <summary>
    /// The reference is to the calling property's own backing field, so each component is cached
    /// separately. MainCamera is consulted only when the cached component is gone.
    /// </summary>
    private T? OnMainCamera<T>(ref T? cache, string error) where T : Component =>
        cache = cache.Alive() ?? Require.Found(MainCamera?.GetComponent<T>(), error);

    private Camera? Find(string name, string tag)
    {
        var camera = _cameras.GetValueOrDefault(name).Alive();
        if (camera is null)
        {
            LogManager.LogAlertDebug($"Camera ({name}) is not existed.).", tag);
        }

        return camera;
    }

    private void InitCutsceneCamera()
    {
        if (Node.Find(CameraConst.CUTSCENE_CAMERA) is not { } rig)
        {
            LogManager.LogError("[CameraManager.InitCutsceneCamera] Can not find CutsceneCamera");
        }
        else if (rig.FindChild(CameraConst.RENDER_CAMERA) is not { } holder)
        {
            LogManager.LogError("[CameraManager.InitCutsceneCamera] Can not find Render Camera");
        }
        else if (Require.Found(holder.GetComponent<Camera>(), "[CameraManager.InitCutsceneCamera] renderCamera is null.") is { } camera)
        {
            // From here on the CutsceneCamera property can find it.
            AddCamera(CameraConst.CUTSCENE_CAMERA, camera);
        }
    }
}
