using System.Text.Json.Serialization;

namespace Server;

/// <summary>The content of one file of the store.</summary>
internal sealed class Account
{
    /// <summary>Names the file, so that nothing a client sends becomes part of a path.</summary>
    public required int Number { get; init; }

    public required string Name { get; init; }

    public required PasswordHash Password { get; init; }

    public required DateTimeOffset CreatedAt { get; init; }

    /// <summary>Remembered beyond a deletion, so that no GUID is given out twice.</summary>
    public long NewestCharacterNumber { get; set; }

    public List<Character> Characters { get; init; } = [];

    [JsonIgnore]
    public LoginAttempts Attempts { get; } = new();
}

internal sealed class Character
{
    /// <summary>A GUID is the server's id above this many bits of a running number.</summary>
    public const int NumberBits = 50;

    public required ulong Guid { get; init; }

    public required string Name { get; init; }

    public required int Type { get; init; }

    public required DateTimeOffset CreatedAt { get; init; }

    public required Place Place { get; set; }

    public int Level { get; set; } = 1;

    public DateTimeOffset LastLogin { get; set; } = DateTimeOffset.UnixEpoch;

    public byte[]? ClientData { get; set; }
}
