using Engine.Content;

namespace Client.World;

internal static class TemplatePlacement
{
    /// <summary>A copy where the template has it in the world, under the template's own name unless it is given another.</summary>
    public static Node InstantiateUnder(this Template template, Transform parent, string? name = null)
    {
        var copy = template.Instantiate();
        copy.Name = name ?? template.Name;
        copy.Transform.SetParent(parent);
        return copy;
    }
}
