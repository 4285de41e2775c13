namespace Engine.Content;

/// <summary>
/// Makes assets of one kind of file. Every class that implements it is found by itself, and one instance serves all files.
/// The content builder runs it too, without a window: whatever it throws there stops the build.
/// </summary>
public interface IAssetReader
{
    /// <summary>In lower case, with the dot.</summary>
    IEnumerable<string> Extensions { get; }

    /// <summary>The file's main asset, which takes the file's name. Others go to <see cref="AssetFile.Add"/>.</summary>
    Asset Read(AssetFile file);
}
