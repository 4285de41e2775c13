namespace Engine.Content;

/// <summary>
/// What a reader gets. Everything that it loads or includes through this object is noted by the content builder,
/// and is therefore there when the file is read again from a bundle.
/// </summary>
public sealed class AssetFile : ContentFile
{
    private readonly AssetSource _source;
    private readonly List<Asset> _parts = [];

    internal AssetFile(AssetSource source, ContentFile file, string name) : base(file.Path, file.Bytes)
    {
        _source = source;
        Name = name;
        Binder = new Binder(this);
    }

    /// <summary>The asset's name: <see cref="ContentFile.Stem"/>, unless a bundle takes the file in under another.</summary>
    public string Name { get; }

    public Binder Binder { get; }

    internal IReadOnlyList<Asset> Parts => _parts;

    /// <summary>What comes from a bundle has passed the content builder already.</summary>
    internal bool IsUnchecked => _source is ContentFolder;

    /// <summary>Hands in a further asset of this file. References reach it by its type, or as "path#name".</summary>
    public T Add<T>(T part) where T : Asset
    {
        _parts.Add(part);
        return part;
    }

    public T Read<T>(DataNode data) => Binder.Read<T>(data);

    /// <summary>The asset that "path" or "path#name" means.</summary>
    public T Load<T>(DataNode reference) where T : Asset => (T)Load(reference, typeof(T));

    /// <inheritdoc cref="Load{T}(DataNode)"/>
    public T Load<T>(string reference) where T : Asset => Load<T>(new DataNode(Path, 0, reference));

    public Asset Load(DataNode reference, Type type)
    {
        var (path, part) = reference.Text.Split('#', 2) is [var before, var after] ? (before, after) : (reference.Text, null);
        var assets = path.Length == 0 ? _parts : AssetsOf(path, reference);
        var fitting = assets.Where(type.IsInstanceOfType).ToList();
        return fitting.Find(asset => part is null || asset.Name == part) ?? throw reference.Error(fitting.Count == 0
            ? $"\"{path}\" holds no {type.Name}."
            : $"\"{path}\" holds no {type.Name} \"{part}\". It has: {string.Join(", ", fitting.Select(asset => asset.Name))}.");
    }

    /// <summary>Every asset of that type in another file: all clips of a model, say.</summary>
    public IEnumerable<T> LoadAll<T>(DataNode reference) where T : Asset => AssetsOf(reference.Text, reference).OfType<T>();

    /// <summary>Has the content builder make sure that some bundle lists such an asset, without making that bundle a dependency.</summary>
    public void Expect<T>(DataNode name) where T : Asset => _source.Expect(this, typeof(T), name);

    /// <summary>Another file as it is: a shader's shared code, say.</summary>
    public ContentFile Include(string reference) => TryInclude(reference) ?? throw Error($"There is no file \"{Resolve(reference)}\".");

    /// <summary>Side data that may be absent: <c>TryInclude($"./{Stem}.json")</c>.</summary>
    public ContentFile? TryInclude(string reference) => _source.Include(this, Resolve(reference));

    private IReadOnlyList<Asset> AssetsOf(string path, DataNode at) =>
        _source.Follow(this, Resolve(path)) ?? throw at.Error($"There is no file \"{Resolve(path)}\".");
}
