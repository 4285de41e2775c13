using System.Runtime.CompilerServices;

namespace Client.Framework;

// The compiler chooses these forms for $"..." texts, which then cost nothing outside debug mode.
public static partial class LogManager
{
    public static void LogDebug(ref DebugText content, string? stackTrace = "", bool isShowTime = true) =>
        LogDebug(content.Take(), stackTrace, isShowTime);

    public static void LogAlertDebug(
        ref DebugText content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL) =>
        LogAlertDebug(content.Take(), stackTrace, isShowTime, level);

    public static void LogAlertNoharmDebug(
        ref DebugText content, string? stackTrace = "", bool isShowTime = true, AlertLevel level = AlertLevel.NORMAL) =>
        LogAlertNoharmDebug(content.Take(), stackTrace, isShowTime, level);

    /// <summary>An interpolated text whose gaps are not even evaluated unless it will be written.</summary>
    [InterpolatedStringHandler]
    public ref struct DebugText
    {
        private DefaultInterpolatedStringHandler _text;

        public DebugText(int literalLength, int formattedCount, out bool wanted)
        {
            wanted = IsDebug;
            _text = wanted ? new(literalLength, formattedCount) : default;
        }

        public void AppendLiteral(string value) => _text.AppendLiteral(value);

        public void AppendFormatted<T>(T value, string? format = null) => _text.AppendFormatted(value, format);

        internal string Take() => _text.ToStringAndClear();
    }
}
