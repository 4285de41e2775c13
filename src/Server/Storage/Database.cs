using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Write-behind with group commit: whatever has changed since the last commit goes into the next one, which is one
/// transaction on another thread. A commit that fails is repeated until it succeeds. For the lobby's thread.
/// </summary>
internal sealed class Database(ServerOptions options, LobbyThread lobby) : IDisposable
{
    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromSeconds(1);

    private readonly SqliteFile _file = new(options.DataFolder);
    private readonly HashSet<IStored> _changed = [];
    private TaskCompletionSource<bool>? _awaited;
    private long _nextCommit = 1;
    private long? _failedAt;
    private int _failures;
    private bool _isWriting;

    public event Action? Committed;

    /// <summary>Commits are numbered from 1, and one that has succeeded holds all before it.</summary>
    public long LastCommit { get; private set; }

    /// <summary>Several commits in a row have failed.</summary>
    public bool IsStuck => _failures >= 5;

    /// <summary>Makes SQLite refuse every write, as it does on a full disk.</summary>
    public bool IsReadOnly { get; set; }

    /// <summary>Only while the server starts: afterwards the file belongs to the writing thread.</summary>
    public List<T> Read<T>(string sql, Func<SqliteDataReader, T> readRow) => _file.Read(sql, readRow);

    /// <returns>The number of the commit that will hold it.</returns>
    public long Save(IStored changed)
    {
        _changed.Add(changed);
        return _nextCommit;
    }

    /// <summary>Commits as soon as the file is free. After false the changes are still due.</summary>
    public Task<bool> SaveAsync(params ReadOnlySpan<IStored> changed)
    {
        foreach (var row in changed)
        {
            Save(row);
        }

        var done = (_awaited ??= new(TaskCreationOptions.RunContinuationsAsynchronously)).Task;
        Commit();
        return done;
    }

    /// <summary>Between two pieces of work, so that what one of them has changed is never split.</summary>
    public void Commit()
    {
        bool mayTry = _failedAt is not { } failedAt || options.Clock.GetElapsedTime(failedAt) >= PauseAfterFailure;
        if (!_isWriting && (_awaited is not null || (_changed.Count > 0 && mayTry)))
        {
            _isWriting = true;
            lobby.Post(CommitAsync);
        }
    }

    public void Dispose() => _file.Dispose();

    private async Task CommitAsync()
    {
        var (number, awaited, isReadOnly) = (_nextCommit++, _awaited, IsReadOnly);
        IStored[] rows = [.. _changed];
        Statement[] statements = [.. rows.SelectMany(row => row.Snapshot())];
        _changed.Clear();
        _awaited = null;

        var fault = await lobby.RunAside(() => Write(statements, isReadOnly));
        _isWriting = false;
        if (fault is null)
        {
            (LastCommit, _failedAt, _failures) = (number, null, 0);
            Committed?.Invoke();
        }
        else
        {
            NoteFailure(fault);
            _changed.UnionWith(rows);
        }

        awaited?.SetResult(fault is null);
        Commit();
    }

    private Exception? Write(Statement[] statements, bool isReadOnly)
    {
        try
        {
            _file.Execute(new(isReadOnly ? "PRAGMA query_only = ON" : "PRAGMA query_only = OFF"));
            _file.Write(statements);
            return null;
        }
        catch (Exception fault) when (fault is SqliteException or InvalidOperationException)
        {
            return fault;
        }
    }

    private void NoteFailure(Exception fault)
    {
        if (++_failures == 1)
        {
            options.Report($"Nothing can be saved; the server keeps trying. {fault.Message}");
        }

        _failedAt = options.Clock.GetTimestamp();
    }
}
