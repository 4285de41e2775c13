namespace Server;

/// <summary>SQL with its values, which stand in it as "?1", "?2" and so on.</summary>
internal readonly record struct Statement(string Sql, params object?[] Values);

/// <summary>Something that lives in memory and has its rows in the database.</summary>
internal interface IStored
{
    /// <summary>What brings its rows to its present state, whatever they hold. The statements run later, on another thread.</summary>
    IEnumerable<Statement> Snapshot();
}
