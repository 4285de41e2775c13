using System.Diagnostics;
using System.Globalization;
using System.Reflection;

namespace Client.Framework;

/// <summary>Formats the client's diagnostics for the engine's console. Any thread may call it.</summary>
public static partial class LogManager
{
    private const string DebugMark = "<color=blue>[Debug]</color>";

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
    public static void LogError(string? content, bool showStackTrace = true, bool isShowTime = true)
    {
        string tag = showStackTrace ? $"[{OutermostCaller()}] " : "";
        Engine.Log.Error($"[Error] {tag}{content}{Stamp(isShowTime)}{(showStackTrace || isShowTime ? "." : "")}");
    }

    public static void LogWarning(string? str) => Engine.Log.Warning($"<color=orange>[Warning]</color> {str}");

    /// <summary><paramref name="stackTrace"/> is a short tag that names the origin, here and in the calls below.</summary>
    public static void Log(string? content, string? stackTrace = "", bool isShowTime = true) =>
        Engine.Log.Information($"<color=green>[Log]</color> {Tag(stackTrace)}{content}{Stamp(isShowTime)}");

    public static void LogDebug(string? content, string? stackTrace = "", bool isShowTime = true)
    {
        if (IsDebug)
        {
            Write(DebugMark, content, stackTrace, isShowTime);
        }
    }

    public static void LogAlert(string? content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL) =>
        Write(Mark("[Alert]", level), content, stackTrace, isShowTime);

    public static void LogAlertDebug(
        string? content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL)
    {
        if (IsDebug)
        {
            Write(DebugMark + Mark("[Alert]", level), content, stackTrace, isShowTime);
        }
    }

    public static void LogAlertNoharmDebug(
        string? content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL)
    {
        if (IsDebug)
        {
            Write(DebugMark + Mark("[AlertNoharm]", level), content, stackTrace, isShowTime);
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

    private static void Write(string mark, string? content, string? tag, bool withTime) =>
        Engine.Log.Information($"{mark} {Tag(tag)}{content}{Stamp(withTime)}.");

    private static string Mark(string kind, AlertLevel level) => $"<color={GetAlertColor(level)}>{kind}</color>";

    private static string Tag(string? tag) => string.IsNullOrEmpty(tag) ? "" : $"[<color=teal>{tag}</color>] ";

    private static string Stamp(bool wanted) =>
        wanted ? Time.Clock.GetLocalNow().ToString(" yyyy-MM-dd HH:mm:ss:fff", CultureInfo.InvariantCulture) : "";

    // Every stack ends in the program's main loop; what begins a chain is the hook or callback that the engine has called.
    private static string OutermostCaller()
    {
        var callers = new StackTrace().GetFrames().Select(frame => frame.GetMethod()).OfType<MethodBase>()
            .Where(method => method.DeclaringType != typeof(LogManager))
            .ToList();
        return (callers.FindLast(method => method.Module == typeof(LogManager).Module) ?? callers.FirstOrDefault()) is { } caller
            ? $"{caller.DeclaringType?.FullName}:{caller.Name}"
            : "";
    }

    private sealed class State
    {
        public volatile bool IsDebug;
    }
}
