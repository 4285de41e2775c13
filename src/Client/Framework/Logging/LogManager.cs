using System.Diagnostics;
using System.Globalization;
using System.Reflection;

namespace Client.Framework;

/// <summary>Formats the client's diagnostics for the engine's console. Any thread may call it.</summary>
public static partial class LogManager
{
    public enum AlertLevel
    {
        LOW,
        NORMAL,
        HIGH,
    }

    /// <summary>Off until the configuration has been read.</summary>
    public static bool IsDebug
    {
        private get => Services.Get<State>().IsDebug;
        set => Services.Get<State>().IsDebug = value;
    }

    /// <summary>With <paramref name="showStackTrace"/>, the line is tagged with the method that began the chain of calls.</summary>
    public static void LogError(string? content, bool showStackTrace = true, bool isShowTime = true) =>
        Engine.Log.Error(ErrorLines.Fill(content, showStackTrace ? CallerTag(PresentChain()) : null, isShowTime));

    public static void LogWarning(string? str) => Engine.Log.Warning($"<color=orange>[Warning]</color> {str}");

    /// <summary><paramref name="stackTrace"/> is a short tag that names the origin, here and in the calls below.</summary>
    public static void Log(string? content, string? stackTrace = "", bool isShowTime = true)
    {
        string pattern = string.IsNullOrEmpty(stackTrace)
            ? "<color=green>[Log]</color> {0}"
            : "<color=green>[Log]</color> [<color=teal>{1}</color>] {0}";
        string line = string.Format(CultureInfo.InvariantCulture, pattern, content, stackTrace);
        Engine.Log.Information(isShowTime ? $"{line} {Now()}" : line);
    }

    public static void LogDebug(string? content, string? stackTrace = "", bool isShowTime = true)
    {
        if (IsDebug)
        {
            Engine.Log.Information(DebugLines.Fill(content, stackTrace, isShowTime));
        }
    }

    public static void LogAlert(string? content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL) =>
        Engine.Log.Information(AlertLines.Fill(content, stackTrace, isShowTime, level));

    public static void LogAlertDebug(
        string? content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL)
    {
        if (IsDebug)
        {
            Engine.Log.Information(DebugAlertLines.Fill(content, stackTrace, isShowTime, level));
        }
    }

    public static void LogAlertNoharmDebug(
        string? content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL)
    {
        if (IsDebug)
        {
            Engine.Log.Information(HarmlessAlertLines.Fill(content, stackTrace, isShowTime, level));
        }
    }

    public static void LogExcept(Exception exception) => Engine.Log.Exception(exception);

    public static string GetAlertColor(AlertLevel level) => level switch
    {
        AlertLevel.LOW => "#FFFFCC",
        AlertLevel.NORMAL => "yellow",
        AlertLevel.HIGH => "#FF8C00",
        _ => "white",
    };

    /// <summary>
    /// Names the method that began a chain of calls, given innermost first. Every stack ends in the program's main loop,
    /// so that is the client's outermost method: the hook or callback that the engine has called. Without one, it is the direct caller.
    /// </summary>
    internal static string CallerTag(IEnumerable<MethodBase> chain)
    {
        var callers = chain.Where(method => method.DeclaringType != typeof(LogManager)).ToList();
        return (callers.FindLast(method => method.Module == typeof(LogManager).Module) ?? callers.FirstOrDefault()) is { } caller
            ? $"{caller.DeclaringType?.FullName}:{caller.Name}"
            : "";
    }

    // A method that the runtime has inlined is missing here.
    private static IEnumerable<MethodBase> PresentChain() => new StackTrace().GetFrames().Select(frame => frame.GetMethod()).OfType<MethodBase>();

    private static string Now() => Time.Clock.GetLocalNow().ToString("yyyy-MM-dd HH:mm:ss:fff", CultureInfo.InvariantCulture);

    private sealed class State
    {
        public volatile bool IsDebug;
    }
}
