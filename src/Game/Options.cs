using Client.Flow;

namespace Game;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    public static string Usage => new StreamReader(typeof(Options).Assembly.GetManifestResourceStream(nameof(Usage))!).ReadToEnd();

    /// <summary>The content's sources, which only a working copy has.</summary>
    public static string Sources => Path.GetFullPath("../../../../content", AppContext.BaseDirectory);

    public string Content { get; private init; } = DefaultContent();

    public string Data { get; private init; } = Launch.UsualHome;

    public (int Width, int Height) Size { get; private init; } = (1280, 720);

    public bool FullScreen { get; private init; }

    public bool Development { get; private init; }

    /// <summary>The file that the viewer shows first, if it is the viewer that is wanted.</summary>
    public string? Viewed { get; private init; }

    /// <summary>The copy and then the monsters, as far as they are named, if it is a level test that is wanted.</summary>
    public int[]? LevelTest { get; private init; }

    public string? Report { get; private init; }

    public string? Screenshot { get; private init; }

    public float ScreenshotAfter { get; private init; } = 2;

    /// <exception cref="FormatException">With a sentence for the user.</exception>
    public static Options Parse(ReadOnlySpan<string> words) => words switch
    {
        [] => new(),
        ["--content", var folder, .. var rest] => Parse(rest) with { Content = folder },
        ["--data", var folder, .. var rest] => Parse(rest) with { Data = folder },
        ["--size", var size, .. var rest] => Parse(rest) with { Size = SizeOf(size) },
        ["--full-screen", .. var rest] => Parse(rest) with { FullScreen = true },
        ["--development", .. var rest] => Parse(rest) with { Development = true },
        ["--viewer", [not '-', ..] file, .. var rest] => Parse(rest) with { Viewed = file },
        ["--viewer", .. var rest] => Parse(rest) with { Viewed = "shared/heroes/YuLong.template" },
        ["--level-test", .. var rest] when IdsAtStart(rest) is var ids => Parse(rest[ids.Length..]) with { LevelTest = ids },
        ["--report", var file, .. var rest] => Parse(rest) with { Report = file },
        ["--screenshot", var file, .. var rest] => Parse(rest) with { Screenshot = file },
        ["--after", var seconds, .. var rest] => Parse(rest) with { ScreenshotAfter = SecondsOf(seconds) },
        [var other, ..] => throw new FormatException($"\"{other}\" is not an option, or lacks its value."),
    };

    private static int[] IdsAtStart(ReadOnlySpan<string> words) => [.. words.ToArray().TakeWhile(word => int.TryParse(word, out _)).Select(int.Parse)];

    private static (int, int) SizeOf(string text) =>
        text.Split('x') is [var first, var second] && int.TryParse(first, out int width) && int.TryParse(second, out int height)
        && width > 0 && height > 0
            ? (width, height)
            : throw new FormatException($"\"{text}\" is not a size such as 1280x720.");

    private static float SecondsOf(string text) => float.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out float seconds)
        ? seconds
        : throw new FormatException($"\"{text}\" is not a number of seconds.");

    // In a working copy the program lies in artifacts/bin/Game/<configuration>.
    private static string DefaultContent() => Path.Combine(AppContext.BaseDirectory, "Data") is var beside && Directory.Exists(beside)
        ? beside
        : Path.GetFullPath("../../../content", AppContext.BaseDirectory);
}
