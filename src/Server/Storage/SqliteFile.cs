using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The server's one SQLite file, made at the first start. One thread at a time.</summary>
internal sealed class SqliteFile : IDisposable
{
    public const string Name = "world.sqlite";

    private const int SchemaVersion = 1;

    // Held open, so that a second server cannot work on the same folder. The system frees it when the process dies.
    private readonly FileStream? _claim;
    private readonly string _path;
    private readonly SqliteConnection _connection;

    /// <exception cref="IOException">The file is in use or write-protected, or the disk is full or fails.</exception>
    /// <exception cref="InvalidDataException">The file is empty, damaged, or of another version.</exception>
    public SqliteFile(string folder)
    {
        _ = OperatingSystem.IsWindows()
            ? Directory.CreateDirectory(folder)
            : Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        _path = Path.Combine(Path.GetFullPath(folder), Name);
        _connection = ConnectionTo(_path);
        try
        {
            _claim = new FileStream(Path.Combine(folder, "in-use"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            if (!File.Exists(_path))
            {
                Create(_path);
            }

            Open();
        }
        catch (Exception fault) when (fault is SqliteException or IOException or UnauthorizedAccessException)
        {
            Dispose();
            throw WorldFaults.Explain(_path, fault);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <exception cref="IOException">The disk does not give the rows.</exception>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public List<T> Read<T>(string sql, Func<SqliteDataReader, T> readRow)
    {
        try
        {
            using var command = Prepare(_connection, new(sql));
            using var reader = command.ExecuteReader();
            List<T> rows = [];
            while (reader.Read())
            {
                rows.Add(readRow(reader));
            }

            return rows;
        }
        catch (SqliteException fault)
        {
            throw WorldFaults.Explain(_path, fault);
        }
        catch (Exception fault) when (fault is InvalidDataException or InvalidCastException or InvalidOperationException or ArgumentException)
        {
            throw WorldFaults.Damage(_path, fault.Message);
        }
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

    public void Execute(Statement statement) => Execute(_connection, statement);

    public void Dispose()
    {
        _connection.Dispose();
        _claim?.Dispose();
    }

    private static SqliteConnection ConnectionTo(string path) =>
        new(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());

    // Under another name until it is whole: a first start that is killed must not leave an empty world, in which every name is free.
    private static void Create(string path)
    {
        string draft = path + ".new";
        foreach (string rest in (string[])[draft, draft + "-journal", path + "-wal", path + "-shm"])
        {
            File.Delete(rest);
        }

        using (var connection = ConnectionTo(draft))
        using (var schema = new StreamReader(typeof(SqliteFile).Assembly.GetManifestResourceStream("Schema.sql")!))
        {
            connection.Open();
            Execute(connection, new(schema.ReadToEnd()));
            Execute(connection, new($"PRAGMA user_version = {SchemaVersion}"));
        }

        File.Move(draft, path);
    }

    private static void Execute(SqliteConnection connection, Statement statement)
    {
        using var command = Prepare(connection, statement);
        command.ExecuteNonQuery();
    }

    private static SqliteCommand Prepare(SqliteConnection connection, Statement statement)
    {
        var command = connection.CreateCommand();
        command.CommandText = statement.Sql;
        foreach (var (index, value) in statement.Values.Index())
        {
            command.Parameters.AddWithValue($"?{index + 1}", value ?? DBNull.Value);
        }

        return command;
    }

    private void Open()
    {
        // The file holds password hashes. SQLite gives its journals the same rights.
        if (!OperatingSystem.IsWindows())
        {
            File.SetUnixFileMode(_path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        }

        _connection.Open();
        int version = Read("PRAGMA user_version", row => row.GetInt32(0))[0];
        if (version != SchemaVersion)
        {
            throw version > SchemaVersion
                ? new InvalidDataException($"{_path} was saved by a newer Lantern River. Please start that one.")
                : WorldFaults.Damage(_path, "It is empty.");
        }

        Execute(new("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL"));
        if (Read("PRAGMA quick_check(1)", row => row.GetString(0)) is not ["ok"] and [var finding, ..])
        {
            throw WorldFaults.Explain(_path, finding);
        }
    }
}
