using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine.Rendering;

/// <summary>A vertex after its bones have moved it. The fourth numbers are padding, so that it fills one machine vector.</summary>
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
        ReadOnlySpan<Vector256<float>> rest = MemoryMarshal.Cast<PosedVertex, Vector256<float>>(_rest);
        var into = MemoryMarshal.Cast<PosedVertex, Vector256<float>>(posed);
        int i = 0;
        foreach (ref readonly var run in _runs.AsSpan())
        {
            // Rows 0 and 1 of the blended matrix in one vector, rows 2 and 3 in the other.
            var (weight, weights) = (run.Weight, run.Weight.Weights);
            Vector256<float> upper = default, lower = default;
            Blend(palette[weight.Bone0], weights.X, ref upper, ref lower);
            Blend(palette[weight.Bone1], weights.Y, ref upper, ref lower);
            Blend(palette[weight.Bone2], weights.Z, ref upper, ref lower);
            Blend(palette[weight.Bone3], weights.W, ref upper, ref lower);

            // Position and normal are turned side by side; only the position is also moved.
            var x = Vector256.Create(upper.GetLower());
            var y = Vector256.Create(upper.GetUpper());
            var z = Vector256.Create(lower.GetLower());
            var move = lower.GetUpper().ToVector256();
            for (; i < run.End; i++)
            {
                var from = rest[i];
                into[i] = x * Vector256.Shuffle(from, Vector256.Create(0, 0, 0, 0, 4, 4, 4, 4))
                    + y * Vector256.Shuffle(from, Vector256.Create(1, 1, 1, 1, 5, 5, 5, 5))
                    + (z * Vector256.Shuffle(from, Vector256.Create(2, 2, 2, 2, 6, 6, 6, 6)) + move);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Blend(in Matrix4x4 bone, float weight, ref Vector256<float> upper, ref Vector256<float> lower)
    {
        upper += Vector256.LoadUnsafe(in bone.M11) * weight;
        lower += Vector256.LoadUnsafe(in bone.M31) * weight;
    }

    private static int Heaviest(BoneWeight weight)
    {
        var w = weight.Weights;
        float most = MathF.Max(MathF.Max(w.X, w.Y), MathF.Max(w.Z, w.W));
        return w.X == most ? weight.Bone0 : w.Y == most ? weight.Bone1 : w.Z == most ? weight.Bone2 : weight.Bone3;
    }
}
