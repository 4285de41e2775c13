/*
 * Gathers the device's properties in field initializers, which run before the constructor body, so
 * the log line there already sees them. The Android id and the IMEI start empty and are filled in
 * by DeviceInfoManager.
 */
using Engine.Platform;

namespace Client.Platform;

/// <summary>What the scripts may know about the device, gathered once.</summary>
public sealed class DeviceInfo
{
    public string ip = Device.Current.IpAddress;
    public string deviceMac = GetMacAddress();
    public string deviceId = Device.Current.UniqueId;
    public string deviceType = Device.Current.PlatformName;
    public string deviceModel = Device.Current.Model;
    public string deviceOS = Device.Current.System;

    public string netType = Device.Current.Reachability switch
    {
        Reachability.Carrier => "2G/3G/4G",
        Reachability.Local => "wifi",
        Reachability.None => "No Network",
        _ => "",
    };

    public string idfa = "";

    /// <summary>The Android id.</summary>
    public string uuid = "";
    public string IMEI = "";

    /// <summary>
    /// The hardware address and the device id are masked, so neither reaches the log.
    /// </summary>
    public DeviceInfo() => LogManager.LogDebug(
        $"ip:{ip}; deviceMac:***; deviceId:***; deviceType:{deviceType}; deviceModel:{deviceModel}; deviceOS:{deviceOS}; netType:{netType}.");

    private static string GetMacAddress()
    {
        // Runs as a field initializer, where an exception would stop the whole record from being
        // made. A failed call or a missing service therefore gives an empty string.
        try
        {
            using var wifi = Android.CallActivity<IAndroidObject>("getSystemService", "wifi");
            using var connection = wifi?.Call<IAndroidObject>("getConnectionInfo");
            return connection?.Call<string>("getMacAddress") ?? "";
        }
        catch (Exception exception)
        {
            LogManager.LogExcept(exception);
            return "";
        }
    }
}
