using Engine.Platform;

namespace LuaLayer;

public static partial class Util
{
    private const string ProductFolder = "telvan/";

    /// <summary>The folder that the resource pipeline fills, and wipes. A desktop counts as a mobile device here.</summary>
    public static string PersistentDataPath => Device.Current switch
    {
        { IsMobile: false, Platform: PlatformKind.MacEditor } when AppConst.RES_MODE != AppResMode.ASSET_DATABASE =>
            Folders.Data[..(Folders.Data.LastIndexOf('/') + 1)] + ProductFolder,

        // Anywhere else a drive letter would name a folder below the current one.
        { IsMobile: false } when OperatingSystem.IsWindows() => "c:/" + ProductFolder,
        _ => $"{Folders.Persistent}/{ProductFolder}",
    };

    public static string ResPath => Folders.Data + "/Resources/";

    public static string OutsideDataSavePath => Folders.Data + "/../../AB/";

    public static string GetRelativePath() =>
        Device.Current is { IsEditor: true } or { IsMobile: true } ? "file:///" + PersistentDataPath : $"file://{Folders.Streaming}/";

    /// <summary>Where the content lies that came with the program.</summary>
    public static string AppContentPath() => Device.Current.Platform switch
    {
        PlatformKind.Android => $"jar:file://{Folders.Data}!/assets/",
        PlatformKind.Ios => Folders.Data + "/Raw/",
        _ => Folders.Streaming + "/",
    };

    public static string GetFileText(string path) => File.ReadAllText(path);

    /// <summary>In the editor -1 while the content is not built; otherwise 0. The binding is part of the program and can't be missing.</summary>
    public static int CheckRuntimeFile() => Device.Current.IsEditor && !File.Exists($"{Folders.Streaming}/{GameConst.FILES_NAME}") ? -1 : 0;

    public static bool CheckEnvironment() => true;
}
