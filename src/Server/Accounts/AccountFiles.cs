using System.Text.Encodings.Web;
using System.Text.Json;

namespace Server;

/// <summary>One JSON file an account. It is written aside, flushed and renamed, so a kill leaves the old or the new.</summary>
internal sealed class AccountFiles : IDisposable
{
    private static readonly JsonSerializerOptions Readable = new()
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    private readonly string _folder;
    private readonly Action<string> _report;

    // Held open, so that a second server cannot work on the same files. The system frees it when the process dies.
    private readonly FileStream _claim;

    public AccountFiles(string dataFolder, Action<string> report)
    {
        _folder = Path.Combine(dataFolder, "accounts");
        _report = report;
        _ = OperatingSystem.IsWindows()
            ? Directory.CreateDirectory(_folder)
            : Directory.CreateDirectory(_folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        _claim = new FileStream(Path.Combine(dataFolder, "in-use"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
    }

    /// <summary>Ends when everything that was handed in so far is on the disk, or has failed.</summary>
    public Task LastWrite { get; private set; } = Task.CompletedTask;

    public IEnumerable<Account> ReadAll() => Directory.EnumerateFiles(_folder, "*.json").Select(Read);

    /// <summary>Takes the account as it is now and writes it on another thread, in the order of the calls. False after a failure.</summary>
    public Task<bool> WriteAsync(Account account)
    {
        string path = Path.Combine(_folder, $"{account.Number}.json");
        byte[] content = JsonSerializer.SerializeToUtf8Bytes(account, Readable);
        var write = LastWrite.ContinueWith(_ => Write(path, content), TaskScheduler.Default);
        LastWrite = write;
        return write;
    }

    public void Dispose()
    {
        LastWrite.Wait();
        _claim.Dispose();
    }

    // Skipping a damaged file would let the next login take the account's name.
    private static Account Read(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<Account>(File.ReadAllBytes(path), Readable)
                ?? throw new JsonException("It holds no account.");
        }
        catch (JsonException fault)
        {
            throw new InvalidDataException($"{path} is damaged. {fault.Message}", fault);
        }
    }

    private bool Write(string path, byte[] content)
    {
        try
        {
            using (var file = new FileStream(path + ".new", FileMode.Create))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }

            File.Move(path + ".new", path, overwrite: true);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            _report($"{path} could not be saved: {fault.Message}");
            return false;
        }
    }
}
