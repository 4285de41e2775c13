using System.Text;

namespace ContentBuilder;

/// <summary>A source file that a bundle offers under a name.</summary>
internal sealed record Listing(string Name, string Path);

/// <summary>What goes into one bundle.</summary>
internal sealed class BundlePlan(string name, string folder)
{
    /// <summary>Its path in the package and in the manifest.</summary>
    public string Name => name;

    /// <summary>The content path that complaints about the bundle name.</summary>
    public string Folder => folder;

    public List<Listing> Listed { get; } = [];

    /// <summary>What the builder makes itself.</summary>
    public List<BundleEntry> Generated { get; } = [];

    /// <summary>Files in its folder that are no assets: some asset must include them.</summary>
    public List<string> SideFiles { get; } = [];

    /// <summary>The paths of the files that travel with it, unlisted, because its assets need them.</summary>
    public SortedSet<string> Carried { get; } = new(StringComparer.Ordinal);

    /// <summary>The bundles that it refers to directly, each with a file that does so.</summary>
    public OrderedDictionary<BundlePlan, string> Needs { get; } = [];

    public void AddText(string assetName, string text, string extension = ".txt") =>
        Generated.Add(new(assetName, new(assetName + extension, Encoding.UTF8.GetBytes(text)), []));
}
