namespace Client.Resources;

/// <summary>The well-formed lines of a list such as "files.txt". The others are logged and left out.</summary>
internal sealed class FileList
{
    private readonly List<MyAsset> _files = [];
    private readonly HashSet<string> _lines = [];

    public IReadOnlyList<MyAsset> Files => _files;

    /// <summary>Empty for a missing file.</summary>
    public static FileList Read(string path)
    {
        var list = new FileList();
        foreach (string line in File.Exists(path) ? File.ReadAllLines(path).Where(line => line.Length > 0) : [])
        {
            if (MyAsset.Parse(line) is not { } file)
            {
                LogManager.LogError("fileArgs.Length != 3. tempFile:" + line);
            }
            else if (list._lines.Add(line))
            {
                list._files.Add(file);
            }
        }

        return list;
    }

    /// <summary>Reads a list that has come from a request, by way of a temporary file in the persistent folder.</summary>
    public static FileList ReadForeign(byte[] bytes)
    {
        string path = DataFolder.Installed(GameManager.TEMP_FILES_NAME);
        File.WriteAllBytes(path, bytes);
        var list = Read(path);
        File.Delete(path);
        return list;
    }

    public bool Contains(MyAsset file) => _lines.Contains(file.File);
}
