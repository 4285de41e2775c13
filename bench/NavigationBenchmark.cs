/*
 * Times the search for paths on a square of ground with 500 randomly turned boxes on it, for near
 * targets and for targets anywhere. Asking draws the pairs of points beforehand and returns the
 * action that is measured, so only FindPath and the choice of a pair are timed.
 */
using Engine.Physics;

namespace Bench;

internal sealed class NavigationBenchmark : IBenchmark
{
    private const float Side = 200;
    private const int Obstacles = 500;
    private const int Pairs = 1000;

    public string Name => "navigation";

    public IEnumerable<Figure> Run()
    {
        using var host = new HeadlessHost();
        var mesh = BuildMap();
        // The rotation lays the disc flat on the ground, and the factor 30 makes its radius 30 m.
        var near = Asking(mesh, from => from + Quaternion.Euler(90, 0, 0) * Rng.InUnitDisc.AsVector3() * 30);
        var far = Asking(mesh, _ => Anywhere());

        yield return Figure.AtMost("a path to a target within 30 m, 500 obstacles", Measure.Microseconds(Pairs, near), 8, "µs");
        yield return Figure.AtMost("a path across 200 × 200 m", Measure.Microseconds(Pairs, far), 60, "µs");
        yield return Figure.AtMost("allocated by a path", Measure.Bytes(Pairs, far), 0, "B");
    }

    private static Vector3 Anywhere() => new(Rng.Range(0, Side), 0, Rng.Range(0, Side));

    private static WalkMesh BuildMap()
    {
        var builder = new WalkMeshBuilder();
        // Two triangles make the square; they share the diagonal between corners 0 and 2.
        builder.AddGround([Vector3.Zero, new(0, 0, Side), new(Side, 0, Side), new(Side, 0, 0)], [0, 1, 2, 2, 3, 0]);
        for (int i = 0; i < Obstacles; i++)
        {
            // Half sizes of 0.5 to 2.5 give boxes 1 to 5 m wide.
            var halfSize = new Vector3(Rng.Range(0.5f, 2.5f), 2, Rng.Range(0.5f, 2.5f));
            builder.AddObstacle(new Solid(Anywhere(), Quaternion.Euler(0, Rng.Range(0f, 90), 0), halfSize, 0).OuterPoints());
        }

        return builder.Build();
    }

    private static Action Asking(WalkMesh mesh, Func<Vector3, Vector3> target)
    {
        var pairs = Enumerable.Range(0, Pairs)
            .Select(_ => mesh.Nearest(Anywhere(), Side)!.Value)
            .Select(from => (From: from, To: mesh.Nearest(target(from), Side)!.Value))
            .ToArray();
        // One path is reused by all the searches, since a new one for each would count as
        // allocation.
        var path = new WalkPath();
        int next = 0;
        return () =>
        {
            // A round makes as many calls as there are pairs, so each round searches the same set.
            var (from, to) = pairs[next++ % Pairs];
            mesh.FindPath(from, to, path);
        };
    }
}
