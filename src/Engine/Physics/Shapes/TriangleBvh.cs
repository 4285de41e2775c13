/*
 * Finds the triangles of a mesh near a box, under a solid or along a ray without testing them all.
 * Of keeps one tree per mesh and builds a new one when the mesh's version has changed. Build sorts
 * the triangles in place and fills the boxes; the queries then walk down from box 1, halving the
 * triangles exactly as Build did, so no ranges are stored.
 */
using System.Runtime.CompilerServices;
using Engine.Rendering;

namespace Engine.Physics;

/// <summary>A bounding volume hierarchy (BVH) over a mesh's triangles. The children of box n are 2n and 2n + 1, and each takes half of its triangles.</summary>
internal sealed class TriangleBvh
{
    /// <summary>
    /// Build and the queries must stop at the same count, or a query would read boxes that were
    /// never filled.
    /// </summary>
    private const int MostInLeaf = 4;

    /// <summary>
    /// The weak keys let a mesh and its tree be collected together; the tree holds copies of the
    /// corners, not the mesh.
    /// </summary>
    private static readonly ConditionalWeakTable<Mesh, TriangleBvh> ByMesh = [];

    private readonly (Vector3 A, Vector3 B, Vector3 C)[] _triangles;
    private readonly Bounds[] _boxes;
    private readonly int _meshVersion;

    private TriangleBvh(Mesh mesh)
    {
        _meshVersion = mesh.Version;
        // The number of indices must be a multiple of three, or the last chunk is too short and
        // throws.
        _triangles = [.. mesh.Indices.Select(index => mesh.Positions[index]).Chunk(3).Select(t => (t[0], t[1], t[2]))];
        // Slot 0 stays unused. Ten triangles give 10 / 4 + 1 = 3, rounded up to 4, so 8 slots; the
        // halves of 5 split once more, and the last box is 7.
        _boxes = new Bounds[2 * BitOperations.RoundUpToPowerOf2((uint)(_triangles.Length / MostInLeaf + 1))];
        Build(1, _triangles);
    }

    public static TriangleBvh Of(Mesh mesh)
    {
        if (!ByMesh.TryGetValue(mesh, out var tree) || tree._meshVersion != mesh.Version)
        {
            ByMesh.AddOrUpdate(mesh, tree = new TriangleBvh(mesh));
        }

        return tree;
    }

    /// <summary>
    /// A finite limit makes a missed box, at infinity, always exceed it. The limit only skips
    /// boxes, so the result can still lie beyond the length.
    /// </summary>
    public float DistanceAlong(Vector3 origin, Vector3 direction, float length) =>
        DistanceAlong(1, _triangles, origin, direction, MathF.Min(length, float.MaxValue));

    public bool Overlaps(in Solid solid, in Bounds inMeshSpace, in Matrix4x4 toWorld) => Overlaps(1, _triangles, solid, inMeshSpace, toWorld);

    /// <summary>Appends the triangles that may touch a box of the mesh's space.</summary>
    public void Gather(in Bounds around, List<(Vector3 A, Vector3 B, Vector3 C)> found) => Gather(1, _triangles, around, found);

    private void Gather(int box, ReadOnlySpan<(Vector3, Vector3, Vector3)> triangles, in Bounds around, List<(Vector3, Vector3, Vector3)> found)
    {
        if (!_boxes[box].Overlaps(around))
        {
            return;
        }

        if (triangles.Length <= MostInLeaf)
        {
            // The whole leaf is added without testing its triangles one by one, so some may lie
            // outside the box.
            found.AddRange(triangles);
            return;
        }

        Gather(2 * box, triangles[..(triangles.Length / 2)], around, found);
        Gather(2 * box + 1, triangles[(triangles.Length / 2)..], around, found);
    }

    private void Build(int box, Span<(Vector3 A, Vector3 B, Vector3 C)> triangles)
    {
        var bounds = Bounds.Empty;
        foreach (var (a, b, c) in triangles)
        {
            bounds = bounds.Including(a).Including(b).Including(c);
        }

        // The margin gives depth to a flat group, such as a level floor.
        _boxes[box] = Bounds.Around(bounds.Center, bounds.Size / 2 + new Vector3(0.001f));
        if (triangles.Length > MostInLeaf)
        {
            var size = bounds.Size;
            // Splits along the longest side; on a tie x goes before y, and y before z.
            int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
            // The sum of the corners orders triangles as their centres would, without dividing by
            // three.
            triangles.Sort((p, q) => (p.A + p.B + p.C)[axis].CompareTo((q.A + q.B + q.C)[axis]));
            Build(2 * box, triangles[..(triangles.Length / 2)]);
            Build(2 * box + 1, triangles[(triangles.Length / 2)..]);
        }
    }

    private float DistanceAlong(int box, ReadOnlySpan<(Vector3, Vector3, Vector3)> triangles, Vector3 origin, Vector3 direction, float limit)
    {
        float nearest = float.PositiveInfinity;
        if (Rays.IntoBox(origin, Vector3.One / direction, _boxes[box]) > limit)
        {
            return nearest;
        }

        if (triangles.Length > MostInLeaf)
        {
            nearest = DistanceAlong(2 * box, triangles[..(triangles.Length / 2)], origin, direction, limit);
            // What the first half found limits the second: after a hit at 3, a box entered at 5 is
            // skipped.
            return MathF.Min(nearest, DistanceAlong(2 * box + 1, triangles[(triangles.Length / 2)..], origin, direction, MathF.Min(limit, nearest)));
        }

        foreach (var (a, b, c) in triangles)
        {
            nearest = MathF.Min(nearest, Rays.IntoTriangle(origin, direction, a, b, c));
        }

        return nearest;
    }

    private bool Overlaps(int box, ReadOnlySpan<(Vector3, Vector3, Vector3)> triangles, in Solid solid, in Bounds around, in Matrix4x4 toWorld)
    {
        if (!_boxes[box].Overlaps(around))
        {
            return false;
        }

        if (triangles.Length > MostInLeaf)
        {
            return Overlaps(2 * box, triangles[..(triangles.Length / 2)], solid, around, toWorld)
                || Overlaps(2 * box + 1, triangles[(triangles.Length / 2)..], solid, around, toWorld);
        }

        // Boxes are compared in mesh space, but triangles go to world space, since a scaled mesh
        // would distort the solid there.
        foreach (var (a, b, c) in triangles)
        {
            if (solid.Overlaps(Vector3.Transform(a, toWorld), Vector3.Transform(b, toWorld), Vector3.Transform(c, toWorld)))
            {
                return true;
            }
        }

        return false;
    }
}
