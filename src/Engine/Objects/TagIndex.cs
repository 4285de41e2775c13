using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The active nodes by their tags, so that a search by tag does not walk the scene.</summary>
internal sealed class TagIndex
{
    private readonly Dictionary<string, List<Node>> _byTag = [];

    private static Dictionary<string, List<Node>> ByTag => Services.Get<TagIndex>()._byTag;

    public static ReadOnlySpan<Node> Of(string tag) => CollectionsMarshal.AsSpan(ByTag.GetValueOrDefault(tag));

    public static void Add(string tag, Node node)
    {
        if (tag.Length > 0)
        {
            (CollectionsMarshal.GetValueRefOrAddDefault(ByTag, tag, out _) ??= []).Add(node);
        }
    }

    public static void Remove(string tag, Node node)
    {
        if (tag.Length > 0)
        {
            ByTag.GetValueOrDefault(tag)?.Remove(node);
        }
    }
}
