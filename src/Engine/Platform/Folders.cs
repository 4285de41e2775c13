namespace Engine.Platform;

/// <summary>Where the program's files are: absolute, with "/" and without one at the end.</summary>
public static class Folders
{
    private const string PackagePrefix = "jar:file://";
    private const string PackageAssets = "!/assets";
    private const string FilePrefix = "file://";

    /// <summary>What the content builder has made. Unless it is set, the folder "Data" beside the program.</summary>
    public static string Data
    {
        get => Current.Data;
        set => Current.Data = Normalised(value);
    }

    /// <summary>The packaged bundles and lists, inside <see cref="Data"/>.</summary>
    public static string Streaming => $"{Data}/StreamingAssets";

    /// <summary>The writable folder. By default a temporary one that ends with the run, so that no test touches a player's.</summary>
    public static string Persistent
    {
        get => Current.Persistent ??= Normalised((Current.Temporary = Directory.CreateTempSubdirectory("engine-")).FullName);
        set => Current.Persistent = Normalised(value);
    }

    private static State Current => Services.Get<State>();

    /// <summary>The system's place for a product's data of the present user.</summary>
    public static string OfUser(string product) => Normalised(Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), product));

    /// <summary>
    /// The file that an address means. What follows "file://" is a raw path: nothing in it is decoded.
    /// The inside of an Android package is the streaming folder, and anything else is a path already.
    /// </summary>
    public static string ToPath(string address)
    {
        if (address.StartsWith(PackagePrefix, StringComparison.Ordinal) && address.Split(PackageAssets, 2) is [_, var inside])
        {
            return Streaming + inside;
        }

        if (!address.StartsWith(FilePrefix, StringComparison.Ordinal))
        {
            return address;
        }

        string path = address[FilePrefix.Length..].TrimStart('/');
        return Path.IsPathFullyQualified(path) ? path : $"/{path}";
    }

    private static string Normalised(string folder) => Path.GetFullPath(folder).Replace(Path.DirectorySeparatorChar, '/').TrimEnd('/');

    private sealed class State : IDisposable
    {
        public string Data = Normalised(Path.Combine(AppContext.BaseDirectory, "Data"));
        public string? Persistent;
        public DirectoryInfo? Temporary;

        public void Dispose()
        {
            if (Directory.Exists(Temporary?.FullName))
            {
                Temporary.Delete(recursive: true);
            }
        }
    }
}
