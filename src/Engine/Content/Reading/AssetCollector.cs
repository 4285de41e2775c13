using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Engine.Content;

/// <summary>The assets of one file. They live as long as anybody refers to one of them.</summary>
internal sealed class LoadedFile(Asset[] assets, ConcurrentQueue<LoadedFile> unused)
{
    ~LoadedFile() => unused.Enqueue(this);

    public Asset[] Assets => assets;

    public void Destroy() => Array.ForEach(assets, asset => asset.DestroyImmediate());
}

/// <summary>
/// Finds the assets that nobody uses. Users can be anywhere (a node, a pool, a registry, a script), so the garbage collector is asked;
/// what it finds is destroyed on the main thread, which also frees the copies on the graphics card.
/// </summary>
internal sealed class AssetCollector
{
    private readonly ConditionalWeakTable<AssetSource, object?> _sources = [];
    private readonly ConditionalWeakTable<object, LoadedFile> _fileOf = [];
    private readonly ConcurrentQueue<LoadedFile> _unused = new();

    public void Watch(AssetSource source) => _sources.Add(source, null);

    public LoadedFile Track(Asset[] assets)
    {
        // A reader may pass on an asset of another file; that one decides about its life.
        var file = new LoadedFile([assets[0], .. assets.Skip(1).Where(asset => !_fileOf.TryGetValue(asset, out _))], _unused);
        foreach (var asset in file.Assets)
        {
            _fileOf.TryAdd(asset, file);
            if (asset is Template template)
            {
                _fileOf.TryAdd(template.Root, file);
            }
        }

        return file;
    }

    public void Collect()
    {
        foreach (var (source, _) in _sources)
        {
            source.Loosen();
        }

        GC.Collect();
        GC.WaitForPendingFinalizers();
        while (_unused.TryDequeue(out var file))
        {
            file.Destroy();
        }
    }
}
