using Engine.Content;
using Engine.Platform;

namespace LuaLayer;

/// <summary>Helpers that compiled code and scripts share. This file holds the calls between the two.</summary>
[Exported]
public static partial class Util
{
    public static bool NetAvailable => Device.Current.Reachability != Reachability.None;

    public static bool IsWifi => Device.Current.Reachability == Reachability.Local;

    /// <summary>The one road from compiled code into the scripts. Without a script host it does nothing.</summary>
    public static void CallLuaMethod(string module, string func) => CallLuaMethodWith(module, func);

    public static void CallLuaMethod(string module, string func, object? first) => CallLuaMethodWith(module, func, [first]);

    public static void CallLuaMethod(string module, string func, object? first, object? second) =>
        CallLuaMethodWith(module, func, first, second);

    public static void CallLuaMethod(string module, string func, object? first, object? second, object? third) =>
        CallLuaMethodWith(module, func, first, second, third);

    public static void SendNotification(string msg, object? body = null, string? type = null) =>
        AppFacade.Instance.SendNotification(msg, body, type);

    /// <summary>While the server stands at a breakpoint, unanswered pings do not close the link.</summary>
    public static void SetServerDebug(bool isDebug) => ManagerUtil.NetworkManager?.SetServerDebug(isDebug);

    /// <summary>The device record as JSON; empty while there is none.</summary>
    public static string GetDeviceInfo()
    {
        if (ManagerUtil.DeviceInfoManager?.DeviceInfo is not { } record)
        {
            return "";
        }

        string text = Json.Write(record);
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogDebug("deviceInfoStr: " + LogMask.Apply(text));
        }

        return text;
    }

    public static void TimeWatchStart(string name)
    {
        Services.Get<TimeWatch>().Running = (name, Time.Clock.GetTimestamp());
        LogManager.Log("TimeWatchStart. name:" + name);
    }

    public static void TimeWatchEnd()
    {
        var watch = Services.Get<TimeWatch>();
        if (watch.Running is var (name, start))
        {
            watch.Running = null;
            LogManager.Log($"<color=purple>TimeWatch---> {name}</color> {Time.Clock.GetElapsedTime(start).TotalMilliseconds} ms");
        }
    }

    internal static void CallLuaMethodWith(string module, string func, params ReadOnlySpan<object?> arguments) =>
        LuaManager.State?.CallByName($"{module}.{func}", arguments);

    private sealed class TimeWatch
    {
        public (string Name, long Start)? Running;
    }
}
