namespace Engine.Content;

/// <summary>Which bundles there are, what each needs, and a hash of each one's bytes.</summary>
public sealed class BundleManifest(IReadOnlyDictionary<string, BundleManifest.Entry> entries) : Asset
{
    public const string Extension = ".manifest";

    /// <summary>Sorted.</summary>
    public string[] Paths => [.. entries.Keys.Order(StringComparer.Ordinal)];

    /// <summary>Direct and indirect ones, each before what it depends on itself. None for an unknown path.</summary>
    public string[] DependenciesOf(string path) => [.. entries.GetValueOrDefault(path)?.Dependencies ?? []];

    /// <summary>Empty for an unknown path.</summary>
    public string HashOf(string path) => entries.GetValueOrDefault(path)?.Hash ?? "";

    /// <summary>The text of its file.</summary>
    public string ToJson() => Json.Write(Paths.ToDictionary(path => path, path => entries[path]));

    public sealed record Entry(string Hash, string[] Dependencies);

    private sealed class Reader : IAssetReader
    {
        public IEnumerable<string> Extensions => [Extension];

        public Asset Read(AssetFile file) => new BundleManifest(Json.Read<Dictionary<string, Entry>>(file.Bytes) ?? []);
    }
}
