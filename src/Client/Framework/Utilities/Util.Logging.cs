/*
 * Passes log messages on to LogManager. The methods for Lua put a prefix before the text, which
 * marks it as coming from a script. Those with Debug in their name forward only when
 * AppConst.DEBUG_MODE is set.
 */
namespace LuaLayer;

public static partial class Util
{
    /// <summary>
    /// The colour tag is closed within the prefix, so the message keeps its normal colour.
    /// </summary>
    private const string FromLua = "<color=#ff0097>Lua-----></color> ";

    public static void Log(string? str) => LogManager.Log(str);

    public static void LogWarning(string? str) => LogManager.LogWarning(str);

    public static void LogError(string? str) => LogManager.LogError(str);

    public static void LogFromLua(string? str, string? location) => LogManager.Log(FromLua + str, location);

    public static void LogDebugFromLua(string? str, string? location)
    {
        // The text is joined only after this check; a null message would give the bare prefix.
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogDebug(FromLua + str, location);
        }
    }

    public static void LogAlertFromLua(string? str, string? location, LogManager.AlertLevel alertLevel) =>
        LogManager.LogAlert(FromLua + str, location, level: alertLevel);

    public static void LogAlertDebugFromLua(string? str, string? location, LogManager.AlertLevel alertLevel)
    {
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogAlertDebug(FromLua + str, location, level: alertLevel);
        }
    }

    public static void LogAlertDebugNoharmFromLua(string? str, string? location, LogManager.AlertLevel alertLevel)
    {
        if (AppConst.DEBUG_MODE)
        {
            LogManager.LogAlertNoharmDebug(FromLua + str, location, level: alertLevel);
        }
    }

    public static void LogWarningFromLua(string? str) => LogManager.LogWarning(FromLua + str);

    /// <summary>
    /// Uses a prefix without colour tags and, unlike LogError, turns the stack trace off.
    /// </summary>
    public static void LogErrorFromLua(string? str) => LogManager.LogError("Lua-----> " + str, showStackTrace: false);
}
