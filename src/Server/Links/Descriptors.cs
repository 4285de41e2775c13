namespace Server;

internal static class Descriptors
{
    private const string Limits = "/proc/self/limits";
    private const int UsualLimit = 20_000;

    // The runtime keeps two for each library that it loads, and loads some only at the first login.
    private const int Reserve = 200;

    /// <summary>How many links the process can hold and still open its own files.</summary>
    public static int ForLinks { get; } = Math.Max(16, Math.Min(UsualLimit, ReadLimit()) - Reserve);

    private static int ReadLimit() => File.Exists(Limits)
        && File.ReadLines(Limits).FirstOrDefault(line => line.StartsWith("Max open files", StringComparison.Ordinal))
            ?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [_, _, _, var soft, ..]
        && int.TryParse(soft, out int limit) ? limit : UsualLimit;
}
