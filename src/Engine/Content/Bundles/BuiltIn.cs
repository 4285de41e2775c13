using Engine.Platform;

namespace Engine.Content;

/// <summary>What comes with the program itself: there before any bundle, loaded inside the call, by its path without extension.</summary>
public static class BuiltIn
{
    /// <summary>The archive's name in <see cref="Folders.Data"/>.</summary>
    public const string FileName = "BuiltIn";

    internal static PackedSource? Source => Current.Source ??= Open();

    private static State Current => Services.Get<State>();

    /// <summary>Null for a missing resource.</summary>
    public static T? Load<T>(string path) where T : Asset => (T?)Load(path, typeof(T));

    public static Asset? Load(string path, Type type) =>
        Current.Supplied.TryGetValue(path, out var supplied) && type.IsInstanceOfType(supplied) ? supplied : Source?.Load(path, type);

    /// <summary>Loads a built-in scene inside the call. False when there is none of that name.</summary>
    public static bool LoadScene(string name) => Source is not null && Scenes.Load(name);

    /// <summary>Puts an asset in the place of a packed one, or beside them, for this run.</summary>
    public static void Supply(string path, Asset asset) => Current.Supplied[path] = asset;

    private static PackedSource? Open()
    {
        string path = $"{Folders.Data}/{FileName}";
        var source = File.Exists(path) ? new PackedSource(BundleArchive.Read(File.OpenRead(path))) : null;
        source?.OfferScenes();
        return source;
    }

    private sealed class State
    {
        public PackedSource? Source { get; set; }

        public Dictionary<string, Asset> Supplied { get; } = new(StringComparer.OrdinalIgnoreCase);
    }
}
