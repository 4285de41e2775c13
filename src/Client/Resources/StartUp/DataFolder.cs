using Engine.Platform;

namespace Client.Resources;

/// <summary>
/// The persistent folder and the package. Start-up may be killed at any moment, so every file appears whole or not at all,
/// and "DataVersion", which vouches for the rest, is the first to go and the last to come.
/// </summary>
internal static class DataFolder
{
    public static string InstalledList => Installed(GameConst.FILES_NAME);

    public static string InstalledVersion => Installed(GameConst.DATA_VERSION);

    public static string Installed(string name) => Util.PersistentDataPath + name;

    public static string Packaged(string name) => Util.AppContentPath() + name;

    /// <summary>Null when the file is missing or cannot be read.</summary>
    public static string? ReadInstalledVersion()
    {
        using var file = WebRequest.Get(InstalledVersion);
        return file.Error is null ? file.Text : null;
    }

    /// <summary>
    /// Whether the folder has that very file. A line in the installed list does not prove it: a download or another package
    /// may have replaced the file since, and the list keeps old lines.
    /// </summary>
    public static bool Holds(MyAsset file)
    {
        string? checksum = null;
        return File.Exists(Installed(file.Name))
            && Guard.Run(file.Name, () => checksum = Util.MD5file(Installed(file.Name)))
            && checksum == file.Md5;
    }

    /// <summary>Leaves it empty. Links inside it are removed, not followed.</summary>
    public static void Wipe()
    {
        string folder = Path.TrimEndingDirectorySeparator(Util.PersistentDataPath);
        if (!Path.IsPathFullyQualified(folder) || !Path.GetFileName(folder).Equals(AppConst.APP_NAME, StringComparison.OrdinalIgnoreCase))
        {
            throw new IOException($"{folder} is not the game's own folder and is left alone.");
        }

        if (Directory.Exists(folder))
        {
            File.Delete(InstalledVersion);
            Directory.Delete(folder, recursive: true);
        }

        Directory.CreateDirectory(folder);
    }

    public static void CopyOut(string name)
    {
        LogManager.LogDebug("正在解包文件:>" + Packaged(name));
        WholeFile.Write(Installed(name), File.ReadAllBytes(Packaged(name)));
    }
}
