using Engine.Platform;

namespace Client.Resources;

/// <summary>Where each resource file lies: in the package, or in the persistent folder, which wins.</summary>
internal sealed class FileTables
{
    public Dictionary<string, MyAsset> StreamAssets { get; } = [];

    public Dictionary<string, MyAsset> PersistentAssets { get; } = [];

    /// <summary>Null for a file that neither table holds.</summary>
    public string? AddressOf(string fileName) =>
        PersistentAssets.ContainsKey(fileName) ? $"file:///{Util.PersistentDataPath}{fileName}"
        : !StreamAssets.ContainsKey(fileName) ? null
        : Device.Current.Platform == PlatformKind.Android ? $"{Folders.Streaming}/{fileName}"
        : $"file://{Folders.Streaming}/{fileName}";
}
