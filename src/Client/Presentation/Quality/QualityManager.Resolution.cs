/*
 * Turns a quality level, or a new window size, into a render size with the same aspect ratio.
 * SetResolution and FollowWindow both work out a target height from _deviceOrgHeight and schedule
 * Step, which applies the size a moment later. They share one timer, so a newer request replaces a
 * pending one.
 */
namespace Client.Presentation;

// The size at which the world is drawn. The interface is always drawn at the window's own size, so text stays sharp.
public sealed partial class QualityManager
{
    public const float HIGH_STANDARD_HEIGHT = 1080;
    public const float MEDIUM_STANDARD_HEIGHT = 720;
    public const float LOW_STANDARD_HEIGHT = 540;

    private const float StepDelay = 0.1f;

    /// <summary>
    /// The full height that targets are derived from, not the reduced one in use. OnCreate sets it,
    /// so InitResolution must come later; while it is 0, SetResolution changes nothing.
    /// </summary>
    private float _deviceOrgHeight;
    private int _stepTimer = TimerManager.NoTimer;

    /// <summary>Once, at start-up, for the stored level.</summary>
    public void InitResolution()
    {
        LogManager.LogDebug($"orgWidth:{Screen.Width} orgHeight:{Screen.Height}");
        if (IsLevel(Quality))
        {
            SetResolution(Quality);
        }
        else if (Screen.Height > HIGH_STANDARD_HEIGHT)
        {
            // With no valid level stored, only a screen above 1080 is reduced, at once and without
            // the wait indicator.
            Screen.SetResolution((int)Scaled(Screen.Size, HIGH_STANDARD_HEIGHT).X, (int)HIGH_STANDARD_HEIGHT);
        }
    }

    public void SetResolution(int gameQuality)
    {
        if (!IsLevel(gameQuality))
        {
            LogManager.LogError("SetResolution failed. invalid gameQuality:" + gameQuality);
        }
        else if (_deviceOrgHeight > LOW_STANDARD_HEIGHT)
        {
            // Screens of 540 or less never get here, as every level would keep their height.
            ShowWait(low: gameQuality == (int)GameQuality.LOW);
            ScheduleStep(Scaled(Screen.Size, TargetHeight(gameQuality)));
        }
    }

    /// <summary>
    /// For example, 2560 x 1440 scaled to 1080 is divided by 1.333 and gives 1920 x 1080.
    /// </summary>
    private static Vector2 Scaled(Vector2 size, float height) => size / (size.Y / height);

    private static void ShowWait(bool low)
    {
        if (!low || ManagerUtil.LuaManager is { Inited: true })
        {
            AppFacade.Instance.SendNotificationToLua("Wait", true, "StartWait");
            // Both durations outlast StepDelay, so the indicator still shows when the size
            // changes.
            TimerUtil.Once(low ? 0.5f : 0.4f, static (_, _) => AppFacade.Instance.SendNotificationToLua("Wait", true, "StopWait"));
        }
    }

    private static void Step(object? param, float passedTime)
    {
        if (param is not Vector2 size)
        {
            LogManager.LogError("args is null.");
            return;
        }

        Screen.SetResolution((int)size.X, (int)size.Y);
        CameraUtil.RefreshMainHeigthScale();
        LogManager.LogDebug($"SetMediumResolution. curWidth:{size.X.ToText()}; curHeight:{size.Y.ToText()}.");
        LogManager.LogDebug($"SetMediumResolution.  Screen.width:{Screen.Width}; Screen.height:{Screen.Height}.");
    }

    /// <summary>
    /// The first matching arm wins. A height of 1440 gives 720 for LOW and 1080 otherwise; 900
    /// gives 540 for LOW and 720 for MEDIUM or HIGH, but stays 900 while no level is chosen.
    /// </summary>
    private float TargetHeight(int gameQuality) => (_deviceOrgHeight, (GameQuality)gameQuality) switch
    {
        ( <= LOW_STANDARD_HEIGHT, _) => _deviceOrgHeight,
        ( >= HIGH_STANDARD_HEIGHT, GameQuality.LOW) => MEDIUM_STANDARD_HEIGHT,
        ( >= HIGH_STANDARD_HEIGHT, _) => HIGH_STANDARD_HEIGHT,
        (_, GameQuality.LOW) => LOW_STANDARD_HEIGHT,
        (_, GameQuality.MEDIUM or GameQuality.HIGH) => MEDIUM_STANDARD_HEIGHT,
        _ => _deviceOrgHeight,
    };

    // A resized window is a new screen. The step waits until the dragging has stopped, and shows no wait indicator.
    private void FollowWindow()
    {
        // A zero width or height is ignored, which keeps the last usable height and spares Scaled
        // a division by zero.
        if (Screen.WindowSize is ( > 0 and var width, > 0 and var height))
        {
            _deviceOrgHeight = height;
            ScheduleStep(Scaled(new Vector2(width, height), TargetHeight(Quality)));
        }
    }

    private void ScheduleStep(Vector2 size)
    {
        TimerUtil.Remove(ref _stepTimer);
        _stepTimer = TimerUtil.Once(StepDelay, Step, size);
    }
}
