namespace Engine.Content;

/// <summary>
/// An open container of assets. Open what the manifest lists as its dependencies before loading from it.
/// Its scenes can be loaded through <see cref="Scenes"/> while it is open. Names of assets count without regard to case.
/// </summary>
public sealed class Bundle : Asset
{
    private Bundle(BundleArchive archive)
    {
        Name = archive.Name;
        Source = new PackedSource(archive);
    }

    /// <summary>All that are open now.</summary>
    public static IEnumerable<Bundle> Opened => Registry.Bundles;

    public IEnumerable<string> AssetNames => Source.Listed.Select(entry => entry.Name);

    internal PackedSource Source
    {
        get => field ?? throw new ObjectDisposedException(Name);
        private set;
    }

    private static OpenBundles Registry => Services.Get<OpenBundles>();

    /// <summary>Null, and an error in the log, for what is no bundle.</summary>
    public static Bundle? Open(byte[] bytes) => Logged(() => Read(new MemoryStream(bytes)), "memory");

    /// <summary>A path or a file address. Null, and an error in the log, when it is missing or no bundle.</summary>
    public static Bundle? Open(string address) => Logged(() => Read(address), address);

    /// <summary>Ends in a later frame. A failure logs nothing: it gives no result and an error text.</summary>
    public static Load<Bundle?> OpenAsync(string address) => Loading.Start<Bundle?>(() => Read(address));

    /// <summary>Null for a missing asset. <typeparamref name="T"/> may be <see cref="Asset"/> for any kind.</summary>
    public T? Load<T>(string name) where T : Asset => (T?)Load(name, typeof(T));

    public Asset? Load(string name, Type type) => IsDestroyed ? null : Source.Load(name, type);

    /// <summary>In the bundle's order, the further assets of each file included.</summary>
    public Asset[] LoadAll(Type type) => IsDestroyed ? [] : [.. Source.Listed.SelectMany(Source.TryRead).Where(type.IsInstanceOfType)];

    /// <summary>Never ends in the frame in which it starts.</summary>
    public Load<Asset?> LoadAsync(string name, Type type) => Loading.Start(() => Load(name, type));

    /// <summary>Reads its files one by one, over as many frames as they need.</summary>
    public Load<Asset[]> LoadAllAsync(Type type)
    {
        foreach (var entry in IsDestroyed ? [] : Source.Listed)
        {
            Loading.Start(() => IsDestroyed ? null : Source.TryRead(entry));
        }

        return Loading.Start(() => LoadAll(type));
    }

    /// <summary>Closes it. What was loaded from it stays usable, unless <paramref name="thorough"/> destroys that too.</summary>
    public void Unload(bool thorough = false)
    {
        if (thorough && !IsDestroyed)
        {
            Source.Destroy();
        }

        DestroyImmediate();
    }

    internal static Bundle? Find(string name) => Registry.Bundles.FindLast(bundle => bundle.Name == name);

    protected override void OnDestroy()
    {
        Registry.Bundles.Remove(this);
        foreach (var scene in Source.SceneEntries)
        {
            Scenes.Withdraw(scene.Name);
        }

        Source = null!;
    }

    private static Bundle Read(string address) => Read(File.OpenRead(Platform.Folders.ToPath(address)));

    private static Bundle Read(Stream stream)
    {
        var bundle = new Bundle(BundleArchive.Read(stream));
        Registry.Bundles.Add(bundle);
        bundle.Source.OfferScenes();
        return bundle;
    }

    private static Bundle? Logged(Func<Bundle> open, string from)
    {
        try
        {
            return open();
        }
        catch (Exception exception) when (Loading.IsReadFailure(exception))
        {
            Log.Error($"No bundle could be opened from {from}: {exception.Message}");
            return null;
        }
    }

    private sealed class OpenBundles
    {
        public List<Bundle> Bundles { get; } = [];
    }
}
