namespace Geometry;

/// <summary>
/// The way that a walker was last given. A search finds a good way, not always the best, so two spots a step apart can each
/// send one to the other for ever. Never giving a longer way than the rest of the last one rules that out.
/// </summary>
internal sealed class LastWay
{
    private const float Slack = 0.005f;
    private const float LowestCeiling = 1;

    private readonly WalkPath _last = new();
    private readonly WalkPath _rest = new();
    private WalkMesh? _mesh;
    private Vector3 _target;

    /// <summary>Replaces <paramref name="found"/> by the rest of the last way if that is shorter and still open, and notes it.</summary>
    public void Improve(WalkPath found, WalkMesh mesh, Vector3 target)
    {
        if (mesh == _mesh && target.IsNear(_target) && found.Corners is [var here, _, ..] && _last.Status == found.Status)
        {
            _rest.Take(here, _last);
            if (_rest.Corners is [_, var next, ..] && _rest.Length < found.Length - Slack && IsInSight(mesh, here, next))
            {
                found.Take(here, _rest);
            }
        }

        // Whoever turns in a wide bow passes a corner without touching it, and must not go back for it.
        while (found.Corners is [var spot, _, var beyond, ..] && IsInSight(mesh, spot, beyond))
        {
            found.SkipCorner();
        }

        (_mesh, _target) = (mesh, target);
        _last.Take(found.Corners[0], found);
    }

    private static bool IsInSight(WalkMesh mesh, Vector3 from, Vector3 to) =>
        (!mesh.Raycast(from, to, out var end) || (to - end).Flat.Length() < Slack) && MathF.Abs(to.Y - end.Y) < LowestCeiling;
}
