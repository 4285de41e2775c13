using System.Globalization;
using System.Text.RegularExpressions;
using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Server;

/// <summary>
/// Says why a world cannot be opened, and what to do about it. Only what the file itself shows is damage: who is told to
/// begin anew because a disk is full loses a healthy world.
/// </summary>
internal static partial class WorldFaults
{
    // How Linux says that another process holds a file, and that a disk or the user's share of it is full.
    private const int TryAgain = 11;
    private const int NoSpace = 28;
    private const int QuotaExceeded = 122;

    // SQLite needs some for its journal, and calls it a fault of the disk when there is none.
    private const long LeastSpace = 1 << 20;

    public static InvalidDataException Damage(string path, string reason) =>
        new($"{path} cannot be used: {reason} Put a copy of it back, or move its folder away to begin a new world.");

    /// <summary>For what SQLite's own check has found. That a page could not be read is no damage.</summary>
    public static Exception Explain(string path, string finding)
    {
        string last = finding.Split('\n')[^1];
        return ErrorCode().Match(last) is { Success: true } match && PrimaryCode(match.Groups[1].Value) is not SQLITE_CORRUPT and var code
            ? Explain(path, new SqliteException(last, code))
            : Damage(path, $"It is damaged ({last}).");
    }

    public static Exception Explain(string path, Exception fault) => fault switch
    {
        SqliteException { SqliteErrorCode: SQLITE_CORRUPT or SQLITE_NOTADB or SQLITE_ERROR } => Damage(path, fault.Message),
        _ when IsForLackOfSpace(path, fault) =>
            new IOException($"The disk is full, and {path} needs a little space to be opened. Free some, and start again.", fault),
        SqliteException { SqliteErrorCode: SQLITE_BUSY or SQLITE_LOCKED } or IOException { HResult: TryAgain } =>
            new IOException($"Another program is using {path}. Close that program, and start again.", fault),
        SqliteException { SqliteErrorCode: SQLITE_READONLY or SQLITE_CANTOPEN or SQLITE_PERM } or UnauthorizedAccessException =>
            new IOException($"{path} cannot be written. The file and its folder must be yours, and not write-protected.", fault),
        SqliteException => new IOException($"{path} could not be read or written ({fault.Message.TrimEnd('.')}). Leave it where it is, check the disk, and start again.", fault),
        _ => fault,
    };

    private static bool IsForLackOfSpace(string path, Exception fault) => fault switch
    {
        SqliteException { SqliteErrorCode: SQLITE_FULL } or IOException { HResult: NoSpace or QuotaExceeded } => true,
        SqliteException { SqliteErrorCode: SQLITE_IOERR } => new DriveInfo(Path.GetDirectoryName(path)!).AvailableFreeSpace < LeastSpace,
        _ => false,
    };

    private static int PrimaryCode(string code) => int.Parse(code, CultureInfo.InvariantCulture) & 0xFF;

    [GeneratedRegex(@"error code[= ](\d+)")]
    private static partial Regex ErrorCode();
}
