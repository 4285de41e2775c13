namespace Engine.Rendering;

/// <summary>
/// Joins small things below its node into few meshes, since each mesh costs a draw of its own, however small it is.
/// What is joined can no longer be moved, hidden or given another look.
/// </summary>
public sealed class JoinedMeshes : Component
{
    /// <summary>The beginnings of the names of what is joined. Each of these has one material.</summary>
    public string[] Nodes { get; set; } = [];

    /// <summary>In metres. What lies in different squares stays apart, so that a camera leaves out what is behind it.</summary>
    public float SquareSize { get; set; } = 24;

    protected override void OnCreate()
    {
        var squares = Node.GetComponentsInChildren<MeshRenderer>()
            .Where(part => part is { Enabled: true, Mesh.SubMeshes.Length: 1 } && Nodes.Any(name => part.Name.StartsWith(name, StringComparison.Ordinal)))
            .GroupBy(part => (part.SharedMaterial, part.Node.Layer, Vector3.Round(part.Bounds.Center.Flat / SquareSize)));
        foreach (var square in squares)
        {
            // What stands on the ground comes before it, so that little is filled twice.
            MeshRenderer[] parts = [.. square.OrderByDescending(part => part.Bounds.Max.Y)];
            var (material, layer, _) = square.Key;
            new Node("Joined", Node) { Layer = layer }.Add(new MeshRenderer { Mesh = Join(parts), SharedMaterial = material });
            Array.ForEach(parts, part => part.Enabled = false);
        }
    }

    private Mesh Join(MeshRenderer[] parts)
    {
        Matrix4x4.Invert(Transform.LocalToWorld, out var fromWorld);
        List<Vector3> positions = [], normals = [];
        List<Vector4> colors = [];
        List<int> indices = [];
        foreach (var part in parts)
        {
            var (mesh, matrix, first) = (part.Mesh!, part.Transform.LocalToWorld * fromWorld, positions.Count);
            positions.AddRange(mesh.Positions.Select(position => Vector3.Transform(position, matrix)));
            normals.AddRange(mesh.Normals.Select(normal => Vector3.TransformNormal(normal, matrix).Normalized));
            colors.AddRange(mesh.Colors);
            indices.AddRange(mesh.Indices.Select(index => first + index));
        }

        return new Mesh { Name = "Joined", Positions = [.. positions], Normals = [.. normals], Colors = [.. colors], Indices = [.. indices] };
    }
}
