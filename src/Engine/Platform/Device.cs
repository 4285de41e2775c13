using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>The numbers are what scripts and game code compare with.</summary>
public enum PlatformKind
{
    MacEditor = 0,
    Ios = 8,
    Android = 11,
    Desktop = 100,
}

public enum Reachability
{
    None,
    Carrier,
    Local,
}

public enum ScreenOrientation
{
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
}

/// <summary>Facts about the machine. The window's host fills in <see cref="Graphics"/>; a test may set any.</summary>
public sealed class Device
{
    private const string IdPreference = "DeviceId";
    private const string PowerSupplies = "/sys/class/power_supply";

    private Reachability? _reachability;
    private float? _battery;

    public static Device Current => Services.Get<Device>();

    public PlatformKind Platform { get; set; } = PlatformKind.Desktop;

    /// <summary>A desktop says yes: it keeps its files in a folder of the user's, as a telephone does.</summary>
    public bool IsMobile { get; set; } = true;

    public bool IsEditor => Platform == PlatformKind.MacEditor;

    public string PlatformName => Platform.ToString();

    public string ProductName { get; set; } = "";

    public string Name { get; set; } = Environment.MachineName;

    public string Model { get; set; } = $"PC ({RuntimeInformation.OSArchitecture})";

    public string Kind { get; set; } = "Desktop";

    public string System { get; set; } = RuntimeInformation.OSDescription;

    public string Processor { get; set; } = RuntimeInformation.ProcessArchitecture.ToString();

    public int ProcessorCount { get; set; } = Environment.ProcessorCount;

    public int MemoryMegabytes { get; set; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The user's language as a tag such as "zh-CN"; empty when the system names none.</summary>
    public string Language { get; set; } = CultureInfo.CurrentUICulture.Name;

    public GraphicsFacts Graphics { get; set; } = new();

    public bool HasAccelerometer { get; set; }

    public bool HasGyroscope { get; set; }

    public bool HasLocationService { get; set; }

    public bool CanVibrate { get; set; }

    public ScreenOrientation Orientation { get; set; } = ScreenOrientation.LandscapeLeft;

    /// <summary>The game's wish that the screen stay on.</summary>
    public bool NeverSleep { get; set; }

    /// <summary>Made on first use and kept in the preferences; it says nothing about the hardware.</summary>
    public string UniqueId
    {
        get
        {
            if (!Preferences.Has(IdPreference))
            {
                Preferences.SetText(IdPreference, Guid.NewGuid().ToString("N"));
            }

            return Preferences.GetText(IdPreference);
        }
    }

    /// <summary>Loopback counts as a local network: the server may be on this very machine.</summary>
    public Reachability Reachability
    {
        get => _reachability ?? (Addresses().Any() ? Reachability.Local : Reachability.None);
        set => _reachability = value;
    }

    /// <summary>0 to 1; negative without a battery.</summary>
    public float Battery
    {
        get => _battery ?? ReadBattery();
        set => _battery = value;
    }

    public string IpAddress => (Addresses().FirstOrDefault(address => !IPAddress.IsLoopback(address)) ?? IPAddress.Loopback).ToString();

    /// <summary>What <see cref="OpenUrl"/> hands an accepted address to.</summary>
    public Action<string> Browser { get; set; } =
        address => Process.Start(new ProcessStartInfo(address) { UseShellExecute = true })?.Dispose();

    /// <summary>Only http and https: the system would run anything else as a program. False, and logged, when nothing was opened.</summary>
    public bool OpenUrl(string address)
    {
        if (!WebRequest.IsWebAddress(address))
        {
            Log.Error($"Only http and https addresses are opened, not \"{address}\".");
            return false;
        }

        return Guard.Run(this, new Uri(address).AbsoluteUri, Browser);
    }

    private static IEnumerable<IPAddress> Addresses() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(adapter => adapter.OperationalStatus != OperationalStatus.Down)
        .SelectMany(adapter => adapter.GetIPProperties().UnicastAddresses, (_, unicast) => unicast.Address)
        .Where(address => address.AddressFamily == AddressFamily.InterNetwork);

    private static float ReadBattery()
    {
        try
        {
            string? battery = Directory.Exists(PowerSupplies) ? Directory.EnumerateDirectories(PowerSupplies, "BAT*").Min() : null;
            return battery is not null && int.TryParse(File.ReadAllText($"{battery}/capacity"), out int percent) ? percent / 100f : -1;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // An empty bay is listed too, and refuses to be read.
            return -1;
        }
    }
}
