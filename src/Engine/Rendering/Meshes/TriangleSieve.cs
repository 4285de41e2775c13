using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine.Rendering;

/// <summary>
/// Tells the triangles that may colour a pixel from those that cannot: they turn their backs, lie outside the picture,
/// or fall between the pixels' middles. In doubt a triangle passes, so that the picture is the same with and without the sieve.
/// </summary>
public readonly record struct TriangleSieve
{
    // How far, in pixels, a device may place a corner from where it is placed here.
    private const float Doubt = 1f / 16;

    // Nearer to the eye's plane than this, a corner has no place in the picture that could be trusted.
    private const float Nearest = 0.05f;

    /// <summary>For triangles in world space, and a picture of that many pixels.</summary>
    public TriangleSieve(in Matrix4x4 viewProjection, Vector2 pixels)
    {
        var half = new Vector3(pixels / 2, 1);
        ToPixels = viewProjection * Matrix4x4.CreateScale(half) * Matrix4x4.CreateTranslation(half - new Vector3(0.5f));
        LastPixel = pixels - Vector2.One;
    }

    // The pixels' middles lie at whole numbers.
    private Matrix4x4 ToPixels { get; init; }

    private Vector2 LastPixel { get; }

    private bool IsMirrored { get; init; }

    /// <summary>For triangles that are placed in the world by this matrix.</summary>
    public TriangleSieve For(in Matrix4x4 model) => this with { ToPixels = model * ToPixels, IsMirrored = model.GetDeterminant() < 0 };

    /// <summary>Copies all triangles: first, in their order, those that pass. Returns how many indices these have.</summary>
    public int Sift(ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> indices, Span<int> into) =>
        Sift(MemoryMarshal.Cast<Vector3, float>(positions), stride: 3, indices, into);

    /// <inheritdoc cref="Sift(ReadOnlySpan{Vector3}, ReadOnlySpan{int}, Span{int})"/>
    public int Sift(ReadOnlySpan<PosedVertex> vertices, ReadOnlySpan<int> indices, Span<int> into) =>
        Sift(MemoryMarshal.Cast<PosedVertex, float>(vertices), stride: 8, indices, into);

    // No branch depends on a triangle: it would be guessed wrong all the time.
    private int Sift(ReadOnlySpan<float> numbers, int stride, ReadOnlySpan<int> indices, Span<int> into)
    {
        var (passed, dropped) = (0, indices.Length - 3);
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            bool passes = Passes(Placed(numbers.Slice(a * stride, 3)), Placed(numbers.Slice(b * stride, 3)), Placed(numbers.Slice(c * stride, 3)));

            // Written to both ends and kept at one.
            (into[passed], into[passed + 1], into[passed + 2]) = (a, b, c);
            (into[dropped], into[dropped + 1], into[dropped + 2]) = (a, b, c);
            int step = 3 * (passes ? 1 : 0);
            (passed, dropped) = (passed + step, dropped - 3 + step);
        }

        return passed;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private Vector4 Placed(ReadOnlySpan<float> position) =>
        ToPixels.X * position[0] + ToPixels.Y * position[1] + (ToPixels.Z * position[2] + ToPixels.W);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool Passes(Vector4 a, Vector4 b, Vector4 c)
    {
        bool allBefore = Vector4.MinNative(Vector4.MinNative(a, b), c).W > Nearest;
        bool anyBefore = Vector4.MaxNative(Vector4.MaxNative(a, b), c).W > 0;
        (a, b, c) = (a / a.W, b / b.W, c / c.W);

        var min = Vector4.MinNative(Vector4.MinNative(a, b), c) - new Vector4(Doubt);
        var max = Vector4.MaxNative(Vector4.MaxNative(a, b), c) + new Vector4(Doubt);
        var first = Vector128.Ceiling(Vector4.MaxNative(min, Vector4.Zero).AsVector128());
        var last = Vector4.MinNative(max, LastPixel.AsVector4()).AsVector128();
        bool holdsMiddle = (Vector128.LessThanOrEqual(first, last).ExtractMostSignificantBits() & 0b11) == 0b11;

        // Twice the area is length times width: a triangle that is thinner than the doubt has no sure side.
        var (ab, ac, size) = (b - a, c - a, max - min);
        float clockwise = (ab.Y * ac.X - ab.X * ac.Y) * (IsMirrored ? -1 : 1);
        bool mayFace = clockwise > -Doubt * (size.X + size.Y);

        return (allBefore & holdsMiddle & mayFace) | (!allBefore & anyBefore);
    }
}
