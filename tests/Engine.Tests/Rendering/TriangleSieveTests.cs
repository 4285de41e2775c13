/*
 * Checks TriangleSieve, which moves the triangles that may colour a pixel to the front of an index
 * array and returns how many indices they take. The first test compares it with a slow but
 * independent answer: Colours sends a ray through each pixel's middle and HitsFront decides
 * whether it meets the triangle's front. The second checks that posed vertices give the same
 * result as plain positions. Scattered supplies both with repeatable triangles.
 */
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class TriangleSieveTests
{
    private static readonly Vector2 Pixels = new(33, 20);

    // Rays through the pixels' middles say what a triangle colours; they know nothing of projected corners.
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Every_triangle_that_colours_a_pixel_passes_and_most_others_do_not(bool orthographic, bool mirrored)
    {
        var (eye, turn, half) = (new Vector3(-190, 9, 244), Quaternion.Euler(35, 120, 0), Pixels / (orthographic ? 5 : 25));
        var projection = orthographic ? Projections.Orthographic(half, 0.5f, 100) : Projections.Perspective(half, 0.5f, 100);
        var model = Matrix4x4.CreateScale(mirrored ? -2 : 2, 1, 1) * Matrix4x4.CreateTranslation(eye + turn * Vector3.Forward * 3);
        var positions = Scattered(triangles: 3000);
        // Each vertex is used once, so an index also tells which triangle and corner it belongs
        // to.
        int[] indices = [.. Enumerable.Range(0, positions.Length)], sifted = new int[indices.Length];

        int count = new TriangleSieve(Projections.View(eye, turn) * projection, Pixels).For(model).Sift(positions, indices, sifted);

        var toView = model * Projections.View(eye, turn);
        int[] colouring = [.. indices.Chunk(3).Where(Colours).SelectMany(corners => corners)];
        // Guards the test itself: of 9000 indices, 180 to 4500 must belong to colouring triangles,
        // or the comparison would say little.
        Assert.InRange(colouring.Length, indices.Length / 50, indices.Length / 2);
        // Intersect keeps the order of its first sequence, so this demands that no colouring
        // triangle is missing and that they keep their order.
        Assert.Equal(colouring, sifted[..count].Intersect(colouring));
        Assert.InRange(count, colouring.Length, colouring.Length + indices.Length / 7);
        // The rejected indices stay in the array behind the count; none is lost or doubled.
        Assert.Equal(indices, sifted.Order());

        bool Colours(int[] corners)
        {
            // A negative scale turns the winding round, so the corners are reversed to keep the
            // same side in front.
            Vector3[] seen = [.. (mirrored ? corners.Reverse() : corners).Select(corner => Vector3.Transform(positions[corner], toView))];
            return Enumerable.Range(0, (int)(Pixels.X * Pixels.Y)).Any(pixel =>
            {
                var middle = new Vector2(pixel % (int)Pixels.X, pixel / (int)Pixels.X) + new Vector2(0.5f);
                // A point at depth 1 in view space: parallel rays start there, while in
                // perspective it is the direction from the eye, which makes the distance along the
                // ray equal to the depth.
                var through = new Vector3((middle / Pixels * 2 - Vector2.One) * half, 1);
                return orthographic ? HitsFront(through, Vector3.Forward, seen) : HitsFront(Vector3.Zero, through, seen);
            });
        }
    }

    [Fact]
    public void Posed_vertices_are_sifted_like_plain_positions()
    {
        var sieve = new TriangleSieve(Projections.Perspective(Vector2.One, 0.5f, 100), Pixels);
        var positions = Scattered(triangles: 200);
        PosedVertex[] posed = [.. positions.Select(position => new PosedVertex(new(position, 1), Vector4.UnitY))];
        int[] indices = [.. Enumerable.Range(0, positions.Length)], plain = new int[indices.Length], sifted = new int[indices.Length];

        Assert.Equal(sieve.Sift(positions, indices, plain), sieve.Sift(posed, indices, sifted));
        Assert.Equal(plain, sifted);
    }

    // From far smaller than a pixel to large enough to reach behind the eye.
    private static Vector3[] Scattered(int triangles)
    {
        // The fixed seed gives the same triangles on each run, so a failure can be repeated.
        var random = new Random(7);
        // Sizes double through eight steps, from 0.03 to 0.03 * 128 = 3.84.
        return [.. Enumerable.Range(0, triangles).SelectMany(i => Around(Within(5), size: 0.03f * (1 << (i % 8))))];

        Vector3 Within(float reach) => (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One) * reach;
        Vector3[] Around(Vector3 middle, float size) => [middle + Within(size), middle + Within(size), middle + Within(size)];
    }

    private static bool HitsFront(Vector3 origin, Vector3 direction, Vector3[] corners)
    {
        var (a, b, c) = (corners[0] - origin, corners[1] - origin, corners[2] - origin);
        var normal = Vector3.Cross(b - a, c - a);
        // The quotient is how far along the ray the plane is met. The three products below add up
        // to normal · direction, so all can be negative only if the triangle faces the ray, and
        // not if the ray runs parallel to it.
        return Vector3.Dot(normal, a) / Vector3.Dot(normal, direction) > 0.5f
            && Vector3.Dot(Vector3.Cross(a, b), direction) < 0
            && Vector3.Dot(Vector3.Cross(b, c), direction) < 0
            && Vector3.Dot(Vector3.Cross(c, a), direction) < 0;
    }
}
