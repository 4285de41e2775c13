using Engine.Platform;

namespace Client.Resources;

/// <summary>Of several games that start at once, one makes the persistent folder ready, and the others wait for it.</summary>
internal static class InstallTurn
{
    private static State Current => Services.Get<State>();

    /// <summary>False while it is another game's.</summary>
    public static bool Take()
    {
        try
        {
            // Beside the folder, which may be wiped.
            return (Current.Turn ??= FileTurn.TryTake(Path.TrimEndingDirectorySeparator(Util.PersistentDataPath) + ".lock")) is not null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // A disk that takes no lock will take no files either, and the stage that needs them tells the player.
            return true;
        }
    }

    public static void End() => Current.Dispose();

    private sealed class State : IDisposable
    {
        public IDisposable? Turn { get; set; }

        public void Dispose()
        {
            Turn?.Dispose();
            Turn = null;
        }
    }
}
