using System.Runtime.CompilerServices;

namespace Engine.Rendering;

/// <summary>A vertex after its bones have moved it. The fourth numbers are padding, so that each half is one machine store.</summary>
public record struct PosedVertex(Vector4 Position, Vector4 Normal);

/// <summary>
/// A skinned mesh laid out for posing. Vertices are posed here and not in a shader: on a software renderer that is
/// the cheaper way, and no shader needs a skinned variant.
/// </summary>
internal sealed class Skin
{
    private readonly PosedVertex[] _rest;

    // Neighbouring vertices with the same bones and weights share one blended matrix.
    private readonly (BoneWeight Weight, int End)[] _runs;

    public Skin(Mesh mesh)
    {
        _rest = new PosedVertex[mesh.VertexCount];
        List<(BoneWeight Weight, int End)> runs = [];
        for (int i = 0; i < _rest.Length; i++)
        {
            var weight = mesh.BoneWeights[i];
            _rest[i] = new(new Vector4(mesh.Positions[i], 1), new Vector4(mesh.Normals.Length > 0 ? mesh.Normals[i] : Vector3.Up, 0));
            if (runs.Count > 0 && runs[^1].Weight == weight)
            {
                runs.RemoveAt(runs.Count - 1);
            }

            runs.Add((weight, i + 1));
            Reach = MathF.Max(Reach, Vector3.Transform(mesh.Positions[i], mesh.BindPoses[Heaviest(weight)]).Length());
        }

        _runs = [.. runs];
    }

    /// <summary>The farthest that a vertex lies from the bone that moves it most.</summary>
    public float Reach { get; }

    public void Pose(ReadOnlySpan<Matrix4x4> palette, Span<PosedVertex> posed)
    {
        ReadOnlySpan<PosedVertex> rest = _rest;
        int i = 0;
        foreach (ref readonly var run in _runs.AsSpan())
        {
            var weights = run.Weight.Weights;
            Vector4 x = default, y = default, z = default, w = default;
            Blend(palette[run.Weight.Bone0], weights.X, ref x, ref y, ref z, ref w);
            if (weights.X < 1)
            {
                Blend(palette[run.Weight.Bone1], weights.Y, ref x, ref y, ref z, ref w);
                if (weights.Z + weights.W > 0)
                {
                    Blend(palette[run.Weight.Bone2], weights.Z, ref x, ref y, ref z, ref w);
                    Blend(palette[run.Weight.Bone3], weights.W, ref x, ref y, ref z, ref w);
                }
            }

            for (; i < run.End; i++)
            {
                ref readonly var from = ref rest[i];
                ref var to = ref posed[i];
                to.Position = x * from.Position.X + y * from.Position.Y + (z * from.Position.Z + w);
                to.Normal = x * from.Normal.X + y * from.Normal.Y + z * from.Normal.Z;
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Blend(in Matrix4x4 bone, float weight, ref Vector4 x, ref Vector4 y, ref Vector4 z, ref Vector4 w)
    {
        x += bone.X * weight;
        y += bone.Y * weight;
        z += bone.Z * weight;
        w += bone.W * weight;
    }

    private static int Heaviest(BoneWeight weight)
    {
        var w = weight.Weights;
        float most = MathF.Max(MathF.Max(w.X, w.Y), MathF.Max(w.Z, w.W));
        return w.X == most ? weight.Bone0 : w.Y == most ? weight.Bone1 : w.Z == most ? weight.Bone2 : weight.Bone3;
    }
}
