/*
 * Concatenates the vertex attributes of a mesh's primitives in one fixed order, so that the same
 * index means the same vertex in each array that is filled. Triangle corners are then shifted by
 * the number of vertices before their primitive, and material names become slots in the caller's
 * list, which lets several meshes share one numbering. A node with a skin also gets bind poses and
 * bone weights. Corners or joints out of range end the build with an exception.
 */
using System.Runtime.CompilerServices;
using Engine.Rendering;
using Gltf = SharpGLTF.Schema2;

namespace Engine.Models;

/// <summary>Joins the primitives of a glTF mesh into one mesh with a part for each material.</summary>
internal static class MeshBuilder
{
    private const string DefaultMaterial = "Palette";
    /// <summary>
    /// A BoneWeight is built from byte indices, which reach 255.
    /// </summary>
    private const int MostBones = byte.MaxValue + 1;

    // The light formula draws these like the default one, and a part of their own would cost a draw of its own.
    private static readonly string[] AlikeMaterials = ["Metal", "Silk"];

    // One array for all meshes of a skin, by which a renderer sees that they can share a pose.
    private static readonly ConditionalWeakTable<Gltf.Skin, Matrix4x4[]> BindPoses = [];

    /// <param name="slots">Names of materials by slot; new ones are appended.</param>
    public static Mesh Build(Gltf.Node node, List<string> slots)
    {
        var parts = node.Mesh.Primitives;
        var mesh = new Mesh
        {
            Name = TreeBuilder.NameOf(node),
            Positions = Mirrored(Gather(parts, "POSITION", static data => data.AsVector3Array(), default)),
            Normals = Mirrored(Gather(parts, "NORMAL", static data => data.AsVector3Array(), Vector3.Up)),
            Colors = Gather(parts, "COLOR_0", static data => data.AsColorArray(), Vector4.One),

            // The file counts rows from the top.
            Uvs = [.. Gather(parts, "TEXCOORD_0", static data => data.AsVector2Array(), default).Select(uv => uv with { Y = 1 - uv.Y })],
        };

        // Needs the vertices in place, because the corners are checked against the mesh's vertex
        // count.
        AddTriangles(mesh, parts, slots);
        if (node.Skin is { } skin)
        {
            AddSkin(mesh, parts, skin);
        }

        return mesh;
    }

    private static int VertexCount(Gltf.MeshPrimitive part) => part.GetVertexAccessor("POSITION").Count;

    /// <summary>Empty when no part has the attribute.</summary>
    private static T[] Gather<T>(IReadOnlyList<Gltf.MeshPrimitive> parts, string attribute, Func<Gltf.Accessor, IList<T>> read, T absent)
    {
        if (parts.All(part => part.GetVertexAccessor(attribute) is null))
        {
            return [];
        }

        var all = new T[parts.Sum(VertexCount)];
        int first = 0;
        foreach (var part in parts)
        {
            if (part.GetVertexAccessor(attribute) is { } data)
            {
                read(data).CopyTo(all, first);
            }
            else
            {
                // Keeps later parts aligned: if 100 vertices have colours and the next 50 have
                // none, those 50 become white instead of shifting what follows.
                Array.Fill(all, absent, first, VertexCount(part));
            }

            first += VertexCount(part);
        }

        return all;
    }

    private static Vector3[] Mirrored(Vector3[] vectors)
    {
        // Overwrites the array in place through the reference; Gather has just made it, so the
        // model's own data stays as it was.
        foreach (ref var vector in vectors.AsSpan())
        {
            vector = Mirror.Of(vector);
        }

        return vectors;
    }

    private static void AddTriangles(Mesh mesh, IReadOnlyList<Gltf.MeshPrimitive> parts, List<string> slots)
    {
        List<int> indices = [];
        List<SubMesh> subMeshes = [];
        int firstVertex = 0;
        foreach (var part in parts)
        {
            int firstIndex = indices.Count;
            foreach (var (a, b, c) in part.GetTriangleIndices())
            {
                // Mirroring turns a triangle's winding around, and swapping the last two corners
                // turns it back.
                indices.AddRange(firstVertex + a, firstVertex + c, firstVertex + b);
            }

            string material = part.Material?.Name is { } name && !AlikeMaterials.Contains(name) ? name : DefaultMaterial;
            if (!slots.Contains(material))
            {
                slots.Add(material);
            }

            int slot = slots.IndexOf(material);
            // Only neighbours are joined, since a part is one unbroken run of indices. Primitives
            // with Palette, Metal and Glass give two parts: the first two share the Palette slot,
            // and the merged run starts at the earlier first index.
            if (subMeshes is [.., var last] && last.MaterialSlot == slot)
            {
                firstIndex = last.FirstIndex;
                subMeshes.RemoveAt(subMeshes.Count - 1);
            }

            subMeshes.Add(new SubMesh(firstIndex, indices.Count - firstIndex, slot));
            firstVertex += VertexCount(part);
        }

        // As an unsigned number a negative index becomes huge, so one comparison catches both
        // ends.
        if (indices.Exists(index => (uint)index >= mesh.VertexCount))
        {
            throw new InvalidDataException($"A triangle of {mesh.Name} has a corner that the mesh lacks.");
        }

        (mesh.Indices, mesh.SubMeshes) = ([.. indices], [.. subMeshes]);
    }

    private static void AddSkin(Mesh mesh, IReadOnlyList<Gltf.MeshPrimitive> parts, Gltf.Skin skin)
    {
        var joints = Gather(parts, "JOINTS_0", static data => data.AsVector4Array(), default);
        // A part without weights follows its first joint fully, which is joint 0 if it has no
        // joints either.
        var weights = Gather(parts, "WEIGHTS_0", static data => data.AsVector4Array(), Vector4.UnitX);
        // Must pass before WeightOf narrows the indices to bytes, where 256 would silently turn
        // into 0.
        if (skin.JointsCount > MostBones || !joints.All(four => Vector4.LessThanAll(four, new Vector4(skin.JointsCount))))
        {
            throw new InvalidDataException($"{mesh.Name} has more than {MostBones} bones, or follows one that its skin lacks.");
        }

        // Meshes of one skin receive the very same array, so changing it for one would change it
        // for the others. The table does not keep the skin itself alive.
        mesh.BindPoses = BindPoses.GetValue(
            skin, static skin => [.. Enumerable.Range(0, skin.JointsCount).Select(joint => Mirror.Of(skin.GetJoint(joint).InverseBindMatrix))]);
        mesh.BoneWeights = [.. joints.Zip(weights, WeightOf)];
    }

    /// <summary>
    /// Scales the shares to a sum of 1: 2, 1, 1, 0 become 0.5, 0.25, 0.25, 0. If the sum is not
    /// positive, the first bone takes everything, which avoids dividing by zero.
    /// </summary>
    private static BoneWeight WeightOf(Vector4 bones, Vector4 shares) => new(
        (byte)bones.X, (byte)bones.Y, (byte)bones.Z, (byte)bones.W, Vector4.Sum(shares) is > 0 and var sum ? shares / sum : Vector4.UnitX);
}
