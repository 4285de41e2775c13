using System.Net;

namespace Server;

/// <summary>A port of 0 is chosen by the system.</summary>
public sealed record ServerOptions
{
    /// <summary>Where the database is kept.</summary>
    public required string DataFolder { get; init; }

    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>How clients reach this machine, where that is not the address on which they arrive.</summary>
    public string? PublicHost { get; init; }

    public int LoginPort { get; init; } = 7001;

    public int GatewayPort { get; init; } = 7002;

    /// <summary>The content builder's output: "Data" beside the program, or else that of the working copy.</summary>
    public string ContentFolder { get; init; } =
        Path.GetFullPath(Directory.Exists(Path.Combine(AppContext.BaseDirectory, "Data")) ? "Data" : "../../../content", AppContext.BaseDirectory);

    /// <summary>The builder's output that the game centre serves. Without it there is no game centre.</summary>
    public string? CentreFolder { get; init; }

    public int CentrePort { get; init; } = 8091;

    /// <summary>The top 14 bits of every character's GUID.</summary>
    public int ServerId { get; init; } = 1;

    /// <summary>Sessions that may be in at once; further ones queue.</summary>
    public int Capacity { get; init; } = 1000;

    public int QueueLimit { get; init; } = 200;

    /// <summary>Tells clients not to give up on unanswered pings, for work under a debugger.</summary>
    public bool IsDebug { get; init; }

    /// <summary>Of PBKDF2-SHA256, for new passwords.</summary>
    public int PasswordIterations { get; init; } = 600_000;

    /// <summary>Without it a new hero begins in the town, with what the tutorial would have given it.</summary>
    public bool HasTutorial { get; init; } = true;

    /// <summary>The accounts that may give GM commands; "*" stands for all.</summary>
    public IReadOnlyList<string> GameMasters { get; init; } = [];

    /// <summary>Of all the world's chance; null for another world at every start.</summary>
    public int? Seed { get; init; }

    /// <summary>For a test in lockstep: it runs all that would have a thread of its own, and the test calls <see cref="LocalServer.Tick"/>.</summary>
    public TaskScheduler? Lockstep { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Gets faults of the server itself, on any thread. What a client does wrong is not reported.</summary>
    public Action<string> Report { get; init; } = Print;

    /// <summary>Every program that needs this server holds a lock on the file, as a reader.</summary>
    public string? UserLock { get; init; }

    /// <summary>How many heroes of the server's own live in the world.</summary>
    public int Travellers { get; init; }

    public TravellerNames TravellerNames { get; init; } = TravellerNames.English;

    /// <summary>Hears of each reported hit that was refused or corrected. Honest clients cause none.</summary>
    public Action<string>? NoteRefusal { get; init; }

    /// <summary>Hears how long the work of each tick has taken.</summary>
    public Action<TimeSpan>? NoteTick { get; init; }

    /// <summary>To the terminal or the log. The disk that is full may be the log's, and that must cost no more than the line.</summary>
    public static void Print(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
            // There is nobody to tell.
        }
    }

    /// <summary>On ports of the system's choice and with a quick password hash.</summary>
    public static ServerOptions ForTests(string dataFolder) =>
        new() { DataFolder = dataFolder, LoginPort = 0, GatewayPort = 0, CentrePort = 0, PasswordIterations = 1 };
}
