using Engine.Platform;

namespace Client.Platform;

/// <summary>Knows whether the screen has a notch that the interface must keep clear of.</summary>
public sealed class ScreenAdaptationManager : Manager
{
    public const string ONE_PLUS_6 = "ONEPLUS A6000";

    public bool HasNotch { get; private set; }

    /// <summary>As last seen while a notch was known.</summary>
    public ScreenOrientation ScreenOrientationKind { get; private set; }

    /// <summary>The Android side reports a notch.</summary>
    [CallableFromOutside]
    public void ScreenAdaptation(string size)
    {
        LogManager.LogDebug($"ScreenAdaptation:{Device.Current.Orientation}size:{size}");
        HasNotch = true;
        ScreenOrientationKind = Device.Current.Orientation;
    }

    [CallableFromOutside]
    public void AndroidLog(string value) => LogManager.Log("<color=green>[ScreenAdaptation]</color> " + value);

    [CallableFromOutside]
    public void AndroidLogDebug(string value) => LogManager.LogDebug("<color=green>[ScreenAdaptation]</color> " + value);

    [CallableFromOutside]
    public void AndroidLogError(string value) => LogManager.LogError("[ScreenAdaptation] " + value);

    protected override void OnCreate()
    {
        base.OnCreate();
        HasNotch = Device.Current.Model.Contains(ONE_PLUS_6, StringComparison.Ordinal);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (HasNotch)
        {
            ScreenOrientationKind = Device.Current.Orientation;
        }
    }
}
