using System.Net;

namespace Server;

/// <summary>A port of 0 is chosen by the system.</summary>
public sealed record ServerOptions
{
    /// <summary>Where accounts and characters are kept.</summary>
    public required string DataFolder { get; init; }

    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>How clients reach this machine, where that is not the address on which they arrive.</summary>
    public string? PublicHost { get; init; }

    public int LoginPort { get; init; } = 7001;

    public int GatewayPort { get; init; } = 7002;

    /// <summary>The content builder's output. With it, the game centre runs too.</summary>
    public string? ContentFolder { get; init; }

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

    /// <summary>Where a new character begins.</summary>
    public Place Start { get; init; } = new(CopyId: 1, default);

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Gets faults of the server itself, on any thread. What a client does wrong is not reported.</summary>
    public Action<string> Report { get; init; } = Console.Error.WriteLine;

    /// <summary>On ports of the system's choice and with a quick password hash.</summary>
    public static ServerOptions ForTests(string dataFolder) =>
        new() { DataFolder = dataFolder, LoginPort = 0, GatewayPort = 0, CentrePort = 0, PasswordIterations = 1 };
}
