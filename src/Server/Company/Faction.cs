namespace Server;

/// <summary>A lasting band of heroes. One without members has ended, and its rows go.</summary>
internal sealed class Faction(ulong id, string name) : IStored
{
    public const int Capacity = 30;

    /// <summary>The chief's row in the table of offices; all others have none.</summary>
    public const int ChiefsOffice = 1;

    public ulong Id => id;

    public string Name { get; set; } = name;

    /// <summary>Heroes' GUIDs in the order of their joining. The first is the chief.</summary>
    public List<ulong> Members { get; } = [];

    public ulong Chief => Members[0];

    /// <summary>Those that this one has named; they need not return the feeling.</summary>
    public HashSet<Faction> Enemies { get; } = [];

    /// <summary>When each war was declared, by either side. A war is too short to be worth storing.</summary>
    public Dictionary<Faction, double> Wars { get; } = [];

    public static List<Faction> ReadAll(Database database)
    {
        var all = database.Read("SELECT id, name FROM factions", row => new Faction((ulong)row.GetInt64(0), row.GetString(1))).ToDictionary(faction => faction.Id);
        foreach (var (faction, hero) in ReadPairs("SELECT faction, hero FROM faction_members ORDER BY seniority"))
        {
            all[faction].Members.Add(hero);
        }

        foreach (var (faction, enemy) in ReadPairs("SELECT faction, enemy FROM faction_enemies"))
        {
            all[faction].Enemies.Add(all[enemy]);
        }

        return [.. all.Values];

        List<(ulong, ulong)> ReadPairs(string sql) => database.Read(sql, row => ((ulong)row.GetInt64(0), (ulong)row.GetInt64(1)));
    }

    public int OfficeOf(ulong hero) => hero == Chief ? ChiefsOffice : 0;

    public IEnumerable<Statement> Snapshot()
    {
        long key = (long)id;
        yield return new("DELETE FROM faction_members WHERE faction = ?1", key);
        if (Members.Count == 0)
        {
            yield return new("DELETE FROM faction_enemies WHERE faction = ?1 OR enemy = ?1", key);
            yield return new("DELETE FROM factions WHERE id = ?1", key);
            yield break;
        }

        yield return new("DELETE FROM faction_enemies WHERE faction = ?1", key);
        yield return new("REPLACE INTO factions (id, name) VALUES (?1, ?2)", key, Name);
        foreach (var (seniority, hero) in Members.Index())
        {
            yield return new("REPLACE INTO faction_members (hero, faction, seniority) VALUES (?1, ?2, ?3)", (long)hero, key, seniority);
        }

        foreach (var enemy in Enemies)
        {
            yield return new("INSERT INTO faction_enemies (faction, enemy) VALUES (?1, ?2)", key, (long)enemy.Id);
        }
    }
}
