using Engine.Content;
using Engine.Physics;

namespace Engine.Rendering;

/// <summary>The triangles of a map's ground, arranged so that those under a shadow are found quickly.</summary>
public sealed class MeshTree(Mesh mesh) : Asset
{
    internal TriangleBvh Triangles { get; } = TriangleBvh.Of(mesh);
}

/// <summary>A map of "model" and "nodes": the meshes of that model whose nodes' names begin with one of these, in the model's space.</summary>
internal sealed class MeshTreeReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".meshtree"];

    public Asset Read(AssetFile file)
    {
        file.Data.AllowOnly("model", "nodes");
        string[] prefixes = file.Read<string[]>(file.Data.Required("nodes"));
        Vector3[] corners = [.. file.Load<Template>(file.Data.Required("model")).Root.GetComponentsInChildren<MeshRenderer>()
            .Where(part => prefixes.Any(prefix => part.Name.StartsWith(prefix, StringComparison.Ordinal)))
            .SelectMany(part => part.Mesh?.Indices ?? [], (part, index) => part.Transform.TransformPoint(part.Mesh!.Positions[index]))];
        return corners.Length > 0
            ? new MeshTree(new Mesh { Positions = corners, Indices = [.. Enumerable.Range(0, corners.Length)] })
            : throw file.Data.Required("nodes").Error("The model has no such meshes.");
    }
}
