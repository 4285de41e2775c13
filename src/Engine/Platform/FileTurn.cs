namespace Engine.Platform;

/// <summary>What several processes may not do at once they do in turn: whoever holds the file has it, and its death ends it.</summary>
public static class FileTurn
{
    // How Linux, macOS and Windows say that another process holds a file.
    private static readonly int[] InUse = [11, 35, unchecked((int)0x80070020)];

    /// <summary>Makes the file. Null while another process, or another holder in this one, has the turn.</summary>
    public static IDisposable? TryTake(string path)
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException fault) when (InUse.Contains(fault.HResult))
        {
            return null;
        }
    }
}
