using Engine.Platform;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Holds the quality level, and makes frame rate, renderer, registered components and render size follow it.</summary>
[Exported]
public sealed partial class QualityManager : Manager
{
    public const int LOW_FRAME_RATE = 25;
    public const int MEDIUM_FRAME_RATE = 30;

    private readonly QualityControllers<WaterQualityController> _water = new();
    private string? _sysinfo;

    /// <summary>A <see cref="GameQuality"/> as its number.</summary>
    public int Quality { get; private set; }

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
        SetFrameRate(gameQuality);
        _water.Switch(gameQuality);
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

    public void AddWaterQualityController(WaterQualityController controller) => _water.Add(controller);

    /// <summary>For the end of a map; the next one registers its own.</summary>
    public void ClearQualityControllers() => _water.Clear();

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
