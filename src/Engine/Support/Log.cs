using System.Text.RegularExpressions;

namespace Engine;

public enum LogChannel
{
    Information,
    Warning,
    Error,
    Exception,
}

/// <summary>One line of the console. Its text may hold colour marks.</summary>
public readonly partial record struct LogEntry(LogChannel Channel, string Text)
{
    public string PlainText => ColourMarks().Replace(Text, "");

    [GeneratedRegex("</?color(=[^<>]*)?>")]
    private static partial Regex ColourMarks();
}

/// <summary>The engine's console; any thread may write. It only passes lines on: programs decide where they go.</summary>
public static class Log
{
    /// <summary>Raised on the writer's thread. It outlives a run, so listeners must take themselves off.</summary>
    public static event Action<LogEntry>? Written;

    public static void Information(string text) => Written?.Invoke(new(LogChannel.Information, text));

    public static void Warning(string text) => Written?.Invoke(new(LogChannel.Warning, text));

    public static void Error(string text) => Written?.Invoke(new(LogChannel.Error, text));

    public static void Exception(Exception exception, object? owner = null) =>
        Written?.Invoke(new(LogChannel.Exception, owner is null ? $"{exception}" : $"{owner}: {exception}"));
}
