/*
 * Sorts the device into classes by pixel count and memory, and notes one graphics chip by its
 * name. OnCreate sets the chip and the report text, while the tag methods work out their answer at
 * each call.
 */
using Engine.Platform;

namespace LuaLayer;

/// <summary>Classes the device by its screen, memory and graphics chip. Start-up does not register it: <see cref="PerformanceTest"/> measures instead.</summary>
public sealed class QualityManager_old : Manager
{
    public const string NAME = "QualityManager_Old";
    public const string KEY_USER_OPTION = "USER_QUALITY_OPTION";

    public GraphicsDevice graphicsDevice;
    public MemorySizeTag memorySizeSimulate;
    public string? sysinfoStr;

    public enum GraphicsDevice
    {
        NO_CARE,
        Adreno_225,
    }

    /// <summary>Each is the least number of pixels of its class.</summary>
    public enum ScreenSizeTag
    {
        LOW = 0,
        MEDIUM = 800_000,
        LARGE = 2_000_000,
    }

    public enum MemorySizeTag
    {
        AUTOMATIC,
        LOW,
        MEDIUM,
        LARGE,
    }

    public static bool SupportsShadows => Device.Current.Graphics.HasShadows;

    /// <summary>
    /// The values come in ascending order, so Last picks the highest threshold reached: 1280 x 720
    /// is 921,600 pixels and gives MEDIUM. LOW at 0 makes sure that something matches.
    /// </summary>
    public static ScreenSizeTag GetScreenSizeTag() => Enum.GetValues<ScreenSizeTag>().Last(tag => Screen.Width * Screen.Height >= (int)tag);

    /// <summary>
    /// A simulated tag overrides the measurement. Both bounds are exclusive, so 500 and 1500 are
    /// MEDIUM.
    /// </summary>
    public MemorySizeTag GetMemorySizeTag() => memorySizeSimulate != MemorySizeTag.AUTOMATIC ? memorySizeSimulate : Device.Current.MemoryMegabytes switch
    {
        > 1500 => MemorySizeTag.LARGE,
        < 500 => MemorySizeTag.LOW,
        _ => MemorySizeTag.MEDIUM,
    };

    protected override void OnCreate()
    {
        string chip = Device.Current.Graphics.Name;
        if (chip.Contains("adreno", StringComparison.OrdinalIgnoreCase) && chip.Contains("225"))
        {
            graphicsDevice = GraphicsDevice.Adreno_225;
        }

        sysinfoStr = DeviceReport.Describe(Device.Current);
        LogManager.LogDebug(sysinfoStr);
    }
}
