using System.Text;

namespace Engine.Platform;

/// <summary>Writes beside the file and renames, so that a crash leaves the old content or the new. Makes the folder.</summary>
public static class WholeFile
{
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string beside = $"{path}.new";
        do
        {
            File.WriteAllBytes(beside, bytes);
        }
        while (!TryMove(beside, path));
    }

    // Another game that writes the same file may have moved this draft in place of its own.
    private static bool TryMove(string draft, string path)
    {
        try
        {
            File.Move(draft, path, overwrite: true);
            return true;
        }
        catch (FileNotFoundException)
        {
            return false;
        }
    }
}
