using ContentBuilder;
using Engine.Platform;

namespace Fixtures;

/// <summary>A test's own small content folder and its package. The real one is <see cref="Repository.Package"/>.</summary>
public sealed class FixturePackage : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("lantern-river-package-");
    private DateTime _lastChange = DateTime.UnixEpoch;

    public FixturePackage(params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files)
        {
            Write(path, text);
        }
    }

    public string Content => Path.Combine(_folder.FullName, "content");

    /// <summary>What <see cref="Folders.Data"/> must be for a run to find it.</summary>
    public string Data => Path.Combine(_folder.FullName, "data");

    public string Streaming => Path.Combine(Data, "StreamingAssets");

    public FixturePackage Write(string path, string text)
    {
        string file = Path.Combine(Content, path);
        WholeFile.Write(file, text);

        // Two writes within one tick of the file system's clock would look the same.
        File.SetLastWriteTimeUtc(file, _lastChange = _lastChange.AddSeconds(1));
        return this;
    }

    /// <summary>Takes text files of the real content over.</summary>
    public FixturePackage Borrow(params string[] paths) =>
        paths.Aggregate(this, (_, path) => Write(path, File.ReadAllText(Path.Combine(Repository.Content, path))));

    public BuildResult Build() => ContentBuilder.Builder.Build(Content, Data);

    /// <summary>Builds it and makes it the data folder of the present run.</summary>
    public FixturePackage Install()
    {
        Build().ThrowIfFaulty();
        Folders.Data = Data;
        return this;
    }

    public void Dispose() => _folder.Delete(recursive: true);
}
