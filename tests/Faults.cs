using System.Reflection;
using Engine;
using Xunit.Sdk;

namespace Fixtures;

/// <summary>
/// The engine logs an exception in a hook and goes on, so no test would notice one. Here every logged error or
/// exception fails the test in which it happens, unless the test has said that it expects it.
/// </summary>
public static class Faults
{
    private static readonly Lock Gate = new();
    private static readonly List<string> Logged = [];
    private static readonly List<string> Expected = [];
    private static string[] _expectedByLastTest = [];
    private static bool _isWatching;

    /// <summary>Lines that hold one of these texts do not fail the running test, whether they have been logged or will be.</summary>
    public static void Expect(params ReadOnlySpan<string> texts)
    {
        lock (Gate)
        {
            Expected.AddRange(texts);
        }
    }

    /// <summary>The line must have been logged, and does not fail the test.</summary>
    public static void AssertLogged(string text)
    {
        lock (Gate)
        {
            Assert.Contains(Logged, line => line.Contains(text, StringComparison.Ordinal));
            Expected.Add(text);
        }
    }

    /// <summary>Exactly one line that is not expected yet must have been logged, and it must hold the text.</summary>
    public static void AssertSingle(string text)
    {
        string line = Assert.Single(Unexpected());
        Assert.Contains(text, line);
        lock (Gate)
        {
            Logged.Remove(line);
        }
    }

    public static IReadOnlyList<string> Unexpected()
    {
        lock (Gate)
        {
            return [.. Logged.Where(line => !Expected.Exists(line.Contains))];
        }
    }

    public static void Watch()
    {
        if (!_isWatching)
        {
            _isWatching = true;
            Log.Written += Note;
        }
    }

    /// <summary>An error, or a command that doesn't know what is asked of it, which logs that as a mere alert.</summary>
    public static bool IsFault(LogEntry entry) =>
        entry.Channel >= LogChannel.Error || entry.PlainText.Contains("Invalid command", StringComparison.OrdinalIgnoreCase);

    private static void Note(LogEntry entry)
    {
        lock (Gate)
        {
            if (IsFault(entry) && !_expectedByLastTest.Any(entry.PlainText.Contains))
            {
                Logged.Add(entry.PlainText);
            }
        }
    }

    /// <summary>A test class is disposed after this check, so what its end logs unexpectedly fails the next test.</summary>
    public sealed class FailTheTestAttribute : BeforeAfterTestAttribute
    {
        public override void Before(MethodInfo methodUnderTest) => _expectedByLastTest = [];

        public override void After(MethodInfo methodUnderTest)
        {
            var lines = Unexpected();
            lock (Gate)
            {
                _expectedByLastTest = [.. Expected];
                Logged.Clear();
                Expected.Clear();
            }

            if (lines.Count > 0)
            {
                Assert.Fail($"Logged, and not expected:\n{string.Join('\n', lines.Distinct().Take(20))}");
            }
        }
    }
}
