/*
 * Creates the device record and the two watchers when it starts, then completes the record with
 * the ids that need Android calls. Requests for the battery or a ping are passed to the watchers,
 * and do nothing before the start or after destruction.
 */
using Engine.Platform;

namespace LuaLayer;

/// <summary>Holds the device's record, and watches the battery and the way to the server.</summary>
public sealed class DeviceInfoManager : Manager
{
    private BatteryInfo? _batteryInfo;
    private PingInfo? _pingInfo;

    /// <summary>Null until the manager has started.</summary>
    public DeviceInfo? DeviceInfo { get; private set; }

    public void UpdateBatteryCapacity() => _batteryInfo?.UpdateBatteryCapacity();

    public void InitPing(string ip) => _pingInfo?.InitPing(ip);

    protected override void OnStart()
    {
        base.OnStart();
        DeviceInfo = new DeviceInfo();
        // The constructor starts a repeating timer, which is why OnDestroy has to call Dtor.
        _batteryInfo = new BatteryInfo();
        _pingInfo = new PingInfo();
        // Each id is read under its own guard, so a failure of this one still lets the next be
        // read.
        DeviceInfo.IMEI = ReadId(GetIMEI, "IMEI:", "GetIMEI exception. msg:");
        DeviceInfo.uuid = ReadId(GetAndroidID, "android_id:", "GetAndroidID exception. msg:");
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Stops the timer before the reference is dropped; otherwise it would go on notifying the
        // scripts.
        _batteryInfo?.Dtor();
        _pingInfo?.Dtor();
        (_batteryInfo, _pingInfo) = (null, null);
    }

    // The log learns that an id was read, never the id.
    private static string ReadId(Func<string?> read, string success, string failure)
    {
        try
        {
            string id = read() ?? "";
            // A missing id leaves nothing after the label, so the log still tells "read" from
            // "empty".
            LogManager.Log(success + (id.Length > 0 ? "***" : ""));
            return id;
        }
        catch (Exception exception)
        {
            LogManager.LogError(failure + exception.Message);
            return "";
        }
    }

    private static string? GetIMEI()
    {
        using var telephony = Android.NewObject("android.telephony.TelephonyManager");
        return telephony.Call<string>("getDeviceId");
    }

    private static string? GetAndroidID()
    {
        // The resolver is an argument of the settings call below, so it must stay undisposed until
        // that returns.
        using var resolver = Android.CallActivity<IAndroidObject>("getContentResolver");
        using var settings = Android.FindClass("android.provider.Settings$Secure");
        return settings.Call<string>("getString", resolver, "android_id");
    }
}
