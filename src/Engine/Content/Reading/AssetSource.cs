namespace Engine.Content;

/// <summary>A set of files whose assets are read on first use, and then kept: a bundle, or a folder of sources.</summary>
public abstract class AssetSource
{
    private readonly Dictionary<(string Path, string Name), Slot> _slots = [];
    private readonly List<string> _reading = [];

    protected AssetSource() => Services.Get<AssetCollector>().Watch(this);

    /// <summary>The file that a reader asks for as it is; null when there is none.</summary>
    protected internal abstract ContentFile? Include(AssetFile from, string path);

    /// <summary>The assets of the file that a reference names; null when there is none.</summary>
    protected internal abstract IReadOnlyList<Asset>? Follow(AssetFile from, string path);

    /// <summary>A file counts on an asset that the game looks up by name. Only a source that sees all content can check that.</summary>
    protected internal virtual void Expect(AssetFile from, Type type, DataNode name)
    {
    }

    /// <summary>Lets go of everything loaded; what others still use is found again.</summary>
    internal void Loosen()
    {
        foreach (var slot in _slots.Values)
        {
            slot.Held = null;
        }
    }

    /// <summary>The main asset first. A file whose main asset was destroyed is read anew.</summary>
    protected IReadOnlyList<Asset> AssetsOf(ContentFile file, string name)
    {
        if (_slots.TryGetValue((file.Path, name), out var slot) && slot.Weak.TryGetTarget(out var loaded) && loaded.Assets[0].IsAlive())
        {
            return (slot.Held = loaded).Assets;
        }

        if (_reading.Contains(file.Path))
        {
            throw file.Error($"It refers to itself: {string.Join(" -> ", _reading.SkipWhile(path => path != file.Path))} -> {file.Path}.");
        }

        _reading.Add(file.Path);
        try
        {
            loaded = Services.Get<AssetCollector>().Track(AssetReaders.Read(new AssetFile(this, file, name)));
            _slots[(file.Path, name)] = new Slot(new(loaded)) { Held = loaded };
            return loaded.Assets;
        }
        finally
        {
            _reading.Remove(file.Path);
        }
    }

    protected void DestroyLoaded()
    {
        foreach (var slot in _slots.Values)
        {
            if (slot.Weak.TryGetTarget(out var loaded))
            {
                loaded.Destroy();
            }
        }

        _slots.Clear();
    }

    private sealed record Slot(WeakReference<LoadedFile> Weak)
    {
        public LoadedFile? Held { get; set; }
    }
}
