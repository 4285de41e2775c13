/*
 * Turns the program's arguments into ServerOptions by means of one table, from which the usage
 * text is made too. Parse cuts the arguments into pairs and passes the options from row to row,
 * starting from the defaults, so the last of several equal options wins. An unknown name, or a
 * last name without a value, is refused with a FormatException.
 */
using System.Globalization;
using System.Net;

namespace Server;

internal static class CommandLine
{
    /// <summary>
    /// A new option needs just a row here. Its function gets the options so far and the raw text,
    /// and returns a copy with one property replaced. The defaults in brackets are mere text for
    /// the reader, so they must be changed together with the real ones.
    /// </summary>
    private static readonly Option[] Options =
    [
        new("--data", "FOLDER", "where the database is kept (./server-data)", (o, v) => o with { DataFolder = v }),
        new("--address", "IP", "to listen on (127.0.0.1)", (o, v) => o with { Address = IPAddress.Parse(v) }),
        new("--public-host", "HOST", "how clients reach this machine", (o, v) => o with { PublicHost = v }),
        new("--login-port", "N", "0 lets the system choose (7001)", (o, v) => o with { LoginPort = Port(v) }),
        new("--gateway-port", "N", "likewise (7002)", (o, v) => o with { GatewayPort = Port(v) }),
        new("--content", "FOLDER", "the built content (the working copy's)", (o, v) => o with { ContentFolder = v }),
        new("--centre", "FOLDER", "built content to offer as updates; starts the game centre", (o, v) => o with { CentreFolder = v }),
        new("--centre-port", "N", "of the game centre (8091)", (o, v) => o with { CentrePort = Port(v) }),
        new("--server-id", "N", "1 to 16383 (1)", (o, v) => o with { ServerId = Number(v, 1, 16383) }),
        new("--capacity", "N", "players before the queue begins (1000)", (o, v) => o with { Capacity = Number(v, 0, 16000) }),
        new("--tutorial", "true|false", "new heroes begin with it (true)", (o, v) => o with { HasTutorial = bool.Parse(v) }),
        new("--game-masters", "A,B", "accounts that may give GM commands, * for all (none)", (o, v) => o with { GameMasters = v.Split(',') }),
        new("--travellers", "N", "heroes of the server's own (0)", (o, v) => o with { Travellers = Number(v, 0, 140) }),
        new("--names", "LANGUAGE", "of the travellers and their factions: English, Chinese or ChineseTraditional (English)", (o, v) => o with { TravellerNames = TravellerNames.In(v) }),
        new("--print-ticks", "true|false", "each tick's work in ms (false)", (o, v) => o with { NoteTick = bool.Parse(v) ? Print : null }),
        new("--print-refusals", "true|false", "each reported hit that is refused, and why (false)", (o, v) => o with { NoteRefusal = bool.Parse(v) ? ServerOptions.Print : null }),
        new("--while-locked", "FILE", "end once no other program holds a lock on it (never)", (o, v) => o with { UserLock = v }),
        new("--debug", "true|false", "clients wait for a halted server (false)", (o, v) => o with { IsDebug = bool.Parse(v) }),
    ];

    public static string Usage =>
        string.Join('\n', Options.Select(option => $"  {option.Name + " " + option.Value,-26}{option.Help}").Prepend("Options:"));

    /// <exception cref="FormatException">An argument is not understood.</exception>
    public static ServerOptions Parse(string[] arguments) =>
        arguments.Chunk(2).Aggregate(new ServerOptions { DataFolder = "server-data" }, (options, pair) =>
            pair is [var name, var value] && Array.Find(Options, option => option.Name == name) is { } known
                ? known.Apply(options, value)
                : throw new FormatException($"\"{pair[0]}\" is no option, or has no value."));

    /// <summary>
    /// The invariant culture keeps the decimal point on every machine: 1.5 ms is printed as 1.50.
    /// </summary>
    private static void Print(TimeSpan work) => Console.WriteLine(work.TotalMilliseconds.ToString("0.00", CultureInfo.InvariantCulture));

    /// <summary>
    /// Zero is allowed, since it leaves the choice to the system.
    /// </summary>
    private static int Port(string text) => Number(text, 0, IPEndPoint.MaxPort);

    /// <summary>
    /// Both limits are included. For --server-id, "16383" passes, while "16384" and "abc" end in
    /// the same exception, the one that Parse documents.
    /// </summary>
    private static int Number(string text, int least, int most) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out int number) && number >= least && number <= most
            ? number
            : throw new FormatException($"\"{text}\" is no number from {least} to {most}.");

    /// <summary>
    /// Value is the placeholder shown in the usage, not what was given. Name includes the dashes
    /// and is compared exactly, so case matters.
    /// </summary>
    private sealed record Option(string Name, string Value, string Help, Func<ServerOptions, string, ServerOptions> Apply);
}
