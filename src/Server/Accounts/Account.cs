/*
 * Keeps one account in memory and converts it from and to its database row. Read builds it from a
 * row of Query, and Snapshot gives the statement that stores its present state or, once IsDeleted
 * is set, removes it.
 */
using Microsoft.Data.Sqlite;

namespace Server;

internal sealed class Account : IStored
{
    /// <summary>
    /// Read fetches columns by position, so their order here must match its indices.
    /// </summary>
    public const string Query = "SELECT id, name, iterations, salt, hash, created, newest_hero FROM accounts";

    public required int Number { get; init; }

    public required string Name { get; init; }

    public required PasswordHash Password { get; init; }

    public required DateTimeOffset CreatedAt { get; init; }

    /// <summary>Remembered beyond a deletion, so that no GUID is given out twice.</summary>
    public long NewestHeroNumber { get; set; }

    /// <summary>Its making was refused, so no later commit may bring it to life.</summary>
    public bool IsDeleted { get; set; }

    /// <summary>
    /// Not filled by Read; AccountStore.Enlist adds the heroes afterwards.
    /// </summary>
    public List<Hero> Heroes { get; } = [];

    /// <summary>
    /// Not part of Snapshot, so it begins afresh after a restart.
    /// </summary>
    public LoginAttempts Attempts { get; } = new();

    public static Account Read(SqliteDataReader row) => new()
    {
        Number = row.GetInt32(0),
        Name = row.GetString(1),
        Password = new(row.GetInt32(2), row.GetFieldValue<byte[]>(3), row.GetFieldValue<byte[]>(4)),
        CreatedAt = DateTimeOffset.FromUnixTimeMilliseconds(row.GetInt64(5)),
        NewestHeroNumber = row.GetInt64(6),
    };

    /// <summary>
    /// The REPLACE names no columns, so its seven values must follow the table's own column order.
    /// </summary>
    public IEnumerable<Statement> Snapshot() => IsDeleted
        ? [new("DELETE FROM accounts WHERE id = ?1", Number)]
        : [new("REPLACE INTO accounts VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7)",
            Number, Name, Password.Iterations, Password.Salt, Password.Hash, CreatedAt.ToUnixTimeMilliseconds(), NewestHeroNumber)];
}
