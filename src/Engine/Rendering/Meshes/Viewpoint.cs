namespace Engine.Rendering;

/// <summary>Where a picture is seen from: an eye, or with a W of 0 the direction towards one that is infinitely far.</summary>
public readonly record struct Viewpoint(Vector4 Place)
{
    /// <summary>The one point that has no place in the picture.</summary>
    public static Viewpoint Of(in Matrix4x4 viewProjection) => new(Matrix4x4.Invert(viewProjection, out var back) ? -back.Z : default);

    /// <summary>Copies triangles, those that show their front first, and returns how many indices these have.</summary>
    public int FrontFirst(ReadOnlySpan<PosedVertex> vertices, ReadOnlySpan<int> indices, Span<int> into)
    {
        var (front, back) = (0, indices.Length - 3);
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var corner = vertices[a].Position;
            var normal = Vector3.Cross((vertices[b].Position - corner).AsVector3(), (vertices[c].Position - corner).AsVector3());
            bool shows = Vector3.Dot(normal, (Place - corner * Place.W).AsVector3()) >= 0;

            // Written to both ends and kept at one: a branch here would be guessed wrong all the time.
            (into[front], into[front + 1], into[front + 2]) = (a, b, c);
            (into[back], into[back + 1], into[back + 2]) = (a, b, c);
            int step = 3 * (shows ? 1 : 0);
            (front, back) = (front + step, back - 3 + step);
        }

        return front;
    }
}
