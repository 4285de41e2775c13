using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The server's one SQLite file, made at the first start. One thread at a time.</summary>
internal sealed class SqliteFile : IDisposable
{
    public const string Name = "world.sqlite";

    private const int SchemaVersion = 1;

    // Held open, so that a second server cannot work on the same folder. The system frees it when the process dies.
    private readonly FileStream _claim;
    private readonly SqliteConnection _connection;

    /// <exception cref="IOException">Another server uses the folder.</exception>
    /// <exception cref="InvalidDataException">The file is damaged, or of another version.</exception>
    public SqliteFile(string folder)
    {
        _ = OperatingSystem.IsWindows()
            ? Directory.CreateDirectory(folder)
            : Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        string path = Path.Combine(folder, Name);
        _claim = new FileStream(Path.Combine(folder, "in-use"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            Open(path);
        }
        catch (Exception fault) when (fault is SqliteException or InvalidDataException)
        {
            Dispose();
            throw new InvalidDataException($"{path} cannot be used. {fault.Message}", fault);
        }
    }

    public List<T> Read<T>(string sql, Func<SqliteDataReader, T> readRow)
    {
        using var command = Prepare(new(sql));
        using var reader = command.ExecuteReader();
        List<T> rows = [];
        while (reader.Read())
        {
            rows.Add(readRow(reader));
        }

        return rows;
    }

    /// <summary>All of them or none, and on the disk when this returns.</summary>
    /// <exception cref="SqliteException">Nothing was written.</exception>
    public void Write(IEnumerable<Statement> statements)
    {
        using var transaction = _connection.BeginTransaction();
        foreach (var statement in statements)
        {
            Execute(statement);
        }

        transaction.Commit();
    }

    public void Execute(Statement statement)
    {
        using var command = Prepare(statement);
        command.ExecuteNonQuery();
    }

    public void Dispose()
    {
        _connection.Dispose();
        _claim.Dispose();
    }

    private void Open(string path)
    {
        // The file holds password hashes. SQLite gives its journals the same rights.
        _connection.Open();
        if (!OperatingSystem.IsWindows())
        {
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        }

        Execute(new("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL"));
        int version = Read("PRAGMA user_version", row => row.GetInt32(0))[0];
        if (version == 0)
        {
            using var schema = new StreamReader(typeof(SqliteFile).Assembly.GetManifestResourceStream("Schema.sql")!);
            Write([new(schema.ReadToEnd()), new($"PRAGMA user_version = {SchemaVersion}")]);
        }
        else if (version != SchemaVersion)
        {
            throw new InvalidDataException($"Its schema has version {version}, and this server knows {SchemaVersion}.");
        }
    }

    private SqliteCommand Prepare(Statement statement)
    {
        var command = _connection.CreateCommand();
        command.CommandText = statement.Sql;
        foreach (var (index, value) in statement.Values.Index())
        {
            command.Parameters.AddWithValue($"?{index + 1}", value ?? DBNull.Value);
        }

        return command;
    }
}
