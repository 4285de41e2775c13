using Engine.Platform;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Holds the quality level, and makes frame rate, renderer, registered components and render size follow it.</summary>
[Exported]
public sealed partial class QualityManager : Manager
{
    public const int LOW_FRAME_RATE = 25;
    public const int MEDIUM_FRAME_RATE = 30;

    private readonly QualityControllers<ModelNormalController> _modelNormals = new("modelNormalController");
    private readonly QualityControllers<SceneNormalController> _sceneNormals = new();
    private readonly QualityControllers<WaterQualityController> _water = new();
    private readonly QualityControllers<SceneEffectController> _sceneEffects = new();
    private readonly QualityControllers<ModelEffectController> _modelEffects = new();
    private string? _sysinfo;

    /// <summary>A <see cref="GameQuality"/> as its number.</summary>
    public int Quality { get; private set; }

    /// <summary>The local player's rain.</summary>
    [Transient]
    public IQualityController? RainController { get; set; }

    public OpenGLType OpenGLType { get; private set; }

    /// <summary>The best level that the benchmark trusts this device with.</summary>
    [Transient]
    public int DeviceQuality
    {
        get;
        set
        {
            field = value;
            Preferences.SetInt(SettingConst.DEVICE_QUALITY, value);
            AppFacade.Instance.SendNotificationToLua(NotiConst.SETTING, value, "SetDeviceQuality");
        }
    } = (int)GameQuality.HIGH;

    private IQualityRegistry[] Registries => [_modelNormals, _sceneNormals, _water, _sceneEffects, _modelEffects];

    /// <summary>Takes effect at once, except for the render size. The caller stores the preference.</summary>
    public void SetGameQuality(int gameQuality)
    {
        if (gameQuality == Quality)
        {
            LogManager.LogAlertDebug("_gameQuality == gameQuality. gameQuality:" + gameQuality);
            return;
        }

        Quality = gameQuality;
        SetRenderer();
        SetMasterShadow();
        SetFrameRate(gameQuality);
        Array.ForEach(Registries, registry => registry.Switch(gameQuality));
        RainController.Alive()?.SetGameQuality(gameQuality);
        SetCameraEffects();
    }

    public void SetFrameRate(int gameQuality)
    {
        if (IsLevel(gameQuality))
        {
            Time.TargetFrameRate = gameQuality == (int)GameQuality.LOW ? LOW_FRAME_RATE : MEDIUM_FRAME_RATE;
        }
        else
        {
            LogManager.LogError("SetFrameRate failed. invalid gameQuality:" + gameQuality);
        }
    }

    public string GetSystemInfo()
    {
        if (_sysinfo is null)
        {
            OpenGLType = DeviceReport.OpenGLTypeOf(Device.Current);
            _sysinfo = DeviceReport.Describe(Device.Current);
        }

        LogManager.LogDebug(_sysinfo);
        return _sysinfo;
    }

    public void AddModelNormalController(ModelNormalController controller) => _modelNormals.Add(controller);

    public void AddSceneNormalController(SceneNormalController controller) => _sceneNormals.Add(controller);

    public void AddWaterQualityController(WaterQualityController controller) => _water.Add(controller);

    public void AddSceneEffectController(SceneEffectController controller) => _sceneEffects.Add(controller);

    public void AddModelEffectController(ModelEffectController controller) => _modelEffects.Add(controller);

    public void RemoveModelEffectController(ModelEffectController controller) => _modelEffects.Remove(controller);

    /// <summary>For the end of a map; the next one registers its own.</summary>
    public void ClearQualityControllers()
    {
        Array.ForEach(Registries, registry => registry.Clear());
        RainController = null;
    }

    protected override void OnCreate()
    {
        _deviceOrgHeight = Screen.Height;
        LogManager.LogDebug("_deviceOrgHeight:" + _deviceOrgHeight);
        GetSystemInfo();
        Quality = Preferences.GetInt(SettingConst.GAME_QUALITY);
        SetRenderer();
        if (Quality != (int)GameQuality.NONE)
        {
            SetFrameRate(Quality);
        }

        Screen.WindowResized += FollowWindow;
    }

    // Once more, because the last manager of the start-up has put its own rate in place of the stored level's.
    protected override void OnStart()
    {
        if (IsLevel(Quality))
        {
            SetFrameRate(Quality);
        }
    }

    protected override void OnDestroy() => Screen.WindowResized -= FollowWindow;

    private static bool IsLevel(int gameQuality) => (GameQuality)gameQuality is >= GameQuality.LOW and <= GameQuality.HIGH;

    private void SetMasterShadow()
    {
        if (ProxyUtil.MasterProxy?.Player is { } master)
        {
            master.SetDetailShadow(Quality != (int)GameQuality.LOW);
        }
        else
        {
            LogManager.LogAlertDebug("SetMasterShadow failed. master is null.");
        }
    }

    private void SetCameraEffects()
    {
        if (ManagerUtil.MySceneManager?.CurScene is not (HubScene or BattleScene) || ManagerUtil.CameraManager is not { } cameras
            || ProxyUtil.MapProxy is not { } map || MetaDataManager.Instance.GetMapResMetaData(map.CopyMetaID) is not { } row)
        {
            return;
        }

        bool allowed = Quality != (int)GameQuality.LOW;
        cameras.CameraDepthMode?.Enabled = allowed && row.cameraDepthMode == 1;
        if (row.glowEffect is { Count: 4 })
        {
            cameras.GlowEffect?.Enabled = allowed;
        }
    }

    private void SetRenderer()
    {
        var switches = Engine.Rendering.Quality.Current;
        switches.Apply((GameQuality)Quality switch
        {
            GameQuality.LOW => QualityPreset.Low,
            GameQuality.MEDIUM => QualityPreset.Medium,
            _ => QualityPreset.High,
        });

        // Lanterns and effects live by their glow, and willows and railings by smooth edges: only the lowest level gives these up.
        switches.Bloom = switches.Antialiasing = Quality != (int)GameQuality.LOW;
        if (Quality == (int)GameQuality.MEDIUM)
        {
            // With the preset's map the shadows on a hero who fills the stage show their steps.
            switches.ShadowMapSize = 1536;
        }
    }
}
