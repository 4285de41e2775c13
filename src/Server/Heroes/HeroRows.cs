/*
 * Translates heroes between memory and the database in both directions. ReadAll loads the hero
 * rows first and then hangs the item rows on them by GUID. Of yields the statements that replace
 * what is stored of one hero, and they must run in the order in which they come. Both directions
 * rest on the one list of columns.
 */
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>A hero as rows of the tables "heroes" and "items".</summary>
internal static class HeroRows
{
    /// <summary>
    /// The order here is also that of the values in Of and of the indexes in Read, so a column that
    /// is added or moved must change in all three places.
    /// </summary>
    private const string Columns = """
        guid, account, name, class, created, last_login, level, experience, copy, x, y, z, heading,
        quest, quest_accepted, quest_progress, title, pk_state, pk_value, client_data
        """;

    /// <summary>
    /// Parameters count from 1 but the reader's columns from 0: the title is written as ?17 and
    /// read at 16.
    /// </summary>
    private static readonly string Replace =
        $"REPLACE INTO heroes ({Columns}) VALUES ({string.Join(", ", Columns.Split(',').Select((_, index) => $"?{index + 1}"))})";

    public static IEnumerable<Hero> ReadAll(Database database, GameContent content, Dictionary<int, Account> accounts)
    {
        var heroes = database.Read($"SELECT {Columns} FROM heroes", row => Read(row, accounts)).ToDictionary(hero => hero.Guid);
        foreach (var (owner, item) in database.Read("SELECT hero, item, count, worn FROM items", row => ReadItem(row, content)))
        {
            // An item row whose hero was not among those read is passed over.
            heroes.GetValueOrDefault(owner)?.Items.Add(item);
        }

        return heroes.Values;
    }

    public static IEnumerable<Statement> Of(Hero hero)
    {
        // SQLite's integers are signed, so the GUID is stored with the same 64 bits as a long, and
        // Read casts it back.
        long guid = (long)hero.Guid;
        // All item rows go before the present ones are inserted, so an item that the hero has lost
        // leaves no row behind.
        yield return new("DELETE FROM items WHERE hero = ?1", guid);
        // A deleted hero, or one without an account, yields just the two deletions.
        if (hero is not { IsDeleted: false, Account: { } account, Home.Pose: var (at, heading) })
        {
            yield return new("DELETE FROM heroes WHERE guid = ?1", guid);
            yield break;
        }

        yield return new(Replace,
            guid, account.Number, hero.Name, hero.Class, hero.CreatedAt.ToUnixTimeMilliseconds(), hero.LastLogin.ToUnixTimeMilliseconds(),
            hero.Level, hero.Experience, hero.Home.CopyId, at.X, at.Y, at.Z, heading,
            hero.Quest.Id, hero.Quest.IsAccepted, hero.Quest.Progress, hero.Title, (int)hero.PkState, hero.PkValue, hero.ClientData);
        foreach (var item in hero.Items)
        {
            yield return new("INSERT INTO items VALUES (?1, ?2, ?3, ?4)", guid, item.Id, item.Count, item.IsWorn);
        }
    }

    private static Hero Read(SqliteDataReader row, Dictionary<int, Account> accounts) => new()
    {
        Guid = (ulong)row.GetInt64(0),
        Account = accounts.GetValueOrDefault(row.GetInt32(1)) ?? throw new InvalidDataException($"The hero {row.GetString(2)} has no account."),
        Name = row.GetString(2),
        Class = row.GetInt32(3),
        CreatedAt = DateTimeOffset.FromUnixTimeMilliseconds(row.GetInt64(4)),
        LastLogin = DateTimeOffset.FromUnixTimeMilliseconds(row.GetInt64(5)),
        Level = row.GetInt32(6),
        Experience = row.GetInt32(7),
        Home = new(row.GetInt32(8), new(new(row.GetFloat(9), row.GetFloat(10), row.GetFloat(11)), row.GetFloat(12))),
        Quest = new(row.GetInt32(13), row.GetBoolean(14), row.GetInt32(15)),
        Title = row.GetInt32(16),
        PkState = (PKState)row.GetInt32(17),
        PkValue = row.GetInt32(18),
        ClientData = row.IsDBNull(19) ? null : row.GetFieldValue<byte[]>(19),
    };

    // An item that the content no longer knows is kept: it may come back.
    private static (ulong Owner, Item Item) ReadItem(SqliteDataReader row, GameContent content)
    {
        var kind = content.Find<ItemMetaData>(row.GetInt32(1)) ?? new() { ID = row.GetInt32(1) };
        return ((ulong)row.GetInt64(0), new Item(kind) { Count = row.GetInt32(2), IsWorn = row.GetBoolean(3) });
    }
}
