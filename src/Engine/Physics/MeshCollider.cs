using Engine.Rendering;

namespace Engine.Physics;

/// <summary>The triangles of a mesh, seen from both sides. It has no inside, and meets no other mesh.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Without one, that of the node's renderer.</summary>
    public Mesh? Mesh { get; set; }

    public override Bounds Bounds => (Shape?.Bounds ?? default).Transformed(Transform.LocalToWorld);

    internal Mesh? Shape => Mesh.Alive() ?? GetComponent<MeshRenderer>()?.Mesh.Alive();

    internal bool Overlaps(in Solid solid) =>
        Shape is { } mesh && Matrix4x4.Invert(Transform.LocalToWorld, out var toLocal)
        && TriangleBvh.Of(mesh).Overlaps(solid, solid.Bounds.Transformed(toLocal), Transform.LocalToWorld);

    private protected override float DistanceAlong(Ray ray, float length) =>
        Shape is { } mesh && Matrix4x4.Invert(Transform.LocalToWorld, out var toLocal)
            ? TriangleBvh.Of(mesh).DistanceAlong(Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal), length)
            : float.PositiveInfinity;
}
