using System.Globalization;
using System.Text;

namespace Game;

/// <summary>Writes the engine's log to a file, and what is wrong to the terminal too. Each entry starts with its time and its channel, "[Exception]" say.</summary>
internal sealed class LogSink : IDisposable
{
    private readonly Lock _gate = new();
    private readonly FileStream? _file;

    /// <summary>The last run's log is kept beside the new one.</summary>
    public LogSink(string folder)
    {
        string path = Path.Combine(folder, "Game.log");
        Log.Written += Write;
        try
        {
            Directory.CreateDirectory(folder);
            if (File.Exists(path))
            {
                File.Move(path, Path.Combine(folder, "Game.previous.log"), overwrite: true);
            }

            _file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"There will be no log file: {exception.Message}");
        }
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (_gate)
        {
            _file?.Dispose();
        }
    }

    private void Write(LogEntry entry)
    {
        string line = string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff} [{entry.Channel}] {entry.PlainText}");
        lock (_gate)
        {
            if (entry.Channel >= LogChannel.Warning)
            {
                Console.Error.WriteLine(line);
            }

            try
            {
                if (_file?.CanWrite == true)
                {
                    _file.Write(Encoding.UTF8.GetBytes(line + Environment.NewLine));
                }
            }
            catch (IOException)
            {
                // A full disk costs the line, and not the game.
            }
        }
    }
}
