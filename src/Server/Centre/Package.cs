namespace Server;

/// <summary>What the game centre offers of a package: its list, its version and the files on the list, and nothing else.</summary>
internal sealed class Package(string folder)
{
    private const string ListName = "files.txt";
    private const string VersionName = "DataVersion";

    private readonly string _root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;

    /// <summary>Read anew each time, like the files, so that a new build is offered without a restart.</summary>
    public string Version => File.ReadAllText(_root + VersionName).Trim();

    public byte[]? Read(string name)
    {
        if (name is not (ListName or VersionName) && !File.ReadLines(_root + ListName).Any(line => line.Split('|')[0] == name))
        {
            return null;
        }

        string path = Path.GetFullPath(_root + name);
        return path.StartsWith(_root, StringComparison.Ordinal) && File.Exists(path) ? File.ReadAllBytes(path) : null;
    }
}
